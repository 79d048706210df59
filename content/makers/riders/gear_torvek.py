"""Torvek: blue and white halves cut by yellow blades."""
import numpy as np

from clothes import Places, UP, boots, chest_guard, gloves, jersey, neck_brace, thigh_words, trousers
from garments import foot
from skeleton import FOREARM_REST, THUMB_SIDE, Skeleton
from kit.sculpt import smooth, vec

BLUE, NIGHT, YELLOW, WHITE, GREY = "#1d5fa8", "#123a7a", "#ffd21f", "#f4f1ea", "#8d99a6"


def make():
    for gender in ("male", "female"):
        s = Skeleton(gender)
        folder = f"Streamable/Rider/{gender}/"
        chest, hips, ankle = s["Chest"], s["Hips"], s["Foot"]

        def shirt(c):
            at = Places(c, s)
            c.fill(BLUE)
            cut = c.x * np.where(c.y > 0, 1, -1) + 0.62 * (c.z - chest[2] - 0.02)
            c.fill(WHITE, c.inside(cut)).fill(YELLOW, c.inside(np.abs(cut + 0.012) - 0.016)).fill(NIGHT, c.inside(np.abs(cut - 0.052) - 0.012))
            right = c.x > 0
            c.fill(WHITE, at.on_arm * right).fill(BLUE, at.on_arm * ~right)
            for stripe, colors in ((np.abs(at.arm - 0.55 + 0.5 * (at.at[:, 2] - s["Arm"][2])) * 0.28 - 0.022, (BLUE, WHITE)), ((0.30 - at.forearm) * 0.25, (NIGHT, NIGHT)),
                                   (np.abs(at.forearm - 0.30) * 0.25 - 0.009, (YELLOW, YELLOW)), ((0.90 - at.forearm) * 0.25, (YELLOW, YELLOW))):
                c.fill(colors[0], at.on_arm * right * c.inside(stripe)).fill(colors[1], at.on_arm * ~right * c.inside(stripe))
            c.fill(NIGHT, c.inside(s["Neck"][2] - 0.002 - c.z) * (at.at[:, 0] < 0.09))
            c.text("TORVEK", chest + UP * 0.11, (-1, 0, 0), UP, 0.052, NIGHT, depth=0.4)
            c.text("84", chest + UP * 0.035, (1, 0, 0), UP, 0.17, "#15181d", depth=0.4)
            c.text("TORVEK", chest + UP * 0.185, (1, 0, 0), UP, 0.034, NIGHT, depth=0.4)

        def pants(c):
            at = Places(c, s)
            c.fill(NIGHT)
            run = at.off_thigh[:, 0] * np.where(c.points[:, 0] > 0, 1, 1) + 0.22 * (at.thigh - 0.55)
            c.fill(BLUE, c.inside(0.015 - run)).fill(WHITE, c.inside(0.052 - run)).fill(YELLOW, c.inside(np.abs(run - 0.052) - 0.007))
            front = at.normals @ vec(0, 0.87, 0.49)
            knee = np.abs((at.at - s["Shin"]) @ vec(0, -0.49, 0.87))
            c.fill("#2c3540", c.inside(knee - 0.085) * smooth(0.25, 0.40, front))
            for k in (-0.05, 0.0, 0.05):
                c.fill(YELLOW, c.inside(np.abs((at.at - s["Shin"]) @ vec(0, -0.49, 0.87) - k - 0.25 * np.abs(at.at[:, 0] - s["Shin"][0])) - 0.005) * smooth(0.5, 0.6, front))
            c.fill(YELLOW, c.inside(hips[2] + 0.083 - c.z))
            thigh_words(c, s, "TORVEK", NIGHT, 0.046)
            c.text("TORVEK", hips + vec(0, -0.1, 0.045), (1, 0, 0), UP, 0.036, WHITE)

        def hands(c):
            at = Places(c, s)
            up = smooth(-0.1, 0.1, at.normals @ np.cross(FOREARM_REST, THUMB_SIDE))
            reach = (at.forearm - 1) * s.size["forearm"]
            c.fill(NIGHT).fill(WHITE, up).fill(BLUE, up * c.inside(0.062 - reach)).fill(YELLOW, up * c.inside(np.abs(reach - 0.060) - 0.004))
            c.fill(NIGHT, c.inside(reach + 0.012))

        def shoes(c):
            at = Places(c, s)
            up, ahead = (at.at - ankle) @ vec(0, 0.3, 0.954), at.at[:, 1] - ankle[1]
            front = smooth(0.1, 0.3, at.normals[:, 1] + 0.3 * at.normals[:, 2])
            c.fill(NIGHT).fill(WHITE, front * c.inside(0.09 - up) * c.inside(up - 0.27)).fill(BLUE, c.inside(np.abs(up - 0.20 - 0.5 * (at.at[:, 0] - ankle[0])) - 0.025) * front)
            c.fill(YELLOW, (at.at[:, 0] > ankle[0] + 0.062) * (up > -0.02)).fill(GREY, c.inside(0.134 - ahead) * c.inside(up + 0.02))
            c.fill(YELLOW, c.inside(np.abs(at.at[:, 2] - foot(s)[1][2] - 0.034) - 0.005)).fill("#15181d", c.inside(at.at[:, 2] - foot(s)[1][2] - 0.027))

        def armour(c):
            level = c.z - chest[2]
            c.fill(WHITE).fill(YELLOW, c.inside(0.104 - np.abs(c.x))).fill(BLUE, c.inside(np.abs(level - 0.09) - 0.030) * (c.y > 0))
            c.fill(NIGHT, c.inside(0.125 - np.abs(c.x)))
            c.text("TORVEK", chest + UP * 0.09, (-1, 0, 0), UP, 0.036, WHITE, depth=0.4)
            c.text("84", chest + UP * 0.06, (1, 0, 0), UP, 0.115, NIGHT, depth=0.4)

        jersey(s, folder + "jersey-torvek", shirt)
        trousers(s, folder + "trousers-torvek", pants, "#2c3540", WHITE)
        gloves(s, folder + "gloves-torvek", hands)
        boots(s, folder + "boots-torvek", shoes, YELLOW)
        chest_guard(s, folder + "chest-torvek", armour)
        neck_brace(s, folder + "neckbrace-torvek", lambda c: c.fill(WHITE).fill(BLUE, c.inside(np.abs(c.x) - 0.020)))
