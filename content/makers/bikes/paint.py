"""The colours and pictures of a bike. Every paint job has the same layout, so any of them fits any bike."""
import math

from kit.palette import Palette, fill, lettering, polygon

# What the makes paint themselves, and two that every bike can wear. A bike adds touches of its own.
EMBER = dict(graphic="chevron")
PINE = dict(graphic="wave", main="#1f8a4c", second="#10251d", light="#f6f0dc", accent="#ffd23f", plate="#f6f0dc",
            guard="#10251d", fork="#b9bec6", spring="#ffd23f")
GLACIER = dict(graphic="streaks", main="#eef4f8", second="#1c62c4", light="#1c62c4", accent="#35c3f3",
               plate="#1c62c4", number="#ffffff", frame="#3a4350", swingarm="#9da2a8", fork="#35c3f3", rim="#1c62c4", spring="#35c3f3",
               guard="#eef4f8", seat_side="#1c62c4")
NIGHTFALL = dict(graphic="shards", main="#1d1b2c", second="#5b3df0", light="#ff5d8f", accent="#ff5d8f",
                 plate="#2b2844", number="#ffffff", frame="#26262e", swingarm="#26262e", fork="#26262e", rim="#ff5d8f", hub="#33333d",
                 spring="#ff5d8f", guard="#1d1b2c", seat_side="#5b3df0", sprocket="#5b3df0", chain="#6b6b78")


# Paint, its colour or where the paint job keeps it, how rough it is, how metallic. The order is the texture's layout.
PAINTS = [
    ("Paint", "main", 0.35, 0.0), ("PaintSecond", "second", 0.35, 0.0), ("PaintAccent", "accent", 0.35, 0.4),
    ("PlasticDark", "#1d1f23", 0.55, 0.0), ("Plate", "plate", 0.4, 0.0), ("Guard", "guard", 0.4, 0.0),
    ("Seat", "seat", 0.85, 0.0), ("SeatSide", "seat_side", 0.8, 0.0), ("Tank", "tank", 0.5, 0.0),
    ("Frame", "frame", 0.4, 0.6), ("Subframe", "#3a3d42", 0.5, 0.3), ("Swingarm", "swingarm", 0.4, 0.6),
    ("ForkTube", "fork", 0.3, 0.6), ("Chrome", "#d5d8da", 0.15, 1.0), ("Clamp", "clamp", 0.4, 0.5),
    ("Metal", "#b4b8bb", 0.4, 0.8), ("Steel", "#5b5f64", 0.45, 0.7), ("Bar", "bar", 0.4, 0.4),
    ("Grip", "grip", 0.9, 0.0), ("Lever", "#2c2f33", 0.5, 0.4), ("Rubber", "#1b1b1c", 0.95, 0.0),
    ("RubberTop", "#343230", 0.95, 0.0), ("Rim", "rim", 0.35, 0.5), ("Hub", "hub", 0.35, 0.6),
    ("Spoke", "#c3c6c9", 0.3, 0.9), ("Disc", "#9a9ea2", 0.3, 0.9), ("Sprocket", "sprocket", 0.4, 0.6),
    ("Chain", "chain", 0.4, 0.7), ("Engine", "engine", 0.55, 0.4), ("EngineCover", "cover", 0.5, 0.4),
    ("Cylinder", "#a2a6aa", 0.5, 0.6), ("HeadCover", "head", 0.5, 0.3), ("Clutch", "clutch", 0.4, 0.5),
    ("Exhaust", "exhaust", 0.35, 0.8), ("Radiator", "#6f7275", 0.6, 0.5), ("Spring", "spring", 0.4, 0.0),
    ("Silencer", "silencer", 0.4, 0.7), ("Lamp", "#fff6dc", 0.1, 0.0),
]


