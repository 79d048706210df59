"""The small pictures of particles, in content/particles. Each is drawn from -1 to 1 with y up.

White ones are tinted by their system. In a glowing one (the look's keyword HOT) red says where it burns white."""
import numpy as np
from PIL import Image, ImageDraw, ImageFilter

from painting import save, smooth

FINE, SIZE = 384, 96  # pixels that it is drawn with, and kept with
Y, X = np.mgrid[1:-1:FINE * 1j, -1:1:FINE * 1j]
RADIUS, ANGLE = np.hypot(X, Y), np.arctan2(Y, X)
TURN = np.linspace(0, 2 * np.pi, 120)


class Pen:
    def __init__(self, beyond="#ffffff"):
        """`beyond` is the colour of the clear pixels, which small copies of the picture mix in."""
        self.picture = Image.new("RGBA", (FINE, FINE), beyond + "00")
        self.draw = ImageDraw.Draw(self.picture)

    @staticmethod
    def pixels(points):
        return [((x + 1) / 2 * FINE, (1 - y) / 2 * FINE) for x, y in points]

    def shape(self, points, color="#ffffff", outline=None):
        points = list(points)
        self.draw.polygon(self.pixels(points), color)
        return self.line(points + points[:2], 0.06, outline) if outline else self

    def line(self, points, width, color="#ffffff"):
        self.draw.line(self.pixels(points), color, int(width * FINE / 2), "curve")
        return self

    def oval(self, x, y, wide, high, color="#ffffff", outline=None):
        return self.shape(zip(x + wide * np.cos(TURN), y + high * np.sin(TURN)), color, outline)

    def cover(self):
        return np.asarray(self.picture)[..., 3] / 255

    def blurred(self, radius):
        return np.asarray(self.picture.getchannel("A").filter(ImageFilter.GaussianBlur(radius * FINE / 2))) / 255


def polar(radius, angle=TURN):
    return list(zip(radius * np.sin(angle), radius * np.cos(angle)))


def mirrored(half):
    return half + [(-x, y) for x, y in reversed(half)]


def plain(light, alpha):
    return Image.fromarray(np.uint8(np.clip(np.stack([light + 0 * X] * 3 + [alpha], axis=-1), 0, 1) * 255))


def glowing(pen, reach=0.07):
    return plain(smooth(0.6, 1, pen.blurred(0.035)), np.maximum(pen.cover(), pen.blurred(reach) * 1.9))


def leaf():
    half = [(0, 0.95), (0.2, 0.5), (0.42, 0.62), (0.36, 0.15), (0.85, 0.38), (0.7, -0.02), (0.86, -0.15), (0.4, -0.4),
            (0.45, -0.6), (0.03, -0.5), (0.03, -0.92)]
    pen = Pen().shape(mirrored(half), outline="#a08070")
    for tip in ((0, 0.7), (0.6, 0.2), (-0.6, 0.2)):
        pen.line([(0, -0.5), tip], 0.05, "#b89880")
    return pen.picture


def splat():
    pen = Pen().shape(polar(0.52 + 0.12 * np.sin(3 * TURN) + 0.09 * np.sin(7 * TURN + 1)))
    return plain(0.85 + 0.3 * Y, pen.oval(0.7, 0.5, 0.14, 0.12).oval(-0.62, -0.6, 0.17, 0.13).cover())


def spray():
    """Water thrown up: fingers that end in drops, and thin where they leave the surface."""
    pen = Pen()
    for lean, reach, wide in ((-48, 0.95, 0.1), (-27, 1.4, 0.13), (-8, 1.25, 0.12), (10, 1.6, 0.14), (30, 1.2, 0.12), (50, 0.9, 0.1)):
        x, y = np.sin(np.radians(lean)), np.cos(np.radians(lean))
        pen.shape([(x * 0.1 - wide, -0.85), (x * reach, y * reach - 0.85), (x * 0.1 + wide * 1.6, -0.85)])
        pen.oval(x * reach * 0.97, y * reach * 0.97 - 0.85, 0.05, 0.07).oval(x * (reach + 0.17), y * (reach + 0.17) - 0.85, 0.045, 0.055)
    sheet = pen.oval(0, -0.72, 0.42, 0.42).blurred(0.025)
    return plain(0.93 + 0.1 * Y, sheet * smooth(-0.98, -0.3, Y) * 0.92)


def opponent():
    arrow = mirrored([(0, 0.3), (0.8, 0.72), (0.8, 0.12), (0, -0.8)])
    return Pen("#0c2430").line(arrow + arrow[:3], 0.26, "#0c2430").shape(arrow, "#4fd8ff").line(arrow + arrow[:3], 0.08).picture


