"""Vixen: a fox with pricked ears."""
import numpy as np

from headgear import Helmet, at
from kit.sculpt import box, cut, egg, join, mirrored, smooth, tube, turn

FUR, DEEP, WHITE, BLACK, PINK = "#f27a1a", "#c24a10", "#fbf5ea", "#1c1a1b", "#f2a48f"


def ears():
    cone = tube([at(0.068, -0.004, 0.100), at(0.090, -0.010, 0.150), at(0.104, -0.014, 0.204)], [0.040, 0.027, 0.004])
    return mirrored(cut(0.006, cone, egg(at(0.094, 0.026, 0.150), (0.020, 0.024, 0.050), turn(y=14))))


helmet = Helmet(chin=0.232, chin_height=0.034, peak=0.205, peak_width=0.080, peak_rise=0.16, peak_sweep=0.060, ridge=0.003, vents=False, extra=ears())


def paint(c):
    y, z = c.y - at(0, 0, 0)[1], c.z - at(0, 0, 0)[2]
    x = np.abs(c.x)
    tufts = 0.012 * np.abs(np.sin(y * 55))
    c.fill(FUR).fill(DEEP, smooth(0.02, 0.14, -y) * 0.8).fill(WHITE, c.inside(z + 0.030 + 0.45 * np.maximum(-y - 0.02, 0) + tufts))
    c.fill(DEEP, c.inside(x - 0.016 - 0.2 * np.maximum(-y, 0)) * (z > 0.02) * (y < 0.09))
    c.fill(BLACK, c.inside(np.hypot(c.x, (y - 0.235) * 0.8) - 0.026) * (z < -0.04))
    for k in (0, 1, 2):
        c.fill(BLACK, c.inside(np.hypot(y - 0.135 - 0.022 * k, z + 0.100 - 0.006 * (k % 2)) - 0.0035) * (x > 0.04))
    ear = c.inside(helmet.extra(c.points) - 0.0015) * (z > 0.118)
    c.fill(FUR, ear).fill(PINK, ear * smooth(0.2, 0.5, c.normals[:, 1]) * c.inside(z - 0.178)).fill(BLACK, ear * smooth(0.168, 0.182, z))
    on_peak = helmet.on_peak(c.points)
    c.fill(FUR, on_peak).fill(WHITE, on_peak * c.inside(x - 0.014 - 0.12 * (y - 0.08)))


def make():
    helmet.build("vixen", paint, high=(0.155, 0.31, 0.225), triangles=2800)