def paint_job(spec, name, colors):
    """`colors` overrides the standard ones by name: main, second, light, accent, frame, seat, rim ..."""
    look = dict(main="#e8561a", second="#1c2430", light="#f4f1ea", accent="#ffb02e", frame="#c9ccd0", seat="#24272c",
                rim="#202226", hub="#b8bcc0", fork="#c79a45", plate="#f4f1ea", number="#16181c", engine="#8d9196",
                cover="#6e7277", spring="#ffb02e", swingarm="#c9ccd0", guard="#1c2430", tank="#24272c", bar="#2a2d31",
                clamp="#33363b", grip="#26282c", chain="#b08b3f", head="#2a2c30", clutch="#4a4d52", exhaust="#a8a39b",
                silencer="#8f9499")
    look.update(colors)
    look = dict(seat_side=look["second"], sprocket=look["accent"]) | look
    p = Palette(f"{spec.name}_{name}", 1024, 32)
    for name, color, rough, metal in PAINTS:
        p.color(name, look.get(color, color), rough, metal)
    for index, side in enumerate(("", "Left")):
        p.picture("Shroud" + side, (512 * index, 96, 512, 328), _sided(GRAPHICS[look["graphic"]], spec, look, index))
        p.picture("SidePlate" + side, (512 * index, 432, 512, 240), _sided(_side, spec, look, index))
    p.picture("FrontPlate", (0, 680, 256, 256), lambda c, w, h: _plate(c, w, h, spec, look))
    p.picture("RearFender", (256, 680, 160, 256), lambda c, w, h: _fender(c, w, h, look))
    p.picture("FrontFender", (416, 680, 160, 320), lambda c, w, h: _fender(c, w, h, look))
    p.picture("BarPad", (576, 680, 256, 80),
              lambda c, w, h: _label(c, w, h, spec.maker, look["second"], look["light"]))
    p.picture("SilencerPrint", (576, 768, 256, 96),
              lambda c, w, h: _label(c, w, h, spec.model, look["silencer"], "#202226"))
    p.picture("Tread", (576, 880, 128, 112), _tread, 0.95)
    p.picture("SeatTop", (840, 680, 160, 320), lambda c, w, h: _seat(c, w, h, spec, look), 0.85)
    return p


class _Side:
    """Draws for the right side of the bike, or mirrored for the left one; lettering always reads forward."""

    def __init__(self, context, width, height, left):
        self.c, self.w, self.h, self.left = context, width, height, left

    def area(self, color, *points):
        polygon(self.c, color, [((1 - x if self.left else x) * self.w, y * self.h) for x, y in points])

    def text(self, text, color, x, y, height, width=None, tilt=0.0):
        self.c.save()
        self.c.translate((1 - x if self.left else x) * self.w, y * self.h)
        self.c.rotate(-tilt if self.left else tilt)
        lettering(self.c, text, color, 0, 0, height * self.h, width=width and width * self.w)
        self.c.restore()


def _sided(draw, spec, look, left):
    def paint(context, width, height):
        fill(context, look["main"])
        draw(_Side(context, width, height, left), spec, look)

    return paint


def _label(c, w, h, text, ground, ink):
    fill(c, ground)
    lettering(c, text, ink, w / 2, h / 2, h * 0.42, width=w * 0.8)


def _tread(c, w, h):
    """Three rows of knobs, for tyres that are too far away to have real ones."""
    fill(c, "#101010")
    for x, y in ((0.00, 0.02), (0.80, 0.02), (0.26, 0.27), (0.53, 0.27), (0.00, 0.52), (0.80, 0.52), (0.26, 0.77),
                 (0.53, 0.77)):
        polygon(c, "#3d3a37", [(x * w, y * h), ((x + 0.20) * w, y * h), ((x + 0.20) * w, (y + 0.20) * h),
                               (x * w, (y + 0.20) * h)])


def _seat(c, w, h, spec, look):
    """Ribs for grip, and the make's name at the back."""
    fill(c, look["seat"])
    shade = "#%02x%02x%02x" % tuple(min(255, int(int(look["seat"][i:i + 2], 16) * 1.5 + 12)) for i in (1, 3, 5))
    for i in range(9):
        y = h * (0.24 + i * 0.055)
        polygon(c, shade, [(0, y), (w, y), (w, y + h * 0.012), (0, y + h * 0.012)])
    lettering(c, spec.maker, shade, w / 2, h * 0.86, h * 0.055, width=w * 0.8)


def _chevron(side, spec, look):
    side.area(look["second"], (0, 0.50), (0.36, 0.30), (0.62, 0.60), (0.80, 1), (0, 1))
    side.area(look["light"], (0, 0.44), (0.37, 0.23), (0.66, 0.58), (0.82, 1), (0.775, 1), (0.61, 0.60), (0.36, 0.30),
              (0, 0.50))
    side.area(look["accent"], (0.86, 0.08), (1, 0.02), (1, 0.12), (0.90, 0.30))
    side.text(spec.maker, look["light"], 0.70, 0.30, 0.125, 0.36, -0.10)


