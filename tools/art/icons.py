"""Writes icons/FIGURE-calm, -losing and -winning: the heads of the cast, put together from their parts."""
import json
from fit import ink_box
from poses import CAST, figure
from svg import ART, paint

MOODS = {
    "calm": {},
    "losing": {"eyes": "eyes-hurt", "mouth": "mouth-miss"},
    "winning": {"eyes": "eyes-happy", "mouth": "mouth-a"},
}
EXTRA = {("pip", "losing"): {"flame": "flame-low"}, ("pip", "winning"): {"flame": "flame-high"}, ("juno", "winning"): {"cloud": "cloud-flash"}}
SWEAT = '<path d="M{x} {y}c6 10 13 14 13 22a13 13 0 0 1 -26 0c0 -8 7 -12 13 -22Z" fill="$skyLight" stroke="$ink" stroke-width="5" stroke-linejoin="round"/>'

table = json.loads((CAST / "poses.json").read_text())
for name, row in table.items():
    parts = {"head": {**row["parts"]["head"], "parent": "", "at": [0, 0]}}
    # Whatever hangs on the head belongs to it, directly or through another part.
    for _ in row["parts"]:
        parts.update({part: value for part, value in row["parts"].items() if value["parent"] in parts})
    row["parts"] = parts
    for mood, sprites in MOODS.items():
        sprites = {**sprites, **EXTRA.get((name, mood), {})}
        row["poses"]["icon"] = {part: {"sprite": sprite} for part, sprite in sprites.items()}
        body = figure(table, name, "icon")
        box = ink_box(f'<svg xmlns="http://www.w3.org/2000/svg">{body}</svg>')
        if mood == "losing":
            body += paint(SWEAT.format(x=round(box.x + box.width - 24), y=round(box.y + box.height * 0.3)))
        # A square around the drawing, so that all icons stand alike in the bar.
        size = round(max(box.width, box.height) + 4)
        left, top = round(box.x + box.width / 2 - size / 2), round(box.y + box.height / 2 - size / 2)
        body = body.replace("><", ">\n<").replace("\n\n", "\n")
        file = ART / "icons" / f"{name}-{mood}.svg"
        file.parent.mkdir(exist_ok=True)
        file.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{left} {top} {size} {size}" data-scale="1.5">\n{body}\n</svg>\n')
