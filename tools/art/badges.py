"""Writes content/art/achievements: a cloth patch for each achievement. Its colour shows the kind of achievement."""
from svg import save

INK = 'stroke="$ink" stroke-width="6" stroke-linejoin="round" stroke-linecap="round"'
LINE = 'fill="none" stroke-linecap="round" stroke-linejoin="round"'

FLAME = "M60 24C66 42 86 50 86 72A26 26 0 0 1 34 72C34 60 43 54 45 42C52 47 58 40 60 24Z"
KITE = "M60 22L88 52L60 84L32 52Z"
STAR = "M{x} {a}L{b} {c}L{d} {y}L{b} {e}L{x} {f}L{g} {e}L{h} {y}L{g} {c}Z"


def flame(x=60, y=60, size=1.0, outer="sun", inner="sunLight", width=6):
    return (f'<g transform="translate({x} {y}) scale({size}) translate(-60 -62)">'
            f'<path d="{FLAME}" fill="${outer}" {INK.replace("6", f"{width / size:g}", 1)}/>'
            f'<path d="M60 56C64 66 74 70 74 80A14 14 0 0 1 46 80C46 72 56 68 60 56Z" fill="${inner}"/></g>')


def star(x, y, r, fill="creamLight", width=0):
    """Draws a star with four long points."""
    i = r * .3
    path = f"M{x} {y - r}L{x + i:g} {y - i:g}L{x + r} {y}L{x + i:g} {y + i:g}L{x} {y + r}L{x - i:g} {y + i:g}L{x - r} {y}L{x - i:g} {y - i:g}Z"
    return f'<path d="{path}" fill="${fill}" stroke="$ink" stroke-width="{width}" stroke-linejoin="round"/>'


def lantern(x, y, size, light="sun"):
    return (f'<g transform="translate({x} {y}) scale({size})"><path d="M-7 -26A7 7 0 0 1 7 -26" {LINE} stroke="$ink" stroke-width="5"/>'
            f'<path d="M-14 -20H14L18 12H-18Z" fill="${light}" {INK}/><path d="M-18 14H18V22H-18Z" fill="$violet" {INK}/>'
            f'<path d="M0 -10C3 -3 8 -1 8 5A8 8 0 0 1 -8 5C-8 -1 -3 -3 0 -10Z" fill="$creamLight"/></g>')


def face(eyes, mouth, x=60, y=62, r=28, fill="sun"):
    return (f'<circle cx="{x}" cy="{y}" r="{r}" fill="${fill}" {INK}/>'
            f'<path d="{eyes}" {LINE} stroke="$ink" stroke-width="6"/><path d="{mouth}" {LINE} stroke="$ink" stroke-width="5.5"/>')


