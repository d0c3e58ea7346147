// The rules of the game. Lengths are shares of the street's width; heights are counted in lanterns.
const FirstWidth = 0.5, Widest = 0.56;
const Close = 0.018;       // a drop is perfect if the lantern is this near to the middle of the one below
const RowThatGrows = 3;    // perfect drops in a row from which on each lantern gets wider
const Places = [0, 8, 18, 30, 45, 65]; // the floors at which the places of words.js begin

class Tower {
    constructor() {
        this.lanterns = [{x: 0.5, width: FirstWidth, color: 0}];
        this.falling = []; // pieces that were cut off
        this.row = this.perfects = 0;
        this.isOver = false;
        this.hang();
    }

    get top() { return this.lanterns.at(-1); }
    get floors() { return this.lanterns.length - 1; }
    get place() { return Places.findLastIndex(floor => this.floors >= floor); }

    /// Hangs the next lantern over the tower. It swings faster if the tower is higher.
    hang() {
        const side = this.lanterns.length % 2 ? 1 : -1;
        this.next = {width: this.top.width, color: this.lanterns.length % 5, side, time: 0, x: 0};
        this.swing(0);
    }
    swing(seconds) {
        const next = this.next;
        next.time += seconds;
        const beat = Math.max(1.15, 2.5 - this.floors * 0.028); // seconds for one swing there and back
        next.x = 0.5 - next.side * 0.42 * Math.cos(next.time / beat * 2 * Math.PI);
    }

    /// Returns "perfect", "good" or "missed".
    drop() {
        const {next, top} = this, off = next.x - top.x;
        if (Math.abs(off) <= Close) return this.land({...next, x: top.x}, true);
        const width = top.width - Math.abs(off);
        if (width <= 0.02) {
            this.cut(next.x, next.width, Math.sign(off));
            this.isOver = true;
            return 'missed';
        }
        const x = top.x + off / 2;
        this.cut(x + Math.sign(off) * (width + Math.abs(off)) / 2, Math.abs(off), Math.sign(off));
        return this.land({...next, x, width}, false);
    }
    land(lantern, isPerfect) {
        this.row = isPerfect ? this.row + 1 : 0;
        this.perfects += isPerfect;
        this.hasGrown = this.row >= RowThatGrows && lantern.width < Widest;
        if (this.hasGrown) lantern.width = Math.min(Widest, lantern.width + 0.035);
        this.lanterns.push(lantern);
        this.hang();
        return isPerfect ? 'perfect' : 'good';
    }
    cut(x, width, side) {
        this.falling.push({x, width, side, color: this.next.color, floor: this.lanterns.length, age: 0});
    }

    advance(seconds) {
        if (!this.isOver) this.swing(seconds);
        this.falling = this.falling.filter(piece => (piece.age += seconds) < 2);
    }
}
