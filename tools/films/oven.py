#!/usr/bin/env python3
"""Makes the film of the fire in the oven of First Bread: a loop of four seconds, drawn from the picture of the oven."""
import math
import pathlib
import random
import re
import subprocess
import tempfile

STAGE = pathlib.Path(__file__).resolve().parents[2] / "mods/first-bread"
SECONDS, RATE = 4, 20
VIEW = "-170 -270 340 330"  # the part of the oven's drawing that shows its mouth
FLOOR, HEIGHT = 60, 236
# For each colour of flame: how far it sways, how far it stretches, and how often it does so in a loop.
FLAMES = {"#F08A24": (18, 26, 2), "#FFC83D": (14, 22, 3)}


def flicker(path, time, sway, stretch, rounds):
    """Moves each point of a flame. Higher points move further, and the bottom stays in place."""

    def move(point):
        x, y = map(float, point.groups())
        part = (FLOOR - y) / HEIGHT
        turn = 2 * math.pi * time * rounds
        x += sway * part * (math.sin(turn + y / 40) + math.sin(turn * 2 + x / 30) / 2)
        y += stretch * part * math.sin(turn * 2 + x / 25)
        return f"{x:.1f} {y:.1f}"

    return re.sub(r"(-?\d+) (-?\d+)", move, path)


def sparks(time):
    dice = random.Random(4)
    for _ in range(9):
        x, start, size = dice.uniform(-80, 80), dice.random(), dice.uniform(3, 6)
        age = (time + start) % 1
        yield (
            f'<circle cx="{x + 12 * math.sin(9 * age + x):.1f}" cy="{20 - 220 * age:.1f}" '
            f'r="{size * (1 - age):.1f}" fill="#FFE99A"/>'
        )


def draw(oven, time):
    for color, ways in FLAMES.items():
        oven = re.sub(
            rf'd="(M[^"]*)" fill="{color}"/>',
            lambda found: f'd="{flicker(found[1], time, *ways)}" fill="{color}"/>',
            oven,
            count=1,
        )
    oven = re.sub(r'viewBox="[^"]*"', f'viewBox="{VIEW}"', oven, count=1)
    return oven.replace("</svg>", "".join(sparks(time)) + "</svg>")


def main():
    oven = (STAGE / "art/first-bread/oven.svg").read_text()
    (STAGE / "film").mkdir(exist_ok=True)
    with tempfile.TemporaryDirectory() as folder:
        for i in range(SECONDS * RATE):
            picture = f"{folder}/{i:03}"
            pathlib.Path(picture + ".svg").write_text(draw(oven, i / (SECONDS * RATE)))
            subprocess.run(["rsvg-convert", "-w", "272", "-h", "264", picture + ".svg", "-o", picture + ".png"], check=True)
        subprocess.run(
            f"ffmpeg -v error -y -framerate {RATE} -i {folder}/%03d.png -c:v libvpx-vp9 -pix_fmt yuv420p "
            f"-b:v 0 -crf 30 -deadline good -cpu-used 1".split() + [STAGE / "film/oven.webm"],
            check=True,
        )


if __name__ == "__main__":
    main()
