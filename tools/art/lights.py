"""Writes the singers of the lamp shop: small lights. Each body is one picture; all share the same face, arms and legs.
Each light has a dark twin. All singers, also those of the cast, have a lit icon, and an unlit one."""
import re
from fit import fit, ink_box
from svg import ART, COLOURS, paint


def line(width):
    return f'stroke="$ink" stroke-width="{width}" stroke-linejoin="round" stroke-linecap="round"'


LINE = line(6)

# For each singer: height of the eyes, place of the right shoulder, drawing of the body. Bodies stand on 0 0.
LIGHTS = {
    "gloop": (-88, (42, -72), f"""
        <path d="M-30 -132H30L44 -30H-44Z" fill="$violet" {LINE}/>
        <path d="M-12 -128C-22 -120 -14 -108 0 -110C14 -110 20 -122 10 -128Z" fill="$coralLight"/>
        <path d="M-38 -34C-38 -74 -24 -104 2 -104C28 -104 38 -70 38 -34Z" fill="$coral"/>
        <path d="M-24 -54C-22 -74 -14 -88 -4 -92" fill="none" stroke="$coralLight" stroke-width="6" stroke-linecap="round"/>
        <path d="M-44 -34H44L32 0H-32Z" fill="$sun" {LINE}/><path d="M-30 -132H30L20 -156H-20Z" fill="$sun" {LINE}/>
        <path d="M14 -30H40L30 -4H14Z" fill="$sunDeep"/>"""),
    "tallow": (-50, (36, -44), f"""
        <path d="M0 -164C26 -138 22 -112 0 -112C-22 -112 -24 -136 0 -164Z" fill="$sunDeep" {LINE}/>
        <path d="M0 -146C13 -132 11 -117 0 -117C-11 -117 -12 -132 0 -146Z" fill="$sunLight"/>
        <path d="M-36 -98Q0 -112 36 -98V-6Q0 8 -36 -6Z" fill="$cream" {LINE}/>
        <path d="M18 -100Q30 -100 33 -96V-8Q26 -2 18 -2Z" fill="$creamDeep"/>
        <path d="M-36 -98Q0 -112 36 -98V-70Q28 -58 22 -72Q14 -92 6 -76Q-2 -58 -12 -76Q-20 -88 -26 -70Q-32 -62 -36 -74Z" fill="$creamLight" {LINE}/>
        <path d="M0 -104V-116" {LINE}/>"""),
    "halt": (-84, (40, -66), f"""
        <rect x="-38" y="-150" width="76" height="148" rx="20" fill="$nightLight" {LINE}/>
        <path d="M20 -146Q34 -144 34 -130V-22Q34 -8 20 -6Z" fill="$night"/>
        <circle cx="0" cy="-124" r="16" fill="$coral" {LINE}/><circle cx="0" cy="-28" r="16" fill="$mint" {LINE}/>
        <path d="M-32 -106H32V-50H-32Z" fill="$sun" {LINE}/>
        <path d="M-22 -150Q0 -172 22 -150" fill="$violet" {LINE}/>"""),
    "glint": (-78, (54, -70), f"""
        <path d="M0 -160V-132" {LINE}/><circle cx="0" cy="-162" r="8" fill="none" {LINE}/>
        <circle cx="0" cy="-72" r="62" fill="$skyLight" {LINE}/>
        <path d="M26 -128A62 62 0 0 1 26 -16A90 90 0 0 0 26 -128Z" fill="$sky"/>
        <path d="M-58 -94H58M-60 -50H60M-44 -116H44M-42 -28H42M0 -134V-10M-22 -130Q-52 -72 -22 -14M22 -130Q52 -72 22 -14" fill="none" stroke="$skyDeep" stroke-width="3.5"/>
        <path d="M-42 -112L-36 -98L-22 -92L-36 -86L-42 -72L-48 -86L-62 -92L-48 -98Z" fill="$creamLight"/>
        <rect x="-40" y="-88" width="80" height="48" rx="20" fill="$skyLight"/>"""),
    "jar": (-58, (46, -50), f"""
        <path d="M-30 -122H30V-106Q48 -98 48 -78V-20Q48 0 28 0H-28Q-48 0 -48 -20V-78Q-48 -98 -30 -106Z" fill="$mintLight" {LINE}/>
        <path d="M30 -102Q44 -94 44 -78V-20Q44 -4 28 -4Q34 -10 34 -22V-78Q34 -92 22 -102Z" fill="$mint"/>
        <rect x="-36" y="-140" width="72" height="22" rx="8" fill="$clay" {LINE}/>
        <g fill="$sun" stroke="$ink" stroke-width="3"><circle cx="-26" cy="-88" r="6"/><circle cx="20" cy="-92" r="5"/><circle cx="-30" cy="-18" r="5"/><circle cx="24" cy="-16" r="6"/></g>
        <path d="M-36 -76V-36" stroke="$creamLight" stroke-width="6" stroke-linecap="round"/>"""),
    "strike": (-56, (46, -46), f"""
        <g {LINE}><path d="M-22 -96V-142M2 -96V-152M26 -96V-136" stroke="$clayLight" stroke-width="10"/></g>
        <g fill="$coral" {LINE}><ellipse cx="-22" cy="-146" rx="9" ry="12"/><ellipse cx="2" cy="-156" rx="9" ry="12"/><ellipse cx="26" cy="-140" rx="9" ry="12"/></g>
        <path d="M-46 -104H46V-4Q0 4 -46 -4Z" fill="$sun" {LINE}/>
        <path d="M-46 -104H46V-84H-46Z" fill="$skyDeep" {LINE}/><path d="M-46 -24H46V-4Q0 4 -46 -4Z" fill="$clayDeep" {LINE}/>"""),
    "neon": (-72, (44, -62), f"""
        <path d="M0 -164L20 -112L74 -106L32 -70L46 -8L0 -38L-46 -8L-32 -70L-74 -106L-20 -112Z" fill="$night" {line(18)}/>
        <path d="M0 -164L20 -112L74 -106L32 -70L46 -8L0 -38L-46 -8L-32 -70L-74 -106L-20 -112Z" fill="$nightLight" stroke="$coral" stroke-width="9" stroke-linejoin="round"/>
        <path d="M0 -164L20 -112L74 -106L32 -70L46 -8L0 -38L-46 -8L-32 -70L-74 -106L-20 -112Z" fill="none" stroke="$coralLight" stroke-width="3" stroke-linejoin="round"/>"""),
    "fold": (-74, (54, -64), f"""
        <path d="M0 -156V-134" {LINE}/>
        <path d="M-30 -132H30Q66 -104 64 -70Q62 -36 30 -10H-30Q-62 -36 -64 -70Q-66 -104 -30 -132Z" fill="$coral" {LINE}/>
        <path d="M18 -129H30Q62 -104 60 -70Q58 -38 30 -14H18Q40 -40 40 -70Q40 -104 18 -129Z" fill="$coralDeep"/>
        <path d="M-50 -112Q0 -102 50 -112M-62 -92Q0 -80 62 -92M-62 -46Q0 -34 62 -46M-48 -26Q0 -16 48 -26" fill="none" stroke="$coralDeep" stroke-width="4"/>
        <rect x="-32" y="-140" width="64" height="14" rx="5" fill="$sun" {LINE}/><rect x="-32" y="-16" width="64" height="14" rx="5" fill="$sun" {LINE}/>"""),
    "neep": (-66, (54, -54), f"""
        <path d="M-4 -114C-34 -128 -40 -152 -28 -160C-16 -150 -10 -140 -4 -128C-4 -150 6 -166 18 -166C24 -150 16 -132 6 -118Z" fill="$mint" {LINE}/>
        <path d="M0 -116C44 -120 66 -92 62 -58C58 -24 34 -2 0 0C-34 -2 -58 -24 -62 -58C-66 -92 -44 -120 0 -116Z" fill="$violetLight" {LINE}/>
        <path d="M-60 -50C-30 -36 30 -36 60 -50C54 -22 32 -4 0 -3C-32 -4 -54 -22 -60 -50Z" fill="$cream"/>
        <path d="M30 -108C56 -98 62 -78 58 -56C54 -26 36 -8 14 -3C34 -22 44 -64 30 -108Z" fill="$violet" opacity=".6"/>"""),
    "beam": (-54, (36, -44), f"""
        <path d="M-56 -150Q0 -168 56 -150L34 -106H-34Z" fill="$sky" {LINE}/>
        <ellipse cx="0" cy="-151" rx="54" ry="13" fill="$sunLight" {LINE}/>
        <path d="M-30 -106H30V-8Q0 4 -30 -8Z" fill="$sky" {LINE}/><path d="M14 -104H27V-10L14 -5Z" fill="$skyDeep"/>
        <path d="M-32 -96H32" {LINE}/><rect x="-12" y="-30" width="24" height="14" rx="6" fill="$coral" stroke="$ink" stroke-width="5"/>"""),
    "flash": (-52, (50, -50), f"""
        <circle cx="26" cy="-128" r="28" fill="$creamLight" {LINE}/><circle cx="26" cy="-128" r="13" fill="$sun"/>
        <path d="M26 -150V-142M26 -114V-106M4 -128H12M40 -128H48" stroke="$creamDeep" stroke-width="4"/>
        <path d="M-52 -92Q-52 -104 -40 -104H40Q52 -104 52 -92V-14Q52 -2 40 -2H-40Q-52 -2 -52 -14Z" fill="$mint" {LINE}/>
        <path d="M34 -101H40Q49 -101 49 -92V-14Q49 -5 40 -5H34Z" fill="$mintDeep"/>
        <path d="M-40 -104V-114H-16V-104" fill="$coral" {LINE}/><path d="M-50 -20H50" stroke="$ink" stroke-width="5"/>"""),
    "dyna": (-74, (48, -66), f"""
        <path d="M0 -132A56 56 0 0 1 0 -20A56 56 0 0 1 0 -132Z" fill="$sunLight" {LINE}/>
        <path d="M26 -124A56 56 0 0 1 26 -28A80 80 0 0 0 26 -124Z" fill="$sun"/>
        <path d="M-34 -120L-22 -152L0 -134L22 -152L34 -120Q0 -142 -34 -120Z" fill="$clay" {LINE}/>
        <path d="M-26 -24H26L20 -2H-20Z" fill="$clayDeep" {LINE}/><path d="M-24 -13H24" stroke="$ink" stroke-width="4"/>"""),
}

