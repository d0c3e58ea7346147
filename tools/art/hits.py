"""Writes the pieces that fly away from a hit, and a picture of each hit effect for the list in which players choose
one."""
from svg import save

INK = 'stroke="$ink" stroke-linejoin="round" stroke-linecap="round"'
SHADE = 'fill="$ink" fill-opacity=".22"'
LANES = ("$coral", "$sky", "$mint", "$sun")

# Width, height and drawing. For the play, FACE is white, so that the piece can be tinted with the lane's colour. In the
# pictures for the list, FACE is that colour.
PIECES = {
    "shard": (46, 66, f"""
        <path d="M23 4L37 26L27 60Q23 65 19 60L9 26Z" fill="FACE" {INK} stroke-width="5"/>
        <path d="M23 4L37 26L27 60Q25 62 23 62L26 30Z" {SHADE}/>
        <path d="M15 26L20 18" fill="none" stroke="$creamLight" stroke-width="4" stroke-linecap="round"/>"""),
    "firefly": (90, 90, """
        <radialGradient id="light">
          <stop stop-color="FACE" stop-opacity=".8"/><stop offset="1" stop-color="FACE" stop-opacity="0"/>
        </radialGradient>
        <circle cx="45" cy="45" r="45" fill="url(#light)"/>
        <ellipse cx="31" cy="32" rx="16" ry="8" fill="$creamLight" fill-opacity=".6" transform="rotate(35 31 32)"/>
        <ellipse cx="59" cy="32" rx="16" ry="8" fill="$creamLight" fill-opacity=".6" transform="rotate(-35 59 32)"/>
        <ellipse cx="45" cy="49" rx="13" ry="16" fill="FACE"/>
        <ellipse cx="45" cy="52" rx="6" ry="8" fill="$creamLight"/>"""),
    "ray": (56, 120, """
        <linearGradient id="tail" x2="0" y2="1">
          <stop stop-color="FACE"/><stop offset="1" stop-color="FACE" stop-opacity="0"/>
        </linearGradient>
        <path d="M13 30Q28 12 43 30Q36 74 28 120Q20 74 13 30Z" fill="url(#tail)"/>
        <path d="M28 1Q31 25 55 28Q31 31 28 55Q25 31 1 28Q25 25 28 1Z" fill="$creamLight"/>"""),
    "falling-star": (64, 62, f"""
        <path d="M32 5L40 21L58 24Q61 25 59 27L46 40L49 57Q49 60 46 59L32 51L18 59Q15 60 15 57L18 40L5 27Q3 25 6 24L24 21Z" fill="FACE" {INK} stroke-width="5"/>
        <path d="M10 33L18 40L15 57Q15 60 18 59L32 51L46 59Q49 60 49 57L46 40L54 33Q32 50 10 33Z" {SHADE}/>
        <path d="M22 27L28 25L31 18" fill="none" stroke="$creamLight" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"/>"""),
    "petal": (50, 58, f"""
        <path d="M25 54C8 42 2 18 14 8Q21 3 25 12Q29 3 36 8C48 18 42 42 25 54Z" fill="FACE" {INK} stroke-width="4.5"/>
        <path d="M25 54C42 42 48 18 36 8Q40 34 25 54Z" {SHADE}/>
        <path d="M25 46Q23 32 25 22" fill="none" {INK} stroke-opacity=".3" stroke-width="3"/>"""),
    "bubble": (56, 56, """
        <circle cx="28" cy="28" r="23" fill="FACE" fill-opacity=".28" stroke="FACE" stroke-width="5"/>
        <path d="M14 25A15 15 0 0 1 25 13" fill="none" stroke="$creamLight" stroke-width="6" stroke-linecap="round"/>
        <circle cx="38" cy="38" r="4" fill="$creamLight"/>"""),
    "flame": (50, 64, f"""
        <path d="M27 4C30 18 46 26 44 43C42 54 34 60 25 60C15 60 7 53 6 42C5 31 13 28 15 18C20 21 21 25 21 28C26 22 28 14 27 4Z" fill="FACE" {INK} stroke-width="4.5"/>
        <path d="M27 4C30 18 46 26 44 43C42 54 34 60 25 60C15 60 7 53 6 42C5 31 13 28 15 18C20 21 21 25 21 28C26 22 28 14 27 4ZM26 31C23 40 15 42 15 49C15 55 20 58 25 58C30 58 35 55 35 49C35 42 28 39 26 31Z" fill="$ink" fill-opacity=".13" fill-rule="evenodd"/>
        <path d="M26 31C28 39 35 42 35 49C35 55 30 58 25 58C20 58 15 55 15 49C15 42 23 40 26 31Z" fill="$creamLight" fill-opacity=".45"/>"""),
    "melody": (58, 58, f"""
        <path d="M23 43V13L47 7V36" fill="none" {INK} stroke-width="14"/>
        <ellipse cx="16" cy="44" rx="10" ry="8" fill="FACE" {INK} stroke-width="9"/><ellipse cx="40" cy="38" rx="10" ry="8" fill="FACE" {INK} stroke-width="9"/>
        <path d="M23 43V13L47 7V36" fill="none" stroke="FACE" stroke-width="6" stroke-linejoin="round" stroke-linecap="round"/>
        <ellipse cx="16" cy="44" rx="10" ry="8" fill="FACE"/><ellipse cx="40" cy="38" rx="10" ry="8" fill="FACE"/>"""),
}

# Where the four pieces are in the pictures for the list: x and y of the middle, rotation, size.
AROUND = ((34, 36, -45, 1), (88, 34, 45, 0.85), (33, 88, -135, 0.8), (87, 87, 135, 1))
NEAR = ((36, 36, 0, 1), (84, 34, 0, 0.85), (36, 84, 0, 0.8), (82, 80, 0, 1))
UPRIGHT = ((32, 40, -12, 1), (82, 32, 10, 0.8), (40, 92, 8, 0.75), (88, 84, -8, 1))


def placed(name, places, size):
    """Draws one piece in the colour of each lane. Gradients get the colour in their names, because each colour needs
    its own."""
    width, height, drawing = PIECES[name]
    parts = []
    for colour, (x, y, turn, factor) in zip(LANES, places):
        own = drawing.replace("FACE", colour)
        for gradient in ("light", "tail"):
            own = own.replace(f'"{gradient}"', f'"{gradient}{colour[1:]}"').replace(f"#{gradient}", f"#{gradient}{colour[1:]}")
        scale = size * factor
        parts.append(f'<g transform="translate({x} {y}) rotate({turn}) scale({scale:.3g}) translate({-width / 2:g} {-height / 2:g})">{own}</g>')
    return "\n        ".join(parts)


for name, (width, height, drawing) in PIECES.items():
    save(f"play/burst/{name}", width, height, drawing.replace("FACE", "$creamLight"), **({"pivot": "0.5 0.76"} if name == "ray" else {}))

for look, piece, places, size in (("shards", "shard", AROUND, 0.9), ("fireflies", "firefly", NEAR, 0.8),
                                  ("fireworks", "ray", AROUND, 0.66), ("starfall", "falling-star", UPRIGHT, 0.85),
                                  ("petals", "petal", AROUND, 0.95), ("bubbles", "bubble", UPRIGHT, 0.95),
                                  ("embers", "flame", UPRIGHT, 0.88), ("melody", "melody", UPRIGHT, 0.85)):
    save(f"ui/hit/{look}", 120, 120, placed(piece, places, size))
