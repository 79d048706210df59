"""Nightcrew: what marshals wear by night, with bands that shine back."""
import numpy as np

from clothes import Places, UP, boots, gloves, jersey, thigh_words, trousers
from garments import foot
from skeleton import FOREARM_REST, THUMB_SIDE, Skeleton
from kit.sculpt import smooth, vec

LIME, ORANGE, NAVY, SILVER, DARK = "#d8f21c", "#ff7a1a", "#16233a", "#e6edf2", "#0f1624"


def band(c, distance, width=0.021):
    """A reflecting band with dark seams; returns masks of both."""
    return c.inside(np.abs(distance) - width), c.inside(np.abs(np.abs(distance) - width) - 0.0022)


def make():
    for gender in ("male", "female"):
        s = Skeleton(gender)
        folder = f"Streamable/Rider/{gender}/"
        chest, hips, ankle = s["Chest"], s["Hips"], s["Foot"]

        def shirt(c):
            at = Places(c, s)
            body, z = 1 - at.on_arm, c.z - chest[2]
            c.fill(LIME).fill(NAVY, c.inside(np.abs(c.x) * 0 + z + 0.115) * body).fill(ORANGE, at.on_arm).fill(NAVY, at.on_arm * (at.forearm > 0.02) * c.inside((0.30 - at.forearm) * 0.25))
            braces = np.abs(c.x) - 0.088 + 0.10 * np.maximum(z - 0.10, 0)
            for distance, where in ((braces, body * (z > -0.03)), (z + 0.045, body), ((at.arm - 0.62) * 0.28, at.on_arm * (at.forearm < 0.02)), ((at.forearm - 0.62) * 0.25, at.on_arm)):
                shine, seam = band(c, distance, 0.019)
                c.fill(SILVER, shine * where).fill(DARK, seam * where)
            c.fill(NAVY, c.inside(s["Neck"][2] - 0.002 - c.z) * (at.at[:, 0] < 0.09))
            c.text("NIGHT", chest + UP * 0.115, (1, 0, 0), UP, 0.052, NAVY, depth=0.4)
            c.text("CREW", chest + UP * 0.050, (1, 0, 0), UP, 0.052, NAVY, depth=0.4)
            c.text("CREW", chest + UP * 0.055, (-1, 0, 0), UP, 0.046, NAVY, depth=0.4)

        def pants(c):
            at = Places(c, s)
            c.fill(NAVY).fill(ORANGE, c.inside(0.055 - at.off_thigh[:, 0]))
            for distance in ((at.thigh - 0.66) * 0.42, (at.shin - 0.44) * 0.40):
                shine, seam = band(c, distance)
                c.fill(SILVER, shine).fill(DARK, seam)
            front = at.normals @ vec(0, 0.87, 0.49)
            knee = np.linalg.norm((at.at - s["Shin"]) * [1.2, 0.5, 1], axis=1)
            c.fill(DARK, c.inside(knee - 0.080) * smooth(0.15, 0.25, front)).fill(LIME, c.inside(np.abs(knee - 0.056) - 0.004) * smooth(0.2, 0.3, front))
            c.fill(LIME, c.inside(hips[2] + 0.083 - c.z))
            thigh_words(c, s, "CREW", LIME, 0.050)

        def hands(c):
            at = Places(c, s)
            up = smooth(-0.1, 0.1, at.normals @ np.cross(FOREARM_REST, THUMB_SIDE))
            reach = (at.forearm - 1) * s.size["forearm"]
            c.fill(NAVY).fill(LIME, up * c.inside(0.020 - reach)).fill(SILVER, up * c.inside(np.abs(reach - 0.055) - 0.010)).fill(ORANGE, c.inside(reach + 0.010))

        def shoes(c):
            at = Places(c, s)
            up, ahead = (at.at - ankle) @ vec(0, 0.3, 0.954), at.at[:, 1] - ankle[1]
            c.fill(NAVY).fill(ORANGE, c.inside(0.134 - ahead) * c.inside(up + 0.02)).fill(LIME, c.inside(np.abs(up - 0.235) - 0.030)).fill(SILVER, c.inside(np.abs(up - 0.235) - 0.012))
            c.fill(DARK, c.inside(at.at[:, 2] - foot(s)[1][2] - 0.027)).fill(LIME, c.inside(np.abs(at.at[:, 2] - foot(s)[1][2] - 0.034) - 0.005))

        jersey(s, folder + "jersey-nightcrew", shirt, loose=0.021)
        trousers(s, folder + "trousers-nightcrew", pants, DARK, LIME)
        gloves(s, folder + "gloves-nightcrew", hands)
        boots(s, folder + "boots-nightcrew", shoes, LIME)
