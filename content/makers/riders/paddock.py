"""What riders wear beside the track: shirts and jackets, and the bare arms that come with them."""
import numpy as np

from clothes import Places
from garments import UP, hand, sleeve, torso, wrinkles
from skeleton import FOREARM_REST, THUMB_SIDE, Skeleton
from kit.sculpt import both, box, cut, egg, join, limb, mirrored, shell, smooth, swell, tube, turn, unit, vec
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


def shirt(s, name, paint, sleeves=0.56, loose=0.016, extra=None):
    """`sleeves` is how far they reach: 0 for none, 1 to the elbow, 2 to the wrist. `extra` makes a hood or a collar."""
    low = s["Hips"] - UP * 0.06
    shapes = [torso(s, loose)]
    openings = [tube([s["Neck"] + vec(0, 0.010, -0.004), s["Neck"] + vec(0, 0.016, 0.09)], [0.064, 0.080])]
    if 0 < sleeves <= 1:
        cuff = s["Arm"] + (s["Forearm"] - s["Arm"]) * sleeves
        shapes.append(mirrored(limb(s["Arm"], cuff, THUMB_SIDE, [(0, 0.067, 0.069), (0.5, 0.069, 0.072), (1, 0.072, 0.076)], cap=0.1)))
        openings.append(mirrored(tube([cuff - unit(s["Forearm"] - s["Arm"]) * 0.004, cuff + unit(s["Forearm"] - s["Arm"]) * 0.05], [0.059, 0.065])))
    elif sleeves > 1:
        shapes.append(sleeve(s, loose=loose - 0.006, end=0.90))
    else:  # the seam lies on the shoulder
        openings.append(mirrored(lambda p: 0.012 - (p[:, 0] - s["Arm"][0] + 0.018 + 0.35 * (s["Arm"][2] - p[:, 2]) * (p[:, 2] > s["Arm"][2] - 0.06))))
    cloth = cut(0.004, join(0.045, *shapes), *openings, lambda p: p[:, 2] - low[2])
    if extra is not None:
        cloth = join(0.012, cloth, extra)

    def folds(p):
        q = np.abs(p * [1, 0, 0]) + p * [0, 1, 1]
        belly = wrinkles(p, low, s["Chest"] + UP * 0.12, 4, 0.006, 0.6, seed=0.3) * smooth(0.22, 0.14, np.abs(p[:, 0]))
        return belly + (wrinkles(q, s["Arm"], s["Forearm"], 4, 0.005, seed=0.8) + wrinkles(q, s["Forearm"], s["Hand"], 5, 0.004, seed=0.2) if sleeves > 1 else 0)
    reach = s["Hand"] + vec(0.07, 0.07, 0) if sleeves > 1 else vec(0.36, 0.26, 0)
    sew(f"Streamable/Rider/{s.gender}/tops/{name}", cloth, ((-reach[0], -0.26, min(low[2], s["Hand"][2] * (sleeves > 1) + low[2] * (sleeves <= 1)) - 0.03),
        (reach[0], reach[1], s["Neck"][2] + 0.09)), paint, s, ["Hips", "Spine", "Chest", "Neck", "Shoulder", "Arm", "Forearm"], step=0.0055,
        triangles=2300 if sleeves > 1 else 1700, far=400 if sleeves > 1 else 300, detail=folds, roughness=0.9)


def hood(s):
    """Thrown back, it lies on the shoulders."""
    neck = s["Neck"]
    bag = egg(neck + vec(0, -0.092, -0.018), (0.112, 0.062, 0.078), turn(x=-18))
    mouth = egg(neck + vec(0, -0.055, 0.052), (0.086, 0.062, 0.060), turn(x=-18))
    ring = tube([neck + vec(np.sin(a) * 0.088, 0.010 + np.cos(a) * 0.086, 0.002 - 0.026 * np.cos(a)) for a in np.radians(np.arange(0, 361, 30))], [0.018] * 13)
    return join(0.02, cut(0.008, bag, mouth), ring)


