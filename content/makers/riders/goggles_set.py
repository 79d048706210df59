"""Goggles with mirrored lenses, one a colour."""
import numpy as np

from headgear import at, goggles
from kit.sculpt import smooth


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


def make():
    goggles("amber", mirror("#20252c", "#ff6a13", "#b3261e", "#ffc93c", "SKARN"))
    goggles("lagoon", mirror("#f4f1ea", "#1d5fa8", "#123a7a", "#4fe0d0", "TORVEK"))
    goggles("violet", mirror("#15181d", "#15181d", "#3b1a78", "#ff5fa2", "BRAKK"))
