"""Writes the cards of the music battle: a singer's head, and dots for health, attack and defence."""
import re
from svg import ART, save

FRAMES = {"sun": "$sun", "mint": "$mint", "coral": "$coral", "sky": "$sky", "deep": "$coralDeep", "wind": "$mintDeep"}
# Colour of the frame, health, attack, defence, speed. The numbers must be the same as in content/battle.
SINGERS = {"pip": ("sun", 5, 9, 1, 2), "juno": ("mint", 6, 8, 2, 2), "bram": ("coral", 9, 6, 4, 1),
           "odette": ("sky", 6, 9, 2, 1), "tamsin": ("deep", 8, 7, 3, 1), "gale": ("wind", 7, 7, 2, 2)}
HEART = "M0 8C-16 -3 -12 -14 -5 -13Q-1 -12 0 -8Q1 -12 5 -13C12 -14 16 -3 0 8Z"
SWORD = "M-3 4L8 -13L13 -12L12 -7L2 7ZM-9 1L3 11M-4 7L-11 13"
SHIELD = "M0 -13L11 -9Q12 5 0 12Q-12 5 -11 -9Z"
BOLT = "M3 -18L-9 2H-1L-7 18L9 -4H1Z"


def head(name):
    """Draws a singer's icon, scaled for the card."""
    text = (ART / f"icons/{name}-calm.svg").read_text()
    x, y, width, height = (float(n) for n in re.search(r'viewBox="([^"]+)"', text).group(1).split())
    body = re.sub(r"^<svg[^>]*>|</svg>\s*$", "", text.strip())
    scale = 150 / max(width, height)
    return (f'<g transform="translate(120 96) scale({scale:.3f}) translate({-x - width / 2:.1f} {-y - height / 2:.1f})">'
            f"{body}</g>")


def row(y, sign, colour, count):
    dots = "".join(f'<circle cx="{62 + 19 * i}" cy="{y}" r="7"/>' for i in range(count))
    return (f'<path d="{sign}" transform="translate(32 {y})" fill="{colour}" stroke="$ink" stroke-width="4" stroke-linejoin="round"/>'
            f'<g fill="{colour}">{dots}</g>')


for name, (frame, health, attack, defence, speed) in SINGERS.items():
    bolts = "".join(f'<path d="M{206 - 24 * i} 18L{194 - 24 * i} 38H{202 - 24 * i}L{196 - 24 * i} 54L{212 - 24 * i} 32H{204 - 24 * i}Z" '
                    'fill="$sun" stroke="$ink" stroke-width="4" stroke-linejoin="round"/>' for i in range(speed))
    save(f"ui/battle/{name}", 240, 320, f"""
        <rect x="5" y="5" width="230" height="310" rx="26" fill="$cream" stroke="$ink" stroke-width="10"/>
        <path d="M16 36Q16 16 36 16H204Q224 16 224 36V184H16Z" fill="{FRAMES[frame]}"/>
        <path d="M16 184H224" stroke="$ink" stroke-width="6"/>
        <circle cx="120" cy="100" r="74" fill="#FFFFFF" opacity=".35"/>
        {head(name)}{bolts}
        {row(214, HEART, "$coral", health)}
        {row(250, SWORD, "$sunDeep", attack)}
        {row(286, SHIELD, "$skyDeep", defence)}
    """)

# The same signs with their meaning are shown below the cards.
for name, sign, colour in (("health", HEART, "$coral"), ("strength", SWORD, "$sunDeep"), ("cover", SHIELD, "$skyDeep"), ("speed", BOLT, "$sun")):
    save(f"ui/battle/sign-{name}", 44, 44, f"""
        <path d="{sign}" transform="translate(22 {24 if sign is HEART else 22})" fill="{colour}" stroke="$cream" stroke-width="4" stroke-linejoin="round"/>
    """)
