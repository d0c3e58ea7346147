"""Writes the parts from which players build their own lights: pictures, templates, and the lists that offer them.
All parts fit together, because they are drawn for the same joints:

- bodies stand on 0 0 and end at the neck, 76 units higher; each has its own picture of an arm;
- heads and hats have their origin at the neck; hats begin 112 units above it, and are at most 100 units wide there;
- eyes and mouths have their origin in the middle, and are at most 90 units wide.

An exactly vertical or horizontal line needs a tiny piece in the other direction (`h.1`), because otherwise its measured
box reaches to 0 0.
"""
import re
from pathlib import Path
from fit import fit, ink_box
from svg import ART, COLOURS, ROOT, paint

INK = 'stroke="$ink" stroke-linejoin="round" stroke-linecap="round"'
LINE = f'{INK} stroke-width="6"'
FINE = f'{INK} stroke-width="4"'

HEADS = {
    "bulb": f"""
        <path d="M-24 -20H24V6H-24Z" fill="$violetLight" {LINE}/>
        <circle cx="0" cy="-64" r="59" fill="$sunLight" {LINE}/>
        <path d="M26 -116A59 59 0 0 1 26 -12A84 84 0 0 0 26 -116Z" fill="$sun"/>
        <path d="M-44 -66C-44 -86 -34 -100 -20 -107" fill="none" stroke="$creamLight" stroke-width="8" stroke-linecap="round"/>""",
    "lantern": f"""
        <path d="M-34 -114H34Q70 -94 70 -60Q70 -26 34 -6H-34Q-70 -26 -70 -60Q-70 -94 -34 -114Z" fill="$coral" {LINE}/>
        <path d="M22 -111H34Q67 -92 67 -60Q67 -28 34 -9H22Q48 -30 48 -60Q48 -92 22 -111Z" fill="$coralDeep"/>
        <path d="M-56 -94Q0 -84 56 -94M-58 -26Q-44 -20 -34 -18M58 -26Q44 -20 34 -18" fill="none" stroke="$coralDeep" stroke-width="4" stroke-linecap="round"/>
        <rect x="-38" y="-123" width="76" height="15" rx="5" fill="$sun" {LINE}/><rect x="-34" y="-10" width="68" height="14" rx="5" fill="$sun" {LINE}/>""",
    "flame": f"""
        <path d="M6 -142C14 -116 64 -94 62 -50C60 -16 34 2 0 2C-34 2 -62 -16 -62 -52C-62 -78 -46 -90 -40 -112C-26 -106 -22 -98 -18 -92C-8 -104 0 -120 6 -142Z" fill="$sunDeep" {LINE}/>
        <path d="M4 -104C14 -88 50 -78 48 -48C46 -22 26 -8 0 -8C-26 -8 -48 -22 -48 -50C-48 -64 -42 -72 -36 -82C-30 -74 -24 -70 -18 -66C-8 -76 0 -88 4 -104Z" fill="$sun"/>""",
    "moon": f"""
        <circle cx="0" cy="-62" r="61" fill="$cream" {LINE}/>
        <path d="M22 -117A61 61 0 0 1 22 -7A88 88 0 0 0 22 -117Z" fill="$creamDeep"/>
        <g fill="$creamDeep"><circle cx="-34" cy="-100" r="8"/><circle cx="-12" cy="-108" r="4"/><circle cx="-46" cy="-28" r="6"/></g>
        <g fill="$violetLight"><circle cx="40" cy="-94" r="7"/><circle cx="44" cy="-30" r="9"/></g>""",
    "cloud": f"""
        <path d="M-44 2C-70 2 -80 -26 -62 -42C-80 -62 -62 -92 -40 -86C-36 -116 6 -126 22 -104C46 -114 66 -92 58 -72C80 -62 78 -32 60 -26C64 -6 44 6 30 0Z" fill="$skyLight" {LINE}/>
        <path d="M-44 -1C-60 -1 -70 -12 -68 -26C-56 -14 -30 -10 -8 -14C20 -10 44 -14 60 -24C62 -8 44 4 30 -3Z" fill="$sky"/>
        <path d="M-30 -90C-26 -104 -10 -111 2 -108" fill="none" stroke="$creamLight" stroke-width="7" stroke-linecap="round"/>""",
    "star": f"""
        <path d="M-10 -132Q0 -148 10 -132L26 -100L60 -95Q80 -90 66 -76L48 -56L56 -14Q56 6 38 0L0 -14L-38 0Q-56 6 -56 -14L-48 -56L-66 -76Q-80 -90 -60 -95L-26 -100Z" fill="$sun" {LINE}/>
        <path d="M46 -56L52 -14Q53 3 38 -3L4 -16Q36 -30 30 -97L60 -92Q76 -88 63 -76Z" fill="$sunDeep"/>
        <path d="M-50 -86L-24 -90L-8 -120" fill="none" stroke="$sunLight" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>""",
    "jar": f"""
        <path d="M-36 -100H36Q62 -92 62 -66V-24Q62 3 36 3H-36Q-62 3 -62 -24V-66Q-62 -92 -36 -100Z" fill="$mintLight" {LINE}/>
        <path d="M30 -97Q59 -90 59 -66V-24Q59 0 36 0H20Q44 -10 44 -34V-66Q44 -88 30 -97Z" fill="$mint"/>
        <g fill="$sun" stroke="$ink" stroke-width="3"><circle cx="-44" cy="-82" r="6"/><circle cx="46" cy="-20" r="6"/><circle cx="-46" cy="-16" r="5"/></g>
        <rect x="-44" y="-122" width="88" height="24" rx="8" fill="$clay" {LINE}/><path d="M-30 -119V-101M-12 -119V-101M6 -119V-101M24 -119V-101" fill="none" stroke="$clayDeep" stroke-width="4"/>""",
    "set": f"""
        <path d="M-18 -118L-34 -142M18 -118L36 -138" {LINE}/><circle cx="-36" cy="-145" r="6" fill="$coral" {FINE}/><circle cx="38" cy="-141" r="6" fill="$coral" {FINE}/>
        <rect x="-66" y="-118" width="132" height="120" rx="22" fill="$clay" {LINE}/>
        <path d="M44 -115Q63 -112 63 -96V-20Q63 -1 44 -1H-44Q-56 -1 -60 -10H30Q50 -12 50 -30Z" fill="$clayDeep"/>
        <rect x="-54" y="-104" width="108" height="88" rx="18" fill="$skyLight" {LINE}/>
        <path d="M-42 -72Q-42 -92 -22 -93" fill="none" stroke="$creamLight" stroke-width="6" stroke-linecap="round"/>""",
    "mushroom": f"""
        <path d="M-44 -84H44Q56 -40 46 -8Q40 3 0 3Q-40 3 -46 -8Q-56 -40 -44 -84Z" fill="$cream" {LINE}/>
        <path d="M24 -82H41Q52 -40 43 -9Q38 0 14 0Q34 -30 24 -82Z" fill="$creamDeep"/>
        <path d="M-72 -80C-72 -112 -36 -128 0 -128C36 -128 72 -112 72 -80Q36 -92 0 -92Q-36 -92 -72 -80Z" fill="$coral" {LINE}/>
        <g fill="$creamLight"><ellipse cx="-38" cy="-103" rx="11" ry="7" transform="rotate(-24 -38 -103)"/><ellipse cx="4" cy="-112" rx="12" ry="7"/><ellipse cx="46" cy="-100" rx="9" ry="6" transform="rotate(28 46 -100)"/></g>""",
    "pumpkin": f"""
        <path d="M-8 -110C-10 -126 -2 -134 12 -136L16 -124C8 -122 8 -116 10 -110Z" fill="$mint" {LINE}/>
        <path d="M0 -110C22 -122 44 -114 50 -102C74 -96 78 -28 50 -10C40 4 16 6 0 0C-16 6 -40 4 -50 -10C-78 -28 -74 -96 -50 -102C-44 -114 -22 -122 0 -110Z" fill="$sunDeep" {LINE}/>
        <path d="M-52 -92C-66 -70 -64 -34 -50 -18M52 -92C66 -70 64 -34 50 -18M-22 -106C-28 -102 -30 -98 -32 -94M22 -106C28 -102 30 -98 32 -94" fill="none" stroke="$clayDeep" stroke-width="5" stroke-linecap="round"/>
        <path d="M-42 -90C-50 -78 -52 -66 -50 -56" fill="none" stroke="$sun" stroke-width="7" stroke-linecap="round"/>""",
    "shade": f"""
        <path d="M-42 -118H42L70 -14H-70Z" fill="$violetLight" {LINE}/>
        <path d="M26 -115H40L66 -17H40Z" fill="$violet"/>
        <path d="M-45 -106H45" fill="none" stroke="$sun" stroke-width="7"/>
        <g fill="$sun" {FINE}><circle cx="-62" cy="-6" r="8"/><circle cx="-41" cy="-6" r="8"/><circle cx="-20" cy="-6" r="8"/><circle cx="0" cy="-6" r="8"/><circle cx="20" cy="-6" r="8"/><circle cx="41" cy="-6" r="8"/><circle cx="62" cy="-6" r="8"/></g>""",
    "cat": f"""
        <path d="M-58 -84L-54 -138Q-50 -144 -44 -138L-18 -112H18L44 -138Q50 -144 54 -138L58 -84Q72 -58 62 -30Q50 2 0 2Q-50 2 -62 -30Q-72 -58 -58 -84Z" fill="$violet" {LINE}/>
        <path d="M-47 -126L-45 -100L-30 -110ZM47 -126L45 -100L30 -110Z" fill="$coralLight"/>
        <path d="M-34 -4C-52 -30 -44 -78 0 -78C44 -78 52 -30 34 -4Q18 -1 0 -1Q-18 -1 -34 -4Z" fill="$violetLight"/>
        <path d="M-8 -108V-94M8 -108V-94" fill="none" stroke="$nightLight" stroke-width="6" stroke-linecap="round"/>""",
    "heart": f"""
        <path d="M0 2C-30 -12 -72 -48 -68 -84C-64 -118 -22 -126 0 -100C22 -126 64 -118 68 -84C72 -48 30 -12 0 2Z" fill="$coral" {LINE}/>
        <path d="M44 -110C62 -106 66 -94 65 -82C62 -50 30 -18 4 -3C40 -34 56 -70 44 -110Z" fill="$coralDeep"/><path d="M-52 -78C-52 -92 -44 -101 -32 -103" fill="none" stroke="$coralLight" stroke-width="8" stroke-linecap="round"/>""",
    "flower": f"""
        <g fill="$coralLight" {LINE}>""" + "".join(f'<ellipse cx="0" cy="-46" rx="19" ry="24" transform="translate(0 -60) rotate({turn})"/>' for turn in range(0, 360, 45)) + f"""</g>
        <circle cx="0" cy="-60" r="46" fill="$sun" {LINE}/><path d="M18 -101A46 46 0 0 1 18 -19A66 66 0 0 0 18 -101Z" fill="$sunDeep"/>""",
    "bear": f"""
        <g fill="$clay" {LINE}><circle cx="-44" cy="-110" r="20"/><circle cx="44" cy="-110" r="20"/></g><g fill="$clayLight"><circle cx="-44" cy="-110" r="10"/><circle cx="44" cy="-110" r="10"/></g>
        <path d="M0 -120C42 -120 66 -92 66 -58C66 -20 40 2 0 2C-40 2 -66 -20 -66 -58C-66 -92 -42 -120 0 -120Z" fill="$clay" {LINE}/>
        <ellipse cx="0" cy="-30" rx="36" ry="27" fill="$clayLight"/>""",
    "ghost": f"""
        <path d="M-58 -4C-62 -30 -62 -60 -56 -78C-48 -106 -26 -120 0 -120C26 -120 48 -106 56 -78C62 -60 62 -30 58 -4Q48 8 38 -3Q28 -12 19 -2Q9 8 0 -2Q-9 -12 -19 -2Q-28 8 -38 -3Q-48 -12 -58 -4Z" fill="$creamLight" {LINE}/>
        <path d="M30 -112C46 -104 52 -88 54 -76C59 -58 59 -30 56 -6Q48 4 40 -5C48 -40 46 -84 30 -112Z" fill="$skyLight"/>""",
}