# Parts that all lights share. Their joint is at 0 0.
EYES = '<g fill="{fill}"><ellipse cx="-15" cy="0" rx="7.5" ry="12"/><ellipse cx="15" cy="0" rx="7.5" ry="12"/></g>{extra}'
PARTS = {
    "eyes": EYES.format(fill="$ink", extra='<g fill="$creamLight"><circle cx="-17" cy="-5" r="3"/><circle cx="13" cy="-5" r="3"/></g>'),
    "eyes-night": '<g fill="$sun" stroke="$ink" stroke-width="4" stroke-linejoin="round"><path d="M-28 -12L-4 -2Q-6 11 -16 11Q-28 10 -28 -12Z"/><path d="M28 -12L4 -2Q6 11 16 11Q28 10 28 -12Z"/></g>',
    "mouth": '<path d="M-12 -3Q0 -6 12 -3Q12 13 0 13Q-12 13 -12 -3Z" fill="$coralDeep" stroke="$ink" stroke-width="5" stroke-linejoin="round"/>',
    "mouth-night": '<path d="M-18 -4H18Q14 14 0 14Q-14 14 -18 -4Z" fill="$ink"/><path d="M-14 -4L-9 4L-4 -4L1 4L6 -4L11 4L15 -4Z" fill="$cream"/>',
    "arm": f'<path d="M0 0Q8 16 0 34" fill="none" {line(9)}/><circle cx="0" cy="40" r="11" fill="$cream" {LINE}/>',
    "leg": f'<path d="M0 -2V22" fill="none" {line(9)}/><path d="M-10 32Q-10 20 2 20Q18 20 20 32Z" fill="$coral" {LINE}/>',
    # The figures on places without a singer: a sleeping bulb, and its dark twin, which is awake.
    "unlit": f"""<path d="M0 -104C32 -104 44 -80 40 -60C36 -42 22 -36 20 -22H-20C-22 -36 -36 -42 -40 -60C-44 -80 -32 -104 0 -104Z" fill="$nightLight" {LINE}/>
        <path d="M-28 -66C-28 -82 -18 -92 -6 -94" fill="none" stroke="$violet" stroke-width="6" stroke-linecap="round"/>
        <path d="M-20 -58Q-13 -50 -6 -58M8 -58Q15 -50 22 -58" fill="none" stroke="$violetLight" stroke-width="5" stroke-linecap="round"/>
        <path d="M-20 -22H20L16 0H-16Z" fill="$violet" {LINE}/><path d="M-18 -11H18" stroke="$ink" stroke-width="4"/>""",
    "unlit-night": f"""<path d="M0 -104C32 -104 44 -80 40 -60C36 -42 22 -36 20 -22H-20C-22 -36 -36 -42 -40 -60C-44 -80 -32 -104 0 -104Z" fill="$ink" stroke="$coralDeep" stroke-width="6" stroke-linejoin="round"/>
        <g fill="$coral"><ellipse cx="-13" cy="-62" rx="7" ry="9"/><ellipse cx="15" cy="-62" rx="7" ry="9"/></g><g fill="$ink"><circle cx="-13" cy="-60" r="3"/><circle cx="15" cy="-60" r="3"/></g>
        <path d="M-20 -22H20L16 0H-16Z" fill="$night" stroke="$coralDeep" stroke-width="5" stroke-linejoin="round"/>""",
    "mark": f'<path d="M-22 -34H22L0 0Z" fill="$sun" {LINE}/>',
    # The clock of the loops: its background, and the ring that fills it.
    "clock": '<circle r="52" fill="$night" stroke="$ink" stroke-width="8"/><circle r="34" fill="none" stroke="$nightLight" stroke-width="17"/>',
    "clock-fill": '<circle r="34" fill="none" stroke="$sun" stroke-width="17"/><circle r="52" fill="none"/>',
    # These two switch the light of the whole shop.
    "snuffer": f'<path d="M0 -150L38 -64H-38Z" fill="$violetLight" {LINE}/><path d="M12 -122L34 -67H12Z" fill="$violet"/><path d="M0 -150Q40 -186 62 -140" fill="none" {line(10)}/><path d="M-26 -40Q-30 -24 -18 -14M0 -44Q-6 -24 4 -10M26 -40Q22 -26 30 -16" fill="none" stroke="$violetLight" stroke-width="7" stroke-linecap="round"/>',
    "match": f'<path d="M-6 0L-2 -92H10L8 0Z" fill="$clayLight" {LINE}/><path d="M4 -166C40 -128 34 -84 4 -84C-26 -84 -30 -124 4 -166Z" fill="$sunDeep" {LINE}/><path d="M4 -138C22 -118 19 -92 4 -92C-11 -92 -13 -116 4 -138Z" fill="$sunLight"/>',
}