def star():
    corners = np.arange(10) * np.pi / 5
    return glowing(Pen().shape(polar(np.where(np.arange(10) % 2, 0.3, 0.74), corners)))


def planet():
    pen = Pen("#c8a0ff").oval(0, 0, 0.5, 0.5, "#ffb45c", "#a8501c").line([(-0.42, 0.22), (0.42, 0.22)], 0.1, "#f08838")
    part = np.linspace(-0.32 * np.pi, 1.32 * np.pi, 60)
    return pen.line(zip(0.9 * np.cos(part), -0.26 * np.sin(part)), 0.11, "#f0e0ff").picture


def firework():
    pen = Pen()
    for i in range(14):
        way = np.array(polar(1, np.array([i * np.pi / 7]))[0]) * (0.84 if i % 2 else 0.62)
        pen.line([way * 0.4, way * 0.86], 0.045).oval(*way, 0.055, 0.055)
    return glowing(pen, 0.04)


def snowflake():
    pen = Pen()
    for i in range(6):
        out, aside = (np.array(polar(1, np.array([i * np.pi / 3 + turn]))[0]) for turn in (0, np.pi / 2))
        pen.line([(0, 0), out * 0.84], 0.12)
        for at, reach in ((0.36, 0.2), (0.58, 0.15)):
            pen.line([out * (at + reach) - aside * reach, out * at, out * (at + reach) + aside * reach], 0.09)
    return glowing(pen, 0.05)


def heart():
    outline = zip(0.85 * np.sin(TURN) ** 3,
                  0.1 + (13 * np.cos(TURN) - 5 * np.cos(2 * TURN) - 2 * np.cos(3 * TURN) - np.cos(4 * TURN)) / 18)
    return Pen().shape(outline, "#e6e6e6", "#a8a8a8").oval(-0.42, 0.42, 0.16, 0.12).picture


def bubble():
    skin = smooth(0.94, 0.9, RADIUS) * (0.16 + 0.84 * smooth(0.6, 0.88, RADIUS))
    shine = smooth(0.2, 0.12, np.hypot(X + 0.36, (Y - 0.42) * 1.3))
    colors = [np.maximum(0.78 + 0.22 * np.sin(2 * ANGLE + shift), shine) for shift in (0, 2.1)] + [1 + 0 * X]
    return Image.fromarray(np.uint8(np.stack(colors + [np.maximum(skin, shine)], axis=-1) * 255))


def bat():
    half = [(0, 0.2), (0.08, 0.2), (0.16, 0.44), (0.2, 0.12), (0.55, 0.48), (0.95, 0.12), (0.72, 0.06), (0.62, -0.2),
            (0.44, -0.08), (0.3, -0.32), (0.16, -0.2), (0, -0.46)]
    pen = Pen("#b070ff").shape(mirrored(half), "#22142e", "#a060f0")
    return pen.oval(-0.075, 0.06, 0.045, 0.045, "#ffe040").oval(0.075, 0.06, 0.045, 0.045, "#ffe040").picture


def candy_cane():
    bend = np.linspace(0, 1.1 * np.pi, 24)
    path = [(0.3, -0.88)] + list(zip(0.3 * np.cos(bend), 0.42 + 0.3 * np.sin(bend)))
    inside, edge = Pen().line(path, 0.28).cover(), Pen().line(path, 0.37).cover()
    white = smooth(-0.1, 0.1, np.sin((Y + 0.8 * X) * 15)) * inside
    return Image.fromarray(np.uint8(np.stack([0.6 + 0.36 * inside, 0.08 + 0.9 * white, 0.14 + 0.84 * white, edge], axis=-1) * 255))


def blossom():
    petals = np.abs(np.cos(2.5 * TURN))
    pen = Pen("#ffb0d0").shape(polar(0.42 + 0.5 * petals ** 0.7 - 0.14 * petals ** 60), "#ffd2e4", "#f078a8")
    return pen.oval(0, 0, 0.27, 0.27, "#f868a0").oval(0, 0, 0.11, 0.11, "#ffe070").picture


def duck():
    yellow, edge = "#ffd820", "#c88400"
    pen = Pen(yellow).shape([(0.55, 0.5), (0.96, 0.36), (0.55, 0.2)], "#ff6a13", "#b84000")
    pen.shape([(-0.9, 0.2), (-0.4, -0.05), (-0.7, -0.45)], yellow, edge).oval(-0.08, -0.36, 0.7, 0.44, yellow, edge)
    pen.oval(0.25, 0.38, 0.38, 0.38, yellow, edge).oval(-0.18, -0.36, 0.32, 0.18, "#f8b810")
    return pen.oval(0.38, 0.48, 0.07, 0.08, "#202020").picture


