"""The cuts of the clothes. A gear script paints them; see gear_skarn.py."""
import numpy as np

from garments import UP, foot, hand, legs, on_right, seat, sleeve, torso, wrinkles
from skeleton import FOREARM_REST, SHIN_REST, THUMB_SIDE
from kit.sculpt import along, both, box, cut, egg, join, limb, mirrored, plane, shell, smooth, swell, tube, turn, unit, vec
from kit.tailor import sew


def jersey(s, path, paint, loose=0.017):
    body, arms = torso(s, loose), sleeve(s, loose=0.008)
    pads = mirrored(join(0.02, egg(s["Arm"] + vec(0.012, 0.002, 0.018), (0.062, 0.074, 0.056)),
                         egg(s["Forearm"] + vec(0.016, -0.030, -0.006), (0.044, 0.036, 0.054), turn(x=20))))
    arms = join(0.025, arms, pads)
    low = s["Hips"] + UP * 0.03
    collar = limb(s["Neck"] - UP * 0.02, s["Neck"] + vec(0, 0.008, 0.032), (1, 0, 0), [(0, 0.072, 0.068), (1, 0.062, 0.060)], cap=0.2)
    hole = tube([s["Neck"] + vec(0, 0.005, 0.0), s["Neck"] + vec(0, 0.012, 0.09)], [0.050, 0.054])
    cloth = cut(0.006, cut(0.01, join(0.02, join(0.045, body, arms), collar), plane(low, UP)), hole)

    def folds(p):
        q = on_right(p)
        arm = wrinkles(q, s["Arm"], s["Forearm"], 4, 0.004, seed=0.3) + wrinkles(q, s["Forearm"], s["Hand"], 5, 0.003, seed=1.1)
        belly = wrinkles(p, low, s["Chest"] + UP * 0.1, 4, 0.005, 0.5, seed=0.6)
        return arm + belly * smooth(0.2, 0.14, np.abs(p[:, 0]))
    reach = s["Hand"][0] + 0.06
    sew(path, cloth, ((-reach, -0.24, low[2] - 0.02), (reach, s["Hand"][1] + 0.07, s["Neck"][2] + 0.06)), paint, s,
        ["Hips", "Spine", "Chest", "Neck", "Shoulder", "Arm", "Forearm"], triangles=2300, far=400, detail=folds, roughness=0.85)


def trousers(s, path, paint, panel, piping):
    """`panel` is the colour of the tough cloth on the seat, `piping` that of the line around it."""
    cloth = join(0.05, seat(s, 0.014), legs(s, loose=0.013))
    knee, hip = s["Shin"], s["Thigh"]
    front = unit(vec(0.0, 0.8, 0.45))
    pad = mirrored(egg(knee + front * 0.040 + vec(0.002, 0, -0.01), (0.062, 0.050, 0.098), turn(x=-14)))
    cloth = join(0.02, cloth, pad)
    waist = s["Hips"] + UP * 0.115
    cloth = cut(0.006, cloth, plane(waist, -UP))

    def folds(p):
        q = on_right(p)
        return (wrinkles(q, hip, knee, 5, 0.0045, seed=0.2) * smooth(0.07, 0.12, np.linalg.norm(q - knee, axis=1))
                + wrinkles(q, knee, s["Foot"], 6, 0.003, seed=0.9))

    def with_seat(c):
        paint(c)
        x, z = np.abs(c.x), c.z - s["Hips"][2]
        behind = smooth(0.0, 0.03, s["Hips"][1] + 0.5 * np.maximum(-z - 0.12, 0) - c.y)
        # A yoke that points down, and below it the panel, which runs on into the insides of the legs.
        yoke = z + 0.030 - 0.42 * x
        edge = np.maximum(yoke + 0.014, x - np.interp(z, [-0.34, -0.16, -0.02], [0.075, 0.112, 0.128]))
        c.fill(panel, c.inside(edge) * behind).fill(piping, c.inside(np.abs(yoke) - 0.009) * c.inside(x - 0.165) * behind)
        stitches = c.inside(np.abs(edge + 0.008) - 0.002) * behind
        c.shade(1 + 0.45 * stitches - 0.16 * c.inside(edge + 0.014) * behind * smooth(0.5, 0.9, np.sin(yoke * 150)))
    sew(path, cloth, ((-0.36, -0.25, s["Foot"][2] + 0.10), (0.36, 0.42, waist[2] + 0.02)), with_seat, s,
        ["Hips", "Spine", "Thigh", "Shin"], triangles=2000, far=390, detail=folds, roughness=0.85)


