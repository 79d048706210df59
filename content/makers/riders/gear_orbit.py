"""Orbit: a space suit with a control panel on the chest."""
import numpy as np

from clothes import Places, UP, boots, chest_guard, gloves, jersey, neck_brace, trousers
from garments import foot
from skeleton import FOREARM_REST, THUMB_SIDE, Skeleton
from kit.sculpt import smooth, vec

WHITE, GREY, STEEL, RED, BLUE, ORANGE = "#eef1f4", "#b9c2cc", "#4a525e", "#d3382c", "#1f4fa3", "#ff8a2b"


def make():
    for gender in ("male", "female"):
        s = Skeleton(gender)
        folder = f"Streamable/Rider/{gender}/"
        chest, hips, ankle = s["Chest"], s["Hips"], s["Foot"]

        def quilt(c, u, v, size):
            """Seams of padded cloth."""
            return np.minimum(np.abs((u / size) % 1 - 0.5), np.abs((v / size) % 1 - 0.5)) * size - 0.0016

        def shirt(c):
            at = Places(c, s)
            body = 1 - at.on_arm
            c.fill(WHITE).fill(GREY, c.inside(quilt(c, c.x, c.z, 0.075)) * body)
            for t, color in ((0.45, RED), (0.56, WHITE), (0.67, BLUE)):
                c.fill(color, at.on_arm * c.inside(np.abs(at.arm - t) * 0.28 - 0.0145) * (at.forearm < 0.02))
            for t in (0.10, 0.20, 0.30, 0.86):
                c.fill(STEEL, at.on_arm * c.inside(np.abs(at.forearm - t) * 0.25 - 0.0045))
            c.fill(ORANGE, at.on_arm * c.inside((0.92 - at.forearm) * 0.25)).fill(STEEL, body * c.inside(c.z - hips[2] - 0.055))
            c.text("ORBIT", chest + UP * 0.190, (1, 0, 0), UP, 0.034, BLUE, depth=0.4)

        def pants(c):
            at = Places(c, s)
            along = at.thigh * 0.42 + np.clip(at.shin, 0, 1) * 0.40
            c.fill(WHITE).fill(GREY, c.inside(np.abs((along / 0.085) % 1 - 0.5) * 0.085 - 0.0018))
            side = at.off_thigh[:, 0] - 0.075
            c.fill(BLUE, c.inside(np.abs(side - 0.012) - 0.016)).fill(RED, c.inside(np.abs(side + 0.014) - 0.006))
            front = at.normals @ vec(0, 0.87, 0.49)
            knee = np.linalg.norm((at.at - s["Shin"]) * [1.2, 0.5, 1], axis=1)
            c.fill(STEEL, c.inside(knee - 0.084) * smooth(0.15, 0.25, front)).fill(GREY, c.inside(knee - 0.066) * smooth(0.15, 0.25, front) * (np.sin((at.at[:, 2] - s["Shin"][2]) * 330) > -0.4))
            pocket = np.maximum(np.abs(at.off_thigh[:, 0] - 0.030) - 0.036, np.abs(at.thigh - 0.45) * 0.42 - 0.045)
            c.fill(STEEL, c.inside(pocket) * smooth(0.3, 0.5, front)).fill(WHITE, c.inside(pocket + 0.005) * smooth(0.3, 0.5, front)).fill(ORANGE, c.inside(hips[2] + 0.083 - c.z))

        def hands(c):
            at = Places(c, s)
            up = smooth(-0.1, 0.1, at.normals @ np.cross(FOREARM_REST, THUMB_SIDE))
            reach = (at.forearm - 1) * s.size["forearm"]
            c.fill(STEEL).fill(WHITE, up).fill(GREY, up * c.inside(np.abs((reach / 0.022) % 1 - 0.5) * 0.022 - 0.0016)).fill(RED, c.inside(np.abs(reach + 0.010) - 0.007))
            c.fill(ORANGE, c.inside(0.150 - reach))

        def shoes(c):
            at = Places(c, s)
            up, ahead = (at.at - ankle) @ vec(0, 0.3, 0.954), at.at[:, 1] - ankle[1]
            c.fill(WHITE).fill(GREY, c.inside(np.abs((up / 0.060) % 1 - 0.5) * 0.060 - 0.004) * (up > 0)).fill(STEEL, c.inside(0.125 - ahead) * c.inside(up + 0.01))
            c.fill(BLUE, c.inside(np.abs(up - 0.030) - 0.013)).fill(RED, c.inside(np.abs(up - 0.052) - 0.005)).fill(STEEL, c.inside(at.at[:, 2] - foot(s)[1][2] - 0.030))

        def panel(c):
            """Dials and switches in front, the air supply behind."""
            x, z, front = c.x, c.z - chest[2], c.y > 0
            c.fill(GREY).fill(WHITE, c.inside(np.abs(x) - 0.108))
            c.fill(STEEL, c.inside(np.maximum(np.abs(x) - 0.078, np.abs(z - 0.085) - 0.052)) * front)
            for i, color in enumerate((RED, ORANGE, "#7fd858", "#35c3f3")):
                c.fill(color, c.inside(np.hypot(x - 0.054 + 0.036 * i, z - 0.112) - 0.0115) * front)
                c.fill(WHITE, c.inside(np.maximum(np.abs(x - 0.054 + 0.036 * i) - 0.004, np.abs(z - 0.070) - 0.016)) * front)
            c.fill(STEEL, c.inside(np.maximum(np.abs(x) - 0.070, np.abs(z - 0.085) - 0.085)) * ~front)
            c.fill(ORANGE, c.inside(np.abs(np.abs(x) - 0.036) - 0.020) * c.inside(np.abs(z - 0.085) - 0.068) * ~front)
            c.text("01", chest + UP * 0.085, (1, 0, 0), UP, 0.055, WHITE, depth=0.4)

        jersey(s, folder + "jersey-orbit", shirt)
        trousers(s, folder + "trousers-orbit", pants, GREY, BLUE)
        gloves(s, folder + "gloves-orbit", hands)
        boots(s, folder + "boots-orbit", shoes, ORANGE)
        chest_guard(s, folder + "chest-orbit", panel)
        neck_brace(s, folder + "neckbrace-orbit", lambda c: c.fill(STEEL).fill(ORANGE, c.inside(np.abs(c.z - s["Neck"][2] - 0.02) - 0.008)))
