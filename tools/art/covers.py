"""Writes a cover for each song (covers/), and the posters of the menus. They show figures of the cast in front of a
drawn scene."""
import json
import re
from math import radians, tan
from poses import CAST, figure
from svg import ART, save

RAYS = "".join(f'<path transform="rotate({angle})" d="M0 0L-34 -420H34Z"/>' for angle in range(0, 360, 30))
BOLT = "M10 -30L-20 6H-3L-10 30L20 -6H3Z"
STAR = "M0 -10Q2 -2 10 0Q2 2 0 10Q-2 2 -10 0Q-2 -2 0 -10Z"


def rays(ground, light, x=200, y=230):
    return f'<rect width="400" height="400" fill="${ground}"/><g transform="translate({x} {y})" fill="${light}" opacity=".5">{RAYS}</g>'


def stars(*places):
    return "".join(f'<path transform="translate({x} {y}) scale({size})" d="{STAR}" fill="$cream"/>' for x, y, size in places)


def hill(colour, y=330, bow=40):
    return f'<path d="M0 {y}Q200 {y - bow} 400 {y}V400H0Z" fill="${colour}" stroke="$ink" stroke-width="6"/>'


def stripes(*colours):
    """Draws strips of cloth that hang from one point above the picture."""
    step = 120 / len(colours)
    return f'<g transform="translate(200 -90)">' + "".join(
        f'<path transform="rotate({step * (index + 0.5) - 60:g})" d="M0 0L{-620 * tan(radians(step / 2)):.0f} 620H{620 * tan(radians(step / 2)):.0f}Z" fill="${colour}"/>'
        for index, colour in enumerate(colours)) + "</g>"


def tiles(top, rows=3, columns=8):
    """Draws a chequered floor in perspective."""
    depth = [top + (400 - top) * (row / rows) ** 1.5 for row in range(rows + 1)]

    def x(column, y):
        return 200 + (column - columns / 2) * (34 + 0.42 * (y - top))

    black = "".join(f"M{x(c, a):.0f} {a:.0f}H{x(c + 1, a):.0f}L{x(c + 1, b):.0f} {b:.0f}H{x(c, b):.0f}Z"
                    for row, (a, b) in enumerate(zip(depth, depth[1:])) for c in range(-4, columns + 4) if (row + c) % 2)
    return f'<rect x="-10" y="{top}" width="420" height="{410 - top}" fill="$cream"/><path d="{black}" fill="$night"/><path d="M0 {top}H400" stroke="$ink" stroke-width="6"/>'


def bulbs(*places):
    return "".join(f'<circle cx="{x}" cy="{y}" r="9" fill="$sunLight" stroke="$ink" stroke-width="5"/>' for x, y in places)


def streamers(x, y, scale, turn, *colours):
    """Draws the ribbons behind a paper comet."""
    waves = "".join(f'<path d="M-20 {y}C-70 {y - 16} -96 {y + 18} -136 {y + 2 * lift}S-200 {y + 3 * lift - 14} -250 {y + 4 * lift}" stroke="${colour}"/>'
                    for colour, y, lift in zip(colours, (-12, 0, 12), (-5, 0, 5)))
    return f'<g transform="translate({x} {y}) rotate({turn}) scale({scale})" fill="none" stroke-width="12" stroke-linecap="round">{waves}</g>'


def dart(x, y, scale, turn):
    """Draws a comet of folded paper that flies to the right."""
    return (f'<g transform="translate({x} {y}) rotate({turn}) scale({scale})" stroke="$ink" stroke-width="{6 / max(scale, 0.6):g}" stroke-linejoin="round">'
            '<path d="M92 0L-62 -50L-30 -6Z" fill="$creamLight"/><path d="M92 0L-30 -6L-40 30Z" fill="$creamDeep"/><path d="M92 0L-40 30L-70 22L-30 -6Z" fill="$cream"/></g>')


def rain(colour, *places):
    return f'<path d="{"".join(f"M{x} {y}l{-length * 0.55:g} {length}" for x, y, length in places)}" stroke="${colour}" stroke-width="6" stroke-linecap="round"/>'


