"""Functions for scripts that write many similar pictures. Colours have the names of the palette, files those of the
sprites."""
import re
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
ART = ROOT / "content" / "art"


def palette():
    """Reads the colours of palette.md by name: sun, sunLight, sunDeep, ..."""
    colours = {}
    for line in (ART / "palette.md").read_text().splitlines():
        cells = [cell.strip(" `") for cell in line.split("|")]
        if len(cells) < 6 or not any(cell.startswith("#") for cell in cells[2:5]):
            continue
        name = cells[1].lower()
        for suffix, colour in zip(("Light", "", "Deep"), cells[2:5]):
            if colour:
                colours[name + suffix] = colour
    return colours


COLOURS = palette()


def paint(text):
    """Replaces words like $sunDeep by the colours of the palette."""
    return re.sub(r"\$(\w+)", lambda word: COLOURS[word.group(1)], text)


def save(name, width, height, body, **data):
    """Writes one sprite. `data` (pivot, border, scale) becomes attributes like data-pivot."""
    attributes = "".join(f' data-{key}="{value}"' for key, value in data.items())
    lines = [line for line in paint(body).strip("\n").splitlines() if line.strip()]
    margin = min(len(line) - len(line.lstrip()) for line in lines)
    text = "\n".join("  " + line[margin:] for line in lines)
    path = ART / f"{name}.svg"
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}"{attributes}>\n{text}\n</svg>\n')
