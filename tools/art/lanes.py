"""Writes content/art/play: notes, tap areas, long notes and bursts, the same set for each of the four lanes."""
from svg import save

# On a field of 100 x 100: colour, outline, and the facet that reflects the light. Each outline points in the direction
# of its lane.
LANES = {
    "left": ("coral",
             "M8 50C22 29 46 13 81 11C90 11 92 18 87 23L76 33C87 36 92 42 92 50C92 58 87 64 76 67L87 77C92 82 90 89 81 89C46 87 22 71 8 50Z",
             "M22 48C34 34 50 25 70 22L62 31C52 35 42 41 35 49Z"),
    "down": ("sky",
             "M30 11H70Q75 11 78 15L91 35Q94 40 90 44L55 89Q50 94 45 89L10 44Q6 40 9 35L22 15Q25 11 30 11Z",
             "M32 20H52L44 38H20Z"),
    "up": ("mint",
           "M50 7C56 26 91 36 91 64C91 82 73 92 50 92C27 92 9 82 9 64C9 36 44 26 50 7Z",
           "M45 30C40 40 20 46 20 64C20 70 23 75 28 78C28 60 40 52 45 30Z"),
    "right": ("sun",
              "M91 45C70 41 50 30 39 12C36 7 29 7 27 13C24 26 18 36 9 45Q4 50 9 55C18 64 24 74 27 87C29 93 36 93 39 88C50 70 70 59 91 55Q99 50 91 45Z",
              "M33 22C40 33 50 40 63 45L38 45C31 42 31 32 33 22Z"),
}

OUTLINE = 'stroke="$ink" stroke-linejoin="round"'


def scaled(size, factor):
    """Places the 100 x 100 shape in the middle of a square sprite."""
    return f'transform="translate({size / 2:g} {size / 2:g}) scale({factor}) translate(-50 -50)"'


def note(lane, colour, shape, facet):
    # The play draws notes at 1.6 times their size on lanes that are 1.4 wide, so they need this margin.
    save(f"play/note/{lane}", 100, 100, f"""
        <clipPath id="inside"><path d="{shape}"/></clipPath>
        <g {scaled(100, 0.88)}>
          <path d="{shape}" fill="${colour}"/>
          <path d="{shape}" fill="none" stroke="${colour}Light" stroke-width="18" stroke-linejoin="round" clip-path="url(#inside)"/>
          <path d="{facet}" fill="$creamLight"/>
          <path d="{shape}" fill="none" {OUTLINE} stroke-width="8"/>
        </g>
    """, scale=4)


def token(lane, colour, shape, facet):
    save(f"play/token/{lane}", 100, 100, f"""
        <circle cx="50" cy="50" r="38" fill="${colour}" {OUTLINE} stroke-width="7"/>
        <circle cx="50" cy="50" r="30" fill="${colour}Light"/>
        <path d="M25 40A27 27 0 0 1 60 25" fill="none" stroke="$creamLight" stroke-width="4.5" stroke-linecap="round"/>
        <path d="{shape}" {scaled(100, 0.4)} fill="$creamLight" {OUTLINE} stroke-width="14" paint-order="stroke"/>
    """, scale=4)


def token_other(lane, colour, shape, facet):
    save(f"play/token/{lane}-other", 100, 100, f"""
        <circle cx="50" cy="50" r="38" fill="${colour}" {OUTLINE} stroke-width="7"/>
        <circle cx="50" cy="50" r="34.5" fill="$night" fill-opacity=".25"/>
        <circle cx="50" cy="50" r="30" fill="$night"/>
        <circle cx="50" cy="50" r="30" fill="${colour}" fill-opacity=".2"/>
        <path d="{shape}" {scaled(100, 0.4)} fill="${colour}" fill-opacity=".75" {OUTLINE} stroke-width="14" paint-order="stroke"/>
    """, scale=4)


def tap_area(lane, colour, shape, facet):
    save(f"play/tap/{lane}", 160, 160, f"""
        <g {scaled(160, 1.32)} stroke-linejoin="round">
          <path d="{shape}" fill="$night" fill-opacity=".62" {OUTLINE} stroke-width="13"/>
          <path d="{shape}" fill="none" stroke="${colour}" stroke-width="7"/>
          <path d="{shape}" fill="none" stroke="${colour}" stroke-opacity=".45" stroke-width="5" transform="translate(50 50) scale(.58) translate(-50 -50)"/>
        </g>
    """)
    save(f"play/tap/{lane}-pressed", 160, 160, f"""
        <g {scaled(160, 1.2)} stroke-linejoin="round">
          <path d="{shape}" fill="${colour}" {OUTLINE} stroke-width="12"/>
          <path d="{shape}" fill="${colour}Light" stroke="$creamLight" stroke-width="5"/>
          <path d="{shape}" fill="$creamLight" transform="translate(50 50) scale(.55) translate(-50 -50)"/>
        </g>
    """)
    save(f"play/tap/{lane}-glow", 240, 240, f"""
        <filter id="soft" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="11"/></filter>
        <g {scaled(240, 1.32)} stroke-linejoin="round">
          <path d="{shape}" fill="${colour}" stroke="${colour}" stroke-width="16" opacity=".85" filter="url(#soft)"/>
        </g>
    """, scale=1)


