"""Corvo: round shell, long peak, orange flash over white."""
import numpy as np

from headgear import GRAPHITE, Helmet, at
from kit.sculpt import smooth, vec

helmet = Helmet()


def paint(c):
    y, z = c.y - at(0, 0, 0)[1], c.z - at(0, 0, 0)[2]
    c.fill("#f4f1ea")
    sweep = z + 0.30 * y - 0.9 * np.maximum(-y - 0.02, 0) ** 1.5
    c.fill("#ff6a13", c.inside(np.abs(sweep - 0.030) - 0.026)).fill(GRAPHITE, c.inside(np.abs(sweep + 0.012) - 0.010))
    c.fill(GRAPHITE, c.inside(np.abs(c.x) - 0.026 - 0.05 * np.maximum(-y, 0)) * (y < 0.09) * (z > 0))
    c.fill("#ff6a13", helmet.on_peak(c.points)).fill(GRAPHITE, helmet.on_peak(c.points) * c.inside(np.abs(c.x) - 0.022))
    for side in (1, -1):
        c.text("CORVO", at(side * 0.13, -0.035, 0.035), (0, side, -0.22 * side), (0, 0.22, 1), 0.032, "#f4f1ea")
    c.fill(GRAPHITE, c.inside(0.175 - y) * (z < -0.05))


def make():
    helmet.build("corvo", paint)