def piece(name, x, y, scale, turn=0, middle=(0, 0)):
    """Draws another sprite, with the point `middle` of its drawing at x y."""
    body = re.sub(r"^<svg[^>]*>|</svg>\s*$", "", (ART / f"{name}.svg").read_text()).strip()
    prefix = re.sub(r"\W", "-", f"{name}-{x}-{y}-")
    body = re.sub(r'(id="|url\(#)(\w+)', rf"\g<1>{prefix}\2", body)
    return f'<g transform="translate({x} {y}) rotate({turn}) scale({scale}) translate({-middle[0]} {-middle[1]})">{body}</g>'


def panes(x, colour):
    """Draws a house with lit windows. `x` is its left side."""
    windows = "".join(f'<rect x="{x + 16 + 44 * column}" y="{y}" width="28" height="40" rx="12"/>' for y in range(14, 400, 66) for column in (0, 1))
    return f'<rect x="{x}" y="-10" width="104" height="420" fill="${colour}" stroke="$ink" stroke-width="7"/><g fill="$sunLight" stroke="$ink" stroke-width="5">{windows}</g>'


def sea(y, colour, crest):
    wave = "q20 -16 40 0t40 0" * 6
    return f'<path d="M-20 {y}{wave}V420H-20Z" fill="${colour}" stroke="${crest}" stroke-width="7"/>'


BARRELS = [(226 + 68 * (column - (count - 1) / 2), 394 - 60 * row) for row, count in enumerate((4, 3, 2)) for column in range(count)]


def light(name, x, y, scale, eyes):
    """Draws a singer of the lamp shop. `eyes` is their height above the feet."""
    return piece(f"loops/{name}", x, y, scale) + piece("loops/eyes", x, y - eyes * scale, scale) + piece("loops/mouth", x, y - (eyes - 22) * scale, scale)


