"""Writes the singers of the loop music: content/loops/NAME.template and its dark twin in content/loops/night.

    python3 tools/art/singers.py

Each singer has a layer of music (content/loops/score.txt) and a dance for the eight beats of a loop.
"""
import json
from svg import ART
from lights import LIGHTS

OUT = ART.parent / "loops"

# For each singer: the layer of music, and the dance in odd and in even loops, with a letter for each beat.
SINGERS = {
    "juno": ("beat", "lrlrlrlr", "lrlrlr2y"), "halt": ("claps", ".h.h.h.h", ".h.h.hsh"), "neep": ("toms", "h.sh.shh", "h.shh.hs"),
    "glint": ("shine", "lrlrlrlr", "lrlrlrht"), "flash": ("sparks", "hs..h.ss", "hs..ht.."),
    "gloop": ("bass", "l.r.l.r.", "l.r.lrlr"), "bram": ("grumble", "1l1r1l1r", "1l1r1l3r"), "tallow": ("keys", "s.l.s.r.", "s.r.s.l."),
    "fold": ("koto", "lslsrsrs", "rsrslsls"), "gale": ("wind", "0.l.3.r.", "2.l.1.r."),
    "beam": ("brass", "..s..lhr", "..s..rhh"), "dyna": ("squeeze", "lrlrlrlr", "srslsrsl"), "neon": ("buzz", "hlhrhlhr", "hlhrhlht"),
    "strike": ("sticks", "lsrslsrs", "lsrslsht"), "jar": ("bells", "l..sr..s", "r..sl..s"),
    "pip": ("pip", "12131l01", "23212r10"), "odette": ("moon", "2.r.1.l0", "1.l.2.r3"), "tamsin": ("tamsin", "lr03lr1l", "lr30lr2y"),
}
LIGHT_STEPS = {"l": "Left", "r": "Right", "h": "Hop", "s": "Sing", "t": "Turn"}
CAST_STEPS = {"l": "danceLeft", "r": "danceRight", "y": "Hey", **{str(lane): f"Sing{lane}" for lane in range(4)}}

BEHIND = {"juno": 95, "pip": 295}  # drawing orders behind all parts of a figure; 195 for the others
PLACE = 0.3   # scale of a singer's place on the stage
HEIGHT = 1.42  # height of a singer on the stage, in world units


def steps(dance, names, beat):
    return " ".join(f"{{animationName={names[letter]} time={round(i * beat, 2):g}}}" for i, letter in enumerate(dance) if letter != ".")


def fields(name, names, night):
    layer, odd, even = SINGERS[name]
    beat, folder, length = (0.85, "loops/night", 6.8) if night else (0.6, "loops", 4.8)
    clips = f"{folder}/{layer}0" + ("" if night else f" {folder}/{layer}1")
    end = "-night" if night else ""
    twin = "isGlitch=yes" if night else f"swapCharacter=loops/night/{name}"
    return [f"        icon=loops/icon/{name}{end}  iconDie=loops/icon/{name}{end}-off  {twin}",
            f"        musicLoop={{musicLoops=[{clips}] timeLoop={length}}}",
            f"        animationDatas=[{steps(odd, names, beat)}]",
            f"        animationDatas2=[{steps(even, names, beat)}]"]


def light(name, night):
    """Returns the template of one of the shop's lights: its body, and the places of its face and arms."""
    face, (x, y), _ = LIGHTS[name]
    end = "-night" if night else ""
    scale = round(HEIGHT / 1.9 / PLACE, 2)
    lines = [name.capitalize() + ("Night" if night else "") + "  from=loops/Light",
             f"    +LoopCharacter  customScale=[{scale} {scale} 1]", *fields(name, LIGHT_STEPS, night),
             f"    +hip/body/SpriteRenderer  sprite=loops/{name}{end}"]
    for part, at in (("eyes", (0, -face)), ("mouth", (0, -face - 22)), ("armLeft", (-x, -y)), ("armRight", (x, -y))):
        lines.append(f"    ./hip/body/{part}  at=[{at[0] / 100:g} {at[1] / 100:g}]")
    if night:
        lines.append("    +Glow/SpriteRenderer  sprite=stage/shop/glow-night")
        lines += [f"    +hip/body/{part}/SpriteRenderer  sprite=loops/{part}-night" for part in ("eyes", "mouth")]
    return lines


def cast(name, night):
    height = json.loads((ART / "cast/poses.json").read_text())[name]["height"]
    scale = round(HEIGHT / height / PLACE, 2)
    tint = "  color={RVXColor r=0.52 g=0.42 b=0.85}" if night else ""
    return [name.capitalize() + ("Night" if night else "") + f"  from=cast/{name}",
            f"    +Character  as=LoopCharacter  customScale=[{scale} {scale} 1]{tint}", *fields(name, CAST_STEPS, night),
            f"    Glow  at=[0 -0.1]  scale={round(height / 1.3, 2):g}",
            f"        +SpriteRenderer  sprite=stage/shop/glow{'-night' if night else ''}  sortingOrder={BEHIND.get(name, 195)}"]


for name in SINGERS:
    for night in (False, True):
        path = OUT / ("night" if night else "") / f"{name}.template"
        path.write_text("\n".join((light if name in LIGHTS else cast)(name, night)) + "\n")
