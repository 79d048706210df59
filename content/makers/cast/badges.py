"""The leagues' badges, in content/pictures/leagues/. Each league has an outline, a metal and a sign of its own and
more around it than the one before; its five steps add stars."""
from dataclasses import dataclass

import cairo
import numpy as np

from kit import comic
from kit.canvas import rgb
from kit.sculpt import smooth

SIZE = 512  # while drawing; shapes are measured from -1 to 1, y up
METALS = {  # shadow, body, shine
    "iron": ("#23282f", "#59626f", "#a7afbb"), "bronze": ("#5a2c14", "#c98a5a", "#ffdcb4"),
    "silver": ("#4a5566", "#c3ccd6", "#ffffff"), "gold": ("#8f4a08", "#ffc93c", "#fff6c8"),
    "platinum": ("#4f7fa8", "#d8f3f6", "#ffffff"), "fire": ("#a3160c", "#ff7a1a", "#ffe066"),
    "rose": ("#8c2f5e", "#ffa8d2", "#fff0f8"), "amethyst": ("#3d1f8c", "#b58cff", "#f3e8ff"),
    "laurel": ("#1c5426", "#62c04a", "#dcffb0"), "ice": ("#1f5fc0", "#7fdcff", "#ffffff"),
}


def around(count, radii, start=90):
    angles = np.radians(start + np.arange(count * len(radii)) * 360 / (count * len(radii)))
    return np.stack([np.cos(angles), np.sin(angles)], axis=1) * np.resize(radii, len(angles))[:, None]


def symmetric(half):
    half = np.array(half, float)
    return np.concatenate([half, half[::-1] * (-1, 1)])


def curve(a, bend, b):
    t = np.linspace(0, 1, 14)[:, None]
    return list((1 - t) ** 2 * a + 2 * t * (1 - t) * bend + t ** 2 * b)


def leaf(root, tip, width, sag=0.0):
    root, tip = np.array(root), np.array(tip)
    middle, side = root * 0.4 + tip * 0.6, (tip - root)[::-1] * (-1, 1) / np.linalg.norm(tip - root)
    return np.array(curve(root, middle + side * (width - sag), tip) + curve(tip, middle - side * (width + sag), root))


def pair(shape):
    return [np.array(shape), np.array(shape) * (-1, 1)]


DISC, HEXAGON, STAR = around(64, [1]), around(6, [1.08]), around(5, [1, 0.46])
SPROCKET = around(12, [1.08, 1.08, 0.92, 0.92], 86.25)
SHIELD = symmetric([(0, 0.98), (0.9, 0.8), *curve((0.9, 0.1), (0.85, -0.7), (0, -1.12))])
CREST = symmetric([*curve((0, 1.1), (0.4, 0.75), (0.95, 0.9)), *curve((0.86, 0.2), (1.05, -0.6), (0, -1.15))])
ARROW = symmetric([(0, 0.92), (0.72, 0.92), (0.98, 0.6), (0.8, -0.45), (0, -1.15)])
KITE = symmetric([(0, 1.15), (1.02, 0.3), (0.72, -0.6), (0, -1.15)])

CHEVRON = symmetric([(0, 0.42), (0.8, -0.1), (0.8, -0.52), (0, 0)])
SIGNS = {
    "wheel": [DISC * 0.95, DISC * 0.66, DISC * 0.26] + [leaf((0, 0), tip * 0.66, 0.1) for tip in around(6, [1])],
    "peaks": [np.array([(-1, -0.6), (-0.4, 0.3), (-0.16, -0.02), (0.26, 0.8), (1, -0.6)])],
    "chevrons": [CHEVRON + (0, 0.42), CHEVRON - (0, 0.26)],
    "star": [STAR * 1.08],
    "compass": [around(4, [1.15, 0.3, 0.72, 0.3])],
    "flag": [np.array([(x, y), (x + 0.44, y), (x + 0.44, y + 0.44), (x, y + 0.44)]) @ np.array([[1, 0.12], [0.16, 1]]) - (0.98, 0.78)
             for x, y in np.array([(0, 0), (2, 0), (1, 1), (3, 1), (0, 2), (2, 2)]) * 0.44],
    "cup": [symmetric([(0, 0.85), (0.56, 0.85), *curve((0.56, 0.5), (0.54, -0.05), (0.12, -0.2)), (0.12, -0.52), (0.46, -0.66), (0.46, -0.86), (0, -0.86)]),
            *pair(curve((0.56, 0.68), (1.4, 0.72), (0.44, 0.0)) + curve((0.52, 0.24), (1.0, 0.52), (0.56, 0.52)))],
    "bolt": [np.array([(0.42, 1.05), (-0.62, -0.14), (-0.08, -0.14), (-0.38, -1.05), (0.64, 0.24), (0.1, 0.24)])],
    "flame": [np.array(curve((0.08, 1.1), (0.1, 0.6), (0.44, 0.2)) + curve((0.6, 0.5), (1.05, -0.8), (0, -0.9))
                       + curve((0, -0.9), (-1.05, -0.8), (-0.56, 0.3)) + curve((-0.36, 0.02), (-0.45, 0.7), (0.08, 1.1)))],
    "jewel": [np.array(facet) for facet in ([(-0.3, 0.2), (0.3, 0.2), (0, -0.95)], [(-0.3, 0.32), (0.3, 0.32), (0, 0.74)])]
             + pair([(0.42, 0.2), (1, 0.2), (0.14, -0.85)]) + pair([(0.44, 0.32), (1, 0.32), (0.6, 0.76), (0.14, 0.76)]),
    "sun": [DISC * 0.48] + [leaf(tip * 0.56, tip * 1.15, 0.26) for tip in around(8, [1])],
}