BOTH = '<g transform="translate(-22 0)">{0}</g><g transform="translate(22 0)">{0}</g>'
PAIR = '<g transform="translate(-22 0)">{0}</g><g transform="translate(22 0) scale(-1 1)">{0}</g>'
WHITE = f'<circle r="17" fill="$creamLight" {INK} stroke-width="5"/>'
DOT = '<ellipse rx="9" ry="13" fill="$ink"/><circle cx="-3" cy="-5" r="3.5" fill="$creamLight"/>'
STAR = "M0 -17L5 -6L17 -5L8 3L11 15L0 8L-11 15L-8 3L-17 -5L-5 -6Z"
EYES = {
    "bright": BOTH.format(DOT),
    "round": BOTH.format(f'{WHITE}<circle cx="2" cy="1" r="9" fill="$ink"/><circle cx="-1" cy="-3" r="3.5" fill="$creamLight"/>'),
    "sleepy": BOTH.format(f'{WHITE}<circle cy="5" r="8" fill="$ink"/><path d="M-17 0A17 17 0 0 1 17 0Z" fill="$violet" {INK} stroke-width="5"/>'),
    "happy": BOTH.format('<path d="M-13 6Q0 -18 13 6" fill="none" stroke="$ink" stroke-width="8" stroke-linecap="round"/>'),
    "starry": BOTH.format(f'<path d="{STAR}" fill="$sunLight" {INK} stroke-width="5"/>'),
    "single": f'<circle r="25" fill="$creamLight" {INK} stroke-width="6"/><circle cx="2" cy="1" r="14" fill="$sky"/><circle cx="2" cy="1" r="8" fill="$ink"/><circle cx="-3" cy="-5" r="4.5" fill="$creamLight"/>',
    "bold": PAIR.format('<ellipse cy="3" rx="9" ry="12" fill="$ink"/><circle cx="-3" cy="-1" r="3.5" fill="$creamLight"/><path d="M-16 -20L12 -11" stroke="$ink" stroke-width="8" stroke-linecap="round"/>'),
    "lashes": PAIR.format('<path d="M-9 -7L-18 -13M-5 -11L-11 -20" stroke="$ink" stroke-width="5" stroke-linecap="round"/><ellipse rx="10" ry="13" fill="$ink"/><ellipse cy="5" rx="6" ry="6" fill="$violet"/><circle cx="-3" cy="-5" r="4" fill="$creamLight"/>'),
    "dizzy": BOTH.format(f'{WHITE}<path d="M0 0C5 -4 8 3 2 6C-7 9 -11 -1 -6 -7C0 -13 12 -10 11 1" fill="none" stroke="$ink" stroke-width="4" stroke-linecap="round"/>'),
    "buttons": BOTH.format(f'<circle r="15" fill="$coral" {INK} stroke-width="5"/><path d="M-5 -5L5 5M5 -5L-5 5" stroke="$ink" stroke-width="4" stroke-linecap="round"/>'),
    "wink": f'<g transform="translate(-22 0)">{DOT}</g><path d="M34 -9L13 0L34 8" fill="none" stroke="$ink" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>',
    "glasses": f'<path d="M-6 -2Q0 -8 6 -2M-42 -4L-48 -8M42 -4L48 -8" fill="none" {INK} stroke-width="6"/>' + BOTH.format(f'<circle r="18" fill="$skyLight" {INK} stroke-width="6"/><circle cy="1" r="7" fill="$ink"/><path d="M-10 -6L-4 -12" stroke="$creamLight" stroke-width="4" stroke-linecap="round"/>'),
    "hearts": BOTH.format(f'<path d="M0 15C-12 6 -18 -2 -16 -9C-13 -17 -4 -17 0 -10C4 -17 13 -17 16 -9C18 -2 12 6 0 15Z" fill="$coral" {INK} stroke-width="5"/>'),
    "three": f'<g transform="translate(0 -12)">{BOTH.format(f"""<circle r="12" fill="$creamLight" {INK} stroke-width="5"/><circle cx="1" cy="1" r="6" fill="$ink"/>""")}</g><g transform="translate(0 4)"><circle r="13" fill="$creamLight" {INK} stroke-width="5"/><circle cx="1" cy="1" r="6.5" fill="$ink"/></g>',
    "shiny": BOTH.format('<ellipse rx="15" ry="18" fill="$ink"/><path d="M-11 5A13 14 0 0 0 11 5Q0 12 -11 5Z" fill="$sky"/><circle cx="-5" cy="-7" r="6" fill="$creamLight"/><circle cx="6" cy="3" r="3" fill="$creamLight"/>'),
    "bored": BOTH.format(f'<path d="M-16 -5H16A16 16 0 0 1 -16 -5Z" fill="$creamLight" {INK} stroke-width="5"/><path d="M-7 -4H7A7 8 0 0 1 -7 -4Z" fill="$ink"/><path d="M-19 -6H19" stroke="$ink" stroke-width="8" stroke-linecap="round"/>'),
}

