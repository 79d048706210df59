"""What riders wear beside the track: a T-shirt, and the bare arms that come with it."""
import numpy as np

from clothes import Places
from garments import UP, hand, sleeve, torso, wrinkles
from skeleton import FOREARM_REST, THUMB_SIDE, Skeleton
from kit.sculpt import cut, join, limb, mirrored, plane, smooth, tube, unit, vec
from kit.tailor import sew

SKIN = "#e9c3a6"  # as in head.py: the game multiplies the rider's tone in


def arms(s):
    shape = join(0.014, sleeve(s, (0.054, 0.051, 0.042), (0.043, 0.041, 0.030), end=0.99), hand(s))
    reach = s["Fingers"] + FOREARM_REST * 0.10

    def paint(c):
        at = Places(c, s)
        up = smooth(-0.2, 0.4, at.normals @ np.cross(FOREARM_REST, THUMB_SIDE))
        knuckles = np.exp(-((at.forearm - 1) * s.size["forearm"] - s.size["hand"]) ** 2 / 0.0001) * up
        c.fill(SKIN).fill("#dd9c80", 0.35 * knuckles + 0.25 * smooth(1.35, 1.6, at.forearm))
    sew(f"Streamable/Rider/{s.gender}/arms", shape, ((-reach[0] - 0.05, s["Arm"][1] - 0.12, reach[2] - 0.07), (reach[0] + 0.05, reach[1] + 0.04, s["Arm"][2] + 0.08)),
        paint, s, ["Shoulder", "Arm", "Forearm", "Hand", "Fingers", "FingerTips", "Thumb"], step=0.0045, triangles=2000, far=260, size=256, roughness=0.6, light=0.35)


def shirt(s, name, paint):
    low = s["Hips"] - UP * 0.06
    cuff = s["Arm"] + (s["Forearm"] - s["Arm"]) * 0.56
    short = mirrored(limb(s["Arm"], cuff, THUMB_SIDE, [(0, 0.067, 0.069), (0.5, 0.069, 0.072), (1, 0.072, 0.076)], cap=0.1))
    opening = mirrored(tube([cuff - unit(s["Forearm"] - s["Arm"]) * 0.004, cuff + unit(s["Forearm"] - s["Arm"]) * 0.05], [0.059, 0.065]))
    neck = tube([s["Neck"] + vec(0, 0.010, -0.004), s["Neck"] + vec(0, 0.016, 0.09)], [0.064, 0.080])
    cloth = cut(0.004, join(0.045, torso(s, 0.016), short), neck, opening, lambda p: p[:, 2] - low[2])

    def folds(p):
        return wrinkles(p, low, s["Chest"] + UP * 0.12, 4, 0.006, 0.6, seed=0.3) * smooth(0.22, 0.14, np.abs(p[:, 0]))
    sew(f"Streamable/Rider/{s.gender}/{name}", cloth, ((-0.36, -0.24, low[2] - 0.02), (0.36, 0.26, s["Neck"][2] + 0.06)), paint, s,
        ["Hips", "Spine", "Chest", "Neck", "Shoulder", "Arm"], step=0.0055, triangles=1500, far=280, detail=folds, roughness=0.9)


def make():
    for gender in ("male", "female"):
        s = Skeleton(gender)
        middle = s["Chest"] + UP * 0.10

        def canyon(c):
            """Washed sand with the evening sun over a mesa."""
            x, z = c.x, c.z - middle[2]
            front = smooth(0.0, 0.3, c.normals[:, 1])
            badge = np.hypot(x, z) - 0.088
            mesa = z + 0.030 - 0.030 * (np.abs(x - 0.012) < 0.034) - 0.012 * (np.abs(x + 0.045) < 0.022)
            c.fill("#d9c7a8").fill("#ffb869", front * c.inside(badge)).fill("#ff6a13", front * c.inside(badge) * c.inside(np.hypot(x + 0.01, z - 0.012) - 0.040))
            c.fill("#7a2f1a", front * c.inside(badge) * c.inside(mesa))
            c.text("DUSTLINE", middle + vec(0, 0, -0.125), (-1, 0, 0), UP, 0.034, "#7a2f1a", depth=0.4)
            c.text("DUSTLINE", middle + vec(0, 0, 0.05), (1, 0, 0), UP, 0.045, "#7a2f1a", depth=0.4)
        arms(s)
        shirt(s, "tee-canyon", canyon)
