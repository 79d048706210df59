"""Laurel: black lacquer with a golden wreath, for those who have shown it all."""
import numpy as np

from headgear import Helmet, at

BLACK, GOLD, DARK_GOLD = "#16181d", "#f2b632", "#a86a12"
helmet = Helmet(chin=0.205, chin_height=0.034, peak=0.262, ridge=0.010)


def leaves(y, z):
    """Two rows of leaves along an arc from the neck up to the forehead."""
    nearest = np.full(len(y), 1.0)
    for i in range(9):
        turn = np.radians(200 - 19 * i)
        stem = -0.020 + 0.098 * np.cos(turn), -0.030 + 0.105 * np.sin(turn) + 0.040
        for lean in (0.75, -0.75):
            along = turn - np.pi / 2 + lean
            across = np.cos(along), np.sin(along)
            middle = stem[0] + 0.015 * across[0], stem[1] + 0.015 * across[1]
            u = (y - middle[0]) * across[0] + (z - middle[1]) * across[1]
            v = -(y - middle[0]) * across[1] + (z - middle[1]) * across[0]
            nearest = np.minimum(nearest, np.abs(v) - 0.0075 * np.maximum(1 - (u / 0.018) ** 2, -1))
    return nearest


def paint(c):
    y, z = c.y - at(0, 0, 0)[1], c.z - at(0, 0, 0)[2]
    beside = (np.abs(c.x) > 0.045) * 1.0
    c.fill(BLACK)
    c.fill(DARK_GOLD, c.inside(leaves(y, z) - 0.0022) * beside).fill(GOLD, c.inside(leaves(y, z)) * beside)
    c.fill(GOLD, c.inside(np.abs(c.x) - 0.013) * ((z > 0) | (y < 0)))
    on_peak = helmet.on_peak(c.points)
    c.fill(GOLD, on_peak).fill(BLACK, on_peak * c.inside(np.abs(c.x) - 0.060))
    c.fill(GOLD, on_peak * c.inside(np.abs(c.x) - 0.013))
    for side in (1, -1):
        c.text("1", at(side * 0.13, -0.022, 0.028), (0, side, 0), (0, 0, 1), 0.060, GOLD)
    c.fill(GOLD, c.inside(0.178 - y) * (z < -0.05))


def make():
    helmet.build("laurel", paint)
