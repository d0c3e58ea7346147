// Runs the game from the title to the last lantern, and handles touches and keys.
let state = 'title', tower = new Tower(), time = 0, overSince = 0, eye = 0, glow = 0, isPaused = false, last = performance.now();
let best = Number(localStorage.lanternTowerBest || 0), wasBest = false, word = {text: '', age: 9};

const ask = (action, payload) => window.__zovraBridge?.call(action, payload).catch(() => {});

function tap() {
    wake();
    if (state === 'over' && time - overSince < 0.8) return;
    if (state !== 'play') {
        state = 'play';
        tower = new Tower();
        wasBest = false;
        return;
    }
    const place = tower.place, how = tower.drop();
    if (how === 'missed') return end();
    // Stored at once, because the player may leave at any time.
    localStorage.lanternTowerBest = Math.max(best, tower.floors);
    if (how === 'perfect') {
        glow = 1;
        Sounds.perfect(tower.row);
        if (tower.hasGrown) Sounds.grow();
        word = {text: tower.hasGrown ? say('grows') : say('perfect') + (tower.row > 1 ? ` x${tower.row}` : ''), age: 0};
        ask('vibrate', {type: 'light'});
    } else {
        Sounds.land(tower.floors);
    }
    if (tower.place !== place) word = {text: language.places[tower.place], age: -0.6};
}

function end() {
    state = 'over';
    overSince = time;
    wasBest = tower.floors > best;
    best = Math.max(best, tower.floors);
    Sounds.over();
    ask('vibrate', {type: 'heavy'});
}

function drawWords() {
    if (state === 'play') {
        write(tower.floors, 0.13, 0.13);
        if (word.age < 0.9) {
            pen.globalAlpha = Math.min(1, 3 - Math.max(0, word.age) * 3.3);
            write(word.text, 0.2 - Math.max(0, word.age) * 0.02, 0.065, Sun);
            pen.globalAlpha = 1;
        }
        return;
    }
    const isTitle = state === 'title';
    write(isTitle ? 'LANTERN TOWER' : tower.floors, isTitle ? 0.2 : 0.17, isTitle ? 0.105 : 0.2, Sun);
    write(isTitle ? say('aim') : wasBest ? say('highest') : say('reached', language.places[tower.place]), 0.26, 0.05);
    if (best && !wasBest) write(say('best', best), 0.31, 0.045, '#4be0a0');
    if (Math.sin(time * 4) > -0.6) write(say('play'), 0.42, 0.06);
}

addEventListener('pointerdown', tap);
addEventListener('keydown', event => { if (!event.repeat && ['Space', 'Enter'].includes(event.code)) tap(); });
addEventListener('zovra-bridge-command', ({detail}) => {
    if (detail.command === 'appLifecycle') isPaused = detail.payload.paused;
});

requestAnimationFrame(function frame(now) {
    const seconds = isPaused ? 0 : Math.min(0.05, (now - last) / 1000);
    last = now;
    time += seconds;
    word.age += seconds;
    glow = Math.max(0, glow - seconds * 2);
    tower.advance(seconds);
    // After the last lantern, the view moves down the whole tower to the street.
    const aim = state === 'over' ? Math.max(0, tower.floors - 3 - Math.max(0, time - overSince - 1) * 6) : Math.max(0, tower.floors - 2);
    eye += (aim - eye) * Math.min(1, seconds * 5);
    drawSky(eye, time);
    drawWay(eye, time);
    drawTower(tower, eye, glow);
    drawWords();
    requestAnimationFrame(frame);
});
