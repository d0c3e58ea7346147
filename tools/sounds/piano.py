"""Makes the sounds of the piano: Audio/piano has its 88 keys one after the other, Audio/voices/piano only a middle
C."""
import math
import random
import subprocess
from array import array
from pathlib import Path

AUDIO = Path(__file__).resolve().parents[2] / "content" / "Audio"
RATE = 24000
KEYS = range(21, 109)


def strike(key, seconds):
    """Returns the sound of one key. Piano strings are stiff, so their overtones are slightly too high. Higher overtones
    fade faster."""
    pitch = 440 * 2 ** ((key - 69) / 12)
    length = int(seconds * RATE)
    sound = [0.0] * length
    stiffness = 0.00008 * 2 ** ((key - 45) / 12)
    for partial in range(1, 13):
        frequency = pitch * partial * math.sqrt(1 + stiffness * partial * partial)
        if frequency > RATE * 0.42:
            break
        level = 1 / partial ** (1 + (key - 21) / 110)
        fade = math.exp(-(0.9 + (key - 21) / 16 + partial * 0.5) / RATE)
        turn, before, now = 2 * math.cos(2 * math.pi * frequency / RATE), 0.0, math.sin(2 * math.pi * frequency / RATE)
        for i in range(length):
            sound[i] += before * level
            before, now = now * fade, (turn * now - before) * fade
    hammer = random.Random(key)
    for i in range(RATE // 80):
        sound[i] += hammer.uniform(-0.25, 0.25) * (1 - i * 80 / RATE)
    loudest = max(map(abs, sound))
    for i in range(length):
        sound[i] *= 0.6 / loudest * min(1, i / 40, (length - i) / (0.1 * RATE))
    return sound


def write(name, sound):
    samples = array("f", sound).tobytes()
    subprocess.run(["ffmpeg", "-v", "error", "-y", "-f", "f32le", "-ar", str(RATE), "-ac", "1", "-i", "-", "-q:a", "0",
                    AUDIO / f"{name}.ogg"], input=samples, check=True)


write("piano", [sample for key in KEYS for sample in strike(key, 0.75)])
write("voices/piano", strike(60, 1.5))