def stand_collar(s):
    neck = s["Neck"]
    ring = limb(neck - UP * 0.015, neck + vec(0, 0.006, 0.034), (1, 0, 0), [(0, 0.083, 0.080), (1, 0.074, 0.070)], cap=0.15)
    return cut(0.004, both(0.003, shell(ring, 0.013), lambda p: -(p[:, 2] - neck[2] + 0.02)), box(neck + vec(0, 0.10, 0.03), (0.016, 0.06, 0.06), 0.01),
               lambda p: -(neck[2] + 0.036 - p[:, 2]))


def make():
    for gender in ("male", "female"):
        s = Skeleton(gender)
        chest, middle = s["Chest"], s["Chest"] + UP * 0.10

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

        def ridgeback(c):
            """A hooded pullover in two greens, with a mountain range across the chest."""
            at = Places(c, s)
            x, z = c.x, c.z - middle[2]
            peaks = z - 0.012 - 0.045 * np.abs(np.sin(x * 21 + 0.6)) - 0.018 * np.abs(np.sin(x * 47))
            body = 1 - at.on_arm
            c.fill("#2f6b57").fill("#f3ead6", c.inside(peaks - 0.008) * body).fill("#f0683a", c.inside(peaks) * body * c.inside(-(z + 0.030 + 0.030 * np.sin(x * 16)))).fill("#1e3f3a", c.inside(z + 0.030 + 0.030 * np.sin(x * 16)) * body)
            c.fill("#2f6b57", (at.at[:, 0] < 0.13) * (c.z > s["Neck"][2] - 0.06) * 1.0)
            c.fill("#1e3f3a", at.on_arm * (at.forearm > 0.0)).fill("#f0683a", at.on_arm * c.inside(np.abs(at.forearm - 0.02) * 0.25 - 0.009)).fill("#16302c", at.on_arm * c.inside((0.80 - at.forearm) * 0.25))
            pocket = np.maximum(np.abs(x) - 0.095 + 0.35 * np.maximum(z + 0.17, 0), np.abs(z + 0.185) - 0.055)
            c.fill("#16302c", c.inside(np.abs(pocket) - 0.003) * (c.y > 0) * body)
            c.text("RIDGEBACK", middle + vec(0, 0, -0.075), (1, 0, 0), UP, 0.042, "#f3ead6", depth=0.4)

        def timber(c):
            """Lumberjack's checks."""
            at = Places(c, s)
            arm = at.on_arm
            u = np.where(arm > 0.5, (at.at - s["Arm"]) @ THUMB_SIDE, c.x)
            v = np.where(arm > 0.5, at.arm * 0.28, c.z)
            across, down = np.abs((u / 0.062) % 1 - 0.5) < 0.25, np.abs((v / 0.062) % 1 - 0.5) < 0.25
            c.fill("#b3261e").fill("#5c1413", (across ^ down) * 1.0).fill("#17130f", (across & down) * 1.0)
            c.fill("#f0c9a0", c.inside(np.minimum(np.abs((u / 0.062) % 1 - 0.02), np.abs((v / 0.062) % 1 - 0.02)) * 0.062 - 0.0012) * 0.7)
            placket = np.abs(c.x) - 0.016
            c.fill("#7c1a18", c.inside(placket) * (c.y > 0) * (1 - arm))
            for k in range(7):
                c.fill("#f6ead2", c.inside(np.hypot(c.x, c.z - s["Neck"][2] + 0.075 + 0.062 * k) - 0.0055) * (c.y > 0))
            c.fill("#5c1413", (np.hypot(c.x, c.y) < 0.096) * (c.z > s["Neck"][2] - 0.010) * 1.0)

        def outlaw(c):
            """A denim vest with a winged wheel on the back."""
            x, z = c.x, c.z - middle[2]
            weave = 0.5 + 0.5 * np.sin((c.x + c.z) * 900)
            c.fill("#2f5b8a").fill("#4a7cae", 0.35 * weave).fill("#e8b45a", c.inside(np.minimum(np.abs(np.abs(x) - 0.108), np.abs(np.abs(x) - 0.030)) - 0.0011) * (c.y > 0))
            c.fill("#e8b45a", c.inside(np.abs(z - 0.075) - 0.0011)).fill("#1c2c44", c.inside(np.abs(x) - 0.004) * (c.y > 0))
            for side in (1, -1):
                pocket = np.maximum(np.abs(x - side * 0.070) - 0.030, np.abs(z - 0.035) - 0.034)
                c.fill("#e8b45a", c.inside(np.abs(pocket) - 0.0012) * (c.y > 0)).fill("#d9dde2", c.inside(np.hypot(x - side * 0.070, z - 0.046) - 0.005) * (c.y > 0))
            behind = smooth(0.0, 0.3, -c.normals[:, 1])
            r = np.hypot(x, z + 0.005)
            wings = np.maximum(np.abs(z + 0.005 - 0.28 * np.abs(x)) - 0.040 * (1 - np.abs(x) / 0.150) - 0.004, np.abs(x) - 0.140)
            feather = np.sin((z - 0.6 * np.abs(x)) * 420) > -0.5
            c.fill("#f4f1ea", behind * c.inside(wings) * feather).fill("#15181d", behind * c.inside(r - 0.058)).fill("#ff8a2b", behind * c.inside(np.abs(r - 0.047) - 0.004))
            c.fill("#d9dde2", behind * c.inside(np.abs(r - 0.034) - 0.004)).fill("#d9dde2", behind * c.inside(r - 0.034) * (np.sin(np.arctan2(x, z + 0.005) * 8) > 0.75)).fill("#ff8a2b", behind * c.inside(r - 0.010))
            c.text("OUTLAW", middle + vec(0, 0, 0.090), (1, 0, 0), UP, 0.036, "#f4f1ea", depth=0.4)
            c.text("MOTO CLUB", middle + vec(0, 0, -0.088), (1, 0, 0), UP, 0.026, "#ff8a2b", depth=0.4)

        def cafe(c):
            """A leather jacket with stripes around one arm."""
            at = Places(c, s)
            x, z, arm = c.x, c.z - middle[2], at.on_arm
            c.fill("#1d1a1a").fill("#3b3030", 0.5 * smooth(0.3, 0.9, np.abs(np.sin(c.z * 24 + 3 * np.sin(c.x * 16)))))
            for t, color in ((0.40, "#f4f1ea"), (0.50, "#d3382c"), (0.60, "#f4f1ea")):
                c.fill(color, arm * (c.x > 0) * c.inside(np.abs(at.arm - t) * 0.28 - 0.0125) * (at.forearm < 0.02))
            quilted = np.abs((at.arm * 0.28 / 0.018) % 1 - 0.5) * 0.018 - 0.0016
            c.fill("#0d0c0c", arm * (at.arm > 0.80) * (at.forearm < 0.25) * c.inside(quilted))
            zip_ = np.abs(x - 0.018 - 0.25 * (z + 0.05)) - 0.0045
            c.fill("#c9cfd6", c.inside(zip_) * (c.y > 0) * (1 - arm)).fill("#15181d", c.inside(zip_ + 0.003) * (c.y > 0) * (1 - arm))
            c.fill("#d3382c", c.inside(np.abs(z - 0.020) - 0.020) * (c.y < 0) * (1 - arm)).fill("#f4f1ea", c.inside(np.abs(np.abs(z - 0.020) - 0.027) - 0.003) * (c.y < 0) * (1 - arm))
            c.text("ROCKET CAFE", middle + vec(0, 0, 0.020), (1, 0, 0), UP, 0.028, "#f4f1ea", depth=0.4)
            c.fill("#3b3030", c.inside(c.z - s["Hips"][2] + 0.020) * 1.0)
        arms(s)
        shirt(s, "tee-canyon", canyon)
        shirt(s, "hoodie-ridgeback", ridgeback, sleeves=2, loose=0.026, extra=hood(s))
        shirt(s, "shirt-timber", timber, sleeves=0.92, loose=0.020, extra=stand_collar(s))
        shirt(s, "vest-outlaw", outlaw, sleeves=0, loose=0.018)
        shirt(s, "jacket-cafe", cafe, sleeves=2, loose=0.020, extra=stand_collar(s))
