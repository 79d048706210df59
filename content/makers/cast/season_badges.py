"""The badges that a team's riders keep from a season, in content/pictures/seasons/: one for each of the three places."""
from dataclasses import dataclass

import cairo
import numpy as np

from cast.badges import DISC, HEXAGON, SPROCKET, Badge, around, leaf, pair


@dataclass
class Place:
    name: str
    outline: np.ndarray
    metal: str
    enamel: str
    number: str
    leaves: int = 0
    crown: bool = False


PLACES = [
    Place("GOLD", SPROCKET, "gold", "#e0560c", "1", leaves=6, crown=True),
    Place("SILVER", HEXAGON, "silver", "#2468c8", "2", leaves=4),
    Place("BRONZE", DISC, "bronze", "#3f8a32", "3"),
]


def numeral(text, height):
    pen = cairo.Context(cairo.ImageSurface(cairo.FORMAT_A8, 8, 8))
    pen.select_font_face("Roboto Condensed", cairo.FONT_SLANT_ITALIC, cairo.FONT_WEIGHT_BOLD)
    pen.set_font_size(100)
    pen.text_path(text)
    outline = np.array([point for kind, point in pen.copy_path_flat() if kind != cairo.PATH_CLOSE_PATH][:-1]) * (1, -1)
    low, high = outline.min(axis=0), outline.max(axis=0)
    return (outline - (low + high) / 2) * height / (high - low)[1]


def draw(place):
    badge = Badge()
    for tail in pair([(0.06, 0.0), (0.52, -0.12), (0.66, -0.92), (0.40, -0.78), (0.20, -0.95)]):
        badge.enamel(tail, place.enamel, 0)
    for i in range(place.leaves):
        degrees = -34 + i * 17
        root, tip = around(1, [0.60], degrees - 12)[0], around(1, [0.95], degrees + 12)[0]
        badge.metal(pair(leaf(root + (0, 0.08), tip + (0, 0.08), 0.17)), place.metal, 2)
    if place.crown:
        badge.metal([np.array([(-0.30, 0.5), (-0.40, 0.90), (-0.17, 0.76), (0, 0.97), (0.17, 0.76), (0.40, 0.90), (0.30, 0.5)])], "gold")
    badge.metal([place.outline * 0.68 + (0, 0.08)], place.metal, 5)
    badge.enamel(DISC * 0.51 + (0, 0.08), place.enamel, 12)
    badge.metal([numeral(place.number, 0.68) + (0, 0.08)], place.metal, 2)
    return badge


def make():
    for place in PLACES:
        draw(place).keep(place.name, folder="pictures/seasons/")