MOUTHS = {
    "smile": f'<path d="M-20 -6Q0 -1 20 -6Q18 16 0 16Q-18 16 -20 -6Z" fill="$coralDeep" {INK} stroke-width="5"/><path d="M-10 11Q0 3 10 11Q5 14 0 14Q-5 14 -10 11Z" fill="$coralLight"/>',
    "oh": f'<ellipse cy="3" rx="10" ry="12" fill="$coralDeep" {INK} stroke-width="5"/>',
    "grin": f'<path d="M-25 -7Q0 0 25 -7Q24 15 0 15Q-24 15 -25 -7Z" fill="$creamLight" {INK} stroke-width="5"/><path d="M-23 4Q0 10 23 4M-10 -3V13M10 -3V13" fill="none" stroke="$ink" stroke-width="3"/>',
    "moustache": f'<path d="M-9 8Q0 14 9 8" fill="none" {INK} stroke-width="5"/><path d="M0 -3C-8 -15 -22 -10 -25 2C-28 4 -33 2 -35 -3C-37 12 -14 16 0 4C14 16 37 12 35 -3C33 2 28 4 25 2C22 -10 8 -15 0 -3Z" fill="$clayDeep" {INK} stroke-width="5"/>',
    "cat": f'<path d="M-20 1Q-18 11 -9 11Q0 11 0 0Q0 11 9 11Q18 11 20 1" fill="none" {INK} stroke-width="6"/><path d="M-7 -8H7L0 0Z" fill="$coral" {INK} stroke-width="4"/>',
    "fangs": f'<path d="M-24 -5Q0 8 24 -5" fill="none" {INK} stroke-width="6"/><path d="M-17 0L-11 14L-5 3ZM17 0L11 14L5 3Z" fill="$creamLight" {INK} stroke-width="4"/>',
    "tongue": f'<path d="M2 3H18V9Q18 20 10 20Q2 20 2 9Z" fill="$coral" {INK} stroke-width="4"/><path d="M10 5V12" fill="none" stroke="$coralDeep" stroke-width="3" stroke-linecap="round"/><path d="M-22 -5Q0 9 22 -5" fill="none" {INK} stroke-width="6"/>',
    "kiss": f'<path d="M0 -6C5 -13 16 -10 17 0C14 8 7 13 0 13C-7 13 -14 8 -17 0C-16 -10 -5 -13 0 -6Z" fill="$coral" {INK} stroke-width="4"/><path d="M-12 1Q0 6 12 1" fill="none" stroke="$coralDeep" stroke-width="4" stroke-linecap="round"/>',
    "teeth": f'<path d="M-10 3H0V16Q-10 17 -10 12ZM10 3H0V16Q10 17 10 12Z" fill="$creamLight" {INK} stroke-width="4"/><path d="M-22 -5Q0 9 22 -5" fill="none" {INK} stroke-width="6"/>',
    "shy": f'<path d="M-17 5Q-11 -6 -5 2Q1 10 7 2Q12 -4 17 2" fill="none" {INK} stroke-width="6"/><g fill="$coral" opacity=".6"><ellipse cx="-38" cy="-4" rx="8" ry="5"/><ellipse cx="38" cy="-4" rx="8" ry="5"/></g>',
    "laugh": f'<path d="M-30 -12H30Q28 20 0 20Q-28 20 -30 -12Z" fill="$coralDeep" {INK} stroke-width="5"/><path d="M-25 -10H25L22 -2H-22Z" fill="$creamLight"/><path d="M-16 13Q0 0 16 13Q8 18 0 18Q-8 18 -16 13Z" fill="$coralLight"/>',
    "beak": f'<path d="M-18 -2Q0 -16 18 -2L0 18Z" fill="$sun" {INK} stroke-width="5"/><path d="M-16 -1Q0 5 16 -1" fill="none" {INK} stroke-width="4"/>',
    "gum": f'<path d="M-14 -8Q0 -3 14 -8" fill="none" {INK} stroke-width="5"/><circle cx="0" cy="9" r="15" fill="$coralLight" {INK} stroke-width="5"/><path d="M-7 7Q-6 1 -1 0" fill="none" stroke="$creamLight" stroke-width="4" stroke-linecap="round"/>',
    "stitches": f'<path d="M-26 1Q0 9 26 1M-17 -5V11M-6 -3V14M6 -3V14M17 -5V11" fill="none" {INK} stroke-width="5"/>',
    "beard": f'<path d="M-34 -12Q-18 -2 0 -9Q18 -2 34 -12C40 10 22 26 0 26C-22 26 -40 10 -34 -12Z" fill="$cream" {INK} stroke-width="5"/><path d="M-12 2Q0 8 12 2Q10 12 0 12Q-10 12 -12 2Z" fill="$coralDeep" {INK} stroke-width="4"/>',
    "sulky": f'<path d="M-19 9Q0 -9 19 9" fill="none" {INK} stroke-width="7"/>',
}


