"""Marrow: a skeleton on black. The bones lie where the rider's own do."""
import numpy as np

from clothes import Places, UP, boots, gloves, jersey, trousers
from garments import foot
from skeleton import FOREARM_REST, THUMB_SIDE, Skeleton
from kit.sculpt import smooth, unit, vec

BLACK, COAL, BONE, GLOW = "#121316", "#23252b", "#f2ecd9", "#8df0c9"


def bone(c, t, aside, width, knob=1.9):
    """A long bone from t = 0 to 1 with knobs at both ends."""
    ends = np.exp(-((t - 0.06) / 0.07) ** 2) + np.exp(-((t - 0.94) / 0.07) ** 2)
    return c.inside(np.abs(aside) - width * (1 + (knob - 1) * ends)) * (t > 0.0) * (t < 1.0)


def make():
    for gender in ("male", "female"):
        s = Skeleton(gender)
        folder = f"Streamable/Rider/{gender}/"
        chest, hips, ankle = s["Chest"], s["Hips"], s["Foot"]

        def shirt(c):
            at = Places(c, s)
            c.fill(BLACK).fill(COAL, 0.5 * smooth(0.5, 0.1, at.height))
            x, z, body = np.abs(c.x), c.z - chest[2], 1 - at.on_arm
            for i in range(6):
                reach = (0.060, 0.092, 0.108, 0.112, 0.100, 0.074)[i]
                rib = np.abs(z - 0.135 + 0.036 * i + (0.30 if i < 5 else 0.45) * x - 1.1 * np.maximum(x - 0.06, 0) ** 1.5) - 0.0088
                c.fill(BONE, c.inside(rib) * c.inside(x - reach) * c.inside(0.016 - x) * body)
            joints = np.abs(((z + 0.3) / 0.027) % 1 - 0.5) * 0.027 - 0.0098
            c.fill(BONE, c.inside(x - 0.0125 - 0.005 * smooth(0.3, 0.0, np.abs(((z + 0.3) / 0.027) % 1 - 0.5))) * c.inside(joints) * (c.y < 0) * (z < 0.215) * body)
            c.fill(BONE, c.inside(x - 0.015) * c.inside(np.abs(z - 0.080) - 0.075) * (c.y > 0) * body)
            blade = np.maximum(np.abs(x - 0.088 - 0.25 * (z - 0.13)) - 0.034 * smooth(0.035, 0.185, z), np.abs(z - 0.125) - 0.055)
            c.fill(BLACK, c.inside(blade - 0.007) * (c.y < 0) * body).fill(BONE, c.inside(blade) * (c.y < 0) * body)
            for t, start, axis, width in ((at.arm, s["Arm"], s["Forearm"] - s["Arm"], 0.0115), (at.forearm, s["Forearm"], s["Hand"] - s["Forearm"], 0.0090)):
                across = unit(np.cross(axis, vec(0.75, -0.62, 0.25)))
                c.fill(BONE, bone(c, (t - 0.08) / 0.86, (at.at - start - t[:, None] * axis) @ across, width) * at.on_arm)
            c.text("MARROW", chest + UP * 0.195, (1, 0, 0), UP, 0.026, GLOW, depth=0.4)

        def pants(c):
            at = Places(c, s)
            c.fill(BLACK)
            sides = at.off_thigh[:, 0] - 0.014
            c.fill(BONE, bone(c, (at.thigh - 0.10) / 0.76, sides, 0.016, 1.8) * (at.shin < 0.02))
            knee = np.linalg.norm((at.at - s["Shin"]) * [1, 0.0, 1], axis=1)
            c.fill(BLACK, c.inside(knee - 0.044)).fill(BONE, c.inside(knee - 0.032) * smooth(0.0, 0.2, at.normals[:, 1]))
            for shift, width in ((-0.012, 0.010), (0.020, 0.006)):
                c.fill(BONE, bone(c, (at.shin - 0.12) / 0.9, at.off_shin[:, 0] - shift, width, 1.6) * (at.shin > 0.1))
            z = c.z - hips[2]
            wing = np.maximum(np.hypot(np.abs(c.x) - 0.066, (z - 0.010) * 1.1) - 0.052, -(np.hypot(np.abs(c.x) - 0.074, z + 0.016) - 0.026))
            c.fill(BONE, c.inside(wing) * (c.y > 0) * (at.thigh < 0.3)).fill(GLOW, c.inside(0.083 - z))

        def hands(c):
            at = Places(c, s)
            up = smooth(-0.1, 0.1, at.normals @ np.cross(FOREARM_REST, THUMB_SIDE))
            reach, across = (at.forearm - 1) * s.size["forearm"], (at.at - s["Hand"]) @ THUMB_SIDE
            c.fill(BLACK)
            for k in (0.029, 0.0095, -0.010, -0.0295):
                c.fill(BONE, up * c.inside(np.abs(across - k) - 0.0045) * c.inside(np.abs(((reach - 0.015) / 0.036) % 1 - 0.5) * 0.036 - 0.0145) * (reach > 0.015))
            c.fill(GLOW, c.inside(np.abs(reach + 0.012) - 0.004))

        def shoes(c):
            at = Places(c, s)
            up, ahead = (at.at - ankle) @ vec(0, 0.3, 0.954), at.at[:, 1] - ankle[1]
            c.fill(BLACK).fill(COAL, c.inside(0.134 - ahead) * c.inside(up + 0.02))
            for shift in (-0.030, -0.010, 0.010, 0.030):
                c.fill(BONE, c.inside(np.abs(at.at[:, 0] - ankle[0] - 0.010 - shift) - 0.0055) * (ahead > 0.05) * (ahead < 0.21) * (up < 0.02) * (at.normals[:, 2] > 0.2))
            c.fill(BONE, bone(c, (up - 0.05) / 0.28, at.at[:, 0] - ankle[0], 0.012, 1.7) * smooth(0.1, 0.4, at.normals[:, 1]))
            c.fill(GLOW, c.inside(np.abs(at.at[:, 2] - foot(s)[1][2] - 0.030) - 0.004))

        jersey(s, folder + "jersey-marrow", shirt)
        trousers(s, folder + "trousers-marrow", pants, COAL, BONE)
        gloves(s, folder + "gloves-marrow", hands)
        boots(s, folder + "boots-marrow", shoes, BONE)
