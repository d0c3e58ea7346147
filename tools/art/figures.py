"""Writes the figures of content/cast from cast/poses.json: a template, an animator controller and clips for each.

    python3 tools/art/figures.py

A pose only says where the parts are. This script decides how they get there: the body moves too far and then settles,
and loose parts follow a little later and swing further.
"""
import json
from svg import ART

OUT = ART.parent / "cast"

# The parts of each figure that hang loosely, and the seconds until it blinks.
LOOSE = {
    "pip": {"tail", "flame"},
    "bram": {"hat", "moustache"},
    "odette": {"moon", "star", "fringe"},
    "juno": {"cloud", "boltBack", "boltFront"},
    "tamsin": {"roof", "beamBack", "beamFront"},
    "gale": {"line", "bowler", "straw", "wool", "curlBack", "curlFront"},
}
WAIT = {"pip": 2.3, "bram": 3.1, "odette": 3.7, "juno": 2.7, "tamsin": 2.9, "gale": 4.1}

# How far each figure leans to the left and right on the beat, in degrees.
SWAY = {"pip": 7, "bram": 5, "odette": 7, "juno": 4, "tamsin": 9, "gale": 6}

# Fields of the component `Character`. The scale makes the figures as large as they should be beside each other, on any
# side of the stage.
SINGER = {
    "pip": {"isBoyfriendPrefab": "yes", "tag": "bf", "characterSelectionScale": 0.88},
    "bram": {"tag": "dad", "characterSelectionScale": 0.78},
    "odette": {"tag": "dad", "characterSelectionScale": 0.8},
    "juno": {"tag": "gf", "characterSelectionScale": 0.85},
    "tamsin": {"tag": "dad", "characterSelectionScale": 0.78},
    "gale": {"tag": "dad", "characterSelectionScale": 0.76},
}

# Drawing orders, so far apart that overlapping figures never mix their parts. Pip stands in front.
BEHIND = {"juno": 100, "bram": 200, "odette": 200, "tamsin": 200, "gale": 200, "pip": 300}

# Objects that are added below a part.
MORE = {
    ("bram", "hat"): """
        Smoke  at=[-0.02 0.5]
            +Particles  sprites=[cast/bram/smoke]  sortingOrder=238  burst=0  rate=1.1  isLoop=yes
                lifetime={least=1.4 most=2}  speed={least=0.3 most=0.45}  direction=100  spread=30
                size={least=0.3 most=0.45}  endSize=2.2  drag=0.3""",
}

SUNG = ["left", "down", "up", "right"]  # by lane


def text(value):
    """Writes a number without unnecessary digits, and a list in brackets."""
    if isinstance(value, (list, tuple)):
        return "[" + " ".join(text(each) for each in value) + "]"
    if isinstance(value, str):
        return value
    return f"{round(value, 3) + 0:g}"


def write(path, lines):
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text("\n".join(lines) + "\n")