def gloves(s, path, paint):
    cloth = hand(s, 0.0022)
    f, w = FOREARM_REST, THUMB_SIDE
    back = np.cross(f, w)
    knuckle = s["Fingers"] - f * 0.008 + back * 0.014
    guard = mirrored(box(knuckle, (0.036, 0.014, 0.006), 0.005, np.stack([w, f, back], axis=1)))
    cloth = join(0.006, cloth, guard)
    low, high = s["Hand"] - f * 0.06, s["Hand"] + f * 0.20
    top = np.maximum(low, high) + 0.06
    sew(path, cloth, ((-top[0], low[1] - 0.03, high[2] - 0.06), (top[0], top[1], top[2])), paint, s,
        ["Forearm", "Hand", "Fingers", "FingerTips", "Thumb"], step=0.004, triangles=1400, far=180, size=256, roughness=0.8)


def boots(s, path, paint, trim):
    """Tall racing boots: shin plate, toe cap, ankle joint and three buckles. `trim` colours the calf's stripe."""
    ankle, heel, toe = foot(s)
    knee = s["Shin"]
    ground = heel[2]
    top = ankle + (knee - ankle) * 0.76
    shaft = limb(ankle + vec(0, 0.004, -0.01), top, (1, 0, 0), [(0, 0.054, 0.066, 0.0), (0.4, 0.061, 0.074, 0.004), (0.8, 0.075, 0.088, 0.0),
                                                                (1, 0.077, 0.090, 0.0)], power=2.4, cap=0.2)
    upper = join(0.03, box(ankle + vec(0.004, 0.045, -0.052), (0.051, 0.130, 0.046), 0.038),
                 egg(ankle + vec(0.008, 0.115, -0.052), (0.054, 0.095, 0.050)), egg(ankle + vec(0, -0.032, -0.035), (0.051, 0.060, 0.060)))
    sole = join(0.004, box(vec(ankle[0] + 0.006, ankle[1] + 0.058, ground + 0.014), (0.055, 0.150, 0.014), 0.010),
                box(vec(ankle[0] + 0.002, ankle[1] - 0.045, ground + 0.022), (0.050, 0.052, 0.022), 0.012))
    plate = both(0.006, swell(shaft, 0.012), box((ankle + top) / 2 + vec(0, 0.085, 0.035), (0.046, 0.080, 0.135), 0.02, turn(x=-14)))
    joint = tube([ankle + vec(0.050, 0.002, 0.010), ankle + vec(0.064, 0.002, 0.010)], [0.024, 0.020])
    buckles = [box(ankle + (top - ankle) * t + vec(0.066 + 0.013 * t, 0.016, 0), (0.011, 0.040, 0.014), 0.006, turn(x=-14))
               for t in (0.28, 0.54, 0.80)]
    toe_cap = both(0.004, swell(upper, 0.006), plane(ankle + vec(0, 0.132, 0), (0, -1, 0.25)))
    shape = mirrored(join(0.006, join(0.03, shaft, upper), join(0.004, plate, joint, *buckles), toe_cap, sole))

    # What those who follow see: heel cup, pleats that let the ankle bend, a stripe on the calf, and the tread.
    def with_back(c):
        paint(c)
        at = Places(c, s)
        up, aside = (at.at - ankle) @ unit(knee - ankle), np.abs(at.off_shin[:, 0])
        behind = smooth(-0.25, -0.45, at.normals[:, 1])
        c.fill("#20252c", c.inside(up + 0.012 + 0.5 * aside) * behind * c.inside(ground + 0.027 - c.z))
        pleats = c.inside(np.abs(up - 0.052) - 0.044 + 0.55 * aside) * behind
        c.fill("#2c333e", pleats).shade(1 - 0.55 * pleats * smooth(0.0, 0.6, np.sin(up * 380)))
        c.fill(trim, c.inside(np.abs(up - 0.165 - 0.7 * aside) - 0.017) * behind)
        lugs = smooth(0.1, 0.5, np.sin((c.y + 0.6 * np.abs(at.at[:, 0] - ankle[0])) * 190))
        c.fill("#4a525e", lugs * smooth(-0.7, -0.9, at.normals[:, 2]) * (c.z < ground + 0.02))
    sew(path, shape, ((-0.38, heel[1] - 0.06, ground - 0.01), (0.38, knee[1] + 0.16, top[2] + 0.06)), with_back, s,
        ["Shin", "Foot", "Toes"], step=0.005, triangles=1700, far=270, roughness=0.5)