CAST = ("pip", "bram", "odette", "juno", "tamsin", "gale")
ROWS = ("night", "violet", "cream", "sun", "coral", "sky", "mint", "clay")


def shade(text, change):
    """Replaces colours of a drawing by those in `change`."""
    return re.sub(r"#[0-9A-Fa-f]{6}", lambda word: change.get(word.group(0).upper(), word.group(0)), paint(text))


def darker():
    """Returns the colours of the dark twins: each colour becomes the next darker one in its row of the palette."""
    change = {}
    for row in ROWS[1:]:
        light, base, deep = (COLOURS[row + suffix] for suffix in ("Light", "", "Deep"))
        change.update({light: base, base: deep, deep: COLOURS["nightLight"]})
    change.update({COLOURS["creamLight"]: COLOURS["violetLight"], COLOURS["cream"]: COLOURS["violetLight"], COLOURS["creamDeep"]: COLOURS["violet"]})
    return change


def unlit():
    """Returns the colours of unlit icons: violet tones that are about as bright as the originals."""
    def step(colour):
        red, green, blue = (int(colour[i:i + 2], 16) for i in (1, 3, 5))
        bright = 0.3 * red + 0.59 * green + 0.11 * blue
        return COLOURS["violetLight"] if bright > 190 else COLOURS["violet"] if bright > 105 else COLOURS["nightLight"]
    return {colour.upper(): step(colour) for name, colour in COLOURS.items() if name not in ("ink", "nightDeep") and colour != COLOURS["ink"]}