def legs(cloth, shoe):
    """Draws two short legs. The clothes cover their upper ends."""
    one = (f'<path d="M0 -30V-8" fill="none" stroke="$ink" stroke-width="21"/><path d="M0 -30V-8" fill="none" stroke="{cloth}" stroke-width="10"/>'
           f'<path d="M-12 0Q-13 -14 0 -14Q20 -14 22 0Z" fill="{shoe}" {INK} stroke-width="5"/>')
    return f'<g transform="translate(-18 0) scale(-1 1)">{one}</g><g transform="translate(18 0)">{one}</g>'


# For each body: colour of the sleeve, colour of the hand, drawing with its legs.
BODIES = {
    "coat": ("$coral", "$cream", legs("$night", "$clayDeep") + f"""
        <path d="M-24 -82H24Q42 -52 46 -20Q0 -10 -46 -20Q-42 -52 -24 -82Z" fill="$coral" {LINE}/>
        <path d="M14 -80H22Q39 -52 43 -22Q30 -18 20 -17Q26 -50 14 -80Z" fill="$coralDeep"/>
        <path d="M0 -72V-17" fill="none" stroke="$coralDeep" stroke-width="4"/><g fill="$sun" {INK} stroke-width="3"><circle cx="9" cy="-56" r="5"/><circle cx="10" cy="-36" r="5"/></g>"""),
    "dungarees": ("$cream", "$clayLight", legs("$sky", "$coral") + f"""
        <path d="M-24 -82H24Q38 -52 38 -22H-38Q-38 -52 -24 -82Z" fill="$cream" {LINE}/>
        <path d="M-22 -56H22L36 -50Q40 -34 38 -20H-38Q-40 -34 -36 -50Z" fill="$sky" {LINE}/><path d="M-18 -56L-22 -78M18 -56L22 -78" stroke="$skyDeep" stroke-width="8"/>
        <rect x="-12" y="-46" width="24" height="17" rx="4" fill="$skyDeep"/><g fill="$sun"><circle cx="-17" cy="-53" r="4"/><circle cx="17" cy="-53" r="4"/></g>"""),
    "socket": ("$violetLight", "$violetLight", legs("$violetLight", "$violet") + f"""
        <path d="M-30 -82H30V-30L18 -16H-18L-30 -30Z" fill="$sun" {LINE}/><path d="M12 -79H27V-31L17 -19H6Z" fill="$sunDeep"/>
        <path d="M-36 -62L36 -70M-36 -46L36 -54M-34 -30L36 -38" {INK} stroke-width="9"/><path d="M-35 -62L35 -70M-35 -46L35 -54M-33 -30L35 -38" stroke="$sunLight" stroke-width="3" stroke-linecap="round"/>"""),
    "sweater": ("$violet", "$clayLight", legs("$nightLight", "$sunDeep") + f"""
        <path d="M-26 -82H26Q44 -56 42 -24Q0 -14 -42 -24Q-44 -56 -26 -82Z" fill="$violet" {LINE}/>
        <path d="M-34 -64Q0 -56 34 -64L38 -52Q0 -43 -38 -52ZM-40 -40Q0 -30 40 -40L39 -29Q0 -19 -39 -29Z" fill="$cream"/>"""),
    "raincoat": ("$sun", "$coral", legs("$skyDeep", "$coral") + f"""
        <path d="M-22 -82H22Q46 -44 52 -18H-52Q-46 -44 -22 -82Z" fill="$sun" {LINE}/><path d="M14 -80H20Q44 -44 48 -21H28Q30 -50 14 -80Z" fill="$sunDeep"/>
        <path d="M0 -74V-21" fill="none" stroke="$sunDeep" stroke-width="4"/><path d="M-38 -38H-16V-28H-40ZM16 -38H38L40 -28H16Z" fill="$sunLight" {INK} stroke-width="3"/>"""),
    "tutu": ("$mint", "$cream", legs("$cream", "$coral") + f"""
        <path d="M-22 -82H22L26 -44H-26Z" fill="$mint" {LINE}/><path d="M10 -79H19L23 -46H12Z" fill="$mintDeep"/>
        <path d="M-28 -52H28Q54 -40 60 -26Q54 -12 44 -22Q34 -10 24 -20Q12 -9 0 -19Q-12 -9 -24 -20Q-34 -10 -44 -22Q-54 -12 -60 -26Q-54 -40 -28 -52Z" fill="$coralLight" {LINE}/>
        <path d="M-20 -46L-28 -26M0 -46V-25M20 -46L28 -26" stroke="$coral" stroke-width="4" stroke-linecap="round"/>"""),
    "matchbox": ("$clayLight", "$coral", legs("$clayLight", "$coral") + f"""
        <rect x="-42" y="-82" width="84" height="64" rx="5" fill="$sky" {LINE}/><path d="M28 -79H39V-21H28Z" fill="$skyDeep"/><path d="M-42 -32H42V-23Q42 -18 37 -18H-37Q-42 -18 -42 -23Z" fill="$clayDeep" {LINE}/>
        <circle cx="-4" cy="-55" r="16" fill="$cream"/><path d="M-4 -69C6 -59 5 -45 -4 -45C-13 -45 -14 -59 -4 -69Z" fill="$coral"/>"""),
    "space": ("$creamLight", "$sky", legs("$creamLight", "$sky") + f"""
        <path d="M-26 -82H26Q44 -60 42 -26Q40 -18 32 -18H-32Q-40 -18 -42 -26Q-44 -60 -26 -82Z" fill="$creamLight" {LINE}/><path d="M22 -79Q41 -58 39 -27Q38 -21 32 -21H22Q34 -50 22 -79Z" fill="$creamDeep"/>
        <rect x="-20" y="-62" width="40" height="28" rx="7" fill="$nightLight" {INK} stroke-width="4"/><g><circle cx="-9" cy="-48" r="5" fill="$coral"/><circle cx="3" cy="-48" r="5" fill="$sun"/><circle cx="13" cy="-48" r="4" fill="$mint"/></g>"""),
    "kettle": ("$mint", "$cream", legs("$mintDeep", "$night") + f"""
        <path d="M-24 -82H24C50 -74 56 -46 42 -20Q0 -10 -42 -20C-56 -46 -50 -74 -24 -82Z" fill="$mint" {LINE}/><path d="M22 -79C46 -72 52 -46 40 -22Q28 -18 18 -17C36 -36 36 -64 22 -79Z" fill="$mintDeep"/>
        <path d="M-36 -56Q-34 -68 -24 -72" fill="none" stroke="$mintLight" stroke-width="7" stroke-linecap="round"/><path d="M-44 -34Q0 -24 44 -34" fill="none" stroke="$ink" stroke-width="4"/>"""),
    "tails": ("$nightLight", "$creamLight", legs("$night", "$ink") + f"""
        <path d="M-26 -82H26Q42 -54 44 -18L22 -8L0 -26L-22 -8L-44 -18Q-42 -54 -26 -82Z" fill="$nightLight" {LINE}/><path d="M-16 -82H16L8 -34H-8Z" fill="$creamLight" {INK} stroke-width="4"/>
        <path d="M0 -66L-17 -75V-56ZM0 -66L17 -75V-56Z" fill="$coral" {INK} stroke-width="4"/><circle cx="0" cy="-47" r="3" fill="$ink"/>"""),
    "poncho": ("$sunDeep", "$clayLight", legs("$clayDeep", "$mintDeep") + f"""
        <path d="M-20 -82H20L58 -28L29 -22L0 -8L-29 -22L-58 -28Z" fill="$sunDeep" {LINE}/>
        <path d="M-32 -62L-20 -54L-10 -62L0 -52L10 -62L20 -54L32 -62L38 -53L20 -42L10 -50L0 -40L-10 -50L-20 -42L-38 -53Z" fill="$mintLight"/><path d="M-48 -34L-28 -28L0 -16L28 -28L48 -34" fill="none" stroke="$coralDeep" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/>"""),
    "drum": ("$coralLight", "$cream", legs("$coralDeep", "$sun") + f"""
        <path d="M-42 -76H42V-26Q0 -10 -42 -26Z" fill="$coral" {LINE}/><path d="M-39 -66L-24 -30L-8 -64L8 -26L24 -64L39 -32" fill="none" stroke="$cream" stroke-width="5" stroke-linejoin="round"/>
        <ellipse cx="0" cy="-76" rx="44" ry="9" fill="$sun" {LINE}/><path d="M-42 -32Q0 -16 42 -32V-24Q0 -8 -42 -24Z" fill="$sun" {LINE}/>"""),
    "sailor": ("$creamLight", "$clayLight", legs("$sky", "$night") + f"""
        <path d="M-26 -82H26Q42 -54 42 -20Q0 -11 -42 -20Q-42 -54 -26 -82Z" fill="$creamLight" {LINE}/><path d="M-40 -31Q0 -21 40 -31" fill="none" stroke="$sky" stroke-width="6"/>
        <path d="M-27 -80H27L34 -62L0 -42L-34 -62Z" fill="$sky" {LINE}/><path d="M0 -47L-13 -30L0 -35L13 -30Z" fill="$coral" {INK} stroke-width="4"/>"""),
    "armour": ("$violetLight", "$nightLight", legs("$violetLight", "$nightLight") + f"""
        <path d="M-28 -82H28L44 -60L38 -20L0 -12L-38 -20L-44 -60Z" fill="$violetLight" {LINE}/><path d="M24 -79L41 -59L35 -22L6 -16L20 -50Z" fill="$violet"/>
        <path d="M0 -68L15 -62Q14 -42 0 -33Q-14 -42 -15 -62Z" fill="$sun" {INK} stroke-width="4"/><path d="M-40 -30L0 -22L40 -30" fill="none" stroke="$ink" stroke-width="4"/>"""),
    "robe": ("$violet", "$mint", legs("$sunDeep", "$sunDeep") + f"""
        <path d="M-22 -82H22Q34 -46 54 -14Q0 -2 -54 -14Q-34 -46 -22 -82Z" fill="$violet" {LINE}/><path d="M-44 -30Q0 -18 44 -30L51 -16Q0 -5 -51 -16Z" fill="$nightLight"/>
        <g fill="$sunLight"><path d="M-14 -62l3 6l7 1l-5 5l1 7l-6 -3l-6 3l1 -7l-5 -5l7 -1Z"/><circle cx="16" cy="-44" r="4"/><circle cx="8" cy="-66" r="3"/><circle cx="-30" cy="-23" r="3.5"/><circle cx="2" cy="-17" r="3.5"/><circle cx="32" cy="-24" r="3.5"/></g>"""),
    "barrel": ("$clay", "$clayLight", legs("$skyLight", "$clayDeep") + f"""
        <path d="M-32 -78H32Q50 -48 34 -16Q0 -8 -34 -16Q-50 -48 -32 -78Z" fill="$clay" {LINE}/><path d="M-14 -76Q-20 -46 -14 -14M14 -76Q20 -46 14 -14" fill="none" stroke="$clayDeep" stroke-width="4"/>
        <path d="M-37 -66H37L40 -55H-40ZM-40 -36H40L37 -25H-37Z" fill="$nightLight" {INK} stroke-width="4"/>"""),
}

