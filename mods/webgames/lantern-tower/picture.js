// Draws the game: the tower, and behind it the way from the street to the moon.
const canvas = document.querySelector('canvas'), pen = canvas.getContext('2d');
const Ink = '#1c1233', Cream = '#fff3dc', Sun = '#ffc83d';
const Colors = [['#ff5c74', '#ffa8a4'], ['#ffc83d', '#ffe99a'], ['#4be0a0', '#b9f8d4'], ['#3fb2ff', '#a8e4ff'], ['#b79cf2', '#fff3dc']];
const Sky = [[0, '#7a4a8c', '#45307c'], [14, '#46307f', '#2b1b52'], [30, '#1f6bd0', '#2b1b52'], [48, '#2b1b52', '#1c1233'], [70, '#1c1233', '#0c0620']];
const Stars = Array.from({length: 70}, (_, i) => [i * 0.618 % 1, i * 0.377 % 1, 1 + i % 3]);
// In pixels: size of the canvas, width and left end of the street, height of a lantern.
let width, height, street, left, floor;

function fit() {
    width = canvas.width = innerWidth * devicePixelRatio;
    height = canvas.height = innerHeight * devicePixelRatio;
    street = Math.min(width, height * 0.72);
    left = (width - street) / 2;
    floor = street * 0.105;
}
addEventListener('resize', fit);
fit();

function mix(one, other, share) {
    const part = (color, at) => parseInt(color.slice(at, at + 2), 16);
    return `rgb(${[1, 3, 5].map(at => Math.round(part(one, at) + (part(other, at) - part(one, at)) * share))})`;
}
function fill(color, path, line = 0) {
    pen.beginPath();
    path();
    pen.fillStyle = color;
    pen.fill();
    if (!line) return;
    pen.lineWidth = line;
    pen.strokeStyle = Ink;
    pen.lineJoin = 'round';
    pen.stroke();
}
function write(words, y, size, color = Cream) {
    const setFont = () => pen.font = `800 ${size * street}px Quicksand, sans-serif`;
    setFont();
    size *= Math.min(1, 0.94 * street / pen.measureText(words).width); // long texts get smaller
    setFont();
    pen.textAlign = 'center';
    pen.lineJoin = 'round';
    pen.lineWidth = size * street / 4.5;
    pen.strokeStyle = Ink;
    pen.strokeText(words, width / 2, y * height);
    pen.fillStyle = color;
    pen.fillText(words, width / 2, y * height);
}

/// Returns the height on the screen at which a lantern stands. `eye` is the number of the lantern that is shown near the
/// bottom.
const yOf = (number, eye) => height * 0.8 - (number - eye) * floor;

function drawSky(eye, time) {
    const at = Math.max(0, Sky.findLastIndex(([from]) => eye >= from)), [from, low, high] = Sky[at];
    const [to, nextLow, nextHigh] = Sky[at + 1] || [from + 1, low, high], share = Math.min(1, Math.max(0, (eye - from) / (to - from)));
    const sky = pen.createLinearGradient(0, 0, 0, height);
    sky.addColorStop(0, mix(high, nextHigh, share));
    sky.addColorStop(1, mix(low, nextLow, share));
    pen.fillStyle = sky;
    pen.fillRect(0, 0, width, height);
    pen.fillStyle = Cream;
    for (const [x, y, size] of Stars) {
        pen.globalAlpha = Math.min(1, 0.15 + eye / 45) * (0.6 + 0.4 * Math.sin(time * 2 + x * 40));
        const side = size * street / 400;
        pen.fillRect(x * width, (y * height + eye * floor * 0.12) % height, side, side);
    }
    pen.globalAlpha = 1;
}