def write(name, body, scale=1):
    path = ART / f"loops/{name}.svg"
    path.parent.mkdir(parents=True, exist_ok=True)
    lines = "\n".join("  " + line.strip() for line in paint(body).strip().splitlines())
    path.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" data-scale="{scale}">\n{lines}\n</svg>\n')
    fit(path)


def face(at, night=False):
    end = "-night" if night else ""
    return (f'<g transform="translate(0 {at})">{PARTS["eyes" + end]}</g>'
            f'<g transform="translate(0 {at + 22}) scale(.9)">{PARTS["mouth" + end]}</g>')


def icon(name, body, ground, rim):
    """Writes an icon: a singer's head on a square plate with round corners."""
    box = ink_box(f'<svg xmlns="http://www.w3.org/2000/svg">{paint(body)}</svg>')
    scale = 128 / max(box.width, box.height)
    x, y = box.x + box.width / 2, box.y + box.height / 2
    path = ART / f"loops/icon/{name}.svg"
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text(paint(f"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 168 168" data-scale="1">
  <rect x="5" y="5" width="158" height="158" rx="38" fill="{ground}" stroke="$ink" stroke-width="8"/>
  <rect x="12" y="12" width="144" height="144" rx="32" fill="none" stroke="{rim}" stroke-width="6"/>
  <g transform="translate(84 84) scale({scale:.3f}) translate({-x:.1f} {-y:.1f})">{body}</g>
</svg>
"""))


def icons(name, body, night):
    icon(name, body, "$sunLight", "$sun")
    icon(f"{name}-off", shade(body, unlit()), "$night", "$nightLight")
    icon(f"{name}-night", night, "$coralDeep", "$coral")
    icon(f"{name}-night-off", shade(night, unlit()), "$ink", "$coralDeep")


if __name__ == "__main__":
    for name, (at, arms, body) in LIGHTS.items():
        write(name, body)
        write(f"{name}-night", shade(body, darker()))
        icons(name, body + face(at), shade(body, darker()) + face(at, True))
    for name, body in PARTS.items():
        write(name, body)
    for name in CAST:
        head = re.sub(r"^<svg[^>]*>|</svg>\s*$", "", (ART / f"icons/{name}-calm.svg").read_text().strip())
        icons(name, head, shade(head, darker()))
    for name in ("snuffer", "match"):
        icons(name, PARTS[name], PARTS[name])