HATS = {
    "topper": f"""
        <path d="M-39 -104L-46 -174Q0 -186 46 -174L39 -104Z" fill="$nightLight" {LINE}/><path d="M20 -178Q36 -177 43 -172L36 -107H18Z" fill="$night"/>
        <path d="M-41 -122Q0 -112 41 -122L43 -138Q0 -128 -43 -138Z" fill="$coral" {INK} stroke-width="4"/><path d="M-64 -114Q0 -100 64 -114Q62 -98 0 -98Q-62 -98 -64 -114Z" fill="$nightLight" {LINE}/>""",
    "beanie": f"""
        <path d="M-58 -102C-58 -146 -30 -164 0 -164C30 -164 58 -146 58 -102Z" fill="$mint" {LINE}/><path d="M26 -158C46 -148 55 -130 55 -105H36C40 -128 36 -146 26 -158Z" fill="$mintDeep"/>
        <rect x="-64" y="-114" width="128" height="22" rx="11" fill="$cream" {LINE}/><path d="M-40 -110V-96h.1M-20 -110V-96M0 -110V-96M20 -110V-96M40 -110V-96" fill="none" stroke="$creamDeep" stroke-width="4"/><circle cx="0" cy="-170" r="16" fill="$cream" {LINE}/>""",
    "crown": f"""
        <path d="M-46 -100L-56 -152L-28 -130L0 -166L28 -130L56 -152L46 -100Q0 -90 -46 -100Z" fill="$sun" {LINE}/><path d="M52 -144L43 -103Q32 -99 20 -98L28 -124Z" fill="$sunDeep"/>
        <g {INK} stroke-width="4"><circle cx="-56" cy="-154" r="7" fill="$coral"/><circle cx="0" cy="-168" r="8" fill="$sky"/><circle cx="56" cy="-154" r="7" fill="$coral"/><path d="M0 -126L10 -114L0 -102L-10 -114Z" fill="$coral"/></g>""",
    "phones": f"""
        <path d="M-70 -62C-74 -152 74 -152 70 -62" fill="none" {INK} stroke-width="20"/><path d="M-70 -66C-72 -146 72 -146 70 -66" fill="none" stroke="$sky" stroke-width="9" stroke-linecap="round"/>
        <rect x="-88" y="-86" width="28" height="52" rx="13" fill="$coral" {LINE}/><rect x="60" y="-86" width="28" height="52" rx="13" fill="$coral" {LINE}/><path d="M-79 -72V-50h.1M79 -72V-50" fill="none" stroke="$coralLight" stroke-width="6" stroke-linecap="round"/>""",
    "bow": f"""
        <g transform="translate(36 -112) rotate(18)"><path d="M0 0C-14 -26 -40 -28 -42 -8C-44 18 -16 18 0 0C16 18 44 18 42 -8C40 -28 14 -26 0 0Z" fill="$coral" {LINE}/>
        <path d="M-36 -6Q-24 -4 -14 0M36 -6Q24 -4 14 0" fill="none" stroke="$coralDeep" stroke-width="5" stroke-linecap="round"/><circle cx="0" cy="-1" r="11" fill="$coralLight" {LINE}/></g>""",
    "scarf": f"""
        <path d="M22 4L48 46L28 58L8 12Z" fill="$coralDeep" {LINE}/><path d="M34 55L30 64M42 50L46 58" {FINE}/>
        <path d="M-48 -14Q0 6 48 -14Q58 4 46 12Q0 28 -46 12Q-58 4 -48 -14Z" fill="$coral" {LINE}/><path d="M-28 -3L-32 16M-6 2L-8 21M16 1L18 20" stroke="$coralLight" stroke-width="7"/>""",
    "party": f"""
        <path d="M-42 -104L0 -186L42 -104Q0 -92 -42 -104Z" fill="$sky" {LINE}/><path d="M-30 -124Q0 -112 34 -119L26 -135Q0 -130 -21 -142ZM-14 -156Q0 -150 16 -154L8 -170L-7 -170Z" fill="$sunLight"/>
        <path d="M0 -184L-13 -196L-3 -200L0 -212L6 -200L18 -198L8 -190Z" fill="$coral" {FINE}/>""",
    "chef": f"""
        <path d="M-40 -108L-44 -132C-74 -138 -70 -178 -42 -174C-30 -196 30 -196 42 -174C70 -178 74 -138 44 -132L40 -108Z" fill="$creamLight" {LINE}/>
        <path d="M24 -180C46 -176 62 -172 60 -152C58 -138 48 -136 41 -134L38 -111H24Z" fill="$creamDeep"/><path d="M-16 -132V-146h.1M10 -132V-150" fill="none" stroke="$creamDeep" stroke-width="5" stroke-linecap="round"/><path d="M-43 -112Q0 -102 43 -112V-98Q0 -88 -43 -98Z" fill="$creamLight" {LINE}/>""",
    "wreath": f"""
        <path d="M-56 -94Q0 -136 56 -94" fill="none" {INK} stroke-width="18"/><path d="M-56 -94Q0 -136 56 -94" fill="none" stroke="$mint" stroke-width="9" stroke-linecap="round"/>
        """ + "".join(f'<g transform="translate({x} {y})"><g fill="{petal}" {FINE}><circle cx="0" cy="-10" r="9"/><circle cx="10" cy="-3" r="9"/><circle cx="6" cy="9" r="9"/><circle cx="-6" cy="9" r="9"/><circle cx="-10" cy="-3" r="9"/></g><circle r="8" fill="{heart}"/></g>'
                      for x, y, petal, heart in ((-44, -102, "$sunLight", "$sunDeep"), (0, -120, "$coralLight", "$sun"), (44, -102, "$skyLight", "$sky"))),
    "propeller": f"""
        <path d="M0 -150V-172h.1" fill="none" {INK} stroke-width="7"/><g {LINE}><path d="M-3 -172C-22 -190 -48 -186 -52 -176C-44 -166 -20 -162 -3 -172Z" fill="$sky"/><path d="M3 -172C22 -154 48 -158 52 -168C44 -178 20 -182 3 -172Z" fill="$coral"/></g><circle cx="0" cy="-172" r="6" fill="$sun" {FINE}/>
        <path d="M-54 -98C-54 -136 -28 -152 0 -152C28 -152 54 -136 54 -98Z" fill="$sun" {LINE}/><path d="M-20 -97C-20 -130 -12 -146 0 -150C12 -146 20 -130 20 -97Z" fill="$coral" {LINE}/><path d="M-62 -106Q0 -94 62 -106Q60 -90 0 -90Q-60 -90 -62 -106Z" fill="$sky" {LINE}/>""",
    "wizard": f"""
        <path d="M-44 -108C-28 -132 -24 -166 -2 -190C10 -200 34 -196 40 -180C26 -184 20 -178 24 -160C28 -140 36 -124 44 -108L40 -98H-40Z" fill="$violet" {LINE}/><path d="M20 -172C18 -152 24 -128 36 -110H22C18 -134 12 -156 20 -172Z" fill="$nightLight"/>
        <path d="M-45 -108Q0 -98 45 -108L38 -122Q0 -112 -37 -122Z" fill="$sun" {INK} stroke-width="4"/><path d="M-74 -108Q0 -92 74 -108Q70 -90 0 -90Q-70 -90 -74 -108Z" fill="$violet" {LINE}/><path d="M-6 -156l3 6l7 1l-5 5l1 7l-6 -3l-6 3l1 -7l-5 -5l7 -1Z" fill="$sunLight"/>""",
    "cap": f"""
        <path d="M-54 -102C-56 -140 -30 -154 0 -154C30 -154 56 -140 54 -102Z" fill="$coral" {LINE}/><path d="M-20 -104C-22 -130 -12 -148 0 -151C12 -148 22 -130 20 -104Z" fill="$creamLight"/><circle cx="0" cy="-155" r="6" fill="$coral" {FINE}/>
        <path d="M-54 -108Q-6 -118 54 -108Q88 -104 92 -92Q50 -98 -54 -94Z" fill="$coralDeep" {LINE}/>""",
    "horn": f"""
        <path d="M-16 -108Q-4 -150 6 -190Q14 -150 18 -108Q0 -100 -16 -108Z" fill="$sunLight" {LINE}/><path d="M-12 -122L15 -132h.1M-6 -142L11 -150M0 -162L8 -167" fill="none" stroke="$sunDeep" stroke-width="5" stroke-linecap="round"/>
        <g {LINE}><path d="M-60 -92C-72 -120 -52 -138 -30 -130C-20 -140 -2 -132 -6 -116C-16 -104 -40 -108 -60 -92Z" fill="$coralLight"/><path d="M60 -92C72 -120 52 -138 32 -130C22 -140 6 -132 10 -116C20 -104 42 -108 60 -92Z" fill="$skyLight"/></g>""",
}
# Figures that stand on the floor beside the light.
FRIENDS = {
    "candle": f"""
        <path d="M84 -78C98 -64 96 -50 84 -50C72 -50 70 -64 84 -78Z" fill="$sunDeep" {INK} stroke-width="5"/><path d="M84 -50V-42h.1" fill="none" {FINE}/>
        <path d="M66 -42Q84 -48 102 -42V-4Q84 4 66 -4Z" fill="$cream" {LINE}/><path d="M66 -42Q84 -50 102 -42V-30Q96 -24 94 -32Q90 -40 84 -32Q80 -26 76 -33Q70 -38 66 -30Z" fill="$creamLight" {FINE}/>
        <g fill="$ink"><circle cx="77" cy="-20" r="4"/><circle cx="91" cy="-20" r="4"/></g><path d="M79 -12Q84 -7 89 -12" fill="none" {INK} stroke-width="4"/>""",
    "radio": f"""
        <path d="M74 -50V-66Q74 -72 80 -72H118Q124 -72 124 -66V-50" fill="none" {LINE}/><rect x="62" y="-52" width="74" height="50" rx="8" fill="$mint" {LINE}/><path d="M122 -49H128Q133 -49 133 -44V-10Q133 -5 128 -5H122Z" fill="$mintDeep"/>
        <g fill="$night" {FINE}><circle cx="81" cy="-24" r="13"/><circle cx="115" cy="-24" r="13"/></g><g fill="$sun"><circle cx="81" cy="-24" r="4"/><circle cx="115" cy="-24" r="4"/></g><path d="M86 -43H110v.1" stroke="$cream" stroke-width="5" stroke-linecap="round"/>""",
    "balloon": f"""
        <path d="M94 -96Q80 -66 92 -40Q98 -20 84 -2" fill="none" {INK} stroke-width="5"/><path d="M84 -104H104L94 -114Z" fill="$skyDeep" {FINE}/>
        <path d="M94 -108C70 -118 62 -138 64 -154C68 -176 86 -184 96 -182C116 -182 128 -166 126 -148C124 -128 112 -114 94 -108Z" fill="$sky" {LINE}/><path d="M76 -154Q78 -168 90 -171" fill="none" stroke="$skyLight" stroke-width="7" stroke-linecap="round"/>""",
}

