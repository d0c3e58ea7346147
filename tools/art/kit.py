"""Writes the parts of the interface that come in several colours or states, and the icons (white, tinted in use)."""
from svg import save

BUTTONS = {"primary": "sun", "secondary": "violet", "danger": "coral", "good": "mint"}


def button(name, face, light, lip, drop, alpha=1):
    """Writes a button whose face is `drop` pixels above its lower edge. A pressed button has a smaller `drop`."""
    top = 18 - drop
    save(f"ui/button/{name}", 128, 136, f"""
        <g opacity="{alpha}">
          <rect x="4" y="{top + 4}" width="120" height="{128 - top}" rx="40" fill="${lip}" stroke="$ink" stroke-width="8"/>
          <rect x="8" y="{top + 8}" width="112" height="106" rx="36" fill="${face}"/>
          <path d="M14 {top + 46}A32 32 0 0 1 46 {top + 14}H82A32 32 0 0 1 114 {top + 46}" fill="none" stroke="${light}" stroke-width="6" stroke-linecap="round"/>
        </g>
    """, border="50 50 50 50")


for name, colour in BUTTONS.items():
    button(name, colour, f"{colour}Light", f"{colour}Deep", 18)
    button(f"{name}-pressed", colour, colour, f"{colour}Deep", 6)
button("disabled", "nightLight", "violet", "night", 18, 0.85)


def frame(name, size, radius, fill, line, border=None, width=8, extra=""):
    """Writes a rounded box that can be stretched. Its line is inside the sprite."""
    half = width / 2
    save(f"ui/{name}", size, size, f"""
        <rect x="{half:g}" y="{half:g}" width="{size - width}" height="{size - width}" rx="{radius}" fill="{"$" + fill if fill else "none"}" stroke="${line}" stroke-width="{width}"/>
        {extra}
    """, border=border or " ".join([str(radius + width + 2)] * 4))


def edge(size, radius, colour, inset=11, width=5):
    """Draws the light on the upper edge of a box."""
    far = size - inset
    return (f'<path d="M{inset} {inset + radius}A{radius} {radius} 0 0 1 {inset + radius} {inset}H{far - radius}'
            f'A{radius} {radius} 0 0 1 {far} {inset + radius}" fill="none" stroke="${colour}" stroke-width="{width}" stroke-linecap="round"/>')


frame("panel/base", 128, 44, "night", "ink", extra=edge(128, 38, "nightLight"))
frame("panel/card", 112, 32, "nightLight", "ink", extra=edge(112, 26, "violet"))
frame("panel/paper", 112, 32, "cream", "ink", extra=edge(112, 26, "creamLight"))
frame("panel/toast", 120, 46, "ink", "violet", width=5)
frame("panel/shade", 80, 26, "ink", "ink", width=0)
frame("row/normal", 96, 28, "nightLight", "ink", width=6, extra=edge(96, 24, "violet", 8, 4))
frame("row/selected", 96, 28, "violet", "sun", width=7)
frame("row/locked", 96, 28, "night", "ink", width=6)
frame("field/normal", 88, 26, "ink", "violet", width=5)
frame("field/focused", 88, 26, "ink", "sun", width=6)
frame("panel/selection", 112, 32, None, "sun", width=9)
frame("panel/frame", 112, 32, None, "creamLight", width=9)


TAB = "M{a} 104V40A{r} {r} 0 0 1 40 {a}H72A{r} {r} 0 0 1 {b} 40V104"
for name, fill, light in (("normal", "night", "nightLight"), ("active", "violet", "violetLight")):
    save(f"ui/tab/{name}", 112, 104, f"""
        <path d="{TAB.format(a=4, b=108, r=36)}" fill="${fill}" stroke="$ink" stroke-width="8"/>
        <path d="M12 40A28 28 0 0 1 40 12H72A28 28 0 0 1 100 40" fill="none" stroke="${light}" stroke-width="5" stroke-linecap="round"/>
    """, border="48 8 48 48")


def bar(name, height, fill, light=None, width=0):
    """Writes a horizontal bar with round ends, for sliders and progress."""
    r = height / 2
    shine = f'<path d="M{r:g} {height * .3:g}H{height + 20 - r:g}" stroke="${light}" stroke-width="{height * .14:.3g}" stroke-linecap="round"/>' if light else ""
    save(f"ui/{name}", height + 20, height, f"""
        <rect x="{width / 2:g}" y="{width / 2:g}" width="{height + 20 - width}" height="{height - width}" rx="{r - width / 2:g}" fill="${fill}" stroke="$ink" stroke-width="{width}"/>
        {shine}
    """, border=f"{r:g} 0 {r:g} 0")