# The colour of the cloth, and the picture on it.
BADGES = {
    # Coming back
    "first-light": ("mint", '<path d="M52 70H68V92H52Z" fill="$creamLight" ' + INK + '/>' + flame(60, 50, .72)),
    "three-lamps": ("mint", lantern(60, 48, .78) + lantern(37, 74, .7) + lantern(83, 74, .7)),
    "regular": ("mint", f'<path d="M76 52H88A10 10 0 0 1 88 74H74" {LINE} stroke="$ink" stroke-width="7"/>'
                        f'<path d="M32 46H78V70Q78 88 60 88H50Q32 88 32 70Z" fill="$creamLight" {INK}/><path d="M35 56H75V48H35Z" fill="$clayDeep"/>'
                        f'<path d="M46 38Q40 32 46 26M62 38Q56 32 62 26" {LINE} stroke="$creamLight" stroke-width="5"/>'),
    "night-shift": ("mint", f'<path d="M70 28A34 34 0 1 0 92 74A28 28 0 0 1 70 28Z" fill="$sunLight" {INK}/>' + star(82, 42, 13)),
    "lamp-oil": ("mint", f'<path d="M52 24H68V38L84 54V88Q84 94 78 94H42Q36 94 36 88V54L52 38Z" fill="$skyLight" {INK}/>'
                         f'<path d="M39 62Q50 56 60 62T81 62V91H39Z" fill="$sun"/><path d="M52 24H68" {LINE} stroke="$coral" stroke-width="10"/>'),
    # Songs
    "strut": ("sun", f'<path d="M40 28H64V56Q66 64 80 66Q92 68 92 80V86H40Z" fill="$coral" {INK}/><path d="M40 84H92V94H40Z" fill="$night" {INK}/>'
                     f'<path d="M52 44H62M52 56H63" {LINE} stroke="$coralLight" stroke-width="5"/>'),
    "ticket": ("sun", f'<g transform="rotate(-14 60 60)"><path d="M26 40H94V52A8 8 0 0 0 94 68V80H26V68A8 8 0 0 0 26 52Z" fill="$coralLight" {INK}/>'
                      f'<path d="M76 44V76" {LINE} stroke="$ink" stroke-width="4" stroke-dasharray="1 9"/>' + star(50, 60, 14, "creamLight", 4) + '</g>'),
    "letter": ("sun", f'<path d="M24 44H84V86H24Z" fill="$creamLight" {INK}/><path d="M24 44L54 68L84 44" {LINE} stroke="$ink" stroke-width="6"/>'
                      + star(86, 38, 16, "sky", 5)),
    "kite": ("sun", f'<path d="M60 82Q72 88 64 96" {LINE} stroke="$ink" stroke-width="5"/><path d="{KITE}" fill="$sky" {INK}/><path d="M60 22L88 52H60Z" fill="$skyLight"/>'
                    f'<path d="M60 22V84M32 52H88" {LINE} stroke="$ink" stroke-width="4"/><path d="{KITE}" fill="none" {INK}/>'),
    "jukebox": ("sun", f'<path d="M34 92V54A26 26 0 0 1 86 54V92Z" fill="$coral" {INK}/><path d="M44 54A16 16 0 0 1 76 54V62H44Z" fill="$creamLight" {INK}/>'
                       f'<path d="M46 74H74M46 83H74" {LINE} stroke="$sun" stroke-width="5"/>'),
    "moon-duet": ("sun", f'<path d="M52 26A34 34 0 1 0 74 84A30 30 0 0 1 52 26Z" fill="$skyLight" {INK}/><path d="M42 58H43M40 70Q46 76 52 72" {LINE} stroke="$ink" stroke-width="5"/>'
                         + flame(84, 52, .5, "coral", "sun", 5)),
    # Playing well
    "clean": ("sky", f'<path d="M44 92L56 50" {LINE} stroke="$clayDeep" stroke-width="9"/>' + star(66, 42, 24, "creamLight", 6) + star(38, 44, 9) + star(84, 74, 10)),
    "daisy": ("sky", "".join(f'<circle cx="60" cy="40" r="13" fill="$creamLight" {INK} transform="rotate({a} 60 60)"/>' for a in range(0, 360, 72))
                     + f'<circle cx="60" cy="60" r="13" fill="$sun" {INK}/>'),
    "tuning-fork": ("sky", f'<path d="M44 26V52Q44 66 60 66Q76 66 76 52V26M60 66V94" {LINE} stroke="$ink" stroke-width="15"/>'
                           f'<path d="M44 26V52Q44 66 60 66Q76 66 76 52V26M60 66V94" {LINE} stroke="$creamLight" stroke-width="5"/>'
                           f'<path d="M30 32Q26 40 30 48M90 32Q94 40 90 48" {LINE} stroke="$skyLight" stroke-width="5"/>'),
    "groove": ("sky", f'<circle cx="56" cy="64" r="30" fill="$night" {INK}/><circle cx="56" cy="64" r="11" fill="$coral"/><path d="M37 60A20 20 0 0 1 50 45" {LINE} stroke="$violetLight" stroke-width="4"/>'
                      f'<path d="M92 28L82 56L66 66" {LINE} stroke="$ink" stroke-width="13"/><path d="M92 28L82 56L66 66" {LINE} stroke="$sun" stroke-width="5"/>'),
    "megaphone": ("sky", f'<path d="M30 52H46L82 30V90L46 70H30Z" fill="$sun" {INK}/><path d="M44 72L50 92H60L56 74" fill="$sunDeep" {INK}/><path d="M92 48Q98 60 92 72" {LINE} stroke="$creamLight" stroke-width="6"/>'),
    "speaker": ("sky", f'<path d="M36 26H84V94H36Z" fill="$violet" {INK}/><circle cx="60" cy="70" r="15" fill="$night" {INK}/><circle cx="60" cy="70" r="5" fill="$coral"/>'
                       f'<circle cx="60" cy="40" r="7" fill="$night" {INK}/>'),
    "fireworks": ("sky", "".join(f'<path d="M60 44V28" {LINE} stroke="${c}" stroke-width="8" transform="rotate({a} 60 60)"/>'
                                 for a, c in zip(range(0, 360, 45), ["coral", "creamLight", "sun", "creamLight"] * 2)) + star(60, 60, 13, "sun", 5)),
    "newspaper": ("sky", f'<path d="M30 32H78V90H36Q30 90 30 84Z" fill="$creamLight" {INK}/><path d="M78 50H90V84Q90 90 84 90H78Z" fill="$creamDeep" {INK}/>'
                         f'<path d="M40 44H68" {LINE} stroke="$ink" stroke-width="8"/><path d="M40 58H50M40 68H50M40 78H68" {LINE} stroke="$violet" stroke-width="5"/><path d="M57 55H69V70H57Z" fill="$coral"/>'),
    "best-in-wick": ("sky", f'<path d="M32 82L26 42L44 56L60 30L76 56L94 42L88 82Q60 92 32 82Z" fill="$sun" {INK}/><circle cx="60" cy="66" r="7" fill="$coral"/><path d="M36 74Q60 82 84 74" {LINE} stroke="$sunDeep" stroke-width="5"/>'),
    "cake": ("sky", f'<path d="M30 62H90V90H30Z" fill="$coralLight" {INK}/><path d="M30 62Q38 74 45 64Q53 76 60 64Q68 76 75 64Q82 74 90 62V56H30Z" fill="$creamLight" {INK}/>'
                    + "".join(f'<path d="M{x} 56V44" {LINE} stroke="$ink" stroke-width="7"/><path d="M{x} 26Q{x + 8} 36 {x} 40Q{x - 8} 36 {x} 26Z" fill="$sun" stroke="$ink" stroke-width="4"/>' for x in (42, 60, 78))),
    "gold-record": ("sky", f'<circle cx="60" cy="60" r="33" fill="$sun" {INK}/><circle cx="60" cy="60" r="22" fill="none" stroke="$sunDeep" stroke-width="4"/><circle cx="60" cy="60" r="11" fill="$creamLight" {INK}/>'
                           f'<path d="M36 52A26 26 0 0 1 52 35" {LINE} stroke="$sunLight" stroke-width="6"/>' + star(88, 34, 13, "creamLight", 4)),
    # Playing hard
    "pepper": ("coral", f'<path d="M76 40Q88 44 84 60Q74 92 32 90Q58 78 58 50Q62 38 76 40Z" fill="$sun" {INK}/><path d="M72 42Q72 30 84 26" {LINE} stroke="$ink" stroke-width="12"/><path d="M72 42Q72 30 84 26" {LINE} stroke="$mint" stroke-width="5"/>'
                        f'<path d="M68 54Q68 68 58 76" {LINE} stroke="$sunLight" stroke-width="5"/>'),
    "into-the-fire": ("coral", flame(60, 60, 1.08)),
    "furnace-kite": ("coral", flame(60, 76, .86, "sunDeep", "sun") + f'<g transform="translate(60 46) scale(.66) translate(-60 -52)"><path d="{KITE}" fill="$sky" {INK}/><path d="M60 22V84M32 52H88" {LINE} stroke="$ink" stroke-width="5"/></g>'),
    "fireproof": ("coral", f'<path d="M60 24L90 34V58Q90 82 60 96Q30 82 30 58V34Z" fill="$mint" {INK}/><path d="M36 40L60 32" {LINE} stroke="$mintLight" stroke-width="5"/>' + flame(60, 60, .58, "sun", "sunLight", 5)),
    "house-on-fire": ("coral", f'<path d="M34 56V92H86V56" fill="$creamLight" {INK}/><path d="M26 60L60 30L94 60" fill="$violet" {INK}/>' + flame(60, 76, .5, "sun", "sunLight", 5)),
    "stroll": ("mint", f'<path d="M60 58V86Q60 94 68 94Q75 94 75 86" {LINE} stroke="$ink" stroke-width="7"/><path d="M28 60A32 32 0 0 1 92 60Q84 52 76 60Q68 52 60 60Q52 52 44 60Q36 52 28 60Z" fill="$coral" {INK}/>'
                       f'<path d="M60 28Q74 40 76 58Q68 52 60 58Q52 52 44 58Q46 40 60 28Z" fill="$creamLight"/><path d="M28 60A32 32 0 0 1 92 60Q84 52 76 60Q68 52 60 60Q52 52 44 60Q36 52 28 60Z" fill="none" {INK}/>'),
    # When and how
    "friday": ("violet", f'<path d="M60 20V34" {LINE} stroke="$ink" stroke-width="5"/><circle cx="60" cy="62" r="28" fill="$skyLight" {INK}/><path d="M34 52H86M34 72H86M60 34Q44 62 60 90M60 34Q76 62 60 90" {LINE} stroke="$ink" stroke-width="3.5"/>'
                         f'<path d="M62 53L74 53L72 71L62 71Z" fill="$coral"/><path d="M38 54H48L47 70H36Z" fill="$sun"/>'),
    "matinee": ("violet", f'<circle cx="60" cy="66" r="20" fill="$sun" {INK}/><path d="M60 36V24M39 45L30 36M81 45L90 36M31 66H22M89 66H98" {LINE} stroke="$sunLight" stroke-width="7"/><path d="M24 74H96V94H24Z" fill="$mint" {INK}/>'),
    "monday": ("violet", f'<path d="M34 38L26 30M86 38L94 30M42 88L34 96M78 88L86 96" {LINE} stroke="$ink" stroke-width="8"/><circle cx="60" cy="64" r="29" fill="$creamLight" {INK}/><path d="M60 46V64L73 72" {LINE} stroke="$coral" stroke-width="7"/>'),
    "owl": ("violet", f'<path d="M30 34L44 42H76L90 34V66Q90 94 60 94Q30 94 30 66Z" fill="$night" {INK}/><circle cx="46" cy="60" r="12" fill="$sunLight" {INK}/><circle cx="74" cy="60" r="12" fill="$sunLight" {INK}/>'
                      f'<circle cx="46" cy="60" r="4" fill="$ink"/><circle cx="74" cy="60" r="4" fill="$ink"/><path d="M55 72H65L60 80Z" fill="$sunDeep" {INK}/>'),
    "two-fingers": ("violet", f'<path d="M44 62L36 30Q35 23 41 22Q47 21 49 28L58 54L68 27Q71 20 77 23Q82 26 80 32L74 60Q86 66 82 78Q78 94 60 94Q42 94 40 76Z" fill="$clayLight" {INK}/><path d="M50 72H70" {LINE} stroke="$clayDeep" stroke-width="5"/>'),
    "one-finger": ("violet", f'<path d="M50 64V30Q50 22 58 22Q66 22 66 30V54L80 58Q88 61 86 72L82 94H48L36 74Q34 66 42 66Z" fill="$clayLight" {INK}/><path d="M40 24Q34 28 34 36M76 24Q82 28 82 36" {LINE} stroke="$sunLight" stroke-width="5"/>'),
    "encore": ("violet", f'<path d="M60 56V94M60 78Q46 78 42 68M60 84Q74 84 78 74" {LINE} stroke="$ink" stroke-width="10"/><path d="M60 56V94M60 78Q46 78 42 68M60 84Q74 84 78 74" {LINE} stroke="$mint" stroke-width="4"/>'
                         f'<path d="M38 34Q48 36 52 26Q60 18 68 26Q72 36 82 34Q84 60 60 62Q36 60 38 34Z" fill="$coral" {INK}/><path d="M50 42Q60 52 70 42" {LINE} stroke="$coralDeep" stroke-width="5"/>'),
    # The story
    "soup": ("coral", f'<path d="M48 42Q42 34 48 28M62 42Q56 34 62 26M76 42Q70 34 76 28" {LINE} stroke="$creamLight" stroke-width="5"/>'
                      f'<path d="M26 54H94Q92 88 60 90Q28 88 26 54Z" fill="$sky" {INK}/><ellipse cx="60" cy="54" rx="34" ry="9" fill="$sun" {INK}/><circle cx="50" cy="54" r="4" fill="$coral"/><circle cx="68" cy="55" r="4" fill="$mint"/>'),
    "quarter-tone": ("coral", f'<path d="M50 74V36L84 28V66" {LINE} stroke="$ink" stroke-width="9"/><path d="M50 40L84 32V44L50 52Z" fill="$ink"/>'
                              f'<ellipse cx="41" cy="76" rx="13" ry="10" fill="$skyLight" {INK}/><ellipse cx="75" cy="68" rx="13" ry="10" fill="$sunLight" {INK}/><path d="M92 76V92M84 84H100" {LINE} stroke="$creamLight" stroke-width="6"/>'),
    "lighthouse": ("coral", f'<path d="M22 34L50 42V52L22 58ZM98 34L70 42V52L98 58Z" fill="$sunLight"/><path d="M48 54H72L80 94H40Z" fill="$creamLight" {INK}/><path d="M47 66H74L76 78H44Z" fill="$coralDeep"/>'
                            f'<path d="M46 38H74V54H46Z" fill="$sun" {INK}/><path d="M42 38L60 22L78 38Z" fill="$violet" {INK}/>'),
    "come-in": ("coral", f'<path d="M38 28H82V90H38Z" fill="$sun" {INK}/><path d="M38 28L22 36V98L38 90ZM82 28L98 36V98L82 90Z" fill="$clay" {INK}/>' + flame(60, 62, .55)),
    "spotless": ("coral", f'<path d="M26 52H94Q92 86 60 88Q28 86 26 52Z" fill="$creamLight" {INK}/><path d="M36 62Q40 78 56 80" {LINE} stroke="$skyLight" stroke-width="6"/>' + star(84, 40, 20, "sunLight", 5) + star(44, 36, 11)),
    "by-demand": ("coral", f'<path d="M36 94V66M60 94V58M84 94V66" {LINE} stroke="$ink" stroke-width="15"/><path d="M36 94V66M60 94V58M84 94V66" {LINE} stroke="$clayLight" stroke-width="6"/>'
                           + star(36, 46, 14, "sunLight", 4) + star(60, 34, 18, "creamLight", 4) + star(84, 46, 14, "sunLight", 4)),
    "umbrella": ("sun", f'<path d="M60 56V84Q60 94 70 94Q78 94 78 86" {LINE} stroke="$ink" stroke-width="7"/><path d="M24 60Q26 28 60 26Q94 28 96 60Q86 52 78 60Q69 52 60 60Q51 52 42 60Q34 52 24 60Z" fill="$sky" {INK}/>'
                        '<circle cx="46" cy="42" r="6" fill="$ink"/><circle cx="66" cy="36" r="5" fill="$ink"/><circle cx="78" cy="48" r="5" fill="$ink"/>'),
    "going-up": ("sky", f'<path d="M36 28H84V94H36Z" fill="$skyLight" {INK}/><path d="M60 30V92" {LINE} stroke="$ink" stroke-width="5"/><path d="M48 66V50M42 56L48 49L54 56M72 66V50M66 56L72 49L78 56" {LINE} stroke="$coral" stroke-width="6"/>'),
    "tenth-barrel": ("violet", f'<path d="M38 28H82Q94 60 82 92H38Q26 60 38 28Z" fill="$clay" {INK}/><path d="M34 44H86M34 76H86" {LINE} stroke="$ink" stroke-width="8"/><path d="M54 54L66 66M66 54L54 66" {LINE} stroke="$creamLight" stroke-width="6"/>'),
    # Losing
    "lamp-out": ("night", f'<path d="M48 58H72V94H48Z" fill="$creamDeep" {INK}/><path d="M60 58V48" {LINE} stroke="$ink" stroke-width="6"/><path d="M60 42Q48 34 60 26Q70 20 64 14" {LINE} stroke="$violetLight" stroke-width="6"/>'),
    "asleep": ("night", face("M44 58Q49 63 54 58M66 58Q71 63 76 58", "M56 76H64", fill="skyLight") + f'<path d="M78 22H92L80 36H94" {LINE} stroke="$creamLight" stroke-width="6"/>'),
    "broken-vase": ("night", f'<path d="M48 28H72L68 44Q86 56 80 76Q76 92 60 92Q44 92 40 76Q34 56 52 44Z" fill="$sky" {INK}/><path d="M62 30L54 50L68 60L56 74L64 90" {LINE} stroke="$ink" stroke-width="5"/>'),
    "ashes": ("night", f'<path d="M26 90Q36 66 50 72Q60 56 72 72Q86 66 94 90Z" fill="$violetLight" {INK}/><path d="M60 60Q54 46 64 38Q78 30 74 20Q92 36 78 50Q72 56 60 60Z" fill="$coral" {INK}/>'),
    # Oddities
    "banana": ("violet", f'<path d="M58 30Q64 26 68 32Q66 50 90 74Q94 82 84 82Q68 78 62 66Q62 84 52 94Q44 98 44 88Q50 70 48 62Q40 74 26 76Q20 74 24 68Q46 56 58 30Z" fill="$sun" {INK}/><path d="M58 44Q56 56 48 62M60 46Q60 58 62 66" {LINE} stroke="$sunDeep" stroke-width="4"/>'),
    "thirteen": ("violet", f'<path d="M34 30L44 44H74L84 30V64Q84 92 60 92Q34 92 34 64Z" fill="$ink"/><path d="M46 60L54 64M72 60L64 64" {LINE} stroke="$mint" stroke-width="6"/><path d="M56 74L60 78L64 74M40 74H28M41 80L30 86M78 74H90M77 80L88 86" {LINE} stroke="$violetLight" stroke-width="4"/>'),
    "grin": ("violet", f'<path d="M24 46H96Q94 84 60 84Q26 84 24 46Z" fill="$creamLight" {INK}/><path d="M27 62H93M42 48V76M60 48V82M78 48V76" {LINE} stroke="$ink" stroke-width="4"/><path d="M62 48H76V60H62Z" fill="$ink"/>'),
    "sevens": ("violet", f'<path d="M26 34H94V86H26Z" fill="$coral" {INK}/><path d="M34 42H57V78H34ZM63 42H86V78H63Z" fill="$creamLight" {INK}/><path d="M40 52H51L44 70M69 52H80L73 70" {LINE} stroke="$ink" stroke-width="6"/>'),
    "unlock_mode_icon": ("sun", f'<path d="M46 54V42A15 15 0 0 1 75 36" {LINE} stroke="$ink" stroke-width="16"/><path d="M46 54V42A15 15 0 0 1 75 36" {LINE} stroke="$violetLight" stroke-width="6"/>'
                                f'<path d="M34 52H82V90H34Z" fill="$sky" {INK}/><path d="M58 66V76" {LINE} stroke="$ink" stroke-width="9"/>' + star(92, 60, 12, "creamLight", 4)),
}

# The edge of the cloth has twelve round scallops.
EDGE = "".join(f'<circle cx="60" cy="14" r="16" transform="rotate({angle} 60 60)"/>' for angle in range(0, 360, 30))

for name, (cloth, picture) in BADGES.items():
    light = "violet" if cloth == "night" else f"{cloth}Light"
    save(f"achievements/{name}", 120, 120, f"""
        <g fill="$ink" transform="translate(60 60) scale(.95) translate(-60 -60)">{EDGE}</g>
        <g fill="${cloth}Deep" transform="translate(60 60) scale(.85) translate(-60 -60)">{EDGE}</g>
        <circle cx="60" cy="60" r="45" fill="${cloth}"/>
        <circle cx="60" cy="60" r="47" fill="none" stroke="${light}" stroke-width="3" stroke-dasharray="7 6" stroke-linecap="round"/>
        <g transform="translate(60 60) scale(.94) translate(-60 -60)">{picture}</g>
    """)
