"""The shapes of a dressed rider, measured from the bones: what the part scripts cut their clothes from."""
import numpy as np

from kit.sculpt import along, box, cut, egg, gradient, join, limb, mirrored, plane, smooth, swell, tube, turn, unit, vec
from skeleton import FOREARM_REST, SHIN_REST, THIGH_REST, THUMB_SIDE

UP = vec(0, 0, 1)


def torso(s, loose=0.0):
    """Trunk from the hips to the collar, with chest, shoulder blades and the slope of the shoulders."""
    size = s.size
    b, waist, wide = size["bulk"], size["waist"], size["shoulders"]
    low, high = s["Hips"] - UP * 0.10, s["Neck"] - UP * 0.01
    g = loose
    trunk = limb(low, high, (1, 0, 0), [
        (0.0, 0.165 + g, 0.125 + g, 0.0), (0.22, 0.160 * (1 + waist) / 2 + g, 0.118 * (1 + waist) / 2 + g, 0.0),
        (0.40, 0.152 * waist + g, 0.112 * waist + g, -0.002), (0.62, 0.168 * b + g, 0.128 * b + g, 0.004),
        (0.78, 0.172 * wide + g, 0.128 * b + g, 0.006), (0.90, 0.142 * wide + g, 0.098 * b + g, 0.012),
        (1.0, 0.085 + g, 0.070 + g, 0.012)], power=2.3, cap=0.5)
    slope = mirrored(tube([s["Neck"] + vec(0.0, -0.012, -0.030), s["Arm"] + vec(-0.012, -0.004, 0.006)],
                          [0.070 * b + g, 0.056 * b + g]))
    shapes = [trunk, slope]
    if s.gender == "female":
        bust = egg(s["Chest"] + vec(0.072, 0.088 * b, 0.085), (0.066 + g, 0.060 + g, 0.068 + g))
        shapes.append(mirrored(bust))
    return join(0.09, *shapes)


def sleeve(s, upper=(0.064, 0.060, 0.054), lower=(0.054, 0.050, 0.038), end=0.97, loose=0.0):
    """One sleeve pair over both arm bones; radii at shoulder, middle and elbow, then elbow, middle and cuff."""
    b, a, e, h = s.size["bulk"], s["Arm"], s["Forearm"], s["Hand"]
    cuff = e + (h - e) * end
    upper, lower = (np.array(upper) * b + loose, np.array(lower) * b + loose)
    over = limb(a, e, THUMB_SIDE, [(0, upper[0], upper[0]), (0.5, upper[1], upper[1] * 1.04), (1, upper[2], upper[2])])
    under = limb(e, cuff, THUMB_SIDE, [(0, lower[0], lower[0]), (0.35, lower[1] * 1.04, lower[1] * 1.02),
                                       (1, lower[2], lower[2])], cap=0.3)
    return mirrored(join(0.012, over, under))


def legs(s, thigh=(0.104, 0.100, 0.080), shin=(0.077, 0.054, 0.045), start=0.02, end=0.55, loose=0.0):
    b, h, k, f = 0.5 + s.size["bulk"] / 2, s["Thigh"], s["Shin"], s["Foot"]
    thigh, shin = np.array(thigh) * b + loose, np.array(shin) * b + loose
    over = limb(h + (k - h) * start, k, (1, 0, 0), [(0, thigh[0], thigh[0] * 1.12, 0), (0.45, thigh[1], thigh[1] * 1.08, 0),
                                                    (1, thigh[2], thigh[2] * 1.06, 0)], power=2.2)
    under = limb(k, k + (f - k) * end, (1, 0, 0), [(0, shin[0], shin[0] * 1.08, 0), (0.5, shin[1], shin[1] * 1.05, 0),
                                                   (1, shin[2], shin[2], 0)], cap=0.3)
    return mirrored(join(0.015, over, under))


def seat(s, loose=0.0):
    """Hips and backside, which the legs grow out of."""
    h = s["Hips"]
    pelvis = limb(h - UP * 0.075, h + UP * 0.115, (1, 0, 0),
                  [(0, 0.158 + loose, 0.118 + loose, 0.0), (0.5, 0.172 + loose, 0.130 + loose, -0.004),
                   (1, 0.162 * (1 + s.size["waist"]) / 2 + loose, 0.124 * (1 + s.size["waist"]) / 2 + loose, 0.0)],
                  power=2.5, cap=0.3)
    # One piece from side to side: thick cloth spans what is under it.
    backside = box(h + vec(0, -0.052, -0.062), (0.150 + loose, 0.088 + loose, 0.092 + loose), 0.082)
    return join(0.05, pelvis, backside)


def wrinkles(points, a, b, count, height, twist=0.6, seed=0.0):
    """Rings of soft folds along a limb, slightly oblique so that they don't look turned on a lathe."""
    t, off = along(points, vec(a), vec(b))
    side = unit(np.cross(vec(b) - vec(a), [0.3, 0.2, 1.0]))
    swing = off @ side / 0.06
    inside = smooth(0.02, 0.15, t) * smooth(0.98, 0.85, t)
    wave = np.sin((t * count + twist * np.sin(swing * 1.7 + seed) + seed) * 2 * np.pi)
    return height * inside * wave * (0.7 + 0.3 * np.sin(5 * swing + seed * 3 + t * 9))


def on_right(points):
    return np.stack([np.abs(points[:, 0]), points[:, 1], points[:, 2]], axis=1)


def hand(s, thick=0.0):
    """The right hand with slightly bent fingers, mirrored to both sides."""
    wrist, knuckles = s["Hand"], s["Fingers"]
    f, w = FOREARM_REST, THUMB_SIDE
    back = np.cross(f, w)
    k = s.size["hand"] / 0.088
    palm = box((wrist + knuckles) / 2 + f * 0.004 - back * 0.002, (0.040 * k + thick, 0.050 * k, 0.015 + thick), 0.014,
               np.stack([w, f, back], axis=1))
    wristband = limb(wrist - f * 0.03, wrist + f * 0.01, w, [(0, 0.033 + thick, 0.027 + thick), (1, 0.034 + thick, 0.024 + thick)],
                     cap=0.3)
    fingers = []
    for i, reach in enumerate((0.94, 1.06, 1.0, 0.82)):
        root = knuckles + w * (0.029 - 0.0195 * i) * k - f * 0.006
        bend = knuckles + w * (0.027 - 0.0185 * i) * k + (f * 0.94 - back * 0.22) * 0.042 * reach * k
        tip = bend + (f * 0.76 - back * 0.65) * 0.038 * reach * k
        fingers.append(tube([root, bend, tip], [0.0108 + thick, 0.0100 + thick, 0.0088 + thick]))
    base = wrist + f * 0.022 + w * 0.022 * k
    joint = base + (w * 0.62 + f * 0.72 - back * 0.22) * 0.045 * k
    tip = joint + (w * 0.25 + f * 0.93 - back * 0.28) * 0.036 * k
    thumb = tube([base, joint, tip], [0.0165 + thick, 0.0122 + thick, 0.0100 + thick])
    return mirrored(join(0.012, join(0.008, palm, wristband), join(0.003, *fingers), thumb))


def foot(s):
    """Points of the right boot: ankle, heel and toe on the ground line."""
    ankle = s["Foot"]
    ground = ankle[2] - s.size["ankle"]
    return ankle, vec(ankle[0], ankle[1] - 0.075, ground), vec(ankle[0] + 0.012, ankle[1] + 0.20, ground)
