"""Joins each singer's notes in content/Audio/voices into one sound, with the list of its regions, for singing in a play."""
import json
import subprocess
from pathlib import Path

VOICES = Path(__file__).resolve().parents[2] / "content" / "Audio" / "voices"
RATE = 48000  # one second of each note, as loud as the recorded voices of the songs
NOTES = {  # as in voices/score.txt
    "pip": [60, 64, 67, 72], "juno": [60, 64, 67, 72], "odette": [60, 64, 67, 72],
    "bram": [48, 52, 55, 60], "tamsin": [57, 60, 64, 69],
}


def region(place, keys):
    """A held note goes round a whole number of its waves, so that the seam can't be heard."""
    wave = RATE / (440 * 2 ** ((keys[place] - 69) / 12))
    loop = place * RATE + RATE * 2 // 5
    return {
        "key": keys[place],
        "lokey": keys[place - 1] + 1 if place else 0,
        "hikey": keys[place],
        "offset": place * RATE,
        "end": (place + 1) * RATE,
        "loop_start": loop,
        "loop_end": loop + round(round(RATE * 0.4 / wave) * wave),
    }


for singer, keys in NOTES.items():
    sounds = [arg for lane in range(4) for arg in ("-i", VOICES / f"{singer}-{lane}.ogg")]
    cut = "".join(f"[{lane}]volume=-8dB,apad,atrim=end_sample={RATE}[n{lane}];" for lane in range(4))
    subprocess.run(["ffmpeg", "-v", "error", "-y", *sounds, "-filter_complex", cut + "[n0][n1][n2][n3]concat=n=4:v=0:a=1",
                    "-q:a", "4", VOICES / f"{singer}.ogg"], check=True)
    regions = ",\n".join(json.dumps(region(place, keys)) for place in range(4))
    (VOICES / f"{singer}.json").write_text(f"[{regions}]\n")
