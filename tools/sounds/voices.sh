#!/bin/bash -e
# Renders content/Audio/voices: four notes of each singer, one for each lane. Needs the songs tool from a build folder.
tool=$(realpath "${1:?"tools/sounds/voices.sh BUILD/tools/songs/songs"}")
cd "$(dirname "$0")/voices"
out=../../../content/Audio/voices
whole=$(mktemp -d)
trap 'rm -r "$whole"' EXIT
mkdir -p "$out"
for singer in pip juno bram odette tamsin; do
    "$tool" stem . $singer "$whole/$singer.ogg"
    for lane in 0 1 2 3; do # each note takes two seconds
        ffmpeg -v error -y -ss $((lane * 2)) -t 1.3 -i "$whole/$singer.ogg" -ac 1 \
            -af "silenceremove=start_periods=1:start_threshold=-45dB,afade=t=out:st=1.0:d=0.25" -q:a 4 "$out/$singer-$lane.ogg"
    done
done
python3 ../fonts.py