# Layers of music and the dances for them: animations with their beats, for odd and for even loops.
SWAY = ("Left:0 Right:2 Left:4 Right:6", "Right:0 Left:2 Right:4 Left:6")
STEP = ("Left:0 Right:1 Left:2 Right:3 Left:4 Right:5 Left:6 Hop:7", "Left:0 Right:1 Left:2 Right:3 Left:4 Right:5 Hop:6 Hop:7")
HOP = ("Left:0 Hop:1 Right:2 Hop:3 Left:4 Hop:5 Right:6 Hop:7", "Left:0 Hop:1 Right:2 Hop:3 Left:4 Hop:5 Turn:6")
SING = ("Sing:0 Sing:1 Left:2 Sing:3 Sing:4 Sing:5 Right:6 Sing:7", "Sing:0 Sing:1 Right:2 Sing:3 Sing:4 Turn:5.5 Sing:7")
NOTE = f'<path d="M-10 26V-22L22 -30V18" fill="none" {INK} stroke-width="8"/><g fill="{{0}}" {INK} stroke-width="5"><ellipse cx="-18" cy="27" rx="12" ry="9"/><ellipse cx="14" cy="19" rx="12" ry="9"/></g>'
MUSIC = {
    "beat": (STEP, f'<path d="M-34 -18V20Q0 36 34 20V-18Z" fill="$coral" {LINE}/><path d="M-32 -6L-16 24L0 -2L16 24L32 -6" fill="none" stroke="$cream" stroke-width="5"/><ellipse cy="-18" rx="34" ry="12" fill="$cream" {LINE}/><path d="M-40 -46L-8 -22M40 -46L8 -22" {INK} stroke-width="8"/><g fill="$sun" {FINE}><circle cx="-7" cy="-21" r="6"/><circle cx="7" cy="-21" r="6"/></g>'),
    "claps": (HOP, f'<g {LINE}><path d="M-6 34C-30 30 -40 8 -36 -10C-32 -18 -24 -14 -24 -6L-20 -32C-18 -42 -8 -40 -8 -32L-4 -36C0 -44 10 -40 8 -32L4 10Z" fill="$clayLight"/><path d="M8 36C34 32 40 10 36 -8C32 -16 26 -12 24 -4L16 -24C12 -32 4 -28 6 -20L0 12Z" fill="$clay"/></g><path d="M-34 -36L-42 -46M32 -28L42 -38M14 -44L18 -54" {INK} stroke-width="6"/>'),
    "toms": (STEP, f'<g {LINE}><path d="M-42 -6V20Q-24 32 -2 22V-6Z" fill="$sky"/><ellipse cx="-22" cy="-6" rx="21" ry="9" fill="$cream"/><path d="M0 -16V22Q22 36 42 22V-16Z" fill="$sun"/><ellipse cx="21" cy="-16" rx="21" ry="9" fill="$cream"/></g>'),
    "bass": (SWAY, f'<path d="M-8 -4L34 -46" {INK} stroke-width="14"/><path d="M-8 -4L34 -46" stroke="$clayLight" stroke-width="5"/><path d="M-10 -14C0 -24 16 -10 8 0C20 10 10 34 -12 36C-36 36 -44 12 -32 0C-22 -10 -18 -6 -10 -14Z" fill="$violet" {LINE}/><circle cx="-14" cy="12" r="8" fill="$ink"/>'),
    "keys": (SWAY, f'<rect x="-44" y="-24" width="88" height="48" rx="7" fill="$creamLight" {LINE}/><path d="M-26 -20V22M-8 -20V22M10 -20V22M28 -20V22" fill="none" stroke="$ink" stroke-width="4"/><path d="M-26 -20V2M-8 -20V2M28 -20V2" fill="none" stroke="$ink" stroke-width="11"/>'),
    "squeeze": (SWAY, f'<path d="M-20 -30H20V30H-20Z" fill="$coral" {LINE}/><path d="M-10 -28V28M0 -28V28M10 -28V28" fill="none" stroke="$coralDeep" stroke-width="5"/><g {LINE}><rect x="-44" y="-34" width="24" height="68" rx="7" fill="$sun"/><rect x="20" y="-34" width="24" height="68" rx="7" fill="$sun"/></g><g fill="$ink"><circle cx="-32" cy="-16" r="4"/><circle cx="-32" cy="0" r="4"/><circle cx="-32" cy="16" r="4"/></g>'),
    "brass": (HOP, f'<path d="M-44 -4H10C20 -4 28 -14 38 -26V26C28 14 20 6 10 6H-44Z" fill="$sun" {LINE}/><path d="M-20 4V22Q-4 34 8 22V4M-16 -4V-20M-4 -4V-20M8 -4V-20" fill="none" {INK} stroke-width="7"/>'),
    "bells": (SING, f'<path d="M-32 20C-22 10 -24 -34 0 -36C24 -34 22 10 32 20Z" fill="$sunLight" {LINE}/><path d="M12 -30C22 -20 20 10 29 17H14C18 0 20 -16 12 -30Z" fill="$sun"/><circle cy="30" r="8" fill="$coral" {LINE}/><circle cy="-42" r="6" fill="$sun" {FINE}/>'),
    "sticks": (HOP, f'<g {LINE}><rect x="-44" y="-30" width="18" height="60" rx="6" fill="$coral"/><rect x="-20" y="-25" width="18" height="50" rx="6" fill="$sun"/><rect x="4" y="-20" width="18" height="40" rx="6" fill="$mint"/><rect x="28" y="-15" width="18" height="30" rx="6" fill="$sky"/></g>'),
    "koto": (SWAY, f'<path d="M-44 20L36 -34L46 -18L-34 36Z" fill="$clay" {LINE}/><path d="M-38 24L38 -28M-34 30L42 -22" stroke="$cream" stroke-width="3"/><path d="M-12 -2L0 16M10 -17L22 1" {INK} stroke-width="5"/>'),
    "buzz": (STEP, f'<rect x="-38" y="-30" width="76" height="60" rx="12" fill="$mint" {LINE}/><rect x="-26" y="-20" width="52" height="24" rx="5" fill="$night"/><path d="M-20 -2V-12H-10V-2H0V-12H10V-2H20" fill="none" stroke="$mintLight" stroke-width="4"/><g fill="$coral"><circle cx="-16" cy="17" r="5"/><circle cx="0" cy="17" r="5"/><circle cx="16" cy="17" r="5"/></g>'),
    "moon": (SING, f'<path d="M12 -42A42 42 0 1 0 36 20A34 34 0 0 1 12 -42Z" fill="$cream" {LINE}/><g transform="translate(22 -10) scale(.62)">{NOTE.format("$sky")}</g>'),
    "shine": (STEP, f'<circle r="34" fill="none" stroke="$ink" stroke-width="18"/><circle r="34" fill="none" stroke="$clay" stroke-width="8"/><g fill="$sun" {FINE}><circle cx="34" r="9"/><circle cx="-34" r="9"/><circle cy="34" r="9"/><circle cy="-34" r="9"/></g>'),
    "sparks": (HOP, f'<path d="M-20 -26H20L32 28H-32Z" fill="$sky" {LINE}/><path d="M8 -23H18L28 25H16Z" fill="$skyDeep"/><path d="M-10 -28V-38H10V-28" fill="none" {LINE}/><path d="M38 -22L48 -28M40 -6L52 -6M-38 -22L-48 -28M-40 -6L-52 -6" fill="none" {INK} stroke-width="6"/>'),
    "pip": (SING, f'<path d="M0 6V38M-18 40H18" fill="none" {LINE}/><rect x="-16" y="-44" width="32" height="52" rx="16" fill="$sun" {LINE}/><path d="M-13 -24H13M-13 -12H13" stroke="$sunDeep" stroke-width="4"/><path d="M-28 -8Q-28 20 0 20Q28 20 28 -8" fill="none" {LINE}/>'),
    "wind": (SWAY, f'<path d="M-44 -14H8C28 -14 28 -42 10 -40C0 -39 -2 -28 4 -24M-44 2H28C50 2 50 32 30 32C18 32 16 20 22 16M-36 18H0C14 18 14 38 0 38" fill="none" {INK} stroke-width="15"/><path d="M-44 -14H8C28 -14 28 -42 10 -40C0 -39 -2 -28 4 -24M-44 2H28C50 2 50 32 30 32C18 32 16 20 22 16M-36 18H0C14 18 14 38 0 38" fill="none" stroke="$skyLight" stroke-width="6" stroke-linecap="round"/>'),
}

