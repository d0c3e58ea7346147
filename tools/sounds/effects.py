"""Makes the sound effects of content/Audio: python3 tools/sounds/effects.py [NAME...]

The effects sound like wood, glass and small flames. Each is a mix of a few struck or blown sounds.
"""
import math
import random
import struct
import subprocess
import sys
from pathlib import Path

OUT = Path(__file__).resolve().parents[2] / "content" / "Audio"
RATE = 48000

# Partials as (factor of the pitch, level, how fast it fades)
WOOD = [(1, 1, 1), (3.9, 0.35, 3), (9.2, 0.12, 6)]
GLASS = [(1, 1, 1), (2.76, 0.4, 1.6), (5.4, 0.2, 2.6), (8.9, 0.08, 4)]
BELL = [(0.5, 0.3, 0.7), (1, 1, 1), (2, 0.5, 1.3), (3, 0.25, 1.7), (4.2, 0.15, 2.4)]


def note(name):
    """Returns the frequency of a note like c5, f#4 or bb3."""
    step = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}[name[0]]
    step += name.count("#") - name[1:].count("b")
    return 440 * 2 ** ((step - 9) / 12 + int(name[-1]) - 4)


def struck(pitch, seconds, partials=WOOD, level=1, glide=1):
    """Returns a struck sound that fades to a thousandth of its level. `glide` is the factor for its pitch at the
    end."""
    pitch = note(pitch) if isinstance(pitch, str) else pitch
    fade, count = 6.9 / seconds, int(seconds * RATE)
    sound, phase = [], 0
    for i in range(count):
        at = i / count
        phase += 2 * math.pi * pitch * glide ** at / RATE
        value = sum(size * math.exp(-fade * speed * i / RATE) * math.sin(phase * factor)
                    for factor, size, speed in partials)
        sound.append(level * value * min(1, i / 48) * min(1, (count - i) / 240))
    return sound


def air(seconds, low, high, level=1, attack=0.01, fade=5, seed=1):
    """Returns noise between two frequencies. Each may change during the sound: (from, to)."""
    low, high = [pair if isinstance(pair, tuple) else (pair, pair) for pair in (low, high)]
    chance, count = random.Random(seed), int(seconds * RATE)
    sound, under, over, over2 = [], 0, 0, 0
    for i in range(count):
        at = i / count
        cut = lambda pair: 1 - math.exp(-2 * math.pi * pair[0] * (pair[1] / pair[0]) ** at / RATE)
        white = chance.uniform(-1, 1)
        over += cut(high) * (white - over)
        over2 += cut(high) * (over - over2)
        under += cut(low) * (over2 - under)
        swell = min(1, i / RATE / attack) * math.exp(-fade * at) * min(1, (count - i) / 480)
        sound.append(level * 3 * (over2 - under) * swell)
    return sound


def voice(pitch, seconds, vowel=(700, 1200), level=1, glide=1, seed=1):
    """Returns a short sound of one voice."""
    chance, count = random.Random(seed), int(seconds * RATE)
    wobble, phase, sound = chance.uniform(4, 7), chance.random() * 6, []
    formants = [[formant, 0.0, 0.0] for formant in vowel]
    for i in range(count):
        at = i / count
        phase += pitch * glide ** at * (1 + 0.02 * math.sin(2 * math.pi * wobble * i / RATE)) / RATE
        source = 1 - 2 * (phase % 1)
        value = 0
        for state in formants:
            step = 2 * math.sin(math.pi * state[0] / RATE)
            state[2] += step * state[1]
            state[1] += step * (source - state[2] - 0.25 * state[1])
            value += state[1]
        sound.append(level * value * min(1, at * 8) * min(1, (1 - at) * 2.5))
    return sound


def crowd():
    parts, chance = [], random.Random(5)
    for i in range(22):
        pitch = chance.choice([150, 190, 230, 300, 360]) * chance.uniform(0.92, 1.08)
        vowel = chance.choice([(750, 1200), (500, 1000), (850, 1500)])
        parts.append((chance.uniform(0, 0.5), voice(pitch, chance.uniform(1.4, 2.2), vowel, 0.08, 1.15, i)))
    for i in range(110):
        level = chance.uniform(0.06, 0.2)
        parts.append((chance.uniform(0.1, 2.3), air(0.05, 900, 3500, level, 0.001, 6, i)))
    return parts


def chord(pitches, seconds, partials, gap, level=0.5):
    return [(i * gap, struck(pitch, seconds, partials, level)) for i, pitch in enumerate(pitches)]


