"""The rider's bones: names, parents and rest positions for both genders, and skin weights from distances.

The rest pose is half way between standing and riding, so that clothes bend little in either. Every bone rests
unrotated: a bone's forward is the rider's forward."""
import numpy as np

# Heights are of a standing rider in boots: the sole is at z = 0.
MALE = dict(hips=0.985, hip_width=0.092, thigh=0.425, shin=0.422, ankle=0.115, foot=0.125, spine=0.10, chest=0.17,
            neck=0.265, head=0.085, shoulder_width=0.190, clavicle=0.035, upper_arm=0.285, forearm=0.255, hand=0.088,
            finger=0.042, bulk=1.0, waist=1.0, pelvis=1.0, shoulders=1.0)
FEMALE = dict(hips=0.935, hip_width=0.090, thigh=0.402, shin=0.398, ankle=0.108, foot=0.115, spine=0.095, chest=0.158,
              neck=0.245, head=0.080, shoulder_width=0.166, clavicle=0.032, upper_arm=0.262, forearm=0.235, hand=0.080,
              finger=0.038, bulk=0.90, waist=0.86, pelvis=1.0, shoulders=0.90)

CENTRE = ["Hips", "Spine", "Chest", "Neck", "Head"]
ARM = ["Shoulder", "Arm", "Forearm", "Hand", "Fingers", "FingerTips", "Thumb"]
LEG = ["Thigh", "Shin", "Foot", "Toes"]
PARENTS = {"Hips": None, "Spine": "Hips", "Chest": "Spine", "Neck": "Chest", "Head": "Neck",
           "Shoulder": "Chest", "Arm": "Shoulder", "Forearm": "Arm", "Hand": "Forearm", "Fingers": "Hand",
           "FingerTips": "Fingers", "Thumb": "Hand", "Thigh": "Hips", "Shin": "Thigh", "Foot": "Shin", "Toes": "Foot"}


def direction(out, forward, up):
    v = np.array([out, forward, up], float)
    return v / np.linalg.norm(v)


# Rest directions of the right side.
ARM_REST = direction(0.62, 0.42, -0.66)
FOREARM_REST = direction(0.30, 0.80, -0.52)
THIGH_REST = direction(0.16, 0.52, -0.84)
SHIN_REST = direction(0.04, -0.30, -0.95)
# The right hand: the way to the thumb, square to the fingers. The back of the hand is cross(fingers, thumb side).
THUMB_SIDE = np.array([-0.80, 0.0, 0.60]) - FOREARM_REST * (FOREARM_REST @ np.array([-0.80, 0.0, 0.60]))
THUMB_SIDE /= np.linalg.norm(THUMB_SIDE)