bar("slider/track", 28, "night", width=6)
bar("slider/fill", 28, "sun", "sunLight", 6)
bar("slider/fill-white", 28, "creamLight", width=6)  # takes any colour
bar("progress/track", 48, "night", width=8)
bar("progress/fill", 48, "sun", "sunLight", 8)
save("ui/slider/knob", 76, 80, """
    <circle cx="38" cy="42" r="34" fill="$creamDeep" stroke="$ink" stroke-width="8"/>
    <circle cx="38" cy="37" r="29" fill="$creamLight"/>
    <circle cx="38" cy="37" r="11" fill="$sun"/>
""")
for state, fill, light, knob in (("off", "night", "nightLight", 40), ("slide1", "night", "nightLight", 52),
                                 ("slide2", "violet", "violetLight", 68), ("slide3", "mint", "mintLight", 84),
                                 ("on", "mint", "mintLight", 96)):
    save(f"ui/toggle/{state}", 136, 80, f"""
        <rect x="4" y="4" width="128" height="72" rx="36" fill="${fill}" stroke="$ink" stroke-width="8"/>
        <path d="M22 20H114" stroke="${light}" stroke-width="6" stroke-linecap="round"/>
        <circle cx="{knob}" cy="40" r="28" fill="$creamLight" stroke="$ink" stroke-width="8"/>
    """)
save("ui/scroll/track", 16, 36, '<rect width="16" height="36" rx="8" fill="$ink" opacity=".5"/>', border="0 8 0 8")
save("ui/scroll/thumb", 16, 36, '<rect width="16" height="36" rx="8" fill="$violetLight"/>', border="0 8 0 8")
for state, mark in (("off", ""), ("on", '<path d="M20 37L32 49L53 24" fill="none" stroke="$ink" stroke-width="11" stroke-linecap="round" stroke-linejoin="round"/>')):
    save(f"ui/check/{state}", 72, 72, f"""
        <rect x="4" y="4" width="64" height="64" rx="20" fill="${'mint' if mark else 'night'}" stroke="$ink" stroke-width="8"/>
        {mark}
    """)