NECK, SHOULDER = 0.76, (0.33, 0.64)
ARM = '<path d="M0 0Q10 18 4 36" fill="none" {ink} stroke-width="21"/><path d="M0 0Q10 18 4 36" fill="none" stroke="{sleeve}" stroke-width="10" stroke-linecap="round"/><circle cx="4" cy="42" r="12" fill="{hand}" {ink} stroke-width="5"/>'


def write(name, body, scale=1.5):
    path = ART / f"maker/{name}.svg"
    path.parent.mkdir(parents=True, exist_ok=True)
    lines = "\n".join("  " + line.strip() for line in paint(body).strip().splitlines())
    path.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" data-scale="{scale}">\n{lines}\n</svg>\n')
    fit(path)


def arm_of(name):
    sleeve, hand, _ = BODIES[name]
    return ARM.format(ink=INK, sleeve=sleeve, hand=hand)


def with_arms(name):
    x, y = SHOULDER
    arm = arm_of(name)
    return (BODIES[name][2] + f'<g transform="translate({x * 100} {-y * 100}) rotate(-16)">{arm}</g>'
            f'<g transform="translate({-x * 100} {-y * 100}) scale(-1 1) rotate(-16)">{arm}</g>')


def template(name, order, extra=""):
    path = ROOT / f"content/CharacterParts/{name}.template"
    path.parent.mkdir(exist_ok=True)
    path.write_text(f"Part\n    +SpriteRenderer  sprite=maker/{name}  sortingOrder={order}\n{extra}")


