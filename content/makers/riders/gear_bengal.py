"""Bengal: a tiger's coat."""
import numpy as np

from clothes import Places, UP, boots, gloves, jersey, trousers
from garments import foot
from skeleton import FOREARM_REST, THUMB_SIDE, Skeleton
from kit.sculpt import smooth, vec

FUR, DEEP, CREAM, BLACK, PINK = "#f58a1f", "#d65f10", "#fdf0d5", "#17130f", "#ef9a8d"


def stripes(c, along, across, spacing, reach, seed=0.0):
    """Tapered, wavy bars that leave the middle (`across` = 0) open and end at `reach`."""
    bent = along + 0.22 * across + 0.010 * np.sin(across * 42 + seed) + 0.006 * np.sin(across * 95 + 2 * seed)
    number = np.floor(bent / spacing)
    off = np.abs(bent / spacing - number - 0.5) * spacing
    length = reach * (0.75 + 0.25 * np.sin(number * 2.4 + seed))
    return c.inside(off - spacing * 0.27 * np.sqrt(np.clip(1 - np.abs(across) / length, 0, 1)) * smooth(0.0, 0.02, np.abs(across)))


def make():
    for gender in ("male", "female"):
        s = Skeleton(gender)
        folder = f"Streamable/Rider/{gender}/"
        chest, hips, ankle = s["Chest"], s["Hips"], s["Foot"]

        def shirt(c):
            at = Places(c, s)
            x, z = np.abs(c.x), c.z - chest[2]
            front, arm = smooth(0.0, 0.03, c.y), at.on_arm
            c.fill(FUR).fill(DEEP, 0.6 * smooth(0.0, -0.12, c.y) * (1 - arm))
            c.fill(BLACK, stripes(c, z, x, 0.052, 0.200) * (1 - arm))
            c.fill(CREAM, front * c.inside(x - 0.060 - 0.020 * np.sin(z * 60)) * (1 - arm))
            c.fill(BLACK, c.inside(x - 0.011 - 0.004 * np.sin(z * 90)) * (1 - front) * (1 - arm))
            turn = (at.at - s["Arm"]) @ vec(0.4, -0.7, 0.5)
            c.fill(FUR, arm).fill(BLACK, arm * stripes(c, at.arm * 0.28 + at.forearm * 0.02, turn * 0.0 + 0.05, 0.050, 0.3, 1.0) * (at.forearm < 0.05))
            c.fill(BLACK, arm * c.inside(np.abs(((at.forearm * 0.25 + 0.006 * np.sin(c.z * 140)) / 0.046) % 1 - 0.5) * 0.046 - 0.0085) * (at.forearm > 0.05))
            c.fill(CREAM, arm * c.inside((0.90 - at.forearm) * 0.25))
            c.text("11", chest + UP * 0.055, (1, 0, 0), UP, 0.150, CREAM, depth=0.4)
            c.text("BENGAL", chest + UP * 0.180, (1, 0, 0), UP, 0.036, CREAM, depth=0.4)

        def pants(c):
            at = Places(c, s)
            c.fill(FUR).fill(CREAM, smooth(-0.02, -0.06, at.off_thigh[:, 0]))
            along = at.thigh * 0.42 + np.clip(at.shin, 0, 1) * 0.40
            c.fill(BLACK, stripes(c, along, at.off_thigh[:, 0] + 0.085, 0.056, 0.210, 2.0))
            front = at.normals @ vec(0, 0.87, 0.49)
            knee = np.linalg.norm((at.at - s["Shin"]) * [1.2, 0.5, 1], axis=1)
            c.fill(BLACK, c.inside(knee - 0.072) * smooth(0.15, 0.25, front)).fill(FUR, c.inside(np.abs(knee - 0.052) - 0.004) * smooth(0.2, 0.3, front))
            c.fill(BLACK, c.inside(hips[2] + 0.083 - c.z))

        def hands(c):
            at = Places(c, s)
            up = smooth(-0.1, 0.1, at.normals @ np.cross(FOREARM_REST, THUMB_SIDE))
            reach, across = (at.forearm - 1) * s.size["forearm"], (at.at - s["Hand"]) @ THUMB_SIDE
            c.fill(FUR).fill(PINK, 1 - up).fill(BLACK, up * c.inside(np.abs(((reach + 0.2 * np.abs(across)) / 0.030) % 1 - 0.5) * 0.030 - 0.005) * (reach < 0.075))
            c.fill(CREAM, up * c.inside(0.130 - reach))

        def shoes(c):
            at = Places(c, s)
            up, ahead = (at.at - ankle) @ vec(0, 0.3, 0.954), at.at[:, 1] - ankle[1]
            c.fill(FUR).fill(BLACK, c.inside(np.abs(((up + 0.35 * np.abs(at.at[:, 0] - ankle[0])) / 0.058) % 1 - 0.5) * 0.058 - 0.011) * (up > 0.0))
            c.fill(CREAM, c.inside(0.120 - ahead) * c.inside(up + 0.01))
            for claw in (-0.030, 0.0, 0.030):
                c.fill(BLACK, c.inside(np.abs(at.at[:, 0] - ankle[0] - 0.010 - claw) - 0.004) * (ahead > 0.165) * (up < 0.0))
            c.fill(BLACK, c.inside(at.at[:, 2] - foot(s)[1][2] - 0.027))

        jersey(s, folder + "jersey-bengal", shirt)
        trousers(s, folder + "trousers-bengal", pants, BLACK, CREAM)
        gloves(s, folder + "gloves-bengal", hands)
        boots(s, folder + "boots-bengal", shoes, BLACK)