def long_note(lane, colour, shape, facet):
    # The body is stretched to the note's length, so nothing in it may change from top to bottom.
    save(f"play/long/{lane}", 60, 100, f"""
        <rect width="60" height="100" fill="$ink"/>
        <rect x="6" width="48" height="100" fill="${colour}"/>
        <rect x="6" width="9" height="100" fill="${colour}Light"/>
        <rect x="45" width="9" height="100" fill="${colour}Deep"/>
        <rect x="26" width="8" height="100" fill="$creamLight" opacity=".7"/>
    """)
    save(f"play/long/{lane}-end", 60, 40, f"""
        <linearGradient id="round"><stop offset=".3" stop-color="${colour}Light"/><stop offset=".7" stop-color="${colour}Deep"/></linearGradient>
        <path d="M0 40V30A30 30 0 0 1 60 30V40Z" fill="$ink"/>
        <path d="M6 40V30A24 24 0 0 1 54 30V40Z" fill="url(#round)"/>
        <path d="M15 40V30A15 15 0 0 1 45 30V40Z" fill="${colour}"/>
        <path d="M26 40V30A4 4 0 0 1 34 30V40Z" fill="$creamLight" opacity=".7"/>
    """, pivot="0.5 0")


def strip(lane, colour, shape, facet):
    # As high as the highest screen. The upper part, over the cast, is transparent; the lower part, where players read
    # the notes, is dark.
    span = 'gradientUnits="userSpaceOnUse" x1="0" y1="200" x2="0" y2="1200"'
    save(f"play/lane/{lane}", 140, 1400, f"""
        <linearGradient id="shade" {span}>
          <stop stop-color="$ink" stop-opacity="0"/>
          <stop offset=".5" stop-color="$ink" stop-opacity=".05"/>
          <stop offset=".72" stop-color="$ink" stop-opacity=".6"/>
        </linearGradient>
        <linearGradient id="edge" {span}>
          <stop offset=".45" stop-color="${colour}" stop-opacity=".08"/>
          <stop offset=".7" stop-color="${colour}" stop-opacity=".4"/>
        </linearGradient>
        <rect width="140" height="1400" fill="url(#shade)"/>
        <path d="M0 0H2V1400H0ZM138 0H140V1400H138Z" fill="url(#edge)"/>
    """, scale=1)
    save(f"play/lane/{lane}-lit", 140, 500, f"""
        <linearGradient id="rise" x1="0" y1="1" x2="0" y2="0">
          <stop stop-color="${colour}" stop-opacity=".7"/>
          <stop offset=".4" stop-color="${colour}" stop-opacity=".25"/>
          <stop offset="1" stop-color="${colour}" stop-opacity="0"/>
        </linearGradient>
        <rect width="140" height="500" fill="url(#rise)"/>
    """, pivot="0.5 0", scale=1)


def wrong_press():
    cross = "M26 26L94 94M94 26L26 94"
    save("play/tap/wrong", 120, 120, f"""
        <g fill="none" stroke-linecap="round">
          <path d="{cross}" stroke="$ink" stroke-width="40"/>
          <path d="{cross}" stroke="$creamLight" stroke-width="26"/>
          <path d="{cross}" stroke="$coralDeep" stroke-width="14"/>
        </g>
    """)
    save("play/lane/wrong", 140, 640, """
        <linearGradient id="rise" x1="0" y1="1" x2="0" y2="0">
          <stop stop-color="$coralDeep" stop-opacity=".9"/>
          <stop offset=".45" stop-color="$coralDeep" stop-opacity=".75"/>
          <stop offset="1" stop-color="$coralDeep" stop-opacity="0"/>
        </linearGradient>
        <rect width="140" height="640" fill="url(#rise)"/>
    """, pivot="0.5 0", scale=1)


wrong_press()
for lane, look in LANES.items():
    for draw in (note, token, token_other, tap_area, long_note, strip):
        draw(lane, *look)