# For each song: the background; the figures, each with name, pose, x and y of the feet, scale, rotation; the foreground.
COVERS = {
    "default": (rays("violet", "violetLight") + hill("night"), [("pip", "hey", 200, 356, 1.05)], ""),
    "bram": (
        rays("sunDeep", "sun", 150, 200) + hill("clayDeep"),
        [("bram", "hey", 196, 366, 0.78)],
        "".join(f'<g transform="translate({x} {y}) scale({size})"><path d="M-18 12C-32 12 -32 -8 -18 -10C-16 -26 10 -28 14 -12C30 -12 30 12 14 12Z" fill="$cream" stroke="$ink" stroke-width="5"/></g>'
                for x, y, size in ((232, 30, 0.9), (290, 52, 0.7)))),
    "odette": (
        '<rect width="400" height="400" fill="$skyDeep"/><circle cx="190" cy="170" r="150" fill="$sky"/><circle cx="190" cy="170" r="108" fill="$skyLight"/>' +
        stars((50, 60, 2), (350, 70, 1.6), (330, 250, 2.2), (48, 270, 1.5), (300, 30, 1)) + hill("night", 350),
        [("odette", "up", 200, 378, 0.72)], ""),
    "juno": (
        '<rect width="400" height="400" fill="$violet"/><path d="M-10 150L120 90L100 180L230 110L190 260L420 120V-20H-10Z" fill="$violetLight" opacity=".5"/>' + hill("night", 340),
        [("juno", "hey", 200, 366, 1.02)],
        f'<g fill="$sun" stroke="$ink" stroke-width="3" stroke-linejoin="round"><path transform="translate(58 150) scale(2)" d="{BOLT}"/><path transform="translate(344 150) scale(-2 2)" d="{BOLT}"/></g>'),
    "copper-carnival": (
        stripes(*("coral", "cream") * 5, "coral") + tiles(318) +
        '<path d="M-10 30Q100 92 200 48Q300 92 410 30" fill="none" stroke="$ink" stroke-width="6"/>' + bulbs((40, 58), (88, 70), (140, 66), (260, 66), (312, 70), (360, 58)) +
        # Bram wears a horn, with its bell over his shoulder.
        '<path d="M84 120C60 200 70 300 150 330" fill="none" stroke="$ink" stroke-width="50" stroke-linecap="round"/><path d="M84 120C60 200 70 300 150 330" fill="none" stroke="$sun" stroke-width="36" stroke-linecap="round"/>'
        '<ellipse cx="92" cy="112" rx="78" ry="70" transform="rotate(-24 92 112)" fill="$sun" stroke="$ink" stroke-width="8"/><ellipse cx="98" cy="108" rx="56" ry="48" transform="rotate(-24 98 108)" fill="$sunDeep"/><ellipse cx="106" cy="116" rx="24" ry="20" transform="rotate(-24 106 116)" fill="$clayDeep"/>'
        '<path d="M30 128C26 96 44 66 80 54" fill="none" stroke="$sunLight" stroke-width="8" stroke-linecap="round"/>',
        [("bram", "up", 168, 374, 0.78, 0), ("pip", "hey", 338, 386, 0.66, 6)], ""),
    "paper-comets": (
        '<rect width="400" height="400" fill="$night"/><circle cx="110" cy="190" r="220" fill="$nightLight"/><circle cx="110" cy="190" r="150" fill="$violet"/>' +
        stars((44, 44, 1.5), (226, 44, 1.2), (366, 262, 1.5), (236, 330, 1.3), (30, 250, 1.1)) +
        streamers(352, 56, 0.45, -24, "mint", "sky", "mint") + dart(352, 56, 0.45, -24) + streamers(344, 346, 0.55, -24, "sky", "mint", "sky") + dart(344, 346, 0.55, -24) +
        streamers(292, 214, 1.1, -24, "coral", "sun", "sky"),
        [("odette", "right", 76, 452, 0.92, -4), ("pip", "hey", 286, 212, 0.6, -8)],
        dart(292, 216, 1.05, -24)),
    "storm-kite": (
        '<rect width="400" height="400" fill="$skyDeep"/><path d="M-20 330L420 -60V120L-20 460Z" fill="$sky"/>'
        '<path d="M196 -20L120 150L176 156L96 330L286 124L226 116L290 -20Z" fill="$sun" stroke="$ink" stroke-width="7" stroke-linejoin="round"/>' +
        rain("skyLight", (60, 200, 50), (24, 90, 44), (200, 20, 40), (238, 200, 50), (384, 30, 40), (40, 300, 40), (212, 330, 30)),
        [("gale", "right", 306, 432, -0.74, 0), ("pip", "hey", 84, 396, 0.62, 2)],
        # The cloud on which Gale, the north wind, leans.
        '<path d="M420 300C392 282 366 292 356 308C330 286 290 296 284 322C252 316 226 336 230 360C200 356 184 376 190 420H420Z" fill="$violet" stroke="$ink" stroke-width="7" stroke-linejoin="round"/>'
        '<path d="M420 322C396 308 374 316 366 334C340 314 306 322 300 348C270 344 250 360 252 384C232 384 220 396 220 420H420Z" fill="$nightLight"/>' +
        # The kite pulls so hard that Pip leaves the ground.
        '<path d="M134 178C156 214 132 236 142 262Q144 280 128 300" fill="none" stroke="$ink" stroke-width="6" stroke-linecap="round"/>'
        '<g stroke="$ink" stroke-width="5" stroke-linejoin="round"><path transform="translate(145 208) rotate(10)" d="M0 0L-18 -11V11ZL18 -11V11Z" fill="$mint"/><path transform="translate(138 244) rotate(-12)" d="M0 0L-16 -10V10ZL16 -10V10Z" fill="$sky"/></g>'
        '<g transform="translate(100 90) rotate(-22) scale(.94)" stroke="$ink" stroke-width="7" stroke-linejoin="round"><path d="M0 -90L66 -18L0 100L-66 -18Z" fill="$coral"/><path d="M0 -90L66 -18H0Z" fill="$coralLight"/><path d="M0 100L-66 -18H0Z" fill="$coralDeep"/></g>'),
    "soundcheck": (
        rays("nightLight", "violet", 200, 200) + '<circle cx="200" cy="210" r="170" fill="$sun" opacity=".35"/><path d="M-10 336H410V372H-10Z" fill="$clay" stroke="$ink" stroke-width="8"/><path d="M-10 376H410V420H-10Z" fill="$night"/>' +
        light("neep", 92, 334, 1.2, 66) + light("gloop", 206, 334, 1.5, 88) + light("tallow", 318, 334, 1.25, 50),
        [], ""),
    "lamplight-strut": (
        '<rect width="400" height="400" fill="$nightLight"/>' + stars((60, 60, 1.6), (340, 90, 1.3), (120, 130, 1), (290, 36, 1)) +
        '<path d="M200 70L20 400H380Z" fill="$sun" opacity=".8"/><path d="M200 70L90 400H310Z" fill="$sunLight" opacity=".8"/>' + hill("clayDeep", 346, 24) +
        '<path d="M200 -10V26" stroke="$ink" stroke-width="12"/><path d="M166 24H234L252 76H148Z" fill="$coral" stroke="$ink" stroke-width="8" stroke-linejoin="round"/>'
        '<path d="M176 80A24 22 0 0 0 224 80Z" fill="$creamLight" stroke="$ink" stroke-width="7"/>',
        [("bram", "left", 138, 370, 0.7), ("pip", "left", 326, 368, 0.78)], ""),
    "tamsin": (
        rays("coralDeep", "coral", 200, 130) + sea(330, "skyDeep", "sky"), [("tamsin", "hey", 196, 382, 0.76)], sea(378, "night", "sky")),
    "gale": (
        '<rect width="400" height="400" fill="$violet"/><path d="M-10 90Q110 40 200 90T420 70M-10 190Q110 140 200 190T420 170M-10 290Q110 240 200 290T420 270" fill="none" stroke="$violetLight" stroke-width="26" opacity=".5"/>' + hill("night", 362),
        [("gale", "left", 214, 384, 0.68)], ""),
    "umbrella-boogie": (
        '<rect width="400" height="400" fill="$skyDeep"/><circle cx="200" cy="180" r="210" fill="$sky"/>' +
        rain("skyLight", (60, 40, 50), (24, 190, 44), (110, -10, 40), (330, 10, 50), (384, 120, 40), (376, 240, 44), (30, 300, 40), (250, -20, 30)) + hill("nightLight", 350, 20) +
        '<ellipse cx="120" cy="382" rx="90" ry="12" fill="$skyLight"/><ellipse cx="322" cy="376" rx="50" ry="8" fill="$skyLight"/>' + piece("stage/rain/umbrella-coral", 220, 150, 2, 8),
        [("bram", "right", 136, 378, 0.72), ("pip", "hey", 316, 372, 0.74, 4)], ""),
    "tin-moon-radio": (
        '<rect width="400" height="400" fill="$night"/><g fill="none" stroke="$mint" stroke-width="11" stroke-dasharray="120 34" stroke-linecap="round"><circle cx="250" cy="150" r="150"/><circle cx="250" cy="150" r="200"/><circle cx="250" cy="150" r="252"/></g>' +
        stars((50, 50, 1.5), (366, 40, 1.2), (34, 180, 1), (376, 300, 1.2)) + piece("stage/radio/moon", 250, 146, 1) + hill("nightLight", 356, 20),
        [("odette", "right", 96, 396, 0.78, -2), ("pip", "up", 296, 374, 0.72, 4)], ""),
    "glass-elevator": (
        '<linearGradient id="dawn" x1="0" y1="0" x2="0" y2="1"><stop stop-color="$violet"/><stop offset=".5" stop-color="$coral"/><stop offset="1" stop-color="$sun"/></linearGradient><rect width="400" height="400" fill="url(#dawn)"/>'
        '<path d="M200 20L280 110H236V400H164V110H120Z" fill="$sunLight" opacity=".6"/>' + panes(-22, "violet") + panes(318, "violet") +
        '<path d="M92 352V140Q92 40 200 40Q308 40 308 140V352" fill="$skyLight" fill-opacity=".35" stroke="$ink" stroke-width="22"/><path d="M92 352V140Q92 40 200 40Q308 40 308 140V352" fill="none" stroke="$sun" stroke-width="9"/><path d="M200 40V-10" stroke="$ink" stroke-width="12"/>'
        '<rect x="76" y="348" width="248" height="34" rx="15" fill="$sun" stroke="$ink" stroke-width="8"/><path d="M96 360H220" stroke="$sunLight" stroke-width="7" stroke-linecap="round"/>',
        [("odette", "up", 158, 354, 0.62), ("pip", "up", 252, 352, 0.62)],
        '<path d="M120 150L150 84M122 196L176 76" stroke="$creamLight" stroke-width="10" stroke-linecap="round" opacity=".7"/>'),
    "ferry-tango": (
        '<linearGradient id="dusk" x1="0" y1="0" x2="0" y2="1"><stop stop-color="$violet"/><stop offset=".4" stop-color="$coral"/><stop offset=".75" stop-color="$sunDeep"/></linearGradient><rect width="400" height="400" fill="url(#dusk)"/>'
        '<circle cx="220" cy="230" r="156" fill="$sunLight" opacity=".4"/><circle cx="220" cy="230" r="122" fill="$sunLight"/>' + sea(292, "coralDeep", "sun") + sea(330, "nightLight", "coral") +
        '<path d="M-10 366H410V410H-10Z" fill="$clay" stroke="$ink" stroke-width="7"/>',
        [("tamsin", "right", 136, 384, 0.74, 6), ("pip", "left", 306, 388, 0.78, 8)], ""),
    "nine-barrels": (
        rays("sky", "skyLight", 200, 160) + '<path d="M-10 372H410V410H-10Z" fill="$nightLight" stroke="$ink" stroke-width="7"/>' +
        "".join(piece("stage/quay/barrel", x, y, 0.84) for x, y in BARRELS),
        [("pip", "hey", 244, 230, 0.6, 4), ("tamsin", "up", 96, 402, 0.72, -4)], ""),
    "salt-lantern": (
        '<linearGradient id="deep" x1="0" y1="0" x2="0" y2="1"><stop stop-color="$night"/><stop offset=".5" stop-color="$skyDeep"/><stop offset=".8" stop-color="$mintDeep"/></linearGradient><rect width="400" height="400" fill="url(#deep)"/>' +
        stars((180, 40, 1.4), (300, 130, 1.1), (40, 120, 1.2), (372, 60, 1)) + piece("stage/beach/flying", 236, 110, 1, 6) + piece("stage/beach/flying", 342, 200, 0.7, -8) + piece("stage/beach/flying", 36, 220, 0.6, 8) +
        sea(286, "mintDeep", "mint") + piece("stage/beach/lantern-sun", 222, 304, 0.9) + piece("stage/beach/lantern-coral", 350, 300, 0.8) + sea(326, "skyDeep", "sky") + hill("clayLight", 372, 14),
        [("tamsin", "hey", 124, 390, 0.74, -3), ("pip", "up", 300, 388, 0.8, 3)], ""),
    "tutorial": (
        rays("mint", "mintLight") +
        "".join(f'<rect x="{100 * step - 4}" y="{356 - 34 * step}" width="108" height="400" fill="${colour}" stroke="$ink" stroke-width="6"/>'
                for step, colour in enumerate(("coral", "sky", "mintDeep", "sun"))),
        [("juno", "idle", 306, 254, 0.74), ("pip", "up", 112, 330, 0.9)], ""),
}