def chest_guard(s, path, paint):
    """Stiff plates on chest and back, held by shoulder straps."""
    body = torso(s, 0.024)
    chest = s["Chest"]

    def outline(p):
        x, z = np.abs(p[:, 0]), p[:, 2] - chest[2]
        half = np.interp(z, [-0.07, 0.02, 0.10, 0.19, 0.24], [0.060, 0.110, 0.128, 0.105, 0.085]) * (0.5 + s.size["bulk"] / 2)
        return np.maximum(x - half, np.abs(z - 0.085) - 0.150)
    plates = both(0.008, shell(body, 0.016), outline)
    ribs = lambda p: 0.004 * smooth(-0.2, 0.6, np.sin((p[:, 2] - chest[2] + 0.35 * np.abs(p[:, 0])) * 95)) * (np.abs(p[:, 0]) < 0.085)
    belt = both(0.004, shell(swell(body, -0.004), 0.006), lambda p: np.abs(p[:, 2] - chest[2] - 0.005) - 0.019)
    shape = cut(0.004, join(0.006, swell(plates, ribs), belt), tube([s["Neck"] - UP * 0.02, s["Neck"] + vec(0, 0.012, 0.09)], [0.086, 0.095]))
    sew(path, shape, ((-0.25, -0.22, chest[2] - 0.09), (0.25, 0.24, s["Neck"][2] + 0.02)), paint, s, ["Spine", "Chest"], step=0.0055, triangles=1500, far=160,
        size=256, roughness=0.35, far_field=both(0.008, swell(body, 0.010), outline, plane(s["Neck"] - UP * 0.035, UP)))


def neck_brace(s, path, paint):
    """A ring on the shoulders that stops the helmet, with a strut down the back."""
    neck = s["Neck"]
    k = 0.6 + 0.4 * s.size["bulk"]
    angles = np.radians(np.arange(0, 361, 24))
    ring = [neck + vec(np.sin(a) * 0.122 * k, 0.008 + np.cos(a) * 0.124, 0.014 - 0.030 * np.cos(a) - 0.010 * np.sin(a) ** 2) for a in angles]
    ring = tube(ring, [0.018] * len(ring))
    flat = lambda p: ring((p - neck) * [1, 1, 0.75] + neck)
    strut = limb(neck + vec(0, -0.116, 0.02), neck + vec(0, -0.158, -0.17), (1, 0, 0), [(0, 0.034, 0.013), (1, 0.020, 0.010)], 3.0, 0.5)
    prongs = mirrored(tube([neck + vec(0.035, 0.132, -0.02), neck + vec(0.050, 0.158, -0.10)], [0.013, 0.010]))
    sew(path, join(0.012, flat, strut, prongs), ((-0.16, -0.21, neck[2] - 0.20), (0.16, 0.20, neck[2] + 0.06)), paint, s, ["Chest"], step=0.005, triangles=600,
        far=90, size=128, roughness=0.4)


class Places:
    """Where a painted point lies along the limbs, for paints that follow the body on both sides."""

    def __init__(self, c, s):
        self.at = q = on_right(c.points)
        self.arm, _ = along(q, s["Arm"], s["Forearm"])
        self.forearm, _ = along(q, s["Forearm"], s["Hand"])
        self.thigh, self.off_thigh = along(q, s["Thigh"], s["Shin"])
        self.shin, self.off_shin = along(q, s["Shin"], s["Foot"])
        self.on_arm = smooth(-0.02, 0.03, q[:, 0] - s["Arm"][0] + 0.10 * (q[:, 2] - s["Arm"][2])) * (self.arm > 0.05)
        self.height = (c.z - s["Hips"][2]) / (s["Neck"][2] - s["Hips"][2])  # 0 at the hips, 1 at the neck
        self.normals = c.normals * np.where(c.points[:, :1] < 0, [[-1, 1, 1]], [[1, 1, 1]])


def thigh_words(c, s, words, color, height=0.055):
    """Lettering down the outer sides of the legs."""
    for sign in (1, -1):
        flip = np.array([sign, 1, 1])
        down = unit((s["Shin"] - s["Thigh"]) * flip) * sign
        middle = (s["Thigh"] * 0.52 + s["Shin"] * 0.48) * flip + vec(sign * 0.09, 0, 0)
        c.text(words, middle, -down, np.cross(vec(sign, 0, 0), -down), height, color, depth=0.07)
