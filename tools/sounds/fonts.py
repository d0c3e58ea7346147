"""Joins each singer's notes in content/Audio/voices to one sound font: a sound file, and a list of the notes in it.
The game plays it when players hit notes."""
import json
import math
import subprocess
from array import array
from pathlib import Path

VOICES = Path(__file__).resolve().parents[2] / "content" / "Audio" / "voices"
RATE = 48000  # also the number of samples for each note, which lasts one second
LEVEL = 10 ** (-8 / 20)  # makes the notes as loud as the recorded voices of the songs
LOOP_START, SEAM = RATE * 2 // 5, RATE // 25
NOTES = {  # MIDI pitches, as in voices/score.txt
    "pip": [60, 64, 67, 72], "juno": [60, 64, 67, 72], "odette": [60, 64, 67, 72],
    "bram": [48, 52, 55, 60], "tamsin": [57, 60, 64, 69],
}


def ffmpeg(*arguments, **more):
    return subprocess.run(["ffmpeg", "-v", "error", "-y", *arguments], check=True, stdout=subprocess.PIPE, **more).stdout


def read(file):
    sound = array("f", ffmpeg("-i", file, "-f", "f32le", "-ac", "1", "-ar", str(RATE), "-"))
    return array("f", (sample * LEVEL for sample in (sound + array("f", bytes(4 * RATE)))[:RATE]))


def likeness(sound, end):
    """Returns how similar the sound before `end` is to that before the start of the loop: 1 is the same."""
    pairs = [(sound[LOOP_START - i], sound[end - i]) for i in range(0, SEAM, 6)]
    return sum(a * b for a, b in pairs) / math.sqrt(sum(a * a for a, _ in pairs) * sum(b * b for _, b in pairs))


def close_loop(sound):
    """Finds the best end for the loop of a held note, and fades the sound before it into that before the loop's
    start."""
    rough = max(range(LOOP_START + RATE // 5, RATE * 4 // 5, 8), key=lambda end: likeness(sound, end))
    end = max(range(rough - 8, rough + 9), key=lambda end: likeness(sound, end))
    for i in range(SEAM):
        share = (i + 1) / SEAM
        sound[end - SEAM + i] += share * (sound[LOOP_START - SEAM + i] - sound[end - SEAM + i])
    return end


for singer, keys in NOTES.items():
    font, regions = array("f"), []
    for place, key in enumerate(keys):
        note, offset = read(VOICES / f"{singer}-{place}.ogg"), place * RATE
        regions.append({
            "key": key,
            "lokey": keys[place - 1] + 1 if place else 0,
            "hikey": key,
            "offset": offset,
            "end": offset + RATE,
            "loop_start": offset + LOOP_START,
            "loop_end": offset + close_loop(note),
        })
        font += note
    ffmpeg("-f", "f32le", "-ar", str(RATE), "-ac", "1", "-i", "-", "-q:a", "4", VOICES / f"{singer}.ogg", input=font.tobytes())
    (VOICES / f"{singer}.json").write_text("[" + ",\n".join(map(json.dumps, regions)) + "]\n")