def cast(table, figures):
    return "\n".join(f'<g transform="translate({x} {y}){f" rotate({turn[0]})" if turn else ""} scale({scale} {abs(scale)})">{figure(table, name, pose, f"f{index}")}</g>'
                     for index, (name, pose, x, y, scale, *turn) in enumerate(figures))


def framed(name, width, height, radius, body):
    """Writes a picture with round corners and an outline as wide as those of the interface."""
    box = f'x="6" y="6" width="{width - 12}" height="{height - 12}" rx="{radius}"'
    save(name, width, height, f'<clipPath id="frame"><rect {box}/></clipPath>\n<g clip-path="url(#frame)">\n{body}\n</g>\n<rect {box} fill="none" stroke="$ink" stroke-width="12"/>'.replace("><", ">\n<"), scale=1)


def flying(lane, x, y, scale, turn):
    """Draws a note like those of the play."""
    return piece(f"play/note/{lane}", x, y, scale, turn, middle=(50, 50))


def poster(table):
    """Writes a picture of four singers on one stage, for the menu that leads to the songs."""
    beams = "".join(f'<path transform="rotate({angle})" d="M0 0L-60 -900H60Z"/>' for angle in range(-84, 90, 24))
    roofs = "M-10 740V470H60V430H130V500L190 440L250 500V520H330V450Q390 390 450 450V540H540V470L600 410L660 470V510H740V440H820V480Q880 420 940 480V450H990V740Z"
    behind = f'''<linearGradient id="dusk" x1="0" y1="0" x2="0" y2="1"><stop stop-color="$night"/><stop offset=".3" stop-color="$violet"/><stop offset=".56" stop-color="$coral"/><stop offset=".74" stop-color="$sun"/></linearGradient>
        <rect width="974" height="847" fill="url(#dusk)"/>
        <g transform="translate(470 470)"><g fill="$sunLight" opacity=".22">{beams}</g><circle r="330" fill="$sunLight" opacity=".35"/><circle r="250" fill="$sunLight" opacity=".8"/></g>
        <path d="{roofs}" fill="$nightLight"/>
        <path d="M30 510v18M90 470v18M90 520v18M190 500v18M220 540v18M370 480v18M410 520v18M580 480v18M620 520v18M780 480v18M780 530v18M880 500v18M920 540v18" stroke="$sun" stroke-width="13" stroke-linecap="round"/>
        <path d="M-10 700Q487 600 984 700V860H-10Z" fill="$clay" stroke="$ink" stroke-width="11"/><path d="M-10 788Q487 700 984 788V860H-10Z" fill="$clayDeep" stroke="$ink" stroke-width="9"/>''' + \
        '<path d="M330 600H600L626 720H304Z" fill="$coralDeep" stroke="$ink" stroke-width="9" stroke-linejoin="round"/><rect x="312" y="572" width="306" height="40" rx="20" fill="$coral" stroke="$ink" stroke-width="9"/><path d="M336 586H520" stroke="$coralLight" stroke-width="7" stroke-linecap="round"/>' + \
        stars((60, 60, 2), (200, 50, 1.5), (440, 60, 1.8), (730, 70, 2.2), (940, 250, 1.6), (40, 320, 1.4))
    figures = [("juno", "hey", 452, 588, 1.2), ("odette", "up", 816, 748, 1.2), ("bram", "up", 186, 762, 1.18), ("pip", "hey", 588, 812, 1.2)]
    front = flying("left", 100, 190, 1.4, -14) + flying("down", 300, 104, 1.2, 10) + flying("up", 590, 96, 1.2, -8) + flying("right", 890, 110, 1.4, 12)
    framed("ui/mode/poster", 974, 847, 34, behind + cast(table, figures) + front)


