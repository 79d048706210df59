"""Rex: a green lizard with a comb of spikes and bared teeth around the goggles."""
import numpy as np

from headgear import Helmet, at, port
from kit.sculpt import join, tube

GREEN, DARK, SAND, RED, IVORY = "#3f9c35", "#1f5a2a", "#c8d66a", "#ff4d2e", "#f7efd6"
SPINE = [(0.085, 0.128), (0.035, 0.146), (-0.020, 0.148), (-0.075, 0.130), (-0.122, 0.092), (-0.150, 0.040)]


def spikes():
    """From the brow to the nape, the tallest on top."""
    teeth = []
    for i, (y, z) in enumerate(SPINE):
        out = np.array([y + 0.012, z - 0.010]) / np.hypot(y + 0.012, z - 0.010)
        tall = (0.030, 0.046, 0.056, 0.054, 0.044, 0.032)[i]
        teeth.append(tube([at(0, y, z) - np.array([0, *out]) * 0.012, at(0, y - 0.014, z) + np.array([0, *out]) * tall], [0.020, 0.002]))
    return join(0.006, *teeth)


helmet = Helmet(chin=0.226, chin_height=0.044, peak=0.222, peak_width=0.088, peak_rise=0.10, peak_sweep=0.050, ridge=0.004, vents=False, extra=spikes())


def paint(c):
    y, z = c.y - at(0, 0, 0)[1], c.z - at(0, 0, 0)[2]
    scales = np.sin(y * 210 + 2 * np.sin(z * 105)) * np.sin(z * 210)
    c.fill(GREEN).fill(DARK, (scales > 0.55) * 0.7).fill(SAND, c.inside(z + 0.052 + 0.35 * np.maximum(-y, 0)))
    c.fill(DARK, c.inside(np.abs(c.x) - 0.040 - 0.012 * np.sin(y * 60)) * (z > 0.03) * (y < 0.09))
    for side in (1, -1):
        eye = np.hypot((y - 0.030) * 0.8, z - 0.072 - 0.25 * (y - 0.03)) * (c.x * side > 0.05) + 1.0 * (c.x * side <= 0.05)
        c.fill(DARK, c.inside(eye - 0.027)).fill("#ffd21f", c.inside(eye - 0.021)).fill("#15181d", c.inside(np.maximum(eye - 0.019, np.abs(y - 0.030) - 0.005)))
    jaws = port(0.034)(c.points)
    zigzag = 0.020 * np.abs(((c.x * 1000 / 30) % 1) * 2 - 1)
    c.fill("#7c1d16", c.inside(jaws) * (y > 0.03)).fill(IVORY, c.inside(jaws) * c.inside(0.006 + zigzag - jaws - 0.020) * (y > 0.05))
    c.fill(GREEN, helmet.on_peak(c.points)).fill(SAND, helmet.on_peak(c.points) * c.inside(np.abs(c.x) - 0.012))
    for side in (1, -1):
        c.fill("#15181d", helmet.on_peak(c.points) * c.inside(np.hypot(c.x - side * 0.035, y - 0.195) - 0.011))
    c.fill(RED, c.inside(helmet.extra(c.points) - 0.001)).fill(SAND, c.inside(helmet.extra(c.points) - 0.001) * (z < 0.155) * (np.sin(z * 260) > 0.3))


def make():
    helmet.build("rex", paint, high=(0.155, 0.31, 0.225), triangles=2800)
