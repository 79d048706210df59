"""Goggles with mirrored lenses, one a colour."""
import numpy as np

from headgear import at, goggles, round_glass
from kit.sculpt import box, join, mirrored, smooth, tube, turn


def mirror(frame, strap, low, high, words):
    def paint(c):
        c.fill(frame).fill(strap, c.strap)
        lens = smooth(-0.035, 0.035, c.z - at(0, 0, 0)[2] + 0.12 * c.x)
        sheen = c.inside(np.abs(c.x * 0.9 + (c.z - at(0, 0, 0)[2]) - 0.030) - 0.008) * 0.5
        for amount, color in ((1.0, low), (lens, high), (sheen, "#ffffff")):
            c.fill(color, c.glass * amount)
        c.text(words, at(0, -0.16, 0.010), (1, 0, 0), (0, 0, 1), 0.020, "#f4f1ea")
        for side in (1, -1):
            c.text(words, at(side * 0.13, 0.0, 0.002), (0, side, 0), (0, 0, 1), 0.020, "#f4f1ea")
    return paint


def nose_guard():
    """A plate that keeps gravel off the nose."""
    return join(0.004, box(at(0, 0.158, -0.056), (0.026, 0.0045, 0.024), 0.004, turn(x=-16)),
                mirrored(box(at(0.030, 0.150, -0.046), (0.016, 0.0045, 0.012), 0.004, turn(x=-12, z=-18))))


def fins():
    """Two short blades on either side of the frame."""
    return mirrored(join(0.003, tube([at(0.088, 0.100, 0.022), at(0.132, 0.066, 0.048)], [0.0075, 0.002]),
                         tube([at(0.094, 0.092, 0.006), at(0.137, 0.050, 0.022)], [0.0075, 0.002])))


def make():
    goggles("amber", mirror("#20252c", "#ff6a13", "#b3261e", "#ffc93c", "SKARN"))
    goggles("lagoon", mirror("#f4f1ea", "#1d5fa8", "#123a7a", "#4fe0d0", "TORVEK"))
    goggles("violet", mirror("#15181d", "#15181d", "#3b1a78", "#ff5fa2", "BRAKK"))
    goggles("glacier", mirror("#f4f1ea", "#35c3f3", "#2a7fd0", "#e8fbff", "NORDA"), extra=nose_guard())
    goggles("viper", mirror("#1f3d1c", "#15181d", "#1c6b2a", "#d4ff3a", "VIPER"), extra=fins())
    goggles("aviator", mirror("#b88a3e", "#5a3a22", "#6b3a12", "#ffd27a", "1924"), _glass=round_glass)
    goggles("midas", mirror("#f2b632", "#16181d", "#a8510f", "#ffe27a", "MIDAS"), extra=fins())
