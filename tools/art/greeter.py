"""Writes content/menu/greeting: Pip in a matchbox, who reacts to the rating of a song. The files have the format in
which programs for vector animation export a figure: nested timelines, and the names of the sprites.

    python3 tools/art/greeter.py

Lengths are in units of the pictures, and y points down. The parts of Pip and their places come from cast/poses.json.
"""
import json
import math
import re
from svg import ART, ROOT

OUT = ROOT / "content" / "menu" / "greeting"
PIP = json.loads((ART / "cast" / "poses.json").read_text())["pip"]["parts"]
RATE = 24
used = []


# Matrices as (a, b, c, d, x, y): x' = a x + c y + x, y' = b x + d y + y

def times(m, n):
    return (m[0] * n[0] + m[2] * n[1], m[1] * n[0] + m[3] * n[1], m[0] * n[2] + m[2] * n[3], m[1] * n[2] + m[3] * n[3],
            m[0] * n[4] + m[2] * n[5] + m[4], m[1] * n[4] + m[3] * n[5] + m[5])


def place(x=0, y=0, turn=0, scale=1):
    """Returns a matrix. `turn` is in degrees, counter-clockwise."""
    sx, sy = scale if isinstance(scale, (list, tuple)) else (scale, scale)
    c, s = math.cos(math.radians(turn)), math.sin(math.radians(turn))
    return (c * sx, -s * sx, s * sy, c * sy, x, y)


def numbers(m):
    values = [m[0], m[1], 0, 0, m[2], m[3], 0, 0, 0, 0, 1, 0, m[4], m[5], 0, 1]
    return [round(value, 4) + 0 for value in values]


# The content of keyframes

def sprite(name, m=place()):
    """Returns a picture. Its origin is that of its viewBox."""
    if name not in used:
        used.append(name)
    x, y = re.search(r'viewBox="(\S+) (\S+)', (ART / f"{name}.svg").read_text()).groups()
    return {"SI": {"SN": name.split("/")[-1], "IN": "", "BM": {"N": name, "POS": {"x": float(x), "y": float(y), "z": 0}},
                   "M3D": numbers(m)}}


def symbol(name, m=place(), first=1, loop=None, color=None):
    """Returns an instance of a symbol. With `loop` it is a graphic that begins at frame `first`, otherwise a movie clip
    that plays independently."""
    made = {"SN": name, "IN": "", "M3D": numbers(m)}
    made |= {"ST": "G", "LP": loop, "FF": first} if loop else {"ST": "MC"}
    if color:
        made["color"] = color
    return {"SI": made}


def layer(name, frames, **more):
    """Returns a layer. `frames` has pairs of a length and the list of elements, from back to front. A third value is
    the frame's label."""
    made, index = [], 0
    for frame in frames:
        made.append({"I": index, "DU": frame[0], "E": frame[1]} | ({"N": frame[2]} if len(frame) > 2 else {}))
        index += frame[0]
    return {"LN": name, "FR": made} | more


# Pip

def pip(pose):
    """Returns all parts of Pip in a pose. Its changes are written as in poses.json: in world units, and y points up."""
    def of(part):
        change, rest = pose.get(part, {}), PIP[part]
        own = place(100 * (rest["at"][0] + change.get("dx", 0)), -100 * (rest["at"][1] + change.get("dy", 0)),
                    change.get("turn", rest.get("turn", 0)), change.get("scale", 1))
        return times(of(rest["parent"]), own) if rest["parent"] else own

    shown = []
    for part in sorted(PIP, key=lambda part: PIP[part]["order"]):
        picture = pose.get(part, {}).get("sprite", PIP[part].get("sprite", part))
        if part == "flame":
            shown.append(symbol("Flame", of(part)))
        elif picture:
            shown.append(sprite("cast/pip/" + picture, of(part)))
    return shown


UP, OUT_UP = {"armFront": {"turn": -155}, "handFront": {"turn": 170, "sprite": "hand-match-lit"}}, {"armBack": {"turn": 150}}
LOOK = [{"eyes": {"dx": x}, "mouth": {"dx": x}} for x in (-0.07, 0.13)]
CHEER = UP | OUT_UP | {"handBack": {"sprite": "hand-open"}, "eyes": {"sprite": "eyes-happy"}, "mouth": {"sprite": "mouth-a"}}


def cheer(lean):
    return CHEER | {"torso": {"turn": 7 * lean, "scale": [1 - 0.03 * abs(lean), 1 + 0.05 * abs(lean)]}, "head": {"turn": -5 * lean},
                    "armFront": {"turn": -155 + 22 * lean}, "armBack": {"turn": 150 + 22 * lean}, "tail": {"turn": 24 * lean}}


def shrug(lift, tilt, **more):
    """Returns a pose in which Pip shrugs with raised hands. `tilt` turns the head to a side."""
    return {"torso": {"scale": [1 + 0.03 * lift, 1 - 0.06 * lift], "turn": tilt / 5}, "head": {"turn": tilt, "dy": -0.03 * lift},
            "eyes": {"dx": 0.005 * tilt}, "mouth": {"sprite": "mouth-miss", "dx": 0.003 * tilt},
            "armFront": {"turn": -70 - 18 * lift - tilt / 2}, "handFront": {"turn": 105 - tilt},
            "armBack": {"turn": 70 + 18 * lift - tilt / 2}, "handBack": {"sprite": "hand-open"}, "tail": {"turn": -tilt}} | more


