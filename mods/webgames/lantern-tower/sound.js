// Each lantern has a tone. With each perfect drop in a row, the tone gets higher.
const Steps = [0, 2, 4, 7, 9, 12, 14, 16, 19, 21, 24]; // semitones
let audio;

function wake() {
    audio ??= new AudioContext();
    window.__zovraAudioContext = audio; // the game silences it when it closes the page
}

function sing(halfTones, {wave = 'triangle', volume = 0.35, length = 0.6, after = 0} = {}) {
    if (!audio) return;
    const begin = audio.currentTime + after, voice = audio.createOscillator(), level = audio.createGain();
    voice.type = wave;
    voice.frequency.value = 262 * 2 ** (halfTones / 12);
    level.gain.setValueAtTime(0.001, begin);
    level.gain.exponentialRampToValueAtTime(volume, begin + 0.01);
    level.gain.exponentialRampToValueAtTime(0.001, begin + length);
    voice.connect(level).connect(audio.destination);
    voice.start(begin);
    voice.stop(begin + length);
}

const Sounds = {
    perfect(row) {
        const tone = Steps[Math.min(row, Steps.length - 1)];
        [0, 4, 7].forEach((third, i) => sing(tone + third, {after: i * 0.05}));
    },
    land: floor => sing(Steps[floor % 5], {length: 0.35}),
    grow: () => [12, 16, 19, 24].forEach((tone, i) => sing(tone, {after: 0.1 + i * 0.07, volume: 0.25})),
    over: () => [7, 4, 2, -5].forEach((tone, i) => sing(tone, {after: i * 0.16, wave: 'sine', length: 0.7})),
};