class Skeleton:
    def __init__(self, gender):
        self.gender = gender
        self.size = s = MALE if gender == "male" else FEMALE
        at = {"Hips": np.array([0, 0, s["hips"]])}
        at["Spine"] = at["Hips"] + [0, -0.01, s["spine"]]
        at["Chest"] = at["Spine"] + [0, 0, s["chest"]]
        at["Neck"] = at["Chest"] + [0, -0.005, s["neck"]]
        at["Head"] = at["Neck"] + [0, 0.022, s["head"]]
        at["Shoulder"] = at["Neck"] + [s["clavicle"], 0.01, -0.065]
        at["Arm"] = at["Neck"] + [s["shoulder_width"], -0.005, -0.090]
        at["Forearm"] = at["Arm"] + ARM_REST * s["upper_arm"]
        at["Hand"] = at["Forearm"] + FOREARM_REST * s["forearm"]
        at["Fingers"] = at["Hand"] + FOREARM_REST * s["hand"]
        at["FingerTips"] = at["Fingers"] + FOREARM_REST * s["finger"]
        at["Thumb"] = at["Hand"] + FOREARM_REST * 0.025 + THUMB_SIDE * 0.03
        at["Thigh"] = at["Hips"] + [s["hip_width"], 0, -0.035]
        at["Shin"] = at["Thigh"] + THIGH_REST * s["thigh"]
        at["Foot"] = at["Shin"] + SHIN_REST * s["shin"]
        at["Toes"] = at["Foot"] + [0.01, s["foot"], -s["ankle"] + 0.035]
        self.at = {}
        self.parents = {}
        for name in CENTRE:
            self.at[name] = at[name]
            self.parents[name] = PARENTS[name]
        for side, sign in (("R", 1), ("L", -1)):
            for name in ARM + LEG:
                self.at[name + side] = at[name] * [sign, 1, 1]
                parent = PARENTS[name]
                self.parents[name + side] = parent if parent in CENTRE else parent + side
        self.names = list(self.at)
        self.bones = self._bones()

    def __getitem__(self, name):
        return self.at[name if name in self.at else name + "R"]

    def _bones(self):
        """Segments with a radius, for weights: name -> (start, end, radius)."""
        at, b = self.at, self.size["bulk"]
        up = np.array([0, 0, 1.0])
        bones = {"Hips": (at["Hips"] - up * 0.04, at["Spine"] - up * 0.02, 0.125),
                 "Spine": (at["Spine"], at["Chest"], 0.12 * b), "Chest": (at["Chest"], at["Neck"] - up * 0.07, 0.13 * b),
                 "Neck": (at["Neck"], at["Head"], 0.055), "Head": (at["Head"] + up * 0.06, at["Head"] + up * 0.13, 0.08)}
        for side in "RL":
            def bone(name, end, radius):
                bones[name + side] = (at[name + side], end, radius)
            forearm = at["Hand" + side] - at["Forearm" + side]
            along = forearm / np.linalg.norm(forearm)
            bone("Shoulder", at["Arm" + side] * 0.8 + at["Shoulder" + side] * 0.2, 0.05)
            bone("Arm", at["Forearm" + side], 0.05 * b)
            bone("Forearm", at["Hand" + side], 0.04 * b)
            bone("Hand", at["Fingers" + side], 0.03)
            bone("Fingers", at["FingerTips" + side], 0.015)
            bone("FingerTips", at["FingerTips" + side] + along * 0.04, 0.012)
            bone("Thumb", at["Thumb" + side] + along * 0.05, 0.013)
            bone("Thigh", at["Shin" + side], 0.085 * b)
            bone("Shin", at["Foot" + side], 0.055 * b)
            bone("Foot", at["Toes" + side], 0.04)
            bone("Toes", at["Toes" + side] + np.array([0, 0.07, 0]), 0.035)
        return bones

    def weights(self, points, allowed=None, triangles=None, sharpness=4, rounds=2):
        """Four bones and weights for each point. `allowed` limits the bones by name without side."""
        names = [n for n in self.names if allowed is None or n in allowed or n[:-1] in allowed]
        w = np.empty((len(points), len(names)))
        for i, name in enumerate(names):
            a, b, radius = self.bones[name]
            t = np.clip((points - a) @ (b - a) / ((b - a) @ (b - a)), 0, 1)
            d = np.linalg.norm(points - a - t[:, None] * (b - a), axis=1)
            w[:, i] = (np.maximum(d - radius, 0) + 0.018) ** -sharpness
            if name[:-1] in ARM + LEG:  # A limb never pulls the other side along.
                side = points[:, 0] * (1 if name.endswith("R") else -1)
                w[:, i] *= np.clip(0.5 + side / 0.04, 0, 1) + 1e-6
        w /= w.sum(1, keepdims=True)
        if triangles is not None:
            edges = np.concatenate([triangles[:, [0, 1]], triangles[:, [1, 2]], triangles[:, [2, 0]]])
            edges = np.concatenate([edges, edges[:, ::-1]])
            degree = np.bincount(edges[:, 0], minlength=len(points))[:, None]
            for _ in range(rounds):
                around = np.zeros_like(w)
                np.add.at(around, edges[:, 0], w[edges[:, 1]])
                w = np.where(degree > 0, 0.5 * w + 0.5 * around / np.maximum(degree, 1), w)
        best = np.argsort(-w, axis=1, kind="stable")[:, :4]
        top = np.take_along_axis(w, best, 1)
        if best.shape[1] < 4:
            best = np.pad(best, ((0, 0), (0, 4 - best.shape[1])))
            top = np.pad(top, ((0, 0), (0, 4 - top.shape[1])))
        top[top < 0.02] = 0
        top /= top.sum(1, keepdims=True)
        ids = np.array([self.names.index(n) for n in names])
        return np.where(top > 0, ids[best], 0), top
