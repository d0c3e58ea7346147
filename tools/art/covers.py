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
        save(f"covers/{song}", 400, 400, f'<clipPath id="frame"><path d="M0 0H400V400H0Z"/></clipPath>\n<g clip-path="url(#frame)">\n{behind}\n{cast}\n{front}\n</g>'.replace("><", ">\n<"), scale=1)


if __name__ == "__main__":
    main()
