"""Brakk: black that turns violet and pink, torn by lime shards."""
import numpy as np

from clothes import Places, UP, boots, gloves, jersey, thigh_words, trousers
from garments import foot
from skeleton import FOREARM_REST, THUMB_SIDE, Skeleton
from kit.sculpt import smooth, vec

BLACK, VIOLET, PINK, LIME, WHITE = "#15181d", "#4b2a9c", "#ff5fa2", "#c8f031", "#f4f1ea"


def shards(c, u, v, seed):
    """Thin triangles scattered over a surface with the coordinates u and v in metres."""
    random = np.random.RandomState(seed)
    nearest = np.full(len(u), 1.0)
    for _ in range(26):
        x, y, angle, size = random.uniform(-0.24, 0.24), random.uniform(-0.3, 0.4), random.uniform(0.6, 1.3), random.uniform(0.03, 0.085)
        a, b = (u - x) * np.cos(angle) + (v - y) * np.sin(angle), (v - y) * np.cos(angle) - (u - x) * np.sin(angle)
        nearest = np.minimum(nearest, np.maximum(np.abs(b) - 0.010 * (1 - a / size), -a))
    return c.inside(nearest)


def make():
    for gender in ("male", "female"):
        s = Skeleton(gender)
        folder = f"Streamable/Rider/{gender}/"
        chest, hips, ankle = s["Chest"], s["Hips"], s["Foot"]

        def shirt(c):
            at = Places(c, s)
            c.fill(BLACK).fill(VIOLET, smooth(0.95, 0.45, at.height + 0.02 * np.sin(c.x * 70))).fill(PINK, smooth(0.42, 0.08, at.height + 0.03 * np.sin(c.x * 55 + 1)))
            c.fill(LIME, shards(c, c.x, c.z - chest[2], 3) * (1 - at.on_arm))
            c.fill(BLACK, at.on_arm).fill(VIOLET, at.on_arm * smooth(0.35, 0.95, at.arm)).fill(PINK, at.on_arm * smooth(0.1, 0.75, at.forearm))
            c.fill(LIME, at.on_arm * c.inside(np.abs(at.forearm - 0.86) * 0.25 - 0.009)).fill(BLACK, at.on_arm * c.inside((0.90 - at.forearm) * 0.25))
            c.text("BRAKK", chest + UP * 0.11, (-1, 0, 0), UP, 0.062, WHITE, depth=0.4)
            c.text("9", chest + UP * 0.035, (1, 0, 0), UP, 0.18, LIME, depth=0.4)
            c.text("BRAKK", chest + UP * 0.185, (1, 0, 0), UP, 0.036, WHITE, depth=0.4)

        def pants(c):
            at = Places(c, s)
            c.fill(BLACK).fill(VIOLET, smooth(0.25, 0.75, at.thigh)).fill(PINK, smooth(0.65, 1.0, at.thigh) * (at.shin < 0.3)).fill(BLACK, smooth(0.05, 0.35, at.shin))
            c.fill(LIME, shards(c, at.off_thigh[:, 1] + 0.5 * at.off_thigh[:, 0], at.thigh * 0.42 - 0.15, 8) * (at.off_thigh[:, 0] > -0.02))
            front = at.normals @ vec(0, 0.87, 0.49)
            c.fill(BLACK, c.inside(np.linalg.norm((at.at - s["Shin"]) * [1.3, 0.5, 0.9], axis=1) - 0.075) * smooth(0.2, 0.3, front))
            c.fill(LIME, c.inside(hips[2] + 0.083 - c.z))
            thigh_words(c, s, "BRAKK", WHITE)
            c.text("BRAKK", hips + vec(0, -0.1, 0.045), (1, 0, 0), UP, 0.040, PINK)

        def hands(c):
            at = Places(c, s)
            up = smooth(-0.1, 0.1, at.normals @ np.cross(FOREARM_REST, THUMB_SIDE))
            reach = (at.forearm - 1) * s.size["forearm"]
            c.fill(BLACK).fill(VIOLET, up * smooth(0.0, 0.06, reach)).fill(PINK, up * smooth(0.07, 0.14, reach)).fill(LIME, c.inside(np.abs(reach + 0.010) - 0.006))

        def shoes(c):
            at = Places(c, s)
            up, ahead = (at.at - ankle) @ vec(0, 0.3, 0.954), at.at[:, 1] - ankle[1]
            front = smooth(0.1, 0.3, at.normals[:, 1] + 0.3 * at.normals[:, 2])
            c.fill(BLACK).fill(VIOLET, front * smooth(0.05, 0.22, up)).fill(PINK, front * smooth(0.20, 0.30, up))
            c.fill(LIME, (at.at[:, 0] > ankle[0] + 0.062) * (up > -0.02)).fill(VIOLET, c.inside(0.134 - ahead) * c.inside(up + 0.02))
            c.fill(LIME, c.inside(at.at[:, 2] - foot(s)[1][2] - 0.027))

        jersey(s, folder + "jersey-brakk", shirt)
        trousers(s, folder + "trousers-brakk", pants, "#34303f", VIOLET)
        gloves(s, folder + "gloves-brakk", hands)
        boots(s, folder + "boots-brakk", shoes, PINK)
