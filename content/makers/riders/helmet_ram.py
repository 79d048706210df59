"""Ram: black iron with curled horns."""
import numpy as np

from headgear import Helmet, at
from kit.sculpt import mirrored, smooth, tube

IRON, STEEL, BLOOD, BONE, SHADE = "#1b1d22", "#59616d", "#a3161c", "#eadbb8", "#8c6b42"


def horns():
    """They leave the temples, curl back and come forward again below."""
    turns = np.radians(np.arange(70, 351, 20))
    ring = [at(0.118 + 0.052 * i / (len(turns) - 1), -0.030 + np.cos(a) * (0.078 - 0.0026 * i), 0.032 + np.sin(a) * (0.078 - 0.0026 * i)) for i, a in enumerate(turns)]
    return mirrored(tube(ring, np.linspace(0.031, 0.006, len(ring))))


helmet = Helmet(chin=0.200, chin_height=0.034, peak=0.240, peak_width=0.094, peak_rise=0.26, peak_sweep=0.070, ridge=0.010, extra=horns())


def paint(c):
    y, z = c.y - at(0, 0, 0)[1], c.z - at(0, 0, 0)[2]
    c.fill(IRON).fill(STEEL, 0.35 * smooth(0.05, 0.16, z))
    band = np.abs(np.abs(c.x) - 0.030 - 0.10 * np.maximum(y, 0)) - 0.006
    c.fill(BLOOD, c.inside(band) * (z > -0.03) * (y < 0.10)).fill(BLOOD, c.inside(np.abs(z + 0.055 + 0.25 * y) - 0.012))
    for angle in np.radians(np.arange(20, 360, 36)):
        rivet = np.hypot(y + 0.02 - 0.115 * np.cos(angle), z - 0.115 * np.sin(angle)) - 0.005
        c.fill(STEEL, c.inside(rivet) * (np.abs(c.x) > 0.03))
    on_peak = helmet.on_peak(c.points)
    c.fill(IRON, on_peak).fill(BLOOD, on_peak * c.inside(np.abs(np.abs(c.x) - 0.2 * (y - 0.06) - 0.014) - 0.008))
    horn = c.inside(helmet.extra(c.points) - 0.0015) * (np.abs(c.x) > 0.108)
    around = np.arctan2(z - 0.032, y + 0.030)
    c.fill(BONE, horn).fill(SHADE, horn * smooth(0.55, 0.95, np.sin(around * 17)) * 0.8).fill(IRON, horn * smooth(0.155, 0.175, np.abs(c.x)))


def make():
    helmet.build("ram", paint, low=(-0.215, -0.185, -0.155), high=(0.215, 0.31, 0.21), triangles=3000, far=360)
