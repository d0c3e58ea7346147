"""Draws the cast's poses from cast/poses.json: poses.py OUT.png [-c CELL] [-b COLOUR] [-k] FIGURE[/POSE]...

-k draws everything in black, to check the silhouettes.
"""
import argparse
import json
import math
import re
import subprocess
from svg import ART, ROOT, paint

CAST = ART / "cast"


def times(a, b):
    """Multiplies two transforms, each with the values a b c d e f of SVG's matrix()."""
    return (a[0] * b[0] + a[2] * b[1], a[1] * b[0] + a[3] * b[1], a[0] * b[2] + a[2] * b[3], a[1] * b[2] + a[3] * b[3],
            a[0] * b[4] + a[2] * b[5] + a[4], a[1] * b[4] + a[3] * b[5] + a[5])


def local(at, change):
    """Returns a part's transform relative to its parent. In the table, y points up and angles are counter-clockwise; in
    SVG, it is the opposite."""
    x, y = at[0] + change.get("dx", 0), at[1] + change.get("dy", 0)
    turn = -math.radians(change.get("turn", 0))
    scale = change.get("scale", 1)
    sx, sy = scale if isinstance(scale, list) else (scale, scale)
    cos, sin = math.cos(turn), math.sin(turn)
    return (cos * sx, sin * sx, -sin * sy, cos * sy, 100 * x, -100 * y)


def figure(table, name, pose, prefix=""):
    """Returns the SVG text of a figure in one pose, with its feet at 0 0. "left+hold" is a pose with an overlay."""
    parts, changes = table[name]["parts"], {}
    for layer in pose.split("+"):
        for part, change in {**table[name]["poses"], **table[name]["overlays"]}[layer].items():
            changes[part] = {**changes.get(part, {}), **change}
    unknown = set(changes) - set(parts)
    if unknown:
        raise SystemExit(f"{name}/{pose}: no part {', '.join(sorted(unknown))}")
    placed = {}

    def place(part):
        if part not in placed:
            row = parts[part]
            own = local(row["at"], {**row, **changes.get(part, {})})
            placed[part] = times(place(row["parent"]), own) if row.get("parent") else own
        return placed[part]

    drawn = []
    for index, part in enumerate(sorted(parts, key=lambda part: parts[part].get("order", 0))):
        sprite = changes.get(part, {}).get("sprite", parts[part].get("sprite", part))
        if not sprite:
            continue
        text = (CAST / name / f"{sprite}.svg").read_text()
        text = re.sub(r"^<svg[^>]*>|</svg>\s*$", "", text)
        text = re.sub(r'id="(\w+)"', lambda m: f'id="{prefix}{index}{m[1]}"', text)
        text = re.sub(r'(url\(#|href="#)(\w+)', rf"\g<1>{prefix}{index}\2", text)
        matrix = " ".join(f"{number:.4f}" for number in place(part))
        drawn.append(f'<g transform="matrix({matrix})">{text}</g>')
    return "".join(drawn)


def main():
    args = argparse.ArgumentParser()
    args.add_argument("out")
    args.add_argument("names", nargs="+")
    args.add_argument("-c", "--cell", type=int, default=300)
    args.add_argument("-n", "--columns", type=int, default=6)
    args.add_argument("-b", "--background", default="$violet")
    args.add_argument("-k", "--black", action="store_true")
    args = args.parse_args()

    table = json.loads((CAST / "poses.json").read_text())
    wanted = []
    for name in args.names:
        name, _, pose = name.partition("/")
        wanted += [(name, pose) for pose in ([pose] if pose else [*table[name]["poses"], "idle+blink", "left+hold"])]

    cell, columns = args.cell, min(args.columns, len(wanted))
    rows = -(-len(wanted) // columns)
    tallest = max(table[name]["height"] for name, _ in wanted) * 100 + 60
    zoom = (cell - 30) / tallest
    cells = []
    for index, (name, pose) in enumerate(wanted):
        x, y = index % columns * cell, index // columns * cell
        shape = figure(table, name, pose, f"f{index}")
        if args.black:
            shape = re.sub(r'(fill|stroke|stop-color)="#\w+"', r'\1="#000000"', shape)
        cells.append(f'<g transform="translate({x + cell / 2} {y + cell - 24}) scale({zoom})"><path d="M-150 0H150" stroke="#FFFFFF" opacity=".3"/>{shape}</g>'
                     f'<text x="{x + cell / 2}" y="{y + cell - 6}" font-size="12" text-anchor="middle" fill="white">{name} {pose}</text>')
    sheet = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{columns * cell}" height="{rows * cell}">'
             f'<rect width="100%" height="100%" fill="{paint(args.background)}"/>{"".join(cells)}</svg>')
    out = ROOT / "out" / args.out
    out.parent.mkdir(exist_ok=True)
    subprocess.run(["rsvg-convert", "--unlimited", "-o", str(out)], input=sheet.encode(), check=True)
    print(out)


if __name__ == "__main__":
    main()