SHRUGS = [(2, shrug(0.6, 4)), (2, shrug(1.5, 11)), (2, shrug(1.1, 14)), (3, shrug(0.9, 13)), (2, shrug(0.6, 7)),
          (2, shrug(0.7, -2, eyes={"sprite": "eyes-closed"})), (2, shrug(1.4, -10)), (2, shrug(1.1, -14)), (3, shrug(0.9, -13)),
          (2, shrug(0.5, -9)), (2, shrug(0, -5, eyes={"sprite": "eyes-closed"}))]

SYMBOLS = {
    "Flame": [layer("flame", [(3, [sprite("cast/pip/flame")]), (2, [sprite("cast/pip/flame-high")]),
                              (3, [sprite("cast/pip/flame")]), (2, [sprite("cast/pip/flame-low")])])],
    "Peek": [layer("pip", [(7, pip(LOOK[0])), (7, pip(LOOK[1])), (2, pip({"eyes": {"sprite": "eyes-closed"}})), (8, pip({}))])],
    "Shrug": [layer("pip", [(4, pip({"torso": {"scale": [1.04, 0.9]}})), *((length, pip(pose)) for length, pose in SHRUGS), (16, pip({}))])],
    "Cheer": [layer("pip", [(2, pip(cheer(lean))) for lean in (0, 0.6, 1, 0.6, 0, -0.6, -1, -0.6)])],
    "Spark": [layer("spark", [(1, [sprite("ui/greeting/spark", place(scale=0.4 + 0.7 * math.sin(math.pi * i / 12), turn=8 * i))])
                              for i in range(1, 12)])],
}

# The main timeline: a box appears, Pip looks out of it, then shrugs or cheers.

RIM, FLOOR = -58, 150  # height of the box's opening, and how deep Pip can hide in the box
PREPARE, EHH, YAY = 24, 44, 64


def ease_back(t):
    return 1 + 2.2 * (t - 1) ** 3 + 1.2 * (t - 1) ** 2


def box_scale(time, end):
    return max(min(ease_back(min(time / 8, 1)), min((end - time) / 5, 1)), 0.01)


def at(keys, time):
    """Returns the height at a time, smoothly interpolated. `keys` has pairs of a time and a height."""
    for (t0, y0), (t1, y1) in zip(keys, keys[1:]):
        if t0 <= time <= t1:
            part = (time - t0) / (t1 - t0)
            return y0 + (y1 - y0) * (0.5 - 0.5 * math.cos(math.pi * part))
    return keys[-1][1]


PARTS = [  # label, frames, size of the box, height of Pip's feet, Pip's symbol
    ("Prepare", PREPARE, lambda f: box_scale(f, 999), [(0, FLOOR + 90), (8, FLOOR + 90), (15, 52), (24, 58)], "Peek"),
    ("Ehh", EHH, lambda f: box_scale(99, 99 + EHH - f), [(0, 58), (6, -6), (9, 4), (28, 4), (38, FLOOR + 90)], "Shrug"),
    ("Yay", YAY, lambda f: box_scale(99, 99 + YAY - f),
     [(0, 58), (3, 74), (9, -96), (15, -16), (20, -70), (26, -16), (31, -60), (37, -16), (42, -50), (48, -10), (58, FLOOR + 90)], "Cheer"),
]
SPARKS = [(-120, -190, 0), (110, -240, 3), (-60, -330, 6), (140, -120, 8), (-150, -90, 5)]


def main_layers():
    rows = {name: [] for name in ("sparks", "box", "mask", "pip", "tray")}
    for label, length, size, heights, name in PARTS:
        for f in range(length):
            whole = place(scale=size(f))
            jump = at(heights, f)
            glow = {"M": "CBRT", "BRT": round(0.35 * max(0, 1 - f / 6), 3)} if label == "Yay" and f < 6 else None
            loop = "LP" if label == "Yay" else "PO"
            first = f % 16 + 1 if label == "Yay" else f + 1
            rows["box"].append((1, [sprite("ui/greeting/box", whole)]) + ((label,) if f == 0 else ()))
            rows["tray"].append((1, [sprite("ui/greeting/tray", times(whole, place(0, RIM - 14)))]))
            rows["mask"].append((1, [sprite("ui/greeting/window", place(0, RIM + 20))]))
            rows["pip"].append((1, [symbol(name, times(whole, place(0, jump)), first, loop, glow)]))
            seen = label == "Yay" and 6 <= f < 46
            rows["sparks"].append((1, [symbol("Spark", place(x, y), (f + later) % 11 + 1, "SF") for x, y, later in SPARKS] if seen else []))
    return [layer("sparks", rows["sparks"]), layer("box", rows["box"]), layer("mask", rows["mask"], LT="Clp"),
            layer("pip", rows["pip"], Clipped_by="mask"), layer("tray", rows["tray"])]


def write(name, value):
    (OUT / name).write_text(json.dumps(value, separators=(",", ":")) + "\n")


main = main_layers()
write("figure.json", {"AN": {"N": "Greeter", "SN": "Greeter", "TL": {"L": main}},
                      "SD": {"S": [{"SN": name, "TL": {"L": layers}} for name, layers in SYMBOLS.items()]},
                      "MD": {"FRT": RATE}})
write("sprites.json", {"ATLAS": {"SPRITES": [{"SPRITE": {"name": name}} for name in used]}})

# Each clip of the animator plays its part of the timeline.
start = 0
for label, length, *_ in PARTS:
    end = start + length
    last = end - 0.01 if label == "Prepare" else end - 1 + 0.99
    (OUT / f"{label}.asset").write_text(
        f"AnimationClip  length={length / RATE:g}\n    :AtlasImage.frame  ease=Linear  0={start}  {length / RATE:g}={last:g}\n")
    start = end
print(" ".join(used))