@dataclass
class League:
    key: str
    outline: np.ndarray
    metal: str
    enamel: str
    sign: str
    feathers: int = 0
    wings: str = ""  # their metal, where it is another
    plumes: str = ""  # of a second, shorter pair before them
    laurel: str = ""
    crown: int = 0  # points
    rays: str = ""
    glow: str = ""


LEAGUES = [
    League("BRONZE", SPROCKET, "bronze", "#6b3a1e", "wheel"),
    League("REGIONAL", HEXAGON, "bronze", "#3f9a32", "peaks"),
    League("SILVER", SHIELD, "silver", "#46566e", "chevrons", feathers=2),
    League("GOLD", SHIELD, "gold", "#b8640c", "star", feathers=3),
    League("INTERNATIONAL", DISC, "platinum", "#12a09a", "compass", laurel="gold", rays="platinum"),
    League("VETERAN", ARROW, "platinum", "#2468c8", "flag", feathers=4, laurel="laurel"),
    League("CHAMPION", CREST, "gold", "#f3560b", "cup", feathers=4, laurel="gold", crown=3),
    League("BIKEHERO", ARROW, "gold", "#d81f2f", "bolt", feathers=5, wings="fire", laurel="gold", crown=3, glow="#ff4d4d"),
    League("MASTER", KITE, "platinum", "#d6348f", "flame", feathers=5, wings="rose", laurel="platinum", crown=5, glow="#ff8fc8"),
    League("GRANDMASTER", CREST, "gold", "#6a30d8", "jewel", feathers=6, wings="amethyst", laurel="gold", crown=5, rays="gold", glow="#b58cff"),
    League("KELVORA", KITE, "gold", "#1a49d8", "sun", feathers=7, wings="platinum", plumes="gold", laurel="fire", crown=7, rays="fire", glow="#ffd75a"),
]

UNRANKED = League("UNRANKED", SPROCKET, "iron", "#2c333e", "wheel")


class Badge:
    y, x = np.meshgrid(np.linspace(1, -1, SIZE), np.linspace(-1, 1, SIZE), indexing="ij")

    def __init__(self):
        self.color, self.alpha = np.zeros((SIZE, SIZE, 3), np.float32), np.zeros((SIZE, SIZE), np.float32)

    @staticmethod
    def mask(shapes, grown=0.0, holes=False):
        surface = cairo.ImageSurface(cairo.FORMAT_A8, SIZE, SIZE)
        pen = cairo.Context(surface)
        pen.transform(cairo.Matrix(SIZE / 2, 0, 0, -SIZE / 2, SIZE / 2, SIZE / 2))
        pen.set_line_join(cairo.LINE_JOIN_ROUND)
        pen.set_line_cap(cairo.LINE_CAP_ROUND)
        pen.set_line_width(2 * grown)
        for i, shape in enumerate(shapes):
            pen.set_operator(cairo.OPERATOR_CLEAR if holes and i == 1 else cairo.OPERATOR_OVER)
            for point in shape:
                pen.line_to(*point)
            pen.close_path()
            pen.fill_preserve()
            pen.set_operator(cairo.OPERATOR_OVER)
            pen.stroke()
        return np.ndarray((SIZE, SIZE), np.uint8, surface.get_data()).astype(np.float32) / 255

    def cover(self, color, mask):
        """The colours are kept multiplied by their coverage."""
        self.color += (np.float32(color) - self.color) * mask[..., None]
        self.alpha += (1 - self.alpha) * mask

    def metal(self, shapes, metal, bevel=3, holes=False):
        """A bevelled plate with an inked edge, lit from the upper left."""
        self.cover(rgb(comic.INK), self.mask(shapes, 0.017, holes))
        mask = self.mask(shapes, 0, holes)
        down, right = np.gradient(comic.blurred(mask, bevel))
        light = 0.55 + (down * 0.85 + right * 0.5) * bevel * 1.9 + 0.10 * np.sin((self.y * 1.3 - self.x * 0.6) * 5.5 + 0.6)
        tones = np.array([rgb(tone) for tone in METALS[metal]])
        self.cover(np.dstack([np.interp(light, (0.05, 0.55, 0.95), tones[:, i]) for i in range(3)]), mask)

    def enamel(self, shape, color, rays):
        self.cover(rgb(comic.INK), self.mask([shape], 0.012))
        mask, y = self.mask([shape]), self.y - shape[:, 1].mean()
        light = 1.25 - 1.1 * np.hypot(self.x, y - 0.08) + 0.12 * smooth(-0.1, 0.1, np.sin(np.arctan2(y, self.x) * rays))
        light *= 0.55 + 0.45 * comic.blurred(mask, 7) ** 2
        self.cover(np.minimum(rgb(color) * light[..., None] + 0.10 * (y > 0.08 + 0.3 * self.x)[..., None], 1), mask)

    def copy(self):
        other = Badge()
        other.color, other.alpha = self.color.copy(), self.alpha.copy()
        return other

    def keep(self, name, glow="", folder="pictures/leagues/"):
        if glow:
            halo = np.minimum(comic.blurred(self.alpha, 11) * 1.5, 1) * smooth(1, 0.9, np.maximum(np.abs(self.x), np.abs(self.y))) * (1 - self.alpha)
            self.color += np.float32(rgb(glow)) * halo[..., None]
            self.alpha += halo
        comic.keep(comic.picture(self.color / np.maximum(self.alpha, 1e-4)[..., None], self.alpha), 256, folder + name)


