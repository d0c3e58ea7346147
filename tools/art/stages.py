"""Draws a stage as the play shows it: stages.py OUT.png STAGE OPPONENT/POSE PIP-POSE [-s WIDTHxHEIGHT] [-p]

-p adds lanes, tap areas and some notes. The view is 10 world units high, or 5.625 wide where the window is narrower.
"""
import argparse
import json
import re
import subprocess
from poses import CAST, figure
from svg import ART, ROOT, paint

LANES = ("left", "down", "up", "right")
NOTES = ((0, 3.1), (1, 2.2), (3, 1.4), (2, 0.4), (0, -0.7), (1, -0.7), (3, -1.9))

count = 0


def sprite(name, x=0, y=0, scale=1, opacity=1):
    """One picture with its pivot at x y (world units, up)."""
    global count
    count += 1
    text = (ART / f"{name}.svg").read_text()
    left, top, width, height = map(float, re.search(r'viewBox="([^"]+)"', text)[1].split())
    pivot = re.search(r'data-pivot="([^"]+)"', text)
    px, py = map(float, pivot[1].split()) if pivot else (0.5, 0.5)
    body = re.sub(r"^<svg[^>]*>|</svg>\s*$", "", text)
    body = re.sub(r'id="(\w+)"', lambda m: f'id="n{count}{m[1]}"', body)
    body = re.sub(r'(url\(#|href="#)(\w+)', rf"\g<1>n{count}\2", body)
    return (f'<g transform="translate({100 * x} {-100 * y}) scale({scale}) translate({-(left + px * width)} {-(top + (1 - py) * height)})"'
            f' opacity="{opacity}">{body}</g>')


def singer(table, name, pose, x, y, scale, prefix):
    return sprite("stage/light/shadow", x, y, scale) + \
        f'<g transform="translate({100 * x} {-100 * y}) scale({scale})">{figure(table, name, pose, prefix)}</g>'


args = argparse.ArgumentParser()
args.add_argument("out")
args.add_argument("stage")
args.add_argument("opponent")
args.add_argument("pip")
args.add_argument("-s", "--size", default="540x960")
args.add_argument("-p", "--play", action="store_true")
args = args.parse_args()

width, height = map(int, args.size.split("x"))
half_height = max(500, 281.25 * height / width)
half_width = half_height * width / height

table = json.loads((CAST / "poses.json").read_text())
layers = json.loads((ART / "stage" / "stages.json").read_text())[args.stage]
picture = [(layer["order"], sprite(f'stage/{layer["sprite"]}', *layer.get("at", (0, 0)))) for layer in layers]
opponent, _, pose = args.opponent.partition("/")
picture += [(10, singer(table, "juno", "beat", 0.32, 1.0, 0.68, "j")),
            (11, singer(table, opponent, pose or "idle", -1.42, 0.12, 0.8, "o")),
            (12, singer(table, "pip", args.pip, 1.62, 0.04, 0.88, "p"))]
if args.play:
    for lane, name in enumerate(LANES):
        x = -2.1 + 1.4 * lane
        picture.append((30, sprite(f"play/lane/{name}", x)))
        picture.append((31, sprite(f"play/tap/{name}", x, -2.9)))
    for lane, y in NOTES:
        picture.append((32, sprite(f"play/note/{LANES[lane]}", -2.1 + 1.4 * lane, y, 1.6)))
    picture.append((33, sprite("play/word/perfect", 0, -1.2)))
body = "".join(text for _, text in sorted(picture, key=lambda pair: pair[0]))
svg = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
       f'viewBox="{-half_width} {-half_height} {2 * half_width} {2 * half_height}">{body}</svg>')
out = ROOT / "out" / args.out
subprocess.run(["rsvg-convert", "--unlimited", "-o", str(out)], input=paint(svg).encode(), check=True)
print(out)
