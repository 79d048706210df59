"""Heritage: an open, round helmet of the seventies, cream with a rainbow down the middle."""
import numpy as np

from headgear import Helmet, at

CREAM, STRIPES = "#f3e6c8", ("#7a1f1a", "#d8432a", "#f28c28", "#f7c948")
helmet = Helmet(chin=0.192, chin_height=0.030, peak=0.190, peak_width=0.090, peak_rise=0.02, peak_sweep=0.016, ridge=0.0005, vents=False)


def paint(c):
    y, z = c.y - at(0, 0, 0)[1], c.z - at(0, 0, 0)[2]
    c.fill(CREAM)
    for i, color in enumerate(STRIPES):
        c.fill(color, c.inside(np.abs(c.x) - 0.058 + 0.0145 * i) * ((z > -0.02) | (y < 0)))
    for i, color in enumerate(STRIPES[::-1]):
        swoosh = np.abs(z + 0.040 + 0.013 * i - 0.9 * np.maximum(-y - 0.03, 0) ** 1.4) - 0.0052
        c.fill(color, c.inside(swoosh) * (np.abs(c.x) > 0.062))
    on_peak = helmet.on_peak(c.points)
    c.fill("#20252c", on_peak).fill(CREAM, on_peak * c.inside(np.abs(np.abs(c.x) - 0.070) - 0.003))
    for side in (1, -1):
        disc = np.hypot(y + 0.020, z - 0.040) - 0.036
        c.fill("#20252c", c.inside(disc - 0.003) * (c.x * side > 0.05)).fill("#ffffff", c.inside(disc) * (c.x * side > 0.05))
        c.text("72", at(side * 0.13, -0.020, 0.040), (0, side, 0), (0, 0, 1), 0.044, "#20252c")


def make():
    helmet.build("heritage", paint)
