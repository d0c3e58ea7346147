"""Writes a single picture for each figure of the cast: heads to icons/ (calm, losing, winning), whole figures to
portraits/."""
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
# Parts that would leave too little room for the face, with smaller ones or nothing in their place.
SMALLER = {"tamsin": {"beamBack": "beam-low", "beamFront": "beam-low"}, "gale": {"straw": "", "wool": ""}}
SWEAT = '<path d="M{x} {y}c6 10 13 14 13 22a13 13 0 0 1 -26 0c0 -8 7 -12 13 -22Z" fill="$skyLight" stroke="$ink" stroke-width="5" stroke-linejoin="round"/>'

PORTRAITS = {"": "idle", "-win": "hey", "-lose": "miss"}


def write(path, body, box, texels, square=False):
    """Writes a drawing with a viewBox around `box`. Pictures that are shown in a row need a `square` one."""
    width, height = round(box.width + 4), round(box.height + 4)
    if square:
        width = height = max(width, height)
    left, top = round(box.x + box.width / 2 - width / 2), round(box.y + box.height / 2 - height / 2)
    file = ART / f"{path}.svg"
    file.parent.mkdir(exist_ok=True)
    body = body.replace("><", ">\n<").replace("\n\n", "\n")
    file.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{left} {top} {width} {height}" data-scale="{texels}">\n{body}\n</svg>\n')


def box_of(body):
    return ink_box(f'<svg xmlns="http://www.w3.org/2000/svg">{body}</svg>')


def portraits(table, name):
    for suffix, pose in PORTRAITS.items():
        body = figure(table, name, pose)
        write(f"portraits/{name}{suffix}", body, box_of(body), 1)


def heads(table, name):
    row = table[name]
    parts = {"head": {**row["parts"]["head"], "parent": "", "at": [0, 0]}}
    # Adds all parts that are attached to the head, directly or through another part.
    for _ in row["parts"]:
        parts.update({part: value for part, value in row["parts"].items() if value["parent"] in parts})
    row["parts"] = parts
    for mood, sprites in MOODS.items():
        sprites = {**sprites, **SMALLER.get(name, {}), **EXTRA.get((name, mood), {})}
        row["poses"]["icon"] = {part: {"sprite": sprite} for part, sprite in sprites.items()}
        body = figure(table, name, "icon")
        box = box_of(body)
        if mood == "losing":
            body += paint(SWEAT.format(x=round(box.x + box.width - 24), y=round(box.y + box.height * 0.3)))
        write(f"icons/{name}-{mood}", body, box, 1.5, square=True)


if __name__ == "__main__":
    table = json.loads((CAST / "poses.json").read_text())
    for name in table:
        portraits(table, name)
        heads(table, name)
