"""Writes covers/: one picture for each song, from the cast's poses over a scene of shapes."""
import json
from poses import CAST, figure
from svg import save

RAYS = "".join(f'<path transform="rotate({angle})" d="M0 0L-34 -420H34Z"/>' for angle in range(0, 360, 30))
BOLT = "M10 -30L-20 6H-3L-10 30L20 -6H3Z"
STAR = "M0 -10Q2 -2 10 0Q2 2 0 10Q-2 2 -10 0Q-2 -2 0 -10Z"


def rays(ground, light, x=200, y=230):
    return f'<rect width="400" height="400" fill="${ground}"/><g transform="translate({x} {y})" fill="${light}" opacity=".5">{RAYS}</g>'


def stars(*places):
    return "".join(f'<path transform="translate({x} {y}) scale({size})" d="{STAR}" fill="$cream"/>' for x, y, size in places)


def hill(colour, y=330, bow=40):
    return f'<path d="M0 {y}Q200 {y - bow} 400 {y}V400H0Z" fill="${colour}" stroke="$ink" stroke-width="6"/>'


# Song: what lies behind | figures: name, pose, feet x y, scale | what lies in front.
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
    "lamplight-strut": (
        '<rect width="400" height="400" fill="$nightLight"/>' + stars((60, 60, 1.6), (340, 90, 1.3), (120, 130, 1), (290, 36, 1)) +
        '<path d="M200 70L20 400H380Z" fill="$sun" opacity=".8"/><path d="M200 70L90 400H310Z" fill="$sunLight" opacity=".8"/>' + hill("clayDeep", 346, 24) +
        '<path d="M200 -10V26" stroke="$ink" stroke-width="12"/><path d="M166 24H234L252 76H148Z" fill="$coral" stroke="$ink" stroke-width="8" stroke-linejoin="round"/>'
        '<path d="M176 80A24 22 0 0 0 224 80Z" fill="$creamLight" stroke="$ink" stroke-width="7"/>',
        [("bram", "left", 138, 370, 0.7), ("pip", "left", 326, 368, 0.78)], ""),
    "tutorial": (
        rays("mint", "mintLight") +
        "".join(f'<rect x="{100 * step - 4}" y="{356 - 34 * step}" width="108" height="400" fill="${colour}" stroke="$ink" stroke-width="6"/>'
                for step, colour in enumerate(("coral", "sky", "mintDeep", "sun"))),
        [("juno", "idle", 306, 254, 0.74), ("pip", "up", 112, 330, 0.9)], ""),
}


def main():
    table = json.loads((CAST / "poses.json").read_text())
    for song, (behind, figures, front) in COVERS.items():
        cast = "\n".join(f'<g transform="translate({x} {y}) scale({f"{scale} {scale}" if scale > 0 else f"{scale} {-scale}"})">{figure(table, name, pose, f"f{index}")}</g>'
                         for index, (name, pose, x, y, scale) in enumerate(figures))
        save(f"covers/{song}", 400, 400, f'<clipPath id="frame"><rect x="4" y="4" width="392" height="392" rx="52"/></clipPath>\n<g clip-path="url(#frame)">\n{behind}\n{cast}\n{front}\n</g>\n<rect x="6" y="6" width="388" height="388" rx="50" fill="none" stroke="$ink" stroke-width="12"/>'.replace("><", ">\n<"), scale=1)


if __name__ == "__main__":
    main()