# Each effect is a list of (seconds, sound).
EFFECTS = {
    "se_bt": lambda: [(0, struck("e5", 0.12, WOOD))],
    "se_bt_ok": lambda: chord(["g5", "c6"], 0.35, GLASS, 0.07),
    "se_bt_cancel": lambda: chord(["e5", "b4"], 0.25, WOOD, 0.07, 0.7),
    "toast": lambda: chord(["g5", "a5"], 0.3, BELL, 0.06, 0.5),
    # For icons that appear and disappear, as notes of a scale.
    **{f"pop{i}": lambda pitch=pitch: [(0, struck(pitch, 0.14, WOOD, 1, 1.12))]
       for i, pitch in enumerate(["c5", "d5", "e5", "g5", "a5"])},
    "clickText": lambda: [(0, struck("a5", 0.05, WOOD)), (0, air(0.02, 2000, 6000, 0.3, 0.001))],
    "pixelText": lambda: [(0, voice(310, 0.08, (600, 1100), 1, 1.1))],
    "talkPip": lambda: [(0, voice(540, 0.07, (900, 1900), 0.8, 1.18))]  # Pip has the highest voice
    + [(0, air(0.03, 2500, 8000, 0.25, 0.001))],
    "confirmMenu": lambda: [(0, air(0.5, (900, 2500), (3000, 9000), 0.5, 0.12, 4))]  # like a match that is struck
    + [(0.14 + at, sound) for at, sound in chord(["c5", "e5", "g5", "c6"], 1.0, GLASS, 0.06, 0.4)],
    "missnote1": lambda: [(0, struck(170, 0.28, WOOD, 1, 0.55)), (0, air(0.2, 300, (2500, 600), 1.4))],
    "missnote2": lambda: [(0, struck(150, 0.28, WOOD, 1, 0.55)), (0, air(0.22, 250, (2200, 500), 1.4, seed=2))],
    "missnote3": lambda: [(0, struck(190, 0.26, WOOD, 1, 0.5)), (0, air(0.18, 350, (2800, 700), 1.4, seed=3))],
    "gameOver": lambda: [(0, air(0.9, 200, (3000, 250), 0.7, 0.02, 3))]  # like a flame that goes out
    + chord(["g4", "eb4", "c4"], 1.4, BELL, 0.28, 0.5),
    "gameOverEnd": lambda: [(0, air(0.5, (900, 2500), (3000, 9000), 0.4, 0.12, 4))]
    + [(0.1 + at, sound) for at, sound in chord(["c4", "g4", "c5", "e5", "g5"], 1.6, BELL, 0.09, 0.35)],
    "cheeringppl": crowd,
    # The result: the numbers tick, "win" leads to the music that begins 0.317 s later, and the stars appear on its
    # beats.
    "tick": lambda: [(0, struck("g6", 0.04, WOOD, 0.6))],
    "win": lambda: chord(["g4", "c5", "e5", "g5"], 0.5, GLASS, 0.079, 0.4)
    + [(0.317 + at, sound) for at, sound in chord(["c5", "e5", "g5", "c6", "e6"], 1.5, BELL, 0.008, 0.4)]
    + [(0.317, air(0.9, (1500, 3000), (5000, 10000), 0.4, 0.005, 4))]
    + [(0.4 + at, sound) for at, sound in crowd()],
    "lose": lambda: chord(["e4", "eb4", "d4"], 0.5, BELL, 0.2, 0.4)
    + [(0.62 + at, sound) for at, sound in chord(["a3", "c4", "e4"], 1.6, BELL, 0.05, 0.4)],
    **{f"star{i}": lambda pitches=pitches: chord(pitches, 0.8, GLASS, 0.04, 0.5) + [(0, struck(180, 0.12, WOOD, 0.5, 0.6))]
       for i, pitches in enumerate([["c5", "g5"], ["e5", "c6"], ["g5", "e6", "c7"]])},
    # The shots of the guns: a cork, a bubble, and a star from a sling
    "gun-1": lambda: [(0, struck(360, 0.17, WOOD, 1, 1.7)), (0, air(0.12, 500, 4000, 0.6, 0.001, 8))],
    "gun-2": lambda: [(0, struck(520, 0.19, GLASS, 0.8, 2.1)), (0.03, struck(300, 0.12, WOOD, 0.4, 1.8))],
    "gun-3": lambda: [(0, struck("a3", 0.1, WOOD, 0.8, 1.4))] + chord(["e6", "b6"], 0.2, GLASS, 0.02, 0.5),
    # The countdown: three equal sounds, and the one that starts the song
    "intro1": lambda: [(0, struck("g4", 0.4, BELL)), (0, struck("g5", 0.1, WOOD, 0.5))],
    "intro2": lambda: [(0, struck("g4", 0.4, BELL)), (0, struck("g5", 0.1, WOOD, 0.5))],
    "intro3": lambda: [(0, struck("g4", 0.4, BELL)), (0, struck("g5", 0.1, WOOD, 0.5))],
    "intro4": lambda: chord(["c5", "g5", "c6"], 0.9, BELL, 0, 0.5)
    + [(0, air(0.6, (700, 1800), (4000, 9000), 0.35, 0.02, 4))],
}

# The highest level of an effect, 0.7 if it isn't listed. Sounds that repeat quickly are quieter, those of the countdown
# louder.
PEAKS = {"tick": 0.2, "gun-1": 0.35, "gun-2": 0.35, "gun-3": 0.35, "talkPip": 0.54, "pixelText": 0.6,
         "intro1": 0.95, "intro2": 0.95, "intro3": 0.95, "intro4": 0.95}


TAIL = 240  # samples of silence after each effect, because the encoder drops the last 128


def save(name, parts):
    length = max(int(at * RATE) + len(sound) for at, sound in parts) + TAIL
    mix = [0.0] * length
    for at, sound in parts:
        start = int(at * RATE)
        for i, value in enumerate(sound):
            mix[start + i] += value
    peak = max(abs(value) for value in mix) / PEAKS.get(name, 0.7)
    samples = struct.pack(f"<{length}h", *(int(32767 * value / peak) for value in mix))
    OUT.mkdir(parents=True, exist_ok=True)
    subprocess.run(["ffmpeg", "-v", "error", "-y", "-f", "s16le", "-ar", str(RATE), "-ac", "1", "-i", "-",
                    "-fflags", "+bitexact", "-flags:a", "+bitexact", "-c:a", "libvorbis", "-q:a", "4",
                    str(OUT / f"{name}.ogg")], input=samples, check=True)


for name in sys.argv[1:] or EFFECTS:
    save(name, EFFECTS[name]())
