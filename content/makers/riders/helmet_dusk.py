"""Dusk: long flat peak, black shell that turns violet and pink towards the back."""
import numpy as np

from headgear import Helmet, at
from kit.sculpt import smooth

BLACK, VIOLET, PINK, LIME = "#15181d", "#4b2a9c", "#ff5fa2", "#c8f031"
helmet = Helmet(chin=0.198, chin_height=0.042, peak=0.292, peak_width=0.092, peak_rise=0.13, peak_sweep=0.020, ridge=0.006, vents=False)


def paint(c):
    y, z = c.y - at(0, 0, 0)[1], c.z - at(0, 0, 0)[2]
    back = -y + 0.25 * z + 0.010 * np.sin(z * 130)
    c.fill(BLACK).fill(VIOLET, smooth(-0.04, 0.05, back)).fill(PINK, smooth(0.045, 0.125, back))
    ray = np.abs(((np.degrees(np.arctan2(z + 0.05, -y + 0.10)) + 7) % 26) - 13) - 2.2
    c.fill(LIME, (ray < 0) * (back > 0.0) * (back < 0.07) * (np.abs(c.x) > 0.05))
    on_peak = helmet.on_peak(c.points)
    c.fill(BLACK, on_peak).fill(PINK, on_peak * c.inside(np.abs(np.abs(c.x) - 0.050) - 0.006)).fill(LIME, on_peak * c.inside(0.272 - y))
    for side in (1, -1):
        c.text("DUSK", at(side * 0.13, 0.020, 0.060), (0, side, 0), (0, 0, 1), 0.030, "#f4f1ea")
    c.fill(VIOLET, c.inside(0.150 - y) * (z < -0.05)).fill(LIME, c.inside(np.abs(y - 0.150) - 0.004) * (z < -0.05))


def make():
    helmet.build("dusk", paint)