def arms(name):
    x, y = SHOULDER
    return "".join(f"    {side}  at=[{x * sign:g} {y:g}]  rotation={16 * sign}{turned}\n"
                   f"        +SpriteRenderer  sprite=maker/arm-{name}  sortingOrder=112\n"
                   for side, sign, turned in (("armLeft", -1, "  scale=[-1 1]"), ("armRight", 1, "")))


def catalogue(name, rows):
    lines = [f"        {{{row}}}\n" for row in rows]
    (ROOT / f"content/maker/{name}.asset").write_text(
        "ListCharacterPartData\n    listCharacterPartData=[\n" + "".join(lines) + "    ]\n")


def steps(text):
    """Converts beats to seconds. A loop has eight beats and takes 4.8 seconds."""
    moves = (move.split(":") for move in text.split())
    return "[" + " ".join(f"{{animationName={name} time={float(beat) * 0.6:g}}}" for name, beat in moves) + "]"


def visible(kind, family, drawings, order, static=""):
    rows = []
    for name, body in drawings.items():
        part = f"{family}-{name}"
        write(part, body)
        template(part, order)
        rows.append(f"id={part}  icon=maker/{part}  type={kind}{static}")
    return rows


if __name__ == "__main__":
    (ROOT / "content/maker").mkdir(exist_ok=True)
    catalogue("heads", visible("Head", "head", HEADS, 130))
    catalogue("eyes", visible("Eyes", "eyes", EYES, 136))
    catalogue("mouths", visible("Mouth", "mouth", MOUTHS, 135))
    catalogue("accessories", visible("Accessory", "hat", HATS, 140) +
              visible("Accessory", "friend", FRIENDS, 140, "  isStaticPosition=yes"))
    rows = []
    for name, (_, _, body) in BODIES.items():
        write(f"body-{name}", body)
        write(f"arm-{name}", arm_of(name))
        write(f"icon-{name}", with_arms(name), 1)
        template(f"body-{name}", 110, arms(name))
        rows.append(f"id=body-{name}  icon=maker/icon-{name}  type=Body")
    catalogue("bodies", rows)
    rows = []
    for name, ((odd, even), body) in MUSIC.items():
        write(f"music-{name}", body)
        rows.append(f"id=music-{name}  icon=maker/music-{name}  type=Music\n"
                    f"         musicLoopData={{musicLoops=[loops/{name}0 loops/{name}1] timeLoop=4.8}}\n"
                    f"         animationDatas={steps(odd)}\n         animationDatas2={steps(even)}")
    catalogue("musics", rows)
    write("../ui/mode/maker", HEADS["star"] + HATS["propeller"] + f'<g transform="translate(0 -62)">{EYES["bright"]}</g>'
          f'<g transform="translate(0 -30)">{MOUTHS["smile"]}</g>', 1)
