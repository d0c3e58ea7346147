"""Writes all pictures of letters: judgement words, combo digits and the countdown. Letters look like bent tubes of
light."""
from svg import save

# The letters as "width|centre line of the tube", between y = 0 and y = 100.
GLYPHS = {
    "A": "60|M0 100V34Q0 0 30 0Q60 0 60 34V100M0 64H60",
    "B": "58|M0 0V100H32Q58 100 58 75Q58 50 32 50H0M32 50Q52 50 52 26Q52 0 30 0H0",
    "C": "56|M56 24Q52 0 30 0Q0 0 0 50Q0 100 30 100Q52 100 56 76",
    "D": "58|M0 0V100H22Q58 100 58 50Q58 0 22 0Z",
    "E": "50|M50 0H0V100H50M0 50H42",
    "F": "50|M50 0H0V100M0 50H42",
    "G": "58|M56 22Q50 0 30 0Q0 0 0 50Q0 100 30 100Q58 100 58 58H36",
    "H": "58|M0 0V100M58 0V100M0 50H58",
    "J": "44|M44 0V70Q44 100 20 100Q0 100 0 78",
    "K": "54|M0 0V100M52 0L4 56M18 44L54 100",
    "L": "48|M0 0V100H48",
    "M": "74|M0 100V0L37 62L74 0V100",
    "N": "56|M0 100V0L56 100V0",
    "O": "60|M30 0Q0 0 0 50Q0 100 30 100Q60 100 60 50Q60 0 30 0Z",
    "P": "56|M0 100V0H28Q56 0 56 30Q56 60 28 60H0",
    "R": "56|M0 100V0H28Q54 0 54 28Q54 56 28 56H0M28 56L56 100",
    "S": "56|M54 20Q46 0 28 0Q2 0 2 26Q2 46 28 50Q56 54 56 76Q56 100 28 100Q6 100 0 80",
    "T": "60|M0 0H60M30 0V100",
    "U": "58|M0 0V64Q0 100 29 100Q58 100 58 64V0",
    "W": "84|M0 0L18 100L42 40L66 100L84 0",
    "I": "0|M0 0V100",
    "?": "50|M0 22Q4 0 26 0Q50 0 50 24Q50 42 26 50V64M26 98V99",
    "!": "0|M0 0V62M0 98V99",
    "0": "56|M28 0Q0 0 0 50Q0 100 28 100Q56 100 56 50Q56 0 28 0Z",
    "1": "56|M10 20L32 0V100M10 100H54",
    "2": "56|M2 26Q4 0 30 0Q56 0 54 28Q52 46 0 100H56",
    "3": "56|M2 0H52L26 38Q56 40 56 70Q56 100 26 100Q4 100 0 80",
    "4": "56|M38 0L0 68H56M42 40V100",
    "5": "56|M52 0H6L2 46Q12 38 28 38Q56 40 56 70Q56 100 26 100Q6 100 0 84",
    "6": "56|M48 4Q0 20 0 68Q0 100 28 100Q56 100 56 70Q56 42 30 42Q4 42 0 68",
    "7": "56|M0 0H56Q30 40 24 100",
    "8": "56|M28 46Q4 44 4 23Q4 0 28 0Q52 0 52 23Q52 44 28 46Q0 48 0 74Q0 100 28 100Q56 100 56 74Q56 48 28 46Z",
    "9": "56|M8 96Q56 80 56 32Q56 0 28 0Q0 0 0 30Q0 58 26 58Q52 58 56 32",
}
# Width of a tube, distance between the centre lines of two letters, width of the ink around a tube.
TUBE, GAP, EDGE = 27, 45, 13


def lettering(name, text, colour, height, tilt=0, hop=0, **data):
    """Writes `text` as one sprite that is `height` units high. Every second letter is `hop` higher than the others."""
    margin = TUBE / 2 + EDGE + abs(tilt)  # rotated letters need more space
    letters, x = [], margin
    for index, sign in enumerate(text):
        width, path = GLYPHS[sign].split("|")
        y = margin + hop * (1 - index % 2)
        turn = f" rotate({tilt if index % 2 else -tilt} {int(width) / 2:g} 50)" if tilt else ""
        letters.append(f'<path transform="translate({x:g} {y:g}){turn}" d="{path}"/>')
        x += int(width) + GAP
    drop = 9
    full_width, full_height = x - GAP + margin, 100 + 2 * margin + hop + drop
    scale = height / full_height
    lines = "\n            ".join(letters)
    save(name, round(full_width * scale), height, f"""
        <defs>
          <g id="word">
            {lines}
          </g>
        </defs>
        <g transform="scale({scale:.4f})" fill="none" stroke-linecap="round" stroke-linejoin="round">
          <use href="#word" y="{drop}" stroke="$ink" stroke-width="{TUBE + 2 * EDGE}"/>
          <use href="#word" stroke="$ink" stroke-width="{TUBE + 2 * EDGE}"/>
          <use href="#word" y="{drop}" stroke="${colour}Deep" stroke-width="{TUBE}"/>
          <use href="#word" stroke="${colour}" stroke-width="{TUBE}"/>
          <use href="#word" y="-3" stroke="${colour}Light" stroke-width="7"/>
        </g>
    """, **data)


lettering("play/word/perfect", "PERFECT", "sun", 78, tilt=2, hop=6)
lettering("play/word/good", "GOOD", "mint", 74, tilt=2, hop=6)
lettering("play/word/cool", "COOL", "sky", 70, tilt=2, hop=6)
lettering("play/word/bad", "BAD", "coral", 66, tilt=5, hop=10)
for digit in "0123456789":
    lettering(f"play/digit/{digit}", digit, "sun", 80)
    lettering(f"ui/digit/{digit}", digit, "sun", 96)
    outline, points = GLYPHS[digit].split("|")  # plain digits for lists, which tint them
    save(f"ui/figure/{digit}", 50, 76, f'''
        <path transform="translate({25 - int(outline) * 0.29:.1f} 9) scale(0.58)" d="{points}" fill="none"
              stroke="#FFFFFF" stroke-width="19" stroke-linecap="round" stroke-linejoin="round"/>''')
# Letters for words that are spelled, each in two poses and in the colour of a lane. Add new ones at the end, so that
# the others keep their colours.
for place, letter in enumerate("ABDEGHIJKLMNOPRSTUW?C"):
    for pose, turn in enumerate((5, -5)):
        file = f"words/{'1QUESTION' if letter == '?' else letter}{pose}"
        lettering(file, letter, ("coral", "sky", "mint", "sun")[place % 4], 130, tilt=turn)
lettering("play/count/3", "3", "coral", 240, tilt=4)
lettering("play/count/2", "2", "sky", 240, tilt=-4)
lettering("play/count/1", "1", "mint", 240, tilt=4)
lettering("play/count/go", "GO!", "sun", 240, tilt=4, hop=6)
