"""Writes the flags of the languages: each shows one or two letters in the language's own script."""
from svg import save

# The letters as "width|centre lines of the strokes", between y = 0 and y = 100.
SIGNS = {
    "D": "52|M0 0V100H20Q52 100 52 50Q52 0 20 0Z",
    "E": "44|M44 0H0V100H44M0 50H36",
    "F": "44|M44 0H0V100M0 50H36",
    "I": "0|M0 0V100",
    "N": "52|M0 100V0L52 100V0",
    "P": "48|M0 100V0H24Q48 0 48 28Q48 56 24 56H0",
    "R": "50|M0 100V0H26Q48 0 48 28Q48 54 26 54H0M26 54L50 100",
    "S": "50|M48 18Q40 0 25 0Q2 0 2 26Q2 46 25 50Q50 54 50 76Q50 100 25 100Q6 100 0 82",
    "T": "54|M0 0H54M27 0V100",
    "V": "56|M0 0L28 100L56 0",
    "У": "50|M0 0L26 54M50 0L22 84Q14 100 2 100",
    "日": "62|M0 0H62V100H0ZM0 50H62",
    "가": "92|M0 14H44Q44 66 4 88M74 -6V106M74 46H96",
    "中": "84|M0 24H84V68H0ZM42 -8V108",
}
FLAGS = {"de": ("DE", "sun"), "en": ("EN", "sky"), "es": ("ES", "coral"), "fr": ("FR", "violet"), "it": ("IT", "mint"),
         "ja": ("日", "coral"), "ko": ("가", "sky"), "pt": ("PT", "mint"), "ru": ("РУ", "violet"), "vi": ("VI", "coral"),
         "zh-CN": ("中", "sun")}
SCALE, GAP = 0.42, 30

for language, (text, colour) in FLAGS.items():
    signs = [SIGNS["P" if sign == "Р" else sign].split("|") for sign in text]
    width = sum(int(sign[0]) for sign in signs) + GAP * (len(signs) - 1)
    x, letters = 66 - width * SCALE / 2, []
    for advance, path in signs:
        letters.append(f'<path transform="translate({x:.1f} 27) scale({SCALE})" d="{path}"/>')
        x += (int(advance) + GAP) * SCALE
    lines = "\n          ".join(letters)
    save(f"ui/flag/{language}", 132, 100, f"""
        <path d="M10 14Q38 2 66 12T122 12V84Q94 94 66 84T10 86Z" fill="${colour}" stroke="$ink" stroke-width="8" stroke-linejoin="round"/>
        <path d="M22 22Q42 14 64 21" fill="none" stroke="${colour}Light" stroke-width="6" stroke-linecap="round"/>
        <g fill="none" stroke="$ink" stroke-width="{16 if len(text) > 1 else 14}" stroke-linecap="round" stroke-linejoin="round">
          {lines}
        </g>""")