def spread(places, draw):
    return "".join(draw(*place) for place in places)


def ground(colour, y, bow=60):
    return f'<path d="M-10 {y}Q487 {y - bow} 984 {y}V860H-10Z" fill="${colour}" stroke="$ink" stroke-width="10"/>'


def record(x, y, size, label):
    grooves = "".join(f'<circle r="{radius}"/>' for radius in (270, 232, 194, 156))
    return (f'<g transform="translate({x} {y}) scale({size})"><circle r="320" fill="$ink"/><g fill="none" stroke="$nightLight" stroke-width="7">{grooves}</g>'
            f'<path d="M0 0L-150 -290A326 326 0 0 1 -60 -320ZM0 0L150 290A326 326 0 0 0 60 320Z" fill="$violetLight" opacity=".35"/>'
            f'<circle r="112" fill="${label}" stroke="$ink" stroke-width="10"/><circle r="16" fill="$ink"/></g>')


def flag(x, y, colour):
    return (f'<g transform="translate({x} {y})" stroke="$ink" stroke-width="8" stroke-linejoin="round"><path d="M0 0V-124" stroke-width="13" stroke-linecap="round"/>'
            f'<path d="M4 -122L80 -96L4 -66Z" fill="${colour}"/></g>')


def bunting(y, *colours):
    """Draws flags on a cord from one edge to the other."""
    cloths = "".join(f'<path d="M{x - 40} {y + 76 - abs(x - 487) ** 2 / 3120:.0f}h80l-40 84Z" fill="${colours[index % len(colours)]}"/>' for index, x in enumerate(range(47, 974, 110)))
    return f'<g stroke="$ink" stroke-width="8" stroke-linejoin="round"><path d="M-10 {y}Q487 {y + 152} 984 {y}" fill="none"/>{cloths}</g>'


