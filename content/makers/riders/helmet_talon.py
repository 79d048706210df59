"""Talon: sharp chin, short high peak, blue and yellow blades."""
import numpy as np

from headgear import Helmet, at

BLUE, YELLOW, WHITE = "#1d5fa8", "#ffd21f", "#f4f1ea"
helmet = Helmet(chin=0.218, chin_height=0.032, peak=0.262, peak_width=0.104, peak_rise=0.30, peak_sweep=0.060, ridge=0.012)


def paint(c):
    y, z = c.y - at(0, 0, 0)[1], c.z - at(0, 0, 0)[2]
    c.fill(BLUE)
    for i, color in enumerate((WHITE, YELLOW, "#123a7a")):
        blade = np.abs(z + 0.55 * y + 0.010 + 0.050 * i) - 0.020 * np.clip(0.9 - 5 * (y + 0.06 + 0.02 * i), 0, 1)
        c.fill(color, c.inside(blade) * (np.abs(c.x) > 0.030))
    c.fill(WHITE, c.inside(np.abs(c.x) - 0.020) * (y < 0.08) * (z > -0.02)).fill(YELLOW, c.inside(0.165 - y) * (z < -0.05))
    on_peak = helmet.on_peak(c.points)
    c.fill(YELLOW, on_peak).fill(BLUE, on_peak * c.inside(0.055 - np.abs(c.x) - 0.2 * (y - 0.1)))
    for side in (1, -1):
        c.text("TALON", at(side * 0.13, 0.000, 0.062), (0, side, 0), (0, 0, 1), 0.026, WHITE)
    c.text("TALON", at(0, 0.2, 0.14), (-1, 0, 0), (0, -1, 0), 0.030, "#123a7a")


def make():
    helmet.build("talon", paint)
