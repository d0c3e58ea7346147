// All texts, in the order of the game's languages. A value replaces #.
const Languages = [
    {aim: 'Bis hinauf zum Mond', play: 'Leg los!', perfect: 'Perfekt', grows: 'Sie wächst!',
        highest: 'Dein höchster!', reached: 'Geschafft: #', best: 'Rekord: #',
        places: ['Dochtgasse', 'Die Dächer', 'Die Schornsteine', 'Die Wolken', 'Die Sterne', 'Der Mond']},
    {aim: 'All the way up to the moon', play: 'Play!', perfect: 'Perfect', grows: 'It grows!',
        highest: 'Your highest!', reached: 'You reached: #', best: 'Best: #',
        places: ['Wick Street', 'The roofs', 'The chimneys', 'The clouds', 'The stars', 'The moon']},
    {aim: 'Hasta arriba, hasta la luna', play: '¡A jugar!', perfect: 'Perfecto', grows: '¡Crece!',
        highest: '¡Tu más alta!', reached: 'Llegaste a: #', best: 'Récord: #',
        places: ['Calle Mecha', 'Los tejados', 'Las chimeneas', 'Las nubes', 'Las estrellas', 'La luna']},
    {aim: 'Toujours plus haut, jusqu’à la lune', play: 'À toi de jouer !', perfect: 'Parfait', grows: 'Elle grandit !',
        highest: 'Ta plus haute !', reached: 'Atteint : #', best: 'Record : #',
        places: ['Rue de la Mèche', 'Les toits', 'Les cheminées', 'Les nuages', 'Les étoiles', 'La lune']},
    {aim: 'Sempre più su, fino alla luna', play: 'Gioca!', perfect: 'Perfetto', grows: 'Cresce!',
        highest: 'La tua più alta!', reached: 'Hai raggiunto: #', best: 'Record: #',
        places: ['Via Stoppino', 'I tetti', 'I camini', 'Le nuvole', 'Le stelle', 'La luna']},
    {aim: '月まで積みあげよう', play: 'スタート！', perfect: 'ぴったり', grows: '大きくなった！',
        highest: '自己ベスト！', reached: '到達: #', best: 'ベスト: #',
        places: ['ウィック通り', '屋根', '煙突', '雲', '星', '月']},
    {aim: '달까지 쌓아 올리세요', play: '시작!', perfect: '완벽해요', grows: '커졌어요!',
        highest: '최고 높이!', reached: '도착: #', best: '최고 기록: #',
        places: ['심지 거리', '지붕', '굴뚝', '구름', '별', '달']},
    {aim: 'Até lá em cima, até a lua', play: 'Vamos jogar!', perfect: 'Perfeito', grows: 'Ela cresce!',
        highest: 'Sua mais alta!', reached: 'Você chegou: #', best: 'Recorde: #',
        places: ['Rua do Pavio', 'Os telhados', 'As chaminés', 'As nuvens', 'As estrelas', 'A lua']},
    {aim: 'Вверх, до самой луны', play: 'Играй!', perfect: 'Идеально', grows: 'Он растёт!',
        highest: 'Твой рекорд!', reached: 'Высота: #', best: 'Рекорд: #',
        places: ['Фитильная улица', 'Крыши', 'Трубы', 'Облака', 'Звёзды', 'Луна']},
    {aim: 'Lên cao mãi tới mặt trăng', play: 'Chơi thôi!', perfect: 'Hoàn hảo', grows: 'Lớn lên rồi!',
        highest: 'Cao nhất của bạn!', reached: 'Bạn đã tới: #', best: 'Kỷ lục: #',
        places: ['Phố Bấc Đèn', 'Mái nhà', 'Ống khói', 'Mây', 'Sao', 'Mặt trăng']},
    {aim: '一路疊到月亮上', play: '開始玩！', perfect: '完美', grows: '變大了！',
        highest: '你的最高紀錄！', reached: '到達：#', best: '最佳：#',
        places: ['燈芯街', '屋頂', '煙囪', '雲端', '星空', '月亮']},
];
let language = Languages[1];
const say = (what, part) => language[what].replace('#', part);

addEventListener('zovra-bridge-message', async ({detail}) => {
    if (detail.event !== 'nativeReady') return;
    const answer = await window.__zovraBridge.call('getPlayerPref', {key: 'CurrentLanguage', type: 'int', defaultValue: 1});
    language = Languages[answer.value] || language;
});
