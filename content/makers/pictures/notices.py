"""The things that notices and empty lists show in the light: notices.py writes pictures/notices/."""
from PIL import Image, ImageDraw

from events import CREAM, INK, glyph, star
from painting import save

ORANGE, DEEP, SUN, STEEL, RED = "#ff8a2b", "#f3560b", "#ffc93c", "#c3ccd6", "#ff4d4d"


def sheet():
    ground = Image.new("RGBA", (512, 512))
    return ground, ImageDraw.Draw(ground)


def beam(draw, start, end, wide, color, border=11):
    """A bar with round ends and a line of ink around it."""
    for width, paint in ((wide + 2 * border, INK), (wide, color)):
        draw.line([start, end], paint, width)
        for x, y in (start, end):
            draw.ellipse([x - width / 2, y - width / 2, x + width / 2, y + width / 2], paint)


def mast():
    """Nobody hears it: on one side its waves are torn."""
    ground, draw = sheet()
    for reach in (84, 136, 188):
        for begin, end, paint in ((138, 222, SUN), (-42, -14, STEEL), (14, 42, STEEL)):
            box = [256 - reach, 186 - reach, 256 + reach, 186 + reach]
            inset = lambda by: [box[0] + by, box[1] + by, box[2] - by, box[3] - by]
            draw.arc(inset(-11), begin - 700 / reach, end + 700 / reach, INK, 46)
            draw.arc(box, begin, end, paint, 24)
    top, left, right = (256, 186), (176, 484), (336, 484)
    at = lambda foot, share: (top[0] + (foot[0] - top[0]) * share, top[1] + (foot[1] - top[1]) * share)
    for a, b in ((0.42, 0.68), (0.68, 0.96)):
        beam(draw, at(left, a), at(right, b), 12, DEEP)
        beam(draw, at(right, a), at(left, b), 12, DEEP)
    beam(draw, top, left, 24, ORANGE)
    beam(draw, top, right, 24, ORANGE)
    draw.ellipse([214, 144, 298, 228], INK)
    draw.ellipse([226, 156, 286, 216], RED)
    draw.ellipse([240, 166, 258, 184], CREAM)
    return ground


def padlock():
    ground, draw = sheet()
    draw.arc([132, 24, 380, 272], 180, 360, INK, 78)
    draw.rectangle([132, 146, 210, 260], INK)
    draw.rectangle([302, 146, 380, 260], INK)
    draw.arc([146, 38, 366, 258], 180, 360, STEEL, 50)
    draw.rectangle([146, 146, 196, 260], STEEL)
    draw.rectangle([316, 146, 366, 260], STEEL)
    draw.arc([156, 48, 356, 248], 185, 265, CREAM, 12)
    draw.rounded_rectangle([70, 214, 442, 494], 50, INK)
    draw.rounded_rectangle([86, 230, 426, 478], 38, DEEP)
    draw.rounded_rectangle([86, 230, 426, 452], 38, ORANGE)
    draw.rounded_rectangle([110, 250, 402, 268], 9, SUN)
    draw.ellipse([214, 298, 298, 382], INK)
    draw.polygon([(238, 350), (274, 350), (290, 430), (222, 430)], INK)
    return ground


def paper():
    """What one agrees to, with a seal."""
    ground, draw = sheet()
    draw.rounded_rectangle([86, 20, 426, 488], 34, INK)
    draw.rounded_rectangle([102, 36, 410, 472], 22, CREAM)
    draw.rounded_rectangle([134, 74, 300, 104], 12, ORANGE)
    for row, end in enumerate((378, 352, 378, 330, 260, 236)):
        draw.rounded_rectangle([134, 140 + 44 * row, end, 158 + 44 * row], 9, STEEL)
    draw.polygon([(322, 400), (300, 504), (344, 480), (366, 500), (388, 480), (432, 504), (410, 400)], INK)
    draw.polygon([(334, 400), (318, 482), (346, 464), (366, 480), (386, 464), (414, 482), (398, 400)], DEEP)
    draw.polygon(star(366, 374, 92, points=14, waist=0.84), INK)
    draw.polygon(star(366, 374, 76, points=14, waist=0.84), SUN)
    draw.polygon(star(366, 376, 42), INK)
    return ground


def licence():
    """A rider's card: his helmet, and what he is called."""
    ground, draw = sheet()
    draw.rounded_rectangle([16, 92, 496, 420], 40, INK)
    draw.rounded_rectangle([32, 108, 480, 404], 28, CREAM)
    draw.rounded_rectangle([32, 108, 480, 176], 28, ORANGE)
    draw.rectangle([32, 144, 480, 176], ORANGE)
    draw.rounded_rectangle([58, 130, 250, 154], 10, CREAM)
    draw.rounded_rectangle([56, 198, 224, 380], 18, INK)
    draw.rounded_rectangle([66, 208, 214, 370], 12, "#7fd6f5")
    draw.pieslice([82, 226, 200, 352], 180, 360, INK)
    draw.rounded_rectangle([82, 270, 196, 358], 22, INK)
    draw.pieslice([92, 236, 190, 342], 180, 360, DEEP)
    draw.rounded_rectangle([92, 270, 186, 348], 14, DEEP)
    draw.rounded_rectangle([112, 272, 206, 312], 14, INK)
    draw.rounded_rectangle([122, 280, 200, 304], 9, SUN)
    for row, end in enumerate((450, 408, 432)):
        draw.rounded_rectangle([250, 208 + 44 * row, end, 232 + 44 * row], 9, INK if row == 0 else STEEL)
    draw.polygon(star(430, 352, 38), INK)
    draw.polygon(star(430, 352, 26), SUN)
    return ground


def turned(image, degrees):
    return image.rotate(degrees, Image.BICUBIC)


if __name__ == "__main__":
    for name, thing in (("clock", turned(glyph("clock"), -8)), ("ticket", glyph("ticket")), ("flag", turned(glyph("flag"), 6)),
                        ("code", turned(glyph("code"), 7)), ("mast", mast()), ("padlock", turned(padlock(), 7)), ("paper", turned(paper(), 5)),
                        ("licence", turned(licence(), 6))):
        save(f"pictures/notices/{name}.png", thing.resize((320, 320), Image.LANCZOS))
