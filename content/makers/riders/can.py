"""The drink can that winners catch."""
import numpy as np

from kit.sculpt import cut, egg, join, limb, smooth, vec
from kit.tailor import sew

UP = vec(0, 0, 1)


def make():
    body = limb(UP * -0.072, UP * 0.072, (1, 0, 0), [(0, 0.029, 0.029), (0.05, 0.0325, 0.0325), (0.93, 0.0325, 0.0325), (1, 0.027, 0.027)], cap=0.12)
    lid = limb(UP * 0.0735, UP * 0.12, (1, 0, 0), [(0, 0.0235, 0.0235), (1, 0.0235, 0.0235)], cap=0.1)

    def paint(c):
        bolt = np.abs(np.abs(c.x) - 0.010 - 0.16 * (c.z + 0.02)) - 0.004
        c.fill("#1b2027").fill("#ff6a13", smooth(0.01, -0.06, c.z)).fill("#c8f031", c.inside(bolt) * (c.z < 0.045))
        c.fill("#c9ced6", c.inside(np.abs(c.z) * -1 + 0.070))
        for side in (1, -1):
            c.text("KELVORA", vec(0, 0, 0.012), (-side, 0, 0), UP, 0.016, "#f4f1ea", depth=0.05)
    sew("Props/can", cut(0.002, body, lid), (vec(-0.04, -0.04, -0.09), vec(0.04, 0.04, 0.09)), paint, step=0.0024, triangles=420, far=60, size=128,
        roughness=0.3, metallic=0.4, origin=(0, 0, 0))