def patch(name, x, y, turn):
    return piece(f"achievements/{name}", x, y, 1.5, turn, middle=(60, 60))


def lantern(x, y, size, colour, isLit=True):
    """Draws a lantern that hangs from a cord."""
    glow = '<circle r="130" fill="$sunLight" opacity=".25"/><circle r="92" fill="$sunLight" opacity=".35"/>' if isLit else ""
    flame = '<path d="M4 -34C10 -14 26 -8 24 14C22 32 10 38 0 38C-14 38 -24 28 -24 12C-24 -6 0 -12 4 -34Z" fill="$creamLight"/>' if isLit else ""
    return (f'<path d="M{x} -10V{y}" stroke="$ink" stroke-width="8"/><g transform="translate({x} {y}) scale({size})">{glow}'
            f'<path d="M-34 -68H34Q76 -40 76 0Q76 44 34 68H-34Q-76 44 -76 0Q-76 -40 -34 -68Z" fill="${colour}" stroke="$ink" stroke-width="10" stroke-linejoin="round"/>'
            f'<path d="M-28 -62Q-46 0 -28 62M28 -62Q46 0 28 62" fill="none" stroke="$ink" stroke-width="5" opacity=".35"/>{flame}'
            '<path d="M-38 -70H38M-38 70H38" stroke="$ink" stroke-width="22" stroke-linecap="round"/><path d="M-36 -70H36M-36 70H36" stroke="$sun" stroke-width="8" stroke-linecap="round"/></g>')