class Figure:
    def __init__(self, name, row):
        self.name, self.parts, self.poses, self.overlays = name, row["parts"], row["poses"], row["overlays"]
        self.height, self.bar = row["height"], row["bar"]

    def path(self, part):
        parent = self.parts[part].get("parent")
        return f"{self.path(parent)}/{part}" if parent else part

    def sprite(self, part):
        name = self.parts[part].get("sprite", part)
        return f"cast/{self.name}/{name}" if name else ""

    def changes(self, pose):
        """Returns the changes of a pose as (part, property, difference from the rest pose), or the new picture for
        sprites."""
        found = []
        for part, change in pose.items():
            rest = self.parts[part]
            if "dx" in change or "dy" in change:
                found.append((part, "move", [change.get("dx", 0), change.get("dy", 0)]))
            if "turn" in change:
                found.append((part, "turn", change["turn"] - rest.get("turn", 0)))
            if "scale" in change:
                scale = change["scale"]
                found.append((part, "stretch", scale if isinstance(scale, list) else [scale, scale]))
            if "sprite" in change:
                found.append((part, "sprite", f"cast/{self.name}/{change['sprite']}"))
        return found

    def template(self):
        lines = [self.name.capitalize()]
        lines.append(f"    +Animator  controller=cast/{self.name}")
        fields = "".join(f"  {key}={value}" for key, value in SINGER[self.name].items())
        lines.append(f"    +Character  animator=.{fields}")
        if self.name != "gale":
            voice = f"Audio/voices/{self.name}"
            lines.append(f"        SoundFontClip={voice}  SoundFontTextAsset={voice}")
        lines.append(f"        idleClip=cast/{self.name}/danceLeft")
        holds = " ".join(f"cast/{self.name}/Hold{lane}" for lane in range(4))
        lines.append(f"        singLongClip=[{holds}]")
        lines.append(f"        icon=icons/{self.name}-calm  iconDie=icons/{self.name}-losing  iconFull=icons/{self.name}-winning")
        lines.append(f"        isCustomHealthBarColor=yes  healthBarColor={self.bar.lower()}")
        # The view only moves sideways to a singer, because the lanes are below. It moves so little that both singers'
        # faces stay visible on a narrow phone.
        lines.append("        footTranform=foot  offsetShowCam=1.3")
        self.tree(lines)
        lines.append("    foot")
        return lines

    def tree(self, lines, parent="", depth=1):
        for part, row in self.parts.items():
            if row.get("parent", "") != parent:
                continue
            indent = "    " * depth
            turn = f"  rotation={text(row['turn'])}" if row.get("turn") else ""
            place = f"  at={text(row['at'])}" if any(row["at"]) else ""
            lines.append(f"{indent}{part}{place}{turn}")
            if self.sprite(part):
                order = text(row.get("order", 0) + BEHIND[self.name])
                lines.append(f"{indent}    +SpriteRenderer  sprite={self.sprite(part)}  sortingOrder={order}")
            more = MORE.get((self.name, part), "").splitlines()[1:]
            lines += ["    " * (depth - 1) + line for line in more]
            self.tree(lines, part, depth + 1)

    def controller(self):
        lanes = range(4)
        lines = [f"AnimatorController  clips=cast/{self.name}"]
        lines.append("    parameters  " + "  ".join(f"{name}{lane}=trigger" for name in ["Sing", "MissNote"] for lane in lanes))
        lines.append("        " + "  ".join(f"{name}{lane}=trigger" for name in ["SingLongStart", "SingLongEnd"] for lane in lanes))
        lines.append("        " + "  ".join(f"SingLongSpeed{lane}=1" for lane in lanes))
        lines.append("        danceLeft=trigger  danceRight=trigger  Idle=trigger  IdleSpeed=1")
        lines.append("    Body")
        lines += ["        idle_stop  clip=cast/%s/Rest" % self.name,
                  "            idle_stop  when=Idle"]
        lines.append("        any")
        for lane in lanes:
            lines.append(f"            Sing{lane}  when=Sing{lane}  blend=0.07  ease=OutQuad")
        for lane in lanes:
            lines.append(f"            Hold{lane}  when=SingLongStart{lane}  blend=0.07  ease=OutQuad")
        for lane in lanes:
            lines.append(f"            Miss  when=MissNote{lane}  blend=0.06  ease=OutQuad")
        for side in ["danceLeft", "danceRight"]:
            lines.append(f"            {side}  when={side}  blend=0.09  ease=OutQuad")
        for side in ["danceLeft", "danceRight"]:
            lines += [f"        {side}  speedBy=IdleSpeed", "            idle_stop  after=1.5  blend=0.3"]
        for lane in lanes:
            lines += [f"        Sing{lane}", "            idle_stop  blend=0.14"]
        for lane in lanes:
            lines += [f"        Hold{lane}  speedBy=SingLongSpeed{lane}",
                      f"            idle_stop  when=SingLongEnd{lane}  blend=0.14",
                      "            idle_stop  blend=0.14"]
        lines += ["        Miss",
                  "            idle_stop  when=Idle  after=0.6  blend=0.2",
                  "            idle_stop  blend=0.2",
                  "        Hey",
                  "            idle_stop  blend=0.2"]
        lines += ["    Eyes", "        Wait", "            Blink", "        Blink", "            Wait"]
        return lines

    def track(self, part, what, keys):
        return f"{self.path(part)}.{what}", "  ".join(
            f"{text(time)}={f'{ease}({text(value)})' if ease else text(value)}" for time, value, ease in keys)

    def clip(self, length, tracks, loop=False, events=None):
        width = max((len(name) for name, _ in tracks), default=0) + 2
        lines = [f"AnimationClip  length={text(length)}" + ("  loop=yes" if loop else "")]
        lines += [f"    {name:<{width}}{keys}" for name, keys in tracks]
        return lines

    def posed(self, pose, length, accent=1.2, settle=0.12, leave=0.92):
        """Makes a clip in which the figure takes a pose, holds it and begins to leave it."""
        tracks = []
        for part, what, change in self.changes(pose):
            if what == "sprite":
                tracks.append(self.track(part, what, [(0, change, "")]))
            elif part in LOOSE[self.name]:
                tracks.append(self.track(part, what, [
                    (0, part_of(what, change, -0.4), ""), (settle * 1.4, part_of(what, change, 1.35), "OutSine"),
                    (settle * 2.6, change, "")]))
            else:
                keys = [(0, part_of(what, change, accent), ""), (settle, change, "OutQuad")]
                if leave != 1:
                    keys.append((length, part_of(what, change, leave), "InSine"))
                tracks.append(self.track(part, what, keys))
        return self.clip(length, tracks)

    def dance(self, pose, side):
        """Makes a clip for one beat: down on the beat, then up, leaning to one side. Its length of 1 is six sevenths of
        a beat."""
        changes = {(part, what): change for part, what, change in self.changes(pose)}
        move = changes.pop(("hip", "move"), [0, -0.04])
        changes.pop(("torso", "turn"), 0)
        squash = changes.pop(("torso", "stretch"), [1.04, 0.95])
        lean = SWAY[self.name] * side
        shift = 0.01 * lean
        tracks = [
            self.track("hip", "move", [(0, [shift, move[1] * 1.3], ""), (0.42, [shift * 0.8, 0.03], "OutSine"),
                                       (0.8, [shift * 0.6, 0], ""), (1, [shift * 0.4, -0.008], "")]),
            self.track("torso", "turn", [(0, -lean, ""), (0.42, -0.7 * lean, ""), (1, -0.4 * lean, "")]),
            self.track("torso", "stretch", [(0, part_of("stretch", squash, 1.15), ""),
                                            (0.38, part_of("stretch", squash, -0.5), "OutSine"), (0.75, [1, 1], "")]),
        ]
        head = changes.pop(("head", "move"), [0, 0])
        tracks.append(self.track("head", "move", [(0, [0, head[1] - 0.02], ""), (0.45, [0, 0.015], ""), (0.85, [0, 0], "")]))
        tracks.append(self.track("head", "turn", [(0, -0.6 * lean, ""), (0.5, lean, ""), (1, 0.5 * lean, "")]))
        for (part, what), change in changes.items():
            if (part, what) == ("head", "turn"):
                continue
            if what == "sprite":
                tracks.append(self.track(part, what, [(0, change, ""), (0.3, self.sprite(part), "")]))
            elif part in LOOSE[self.name]:
                tracks.append(self.track(part, what, [
                    (0, part_of(what, change, -0.35), ""), (0.22, part_of(what, change, 1.2), ""),
                    (0.6, part_of(what, change, -0.4), ""), (1, part_of(what, change, 0), "")]))
            else:
                tracks.append(self.track(part, what, [
                    (0, part_of(what, change, 1.15), ""), (0.45, part_of(what, change, -0.3), ""),
                    (0.9, part_of(what, change, 0), "")]))
        return self.clip(1, tracks)

    def rest(self):
        """Makes the clip of a figure that breathes, for the time before and after the music."""
        tracks = [self.track("hip", "move", [(0, [0, 0], ""), (1.1, [0, -0.015], ""), (2.2, [0, 0], "")]),
                  self.track("torso", "stretch", [(0, [1, 1], ""), (1.1, [1.012, 0.985], ""), (2.2, [1, 1], "")]),
                  self.track("head", "turn", [(0, 0, ""), (0.8, 1.5, ""), (1.7, -1, ""), (2.2, 0, "")])]
        for number, part in enumerate(part for part in self.parts if part in LOOSE[self.name]):
            late = 0.15 * (number % 4 + 1)
            tracks.append(self.track(part, "turn", [(0, 0, ""), (0.5 + late, 3, ""), (1.4 + late, -3, ""), (2.2, 0, "")]))
        return self.clip(2.2, tracks, loop=True)

    def hey(self):
        """Makes the clip of a jump: the figure crouches, jumps and lands."""
        tracks = []
        for part, what, change in self.changes(self.poses["hey"]):
            if what == "sprite":
                tracks.append(self.track(part, what, [(0, self.sprite(part), ""), (0.1, change, ""), (0.72, self.sprite(part), "")]))
                continue
            loose = 0.05 if part in LOOSE[self.name] else 0
            keys = [(0, part_of(what, change, -0.25), ""), (0.09 + loose, part_of(what, change, -0.35), ""),
                    (0.24 + loose, part_of(what, change, 1.12), "OutCubic"), (0.42 + loose, change, "")]
            if part in ("hip", "legBack", "legFront") and what == "move":
                keys += [(0.56, part_of(what, change, -0.3), "InQuad"), (0.72, part_of(what, change, 0), "OutSine")]
            else:
                keys += [(0.62, part_of(what, change, 0.8), ""), (0.8, part_of(what, change, 0), "")]
            tracks.append(self.track(part, what, keys))
        return self.clip(0.8, tracks)

    def write(self):
        folder = OUT / self.name
        write(OUT / f"{self.name}.template", self.template())
        write(OUT / f"{self.name}.asset", self.controller())
        for lane, pose in enumerate(SUNG):
            write(folder / f"Sing{lane}.asset", self.posed(self.poses[pose], 0.3))
            held = {part: dict(change) for part, change in self.poses[pose].items()}
            for part, change in self.overlays["hold"].items():
                held.setdefault(part, {}).update(change)
            write(folder / f"Hold{lane}.asset", self.posed(held, 0.5, accent=1.08, leave=1))
        write(folder / "Miss.asset", self.posed(self.poses["miss"], 0.5, accent=1.3, settle=0.16, leave=0.8))
        write(folder / "Hey.asset", self.hey())
        write(folder / "Rest.asset", self.rest())
        write(folder / "danceLeft.asset", self.dance(self.poses["beat"], -1))
        write(folder / "danceRight.asset", self.dance(self.poses.get("beat2", self.poses["beat"]), 1))
        write(folder / "Wait.asset", [f"AnimationClip  length={WAIT[self.name]}"])
        closed = [self.track(part, what, [(0, change, "")]) for part, what, change in self.changes(self.overlays["blink"])]
        write(folder / "Blink.asset", self.clip(0.13, closed))


def part_of(what, change, share):
    """Returns this share of a change. For scales, it is the share of the difference from 1."""
    if what == "stretch":
        return [1 + (value - 1) * share for value in change]
    if isinstance(change, list):
        return [value * share for value in change]
    return change * share


for name, row in json.loads((ART / "cast" / "poses.json").read_text()).items():
    Figure(name, row).write()