def ornaments(badge, league):
    if league.rays:
        badge.metal([around(12, [0.93 if league.crown else 0.86, 0.5, 0.74, 0.5]) + (0, 0.02)], league.rays)
    for metal, share in ((league.wings or league.metal, 1), (league.plumes, 0.62)):
        for i in reversed(range(league.feathers if metal else 0)):
            angle = np.radians(12 + 5.5 * league.feathers - i * (17 - league.feathers * 0.7))
            reach = share * (0.60 + 0.055 * league.feathers - 0.045 * i)
            tip = np.array((0.30, 0)) + reach * np.array((np.cos(angle), np.sin(angle)))
            badge.metal(pair(leaf((0.28, -0.02 - 0.035 * i), np.minimum(tip, 0.95), 0.18 * share, 0.08 * share)), metal)
    if league.laurel:
        for degrees in (range(-22, -70, -14) if league.feathers else range(34, -70, -14)):
            root, tip = around(1, [0.60], degrees - 12)[0], around(1, [0.84], degrees + 12)[0]
            badge.metal(pair(leaf(root - (0, 0.04), tip - (0, 0.04), 0.15)), league.laurel, 2)
    if league.crown:
        xs = np.linspace(-1, 1, 2 * league.crown - 1)
        points = np.stack([xs * (0.24 + 0.022 * league.crown), np.where(np.arange(len(xs)) % 2, 0.66, 0.87 - 0.13 * np.abs(xs))], axis=1)
        badge.metal([np.concatenate([points, [(0.24, 0.42), (-0.24, 0.42)]])], "gold")
        badge.metal([DISC * 0.042 + point for point in points[::2]], league.wings or "gold", 2)


def emblem(league, badge=None):
    """Draws it on a new badge, or with whatever has the same strokes."""
    badge, size = badge or Badge(), 0.50 if league.crown else 0.56 if league.feathers or league.rays else 0.62
    ornaments(badge, league)
    badge.metal([league.outline * size], league.metal, 5)
    badge.enamel((DISC if league.outline is SPROCKET else league.outline) * size * 0.79, league.enamel, 12 if league.crown else 0)
    if league.sign:
        badge.metal([shape * size * 0.52 + (0, 0.04) for shape in SIGNS[league.sign]], league.metal, 2, holes=league.sign == "wheel")
    return badge


def stars(badge, league, count):
    """On a dark ribbon, where they can be counted."""
    along = np.linspace(-1, 1, 21) * (count - 1) / 2
    ribbon = np.stack([along * 0.285, -0.70 + 0.042 * along ** 2], axis=1)
    ribbon = [np.concatenate([ribbon, ribbon[::-1]])]
    for color, width in ((comic.INK, 0.225), (METALS[league.metal][1], 0.208), (comic.INK, 0.182)):
        badge.cover(rgb(color), badge.mask(ribbon, width))
    for place in sorted(np.arange(count) - (count - 1) / 2, key=lambda place: -abs(place)):
        middle = (place * 0.285, -0.70 + 0.042 * place ** 2)
        badge.metal([STAR * 0.16 + middle], "gold", 2)


def make():
    emblem(UNRANKED).keep("UNRANKED")
    for league in LEAGUES:
        plain = emblem(league)
        for step in range(1, 6):
            badge = plain.copy()
            stars(badge, league, step)
            badge.keep(f"{league.key}_{step}", league.glow)
