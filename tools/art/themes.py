"""Writes the note themes that players collect: content/art/play/themes/NAME/LANE. All themes keep each lane's shape and
colour."""
from lanes import LANES, OUTLINE, scaled
from svg import save


def lantern(lane, colour, shape, facet):
    return f"""
        <path d="M50 4V14M38 12H62" stroke="$ink" stroke-width="7" stroke-linecap="round"/>
        <path d="M34 18H66Q92 30 92 52Q92 76 66 86H34Q8 76 8 52Q8 30 34 18Z" fill="${colour}" {OUTLINE} stroke-width="6.5"/>
        <path d="M38 20Q20 50 38 84M62 20Q80 50 62 84" fill="none" stroke="${colour}Deep" stroke-width="4"/>
        <circle cx="50" cy="52" r="27" fill="${colour}Light"/>
        <path d="{shape}" {scaled(104, 0.4)} fill="$creamLight" {OUTLINE} stroke-width="13" paint-order="stroke"/>
        <path d="M36 86H64V94H36Z" fill="$sunDeep" {OUTLINE} stroke-width="5"/>
    """


def biscuit(lane, colour, shape, facet):
    from math import cos, pi, sin
    bumps = "".join(f'<circle cx="{50 + 33 * cos(i * pi / 6):.1f}" cy="{50 + 33 * sin(i * pi / 6):.1f}" r="{{r}}"/>' for i in range(12))
    return f"""
        <g fill="$ink">{bumps.format(r=14)}</g>
        <g fill="$clay">{bumps.format(r=9)}<circle cx="50" cy="50" r="36"/></g>
        <circle cx="50" cy="50" r="31" fill="$clayLight"/>
        <path d="{shape}" {scaled(100, 0.54)} fill="${colour}" {OUTLINE} stroke-width="10" paint-order="stroke"/>
        <path d="{facet}" {scaled(100, 0.54)} fill="$creamLight"/>
    """


def neon(lane, colour, shape, facet):
    return f"""
        <g {scaled(100, 0.86)} fill="none" stroke-linejoin="round">
          <path d="{shape}" fill="$ink" stroke="$ink" stroke-width="15"/>
          <path d="{shape}" stroke="${colour}" stroke-width="11"/>
          <path d="{shape}" stroke="$creamLight" stroke-width="4"/>
          <path d="{shape}" stroke="${colour}" stroke-width="9" transform="translate(50 50) scale(.42) translate(-50 -50)"/>
        </g>
    """


def glass(lane, colour, shape, facet):
    return f"""
        <clipPath id="inside"><path d="{shape}"/></clipPath>
        <g {scaled(100, 0.9)}>
          <g clip-path="url(#inside)">
            <rect width="100" height="100" fill="${colour}"/>
            <path d="M0 0H50V50Z" fill="${colour}Light"/>
            <path d="M100 0L50 50H100Z" fill="$creamLight"/>
            <path d="M0 100L50 50V100Z" fill="${colour}Deep"/>
            <path d="M100 100L50 50H100Z" fill="${colour}Light"/>
            <path d="M0 0L100 100M100 0L0 100M50 0V100M0 50H100" stroke="$ink" stroke-width="4"/>
          </g>
          <path d="{shape}" fill="none" {OUTLINE} stroke-width="8"/>
        </g>
    """


def patch(lane, colour, shape, facet):
    return f"""
        <rect x="9" y="9" width="82" height="82" rx="20" fill="${colour}" {OUTLINE} stroke-width="6.5"/>
        <rect x="18" y="18" width="64" height="64" rx="13" fill="none" stroke="$creamLight" stroke-width="4" stroke-dasharray="8 6.5" stroke-linecap="round"/>
        <path d="{shape}" {scaled(100, 0.46)} fill="$cream" {OUTLINE} stroke-width="13" paint-order="stroke"/>
    """


def darkened(text, colour):
    """Returns the opponent's note: the same drawing with dark colours in place of the light ones."""
    for light, dark in ((f"${colour}Light", f"${colour}Deep"), ("$creamLight", "$night"), ('"$cream"', '"$night"'),
                        ("$clayLight", "$violet"), ("$clay", "$violetLight")):
        text = text.replace(light, dark)
    return text


for name, draw in (("lanterns", lantern), ("biscuits", biscuit), ("neon", neon), ("glass", glass), ("patches", patch)):
    for lane, look in LANES.items():
        # With the same margin as play/note.
        body = f"<g {scaled(100, 0.87)}>{draw(lane, *look)}</g>"
        save(f"play/themes/{name}/{lane}", 100, 100, body, scale=4)
        save(f"play/themes/{name}/{lane}-other", 100, 100, darkened(body, look[0]), scale=4)
