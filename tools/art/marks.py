"""Writes the marks that show a value by a colour and a face: ranks, difficulties and the parts of the play's
display."""
from svg import save

STAR = "M60 8L75 40L110 45Q115 46 111 50L86 74L92 108Q93 113 88 111L60 95L32 111Q27 113 28 108L34 74L9 50Q5 46 10 45L45 40Z"
INK = 'stroke="$ink" stroke-linejoin="round" stroke-linecap="round"'


def star(name, fill, light, deep, extra=""):
    save(f"ui/star/{name}", 120, 120, f"""
        <clipPath id="inside"><path d="{STAR}"/></clipPath>
        <path d="{STAR}" fill="{fill}" {INK} stroke-width="9"/>
        <g clip-path="url(#inside)">
          <path d="M0 82Q60 112 120 82V120H0Z" fill="{deep}"/>
          <path d="M38 58L46 44L58 40" fill="none" stroke="{light}" stroke-width="8" stroke-linecap="round" stroke-linejoin="round"/>
        </g>
        <path d="{STAR}" fill="none" {INK} stroke-width="9"/>
        {extra}
    """)


star("full", "$sun", "$creamLight", "$sunDeep")
star("empty", "$nightLight", "$violet", "$night")

# Medals of the six ratings: colour of the face, colour of the rim, drawing of the face.
CALM = '<path d="M45 58V66M75 58V66" stroke-width="9"/>'
SHUT = '<path d="M38 62Q45 52 52 62M68 62Q75 52 82 62" fill="none" stroke-width="7"/>'
RANKS = {
    "none": ("night", "nightLight", '<path d="M42 70H78" stroke="$violetLight" stroke-width="9"/>'),
    "bad": ("coral", "coralDeep", '<path d="M40 54L50 60L40 66M80 54L70 60L80 66M46 84Q60 72 74 84" fill="none" stroke-width="7"/>'),
    "good": ("sky", "skyDeep", CALM + '<path d="M46 79H74" stroke-width="7"/>'),
    "great": ("mint", "mintDeep", CALM + '<path d="M44 78Q60 92 76 78" fill="none" stroke-width="7"/>'),
    "excellent": ("violetLight", "violet", SHUT + '<path d="M44 74H76Q72 92 60 92Q48 92 44 74Z" fill="$creamLight" stroke-width="6"/>'),
    "perfect": ("sun", "sunDeep", SHUT + '<path d="M42 73H78Q74 95 60 95Q46 95 42 73Z" fill="$coral" stroke-width="6"/>'),
}
CROWN = '<path d="M32 36L27 10L45 22L60 6L75 22L93 10L88 36Q60 26 32 36Z" fill="$sun" {INK} stroke-width="7"/>'.replace("{INK}", INK)


def medal(name, face, rim, look, crown=""):
    save(f"ui/rank/{name}", 120, 126, f"""
        <circle cx="60" cy="71" r="50" fill="${rim}" stroke="$ink" stroke-width="8"/>
        <circle cx="60" cy="69" r="38" fill="${face}"/>
        <path d="M27 60A35 35 0 0 1 52 36" fill="none" stroke="$creamLight" stroke-opacity=".65" stroke-width="6" stroke-linecap="round"/>
        <g {INK}>{look}</g>
        {crown}
    """)


for name, (face, rim, look) in RANKS.items():
    medal(name, face, rim, look, CROWN.replace("$sun", "$creamLight") if name == "perfect" else "")
medal("perfect-gold", "sunLight", "sun", RANKS["perfect"][2], CROWN.replace("$sun", "$coral"))

# The four difficulties as round faces. The badge, the box for the difficulty's name, has the same colour.
FACES = {
    "easy": ("mint", SHUT + '<path d="M46 80Q60 90 74 80" fill="none" stroke-width="7"/>', ""),
    "normal": ("sky", CALM + '<path d="M42 78Q60 92 78 78" fill="none" stroke-width="7"/>', ""),
    "hard": ("sun", '<path d="M34 50L52 58M86 50L68 58" stroke-width="8"/><path d="M46 64V68M74 64V68" stroke-width="9"/>'
                    '<path d="M44 86Q60 76 76 86" fill="none" stroke-width="7"/>', ""),
    "hell": ("coral", '<path d="M32 50L54 62L36 68ZM88 50L66 62L84 68Z" fill="$sunLight" stroke-width="5"/>'
                      '<path d="M38 80L46 88L53 80L60 88L67 80L74 88L82 80" fill="none" stroke-width="7"/>',
             f'<path d="M24 42Q8 26 16 6Q26 24 44 26ZM96 42Q112 26 104 6Q94 24 76 26Z" fill="$coralDeep" {INK} stroke-width="7"/>'),
}
for name, (colour, look, horns) in FACES.items():
    save(f"ui/difficulty/{name}", 120, 126, f"""
        {horns}
        <circle cx="60" cy="70" r="48" fill="${colour}" stroke="$ink" stroke-width="8"/>
        <path d="M20 88Q60 116 100 88A44 44 0 0 1 20 88Z" fill="${colour}Deep"/>
        <g {INK}>{look}</g>
    """)
    save(f"ui/badge/{name}", 96, 64, f"""
        <rect x="3" y="3" width="90" height="58" rx="29" fill="${colour}" stroke="$ink" stroke-width="6"/>
        <path d="M30 12H66" stroke="${colour}Light" stroke-width="5" stroke-linecap="round"/>
    """, border="36 8 36 8")