/// Draws the moon, the clouds and the houses. Things that are further away move more slowly.
function drawWay(eye, time) {
    const moon = yOf(74, eye) * 0.35 + height * 0.06;
    fill('#fff3dc33', () => pen.arc(width * 0.78, moon, street * 0.17, 0, 7));
    fill(Cream, () => pen.arc(width * 0.78, moon, street * 0.125, 0, 7), street / 90);
    for (const side of [-1, 1]) fill(Ink, () => pen.arc(width * 0.78 + side * street * 0.036, moon, street * 0.012, 0, 7));
    fill(Ink, () => pen.arc(width * 0.78, moon + street * 0.03, street * 0.02, 0, Math.PI));
    for (let i = 0; i < 9; ++i) { // clouds
        const x = ((i * 0.37 + time * 0.008 * (1 + i % 3)) % 1.4 - 0.2) * width, y = yOf(24 + i * 3, eye);
        fill('#ffffff26', () => { for (const [dx, r] of [[-1, 0.6], [0, 1], [1, 0.7]]) { pen.moveTo(x, y); pen.arc(x + dx * floor, y, r * floor, 0, 7); } });
    }
    const ground = yOf(0, eye * 0.85);
    if (ground > height * 1.9) return;
    for (let i = -1; i < width / street * 5 + 1; ++i) { // houses
        const x = i * street * 0.23, tall = (5 + (i * 37 + 90) % 5) * floor * 0.62, wide = street * 0.24;
        fill(i % 2 ? '#2b1b52' : '#34225f', () => {
            pen.moveTo(x, ground + floor * 2); pen.lineTo(x, ground - tall); pen.lineTo(x + wide / 2, ground - tall - floor * 0.8);
            pen.lineTo(x + wide, ground - tall); pen.lineTo(x + wide, ground + floor * 2);
        });
        for (let j = 0; j < 6; ++j)
            fill((i * 5 + j * 3 + 20) % 4 ? '#ffb84d66' : Ink, () => pen.roundRect(x + wide * (0.2 + j % 2 * 0.38), ground - tall + (0.3 + (j >> 1)) * floor * 0.9, wide * 0.2, floor * 0.55, floor / 10));
    }
}

function drawLantern({x, width: wide, color}, y, glow = 0) {
    const [base, light] = Colors[color], w = wide * street, line = street / 95, px = left + x * street - w / 2;
    if (glow > 0) fill(`rgba(255, 233, 154, ${glow * 0.5})`, () => pen.roundRect(px - floor * 0.35, y - floor * 1.35, w + floor * 0.7, floor * 1.7, floor * 0.5));
    fill(base, () => pen.roundRect(px, y - floor, w, floor, Math.min(w / 2, floor * 0.26)), line);
    if (w < floor * 0.8) return;
    fill(light, () => pen.roundRect(px + floor * 0.26, y - floor * 0.8, w - floor * 0.52, floor * 0.6, Math.min((w - floor * 0.52) / 2, floor * 0.18)));
    const ribs = Math.round(w / floor / 0.8);
    for (let i = 1; i < ribs; ++i) fill(base + '88', () => pen.rect(px + w * i / ribs - line / 2, y - floor * 0.8, line, floor * 0.6));
    if (w < floor * 1.6) return;
    fill(light, () => pen.arc(px + w / 2, y - floor * 0.5, floor * 0.36, 0, 7));
    for (const side of [-1, 1]) fill(Ink, () => pen.arc(px + w / 2 + side * floor * 0.2, y - floor * 0.54, floor * 0.065, 0, 7));
    fill(Ink, () => pen.arc(px + w / 2, y - floor * 0.46, floor * 0.09, 0, Math.PI));
}

function drawTower(tower, eye, glow) {
    const ground = yOf(0, eye);
    if (ground < height + floor) {
        fill(Ink, () => pen.rect(0, ground, width, height));
        fill('#a94f45', () => pen.roundRect(left + street * 0.16, ground - floor * 0.12, street * 0.68, floor * 0.4, floor * 0.15), street / 95);
    }
    const top = yOf(tower.floors, eye) - floor / 2, x0 = left + tower.top.x * street;
    const light = pen.createRadialGradient(x0, top, 0, x0, top, street * 0.6);
    light.addColorStop(0, 'rgba(255, 200, 61, 0.45)');
    light.addColorStop(1, 'rgba(255, 200, 61, 0)');
    fill(light, () => pen.arc(x0, top, street * 0.6, 0, 7));
    tower.lanterns.forEach((lantern, i) => {
        const y = yOf(i, eye);
        if (y > -floor && y < height + floor * 2) drawLantern(lantern, y, i === tower.lanterns.length - 1 ? glow : 0);
    });
    for (const piece of tower.falling) {
        pen.save();
        const y = yOf(piece.floor, eye) + piece.age ** 2 * height * 0.9;
        pen.translate(left + (piece.x + piece.side * piece.age * 0.12) * street, y - floor / 2);
        pen.rotate(piece.side * piece.age * 1.8);
        pen.translate(-left - piece.x * street, floor / 2);
        drawLantern(piece, 0);
        pen.restore();
    }
    if (tower.isOver) return;
    const y = yOf(tower.lanterns.length + 1.1, eye), x = left + tower.next.x * street;
    pen.beginPath();
    pen.moveTo(width / 2, -floor);
    pen.lineTo(x, y - floor);
    pen.lineWidth = street / 130;
    pen.strokeStyle = Ink;
    pen.stroke();
    drawLantern(tower.next, y);
}