# Icons on a field of 96 x 96, as "filled path|drawn path". The pen is 11 pixels wide, or 6 if the drawn path begins with
# the filled one.
ICONS = {
    "turn": "M20 44Q20 38 26 38H48Q54 38 54 44V80Q54 86 48 86H26Q20 86 20 80Z|M50 18Q76 20 78 46M66 38L78 50L88 36",
    "back": "|M58 20L30 48L58 76",
    "next": "|M38 20L66 48L38 76",
    "up": "|M20 60L48 32L76 60",
    "down": "|M20 36L48 64L76 36",
    "close": "|M24 24L72 72M72 24L24 72",
    "check": "|M18 50L40 72L78 26",
    "plus": "|M48 18V78M18 48H78",
    "minus": "|M18 48H78",
    "play": "M32 18Q26 14 26 22V74Q26 82 32 78L76 53Q82 48 76 43Z|",
    "pause": "M24 20H40V76H24ZM56 20H72V76H56Z|M24 20H40V76H24ZM56 20H72V76H56Z",
    "stop": "M26 26H70V70H26Z|M26 26H70V70H26Z",
    "skip": "M20 24L48 48L20 72ZM48 24L74 48L48 72Z|M20 24L48 48L20 72ZM48 24L74 48L48 72ZM80 22V74",
    "record": "M48 28A20 20 0 1 0 48 68A20 20 0 1 0 48 28Z|M48 12A36 36 0 1 0 48 84A36 36 0 1 0 48 12Z",
    "replay": "M64 8L80 30L54 34Z|M75 40A30 30 0 1 1 62 22",
    "home": "M48 16L80 46H72V78H56V58H40V78H24V46H16Z|M48 16L80 46H72V78H56V58H40V78H24V46H16Z",
    "settings": "|M16 28H34M56 28H80M45 17A11 11 0 1 0 45 39A11 11 0 1 0 45 17ZM16 68H44M66 68H80M55 57A11 11 0 1 0 55 79A11 11 0 1 0 55 57Z",
    "music": "M30 62A12 10 0 1 0 30 82A12 10 0 1 0 30 62ZM68 54A12 10 0 1 0 68 74A12 10 0 1 0 68 54Z|M38 70V26L76 16V62",
    "sound": "M16 38H30L48 22V74L30 58H16Z|M16 38H30L48 22V74L30 58H16ZM63 36Q71 48 63 60M76 24Q92 48 76 72",
    "mute": "M16 38H30L48 22V74L30 58H16Z|M16 38H30L48 22V74L30 58H16ZM64 38L84 58M84 38L64 58",
    "mic": "M48 14A14 14 0 0 0 34 28V44A14 14 0 0 0 62 44V28A14 14 0 0 0 48 14Z|M22 44A26 26 0 0 0 74 44M48 70V84M34 84H62",
    "heart": "M48 80C20 60 12 46 14 32C17 16 38 14 48 30C58 14 79 16 82 32C84 46 76 60 48 80Z|M48 80C20 60 12 46 14 32C17 16 38 14 48 30C58 14 79 16 82 32C84 46 76 60 48 80Z",
    "heart-empty": "|M48 80C20 60 12 46 14 32C17 16 38 14 48 30C58 14 79 16 82 32C84 46 76 60 48 80Z",
    "crown": "M18 72L12 30L32 46L48 18L64 46L84 30L78 72Z|M18 72L12 30L32 46L48 18L64 46L84 30L78 72Z",
    "star": "M48 12L59 36L85 39L66 57L71 83L48 70L25 83L30 57L11 39L37 36Z|M48 14L58 37L83 40L64 57L69 81L48 69L27 81L32 57L13 40L38 37Z",
    "pin": "M36 16H60L57 42L70 54H26L39 42Z|M36 16H60L57 42L70 54H26L39 42ZM48 54V82",
    "lock": "M22 44H74V80H22Z|M22 44H74V80H22ZM32 42V30A16 16 0 0 1 64 30V42",
    "unlock": "M22 44H74V80H22Z|M22 44H74V80H22ZM32 42V28A16 16 0 0 1 63 22",
    "search": "|M42 16A24 24 0 1 0 42 64A24 24 0 1 0 42 16ZM60 60L80 80",
    "download": "|M48 14V56M28 40L48 60L68 40M16 68V80H80V68",
    "share": "M72 10A12 12 0 1 0 72 34A12 12 0 1 0 72 10ZM24 36A12 12 0 1 0 24 60A12 12 0 1 0 24 36ZM72 62A12 12 0 1 0 72 86A12 12 0 1 0 72 62Z|M24 48L72 22M24 48L72 74",
    "trash": "M26 34H70L66 82H30Z|M18 30H78M38 28V16H58V28M27 34L31 80H65L69 34",
    "edit": "M18 78L24 58L62 20L76 34L38 72Z|M18 78L24 58L62 20L76 34L38 72Z",
    "people": "M48 14A15 15 0 1 0 48 44A15 15 0 1 0 48 14ZM18 82Q20 54 48 54Q76 54 78 82Z|M18 80Q20 55 48 55Q76 55 78 80Z",
    "metronome": "|M36 14H60L78 80H18ZM28 60H68M48 60L74 28",
    "trophy": "M28 16H68V40Q66 58 48 60Q30 58 28 40Z|M28 16H68V40Q66 58 48 60Q30 58 28 40ZM26 24H12Q12 44 30 46M70 24H84Q84 44 66 46M48 60V78M32 80H64",
    "calendar": "M20 40H76V78H20Z|M20 24H76V78H20ZM20 42H76M34 14V28M62 14V28",
    "gift": "M20 48H76V80H20Z|M16 32H80V46H16ZM22 48V80H74V48M48 32V80M48 30Q28 30 30 18Q42 10 48 30Q54 10 66 18Q68 30 48 30",
    "list": "|M36 24H80M36 48H80M36 72H80M17 24H18M17 48H18M17 72H18",
    "dice": "|M18 18H78V78H18ZM34 34H35M62 34H63M48 48H49M34 62H35M62 62H63",
    "globe": "|M48 14A34 34 0 1 0 48 82A34 34 0 1 0 48 14ZM14 48H82M48 14Q26 48 48 82M48 14Q70 48 48 82",
    "info": "|M48 14A34 34 0 1 0 48 82A34 34 0 1 0 48 14ZM48 46V64M48 32V33",
    "warning": "|M48 14L86 80H10ZM48 38V56M48 67V68",
    "offline": "M48 66A8 8 0 1 0 48 82A8 8 0 1 0 48 66Z|M12 38Q48 6 84 38M28 55Q48 38 68 55M20 14L78 80",
    "clock": "|M48 14A34 34 0 1 0 48 82A34 34 0 1 0 48 14ZM48 28V48L62 58",
    "eye": "M48 36A12 12 0 1 0 48 60A12 12 0 1 0 48 36Z|M10 48Q48 4 86 48Q48 92 10 48Z",
    "video": "M14 24H66V72H14ZM72 44L86 32V64L72 52Z|M14 24H66V72H14ZM72 42L86 32V64L72 54Z",
    "gamepad": "|M28 28H68Q86 28 86 54Q86 76 74 74Q66 72 62 60H34Q30 72 22 74Q10 76 10 54Q10 28 28 28ZM32 38V50M26 44H38M62 40H63M70 48H71",
    "bag": "M20 34H76L80 82H16Z|M20 34H76L80 82H16ZM34 34V28A14 14 0 0 1 62 28V34",
    "chat": "M14 18H82V64H46L28 82V64H14Z|M14 18H82V64H46L28 82V64H14Z",
    "rotate": "M12 44L28 22L42 44Z|M28 44Q30 76 58 74Q80 70 78 44Q74 26 56 22",
    "palette": "|M48 14C24 14 12 30 12 48C12 70 30 84 46 82C56 80 46 68 54 62C62 56 84 68 84 46C84 26 68 14 48 14ZM32 40H33M48 30H49M64 38H65",
}
for name, shapes in ICONS.items():
    filled, drawn = shapes.split("|")
    save(f"ui/icon/{name}", 96, 96, "\n".join(filter(None, [
        filled and f'<path d="{filled}" fill="#FFFFFF"/>',
        drawn and f'<path d="{drawn}" fill="none" stroke="#FFFFFF" stroke-width="{6 if filled and drawn.startswith(filled) else 11}" stroke-linecap="round" stroke-linejoin="round"/>'])))