def _wave(side, spec, look):
    def band(color, top, bottom, lift):
        upper = [(t, top + lift * math.sin(t * 5.2 + 0.6) - 0.10 * t) for t in (i / 24 for i in range(25))]
        side.area(color, *upper, *[(t, y + bottom * (0.35 + t)) for t, y in reversed(upper)])

    band(look["second"], 0.56, 0.60, 0.09)
    band(look["light"], 0.50, 0.055, 0.09)
    band(look["accent"], 0.575, 0.03, 0.09)
    side.text(spec.maker, look["light"], 0.68, 0.27, 0.115, 0.42, -0.06)


def _streaks(side, spec, look):
    for index, (start, high, thick) in enumerate(((0.05, 0.52, 0.16), (0.18, 0.73, 0.10), (0.34, 0.88, 0.07),
                                                  (-0.1, 0.36, 0.05))):
        color = look["accent"] if index % 2 else look["second"]
        side.area(color, (start, high), (1, high - 0.34), (1, high - 0.34 + thick * 1.5),
                  (start + 0.10, high + thick))
    side.text(spec.maker, look["light"], 0.66, 0.20, 0.125, 0.40, -0.17)


def _shards(side, spec, look):
    for color, *corners in ((look["second"], (0.0, 0.62), (0.42, 0.36), (0.30, 0.80), (0.0, 1)),
                            (look["accent"], (0.44, 0.40), (0.62, 0.52), (0.34, 0.84)),
                            (look["second"], (0.66, 0.52), (0.98, 0.24), (0.80, 0.78), (0.60, 0.98)),
                            (look["accent"], (0.90, 0.06), (1, 0), (1, 0.22)),
                            (look["accent"], (0.12, 0.36), (0.30, 0.26), (0.22, 0.42))):
        side.area(color, *corners)
    side.text(spec.maker, "#ffffff", 0.66, 0.32, 0.13, 0.40, -0.10)


def _retro(side, spec, look):
    for index, color in enumerate((look["second"], look["accent"], look["light"])):
        side.area(color, (0, 0.60 + index * 0.09), (1, 0.46 + index * 0.09), (1, 0.53 + index * 0.09),
                  (0, 0.67 + index * 0.09))
    side.text(spec.maker, look["second"], 0.62, 0.33, 0.13, 0.46, -0.08)


def _stripes(side, spec, look):
    for x in (0.02, 0.20, 0.38):
        side.area(look["second"], (x, 0), (x + 0.09, 0), (x + 0.02, 1), (x - 0.07, 1))
    side.text(spec.maker, look["second"], 0.72, 0.32, 0.13, 0.36, -0.10)


def _badger(side, spec, look):
    """One broad bright stripe from nose to tail."""
    side.area(look["second"], (0, 0.52), (0.50, 0.34), (1, 0.06), (1, 0.40), (0.50, 0.58), (0, 0.70))
    side.area(look["accent"], (0, 0.74), (0.50, 0.62), (1, 0.44), (1, 0.49), (0.50, 0.67), (0, 0.79))
    side.text(spec.maker, look["main"], 0.66, 0.37, 0.12, 0.42, -0.18)


GRAPHICS = {"chevron": _chevron, "wave": _wave, "streaks": _streaks, "shards": _shards, "retro": _retro,
            "stripes": _stripes, "badger": _badger}


def _side(side, spec, look):
    side.area(look["plate"], (0.16, 0.30), (0.80, 0.02), (0.92, 0.9), (0.60, 1), (0.40, 0.86))
    side.area(look["second"], (0.80, 0), (1, 0), (1, 1), (0.90, 1))
    side.text(spec.number, look["number"], 0.62, 0.50, 0.40)


def _plate(c, w, h, spec, look):
    fill(c, look["plate"])
    polygon(c, look["main"], [(0, h * 0.84), (w / 2, h * 0.94), (w, h * 0.84), (w, h), (0, h)])
    polygon(c, look["second"], [(0, 0), (w, 0), (w, h * 0.20), (w / 2, h * 0.25), (0, h * 0.20)])
    lettering(c, spec.maker, look["light"], w / 2, h * 0.155, h * 0.07)
    # A lamp takes the lower half.
    lettering(c, spec.number, look["number"], w / 2, h * (0.37 if spec.lamp else 0.56),
              h * (0.16 if spec.lamp else 0.36), width=w * 0.7)


def _fender(c, w, h, look):
    fill(c, look["main"])
    polygon(c, look["second"], [(w * 0.40, h), (w * 0.46, h * 0.35), (w * 0.54, h * 0.35), (w * 0.60, h)])
