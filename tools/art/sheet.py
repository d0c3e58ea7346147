"""Draws many sprites on one picture: sheet.py OUT.png [-c CELL] [-b COLOUR] SPRITE-OR-FOLDER... (names below
content/art)."""
import argparse
import re
import subprocess
from svg import ART, ROOT, paint

args = argparse.ArgumentParser()
args.add_argument("out")
args.add_argument("names", nargs="+")
args.add_argument("-c", "--cell", type=int, default=200)
args.add_argument("-n", "--columns", type=int, default=8)
args.add_argument("-b", "--background", default="$violet")
args = args.parse_args()

files = []
for name in args.names:
    files += sorted((ART / name).rglob("*.svg")) if (ART / name).is_dir() else [ART / f"{name}.svg"]

cell, columns = args.cell, min(args.columns, len(files))
rows = -(-len(files) // columns)
parts = []
for index, file in enumerate(files):
    text = file.read_text()
    # Gets unique names for the gradients and filters of each file, because all files are joined to one.
    text = re.sub(r'id="(\w+)"', rf'id="s{index}\1"', text)
    text = re.sub(r'(url\(#|href="#)(\w+)', rf"\1s{index}\2", text)
    x, y = index % columns * cell, index // columns * (cell + 16)
    text = text.replace("<svg ", f'<svg x="{x + 4}" y="{y + 4}" width="{cell - 8}" height="{cell - 8}" ', 1)
    label = str(file.relative_to(ART))[:-4]
    parts.append(f'{text}<text x="{x + cell / 2}" y="{y + cell + 10}" font-size="10" text-anchor="middle" fill="white">{label}</text>')

sheet = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{columns * cell}" height="{rows * (cell + 16)}">'
         f'<rect width="100%" height="100%" fill="{paint(args.background)}"/>{"".join(parts)}</svg>')
out = ROOT / "out" / args.out
out.parent.mkdir(exist_ok=True)
subprocess.run(["rsvg-convert", "--unlimited", "-o", str(out)], input=sheet.encode(), check=True)
print(out)