def feather():
    along = np.linspace(0, 1, 60)
    width = 0.3 * np.sin(np.pi * along ** 0.75) ** 0.7 * (1 - 0.4 * (along * 5 % 1 > 0.88))
    x, y = 0.3 * along ** 2 - 0.1, 1.55 * along - 0.62
    pen = Pen().shape(list(zip(x + width, y)) + list(zip(x - width, y))[::-1], outline="#a8b0c0")
    return pen.line([(-0.1, -0.94)] + list(zip(x, y))[:50], 0.05, "#8890a0").picture


def wisp():
    body = Pen().shape(zip(0.56 * np.sin(TURN) * np.sin(TURN / 2) ** 1.2 + 0.22 * np.cos(TURN / 2) ** 8, 0.76 * np.cos(TURN)))
    eyes = Pen().oval(-0.16, -0.28, 0.08, 0.14).oval(0.16, -0.28, 0.08, 0.14).cover()
    return plain(smooth(0.7, 1, body.blurred(0.1)) * (1 - eyes) * 0.9, body.blurred(0.07) * 1.7)


def flame():
    body = Pen().shape(zip(0.5 * np.sin(TURN) * np.sin(TURN / 2) ** 1.5 + 0.16 * np.cos(TURN / 2) ** 6, 0.08 + 0.86 * np.cos(TURN)))
    return plain(smooth(0.62, 1, body.blurred(0.13)), body.blurred(0.05) * 1.3)


def cloud():
    pen = Pen()
    for x, y, size in ((-0.5, -0.12, 0.33), (-0.12, 0.14, 0.44), (0.3, 0.02, 0.38), (0.58, -0.16, 0.28), (0, -0.2, 0.3)):
        pen.oval(x, y, size, size)
    return plain(0.72 + 0.6 * Y, pen.blurred(0.04))


def sprites():
    fade = smooth(1, 0.8, RADIUS)
    bolt = [(0.1, 0.85), (-0.36, 0.02), (-0.04, 0.06), (-0.22, -0.86), (0.38, 0.24), (0.07, 0.2), (0.34, 0.8)]
    return {
        "halo": plain(1, np.exp(-(RADIUS / 0.16) ** 2) + 0.5 * smooth(1, 0, RADIUS) ** 2.5),
        "orb": plain(smooth(0.42, 0.1, RADIUS), smooth(1, 0.35, RADIUS)),
        "chip": plain(0.85 + 0.25 * X, Pen().shape([(-0.9, -0.2), (-0.2, 0.42), (0.92, 0.2), (0.3, -0.36)]).cover()),
        "drop": plain(1.1 - 0.25 * RADIUS, smooth(0.9, 0.6, RADIUS) * 0.9),
        "ring": plain(smooth(0.045, 0.01, np.abs(RADIUS - 0.82)), smooth(0.14, 0.04, np.abs(RADIUS - 0.82)) * smooth(-0.95, -0.6, np.sin(3 * ANGLE))),
        "rays": plain(smooth(0.7, 0.2, RADIUS), smooth(0, 0.5, np.sin(12 * ANGLE)) * smooth(1, 0.6, RADIUS) * smooth(0.25, 0.5, RADIUS)),
        "spiral": plain(0.75 + 0.25 * np.sin(2 * ANGLE + 13 * RADIUS + 1), smooth(0, 0.6, np.sin(2 * ANGLE + 13 * RADIUS)) * fade * smooth(0.1, 0.4, RADIUS)),
        "sparkle": glowing(Pen().shape(zip(0.84 * np.cos(TURN) ** 5, 0.84 * np.sin(TURN) ** 5)).oval(0, 0, 0.16, 0.16)),
        "bolt": glowing(Pen().shape(bolt)), "candy-cane": candy_cane(),
        **{draw.__name__: draw() for draw in (leaf, splat, spray, opponent, star, planet, firework, snowflake, heart, bubble, bat,
                                              blossom, duck, feather, wisp, flame, cloud)}}


def make():
    for name, picture in sprites().items():
        # Channel by channel, so that clear pixels keep their colour.
        save(f"particles/{name}.png", Image.merge("RGBA", [band.resize((SIZE, SIZE), Image.BOX) for band in picture.split()]))


if __name__ == "__main__":
    make()
