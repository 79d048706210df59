"""Skarn: orange and white on graphite, with a chevron."""
import numpy as np

from clothes import Places, UP, boots, gloves, jersey, neck_brace, thigh_words, trousers
from garments import foot
from skeleton import FOREARM_REST, THUMB_SIDE, Skeleton
from kit.sculpt import smooth, vec

GRAPHITE, STEEL, ORANGE, WHITE = "#20252c", "#3a424e", "#ff6a13", "#f4f1ea"


def make():
    for gender in ("male", "female"):
        s = Skeleton(gender)
        folder = f"Streamable/Rider/{gender}/"
        chest, hips, ankle = s["Chest"], s["Hips"], s["Foot"]

        def shirt(c):
            at = Places(c, s)
            c.fill(WHITE)
            slash = (c.z - chest[2] - 0.05) - 0.55 * np.abs(c.x)
            c.fill(GRAPHITE, c.inside(slash - 0.045)).fill(ORANGE, c.inside(np.abs(slash - 0.075) - 0.017))
            c.fill(ORANGE, at.on_arm).fill(GRAPHITE, at.on_arm * c.inside((0.80 - at.arm) * 0.28))
            for stripe, color in ((np.abs(at.arm - 0.75) * 0.28 - 0.008, WHITE), (np.abs(at.forearm - 0.45) * 0.25 - 0.010, WHITE), ((0.88 - at.forearm) * 0.25, ORANGE)):
                c.fill(color, at.on_arm * c.inside(stripe))
            c.fill(GRAPHITE, c.inside(s["Neck"][2] - 0.004 - c.z) * (at.at[:, 0] < 0.09))
            c.text("SKARN", chest + UP * 0.045, (-1, 0, 0), UP, 0.062, WHITE, depth=0.4)
            c.text("27", chest + UP * 0.035, (1, 0, 0), UP, 0.17, WHITE, depth=0.4)
            c.text("SKARN", chest + UP * 0.185, (1, 0, 0), UP, 0.036, ORANGE, depth=0.4)

        def pants(c):
            at = Places(c, s)
            c.fill(GRAPHITE)
            side = at.off_thigh[:, 0] - 0.15 * (at.thigh - 0.5)
            c.fill(ORANGE, c.inside(0.045 - side) * c.inside((0.10 - at.thigh) * 0.4) * c.inside((at.thigh - 0.80) * 0.4))
            c.fill(WHITE, c.inside(np.abs(side - 0.038) - 0.006) * c.inside((0.05 - at.thigh) * 0.4) * c.inside((at.thigh - 0.86) * 0.4))
            front = at.normals @ vec(0, 0.87, 0.49)
            knee = np.linalg.norm((at.at - s["Shin"]) * [1.2, 0.5, 1], axis=1)
            c.fill(STEEL, c.inside(knee - 0.085) * smooth(0.15, 0.25, front)).fill(ORANGE, c.inside(np.abs(knee - 0.060) - 0.004) * smooth(0.2, 0.3, front))
            band = hips[2] + 0.083 - c.z
            c.fill(WHITE, c.inside(band)).fill(ORANGE, c.inside(band) * c.inside(np.abs(c.x) - 0.035) * (c.y > 0))
            thigh_words(c, s, "SKARN", WHITE)
            c.text("SKARN", hips + vec(0, -0.1, 0.045), (1, 0, 0), UP, 0.040, ORANGE)

        def hands(c):
            at = Places(c, s)
            up = smooth(-0.1, 0.1, at.normals @ np.cross(FOREARM_REST, THUMB_SIDE))
            reach = (at.forearm - 1) * s.size["forearm"]
            c.fill(GRAPHITE).fill(ORANGE, up * c.inside(0.030 - reach)).fill(WHITE, up * c.inside(np.abs(reach - 0.028) - 0.004))
            c.fill(GRAPHITE, c.inside(np.abs(reach - 0.145) - 0.010) * up).fill(STEEL, c.inside(reach + 0.012))

        def shoes(c):
            at = Places(c, s)
            up, ahead = (at.at - ankle) @ vec(0, 0.3, 0.954), at.at[:, 1] - ankle[1]
            front = smooth(0.1, 0.3, at.normals[:, 1] + 0.3 * at.normals[:, 2])
            c.fill(WHITE).fill(GRAPHITE, c.inside(0.30 - up)).fill(GRAPHITE, c.inside(0.02 - at.at[:, 0] * 0 - up) * (at.normals[:, 0] < -0.4) * (up > 0))
            c.fill(ORANGE, c.inside(np.abs(up - 0.215 + 0.4 * np.abs(at.at[:, 0] - ankle[0])) - 0.028) * front)
            c.fill(GRAPHITE, c.inside(np.abs(up - 0.150 + 0.4 * np.abs(at.at[:, 0] - ankle[0])) - 0.008) * front)
            c.fill(STEEL, c.inside(0.134 - ahead) * c.inside(up + 0.02))
            c.fill(ORANGE, (at.at[:, 0] > ankle[0] + 0.062) * (up > -0.02)).fill("#15181d", c.inside(at.at[:, 2] - foot(s)[1][2] - 0.027))

        jersey(s, folder + "jersey-skarn", shirt)
        trousers(s, folder + "trousers-skarn", pants, STEEL, ORANGE)
        gloves(s, folder + "gloves-skarn", hands)
        boots(s, folder + "boots-skarn", shoes, ORANGE)
        neck_brace(s, folder + "neckbrace-skarn", lambda c: c.fill(GRAPHITE).fill(ORANGE, c.inside(np.abs(c.x) - 0.020)))