STEPS = [(0, 736, "nightLight"), (195, 646, "violet"), (390, 556, "coralDeep"), (585, 466, "coral"), (780, 376, "sunDeep")]

# For each menu the same as for the songs above, on a field of 974 x 847.
POSTERS = {
    "songs": (
        '<rect width="974" height="847" fill="$violet"/>' + record(487, 360, 1.08, "coral") +
        spread((("copper-carnival", 186, 246, -12), ("storm-kite", 788, 246, 12)), lambda song, x, y, turn: piece(f"covers/{song}", x, y, 0.74, turn, middle=(200, 200))) + ground("nightLight", 720) +
        stars((60, 60, 2), (910, 50, 1.8), (330, 40, 1.4), (640, 44, 1.6), (36, 480, 1.5), (940, 500, 1.6)),
        [("juno", "hey", 300, 780, 1.3), ("pip", "up", 660, 790, 1.4)],
        flying("down", 478, 640, 1.3, -10)),
    "singers": (
        '<rect width="974" height="847" fill="$night"/><g fill="$sunLight" opacity=".3"><path d="M120 -20L-60 860H420Z"/><path d="M487 -20L190 860H784Z"/><path d="M854 -20L554 860H1034Z"/></g>' +
        "".join(f'<path d="M{x - 44} -10H{x + 44}L{x + 58} 52H{x - 58}Z" fill="$violet" stroke="$ink" stroke-width="9" stroke-linejoin="round"/>' for x in (120, 487, 854)) +
        ground("clayDeep", 560, 30) + ground("clay", 700, 40),
        [("tamsin", "up", 190, 560, 0.94), ("gale", "up", 500, 548, 0.8), ("odette", "up", 800, 560, 0.98), ("bram", "up", 210, 806, 0.86), ("pip", "hey", 500, 812, 1.16), ("juno", "hey", 770, 806, 1.1)], ""),
    "challenges": (
        '<linearGradient id="climb" x1="0" y1="0" x2="0" y2="1"><stop stop-color="$night"/><stop offset=".6" stop-color="$skyDeep"/><stop offset="1" stop-color="$sky"/></linearGradient><rect width="974" height="847" fill="url(#climb)"/>' +
        '<circle cx="760" cy="230" r="250" fill="$skyLight" opacity=".3"/><circle cx="760" cy="230" r="190" fill="$cream"/>' + stars((70, 80, 2), (250, 60, 1.4), (420, 150, 1.8), (90, 330, 1.4), (560, 60, 1.6), (300, 300, 1.3)) +
        "".join(f'<rect x="{x - 6}" y="{y}" width="240" height="600" fill="${colour}" stroke="$ink" stroke-width="10"/><path d="M{x + 16} {y + 22}H{x + 170}" stroke="$creamLight" stroke-width="9" stroke-linecap="round" opacity=".4"/>' for x, y, colour in STEPS) +
        flag(868, 376, "coral"),
        [("bram", "right", 124, 752, 0.98), ("tamsin", "right", 478, 570, 0.94), ("pip", "hey", 780, 476, 1.04)],
        flying("left", 300, 440, 1.1, -14) + flying("up", 640, 180, 1.1, 10)),
    "achievements": (
        '<rect width="974" height="847" fill="$violet"/><rect x="56" y="70" width="862" height="560" rx="30" fill="$clay" stroke="$ink" stroke-width="12"/><rect x="92" y="106" width="790" height="488" rx="14" fill="$clayDeep" stroke="$ink" stroke-width="8"/>' +
        spread((("gold-record", 200, 214, -8), ("strut", 392, 206, 5), ("kite", 584, 214, -4), ("lighthouse", 776, 206, 8),
                ("cake", 200, 406, 6), ("moon-duet", 392, 400, -6), ("fireworks", 584, 406, 5), ("ticket", 776, 400, -7)), patch) + ground("nightLight", 740),
        [("pip", "hey", 250, 812, 1.1), ("juno", "up", 730, 812, 1.1)],
        flying("right", 490, 690, 1.3, -6)),
    "lanterns": (
        '<linearGradient id="evening" x1="0" y1="0" x2="0" y2="1"><stop stop-color="$night"/><stop offset="1" stop-color="$violet"/></linearGradient><rect width="974" height="847" fill="url(#evening)"/>' +
        stars((50, 300, 1.6), (250, 60, 1.4), (420, 330, 1.6), (590, 50, 1.5), (930, 60, 1.8), (930, 420, 1.4)) +
        spread(((130, 190, 1, "coral"), (340, 250, 0.8, "nightLight", False), (510, 150, 0.9, "sky"), (706, 216, 0.9, "sunDeep"), (860, 160, 0.85, "mint")), lantern) + ground("nightLight", 720),
        [("juno", "hey", 240, 790, 1.3), ("pip", "hey", 640, 800, 1.3)], ""),
    "event": (
        '<g transform="scale(2.435)">' + stripes(*("coral", "cream") * 5, "coral") + "</g>" + bunting(60, "sun", "sky", "mint") + ground("nightLight", 690),
        [("odette", "up", 180, 760, 1.1), ("gale", "up", 800, 770, 1.06), ("pip", "hey", 487, 806, 1.5)],
        flying("right", 330, 360, 1.3, 12) + flying("down", 650, 350, 1.2, -10)),
}


def main():
    table = json.loads((CAST / "poses.json").read_text())
    for song, (behind, figures, front) in COVERS.items():
        framed(f"covers/{song}", 400, 400, 50, f"{behind}\n{cast(table, figures)}\n{front}")
    poster(table)
    for menu, (behind, figures, front) in POSTERS.items():
        framed(f"ui/poster/{menu}", 974, 847, 34, f"{behind}\n{cast(table, figures)}\n{front}")


if __name__ == "__main__":
    main()
