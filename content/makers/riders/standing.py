"""The rider on foot: waiting, on the podium, celebrating. Clips as in riding.py; the ground is at z = 0."""
import numpy as np

from poses import both, changed


def relaxed(s):
    """Standing at ease, arms hanging."""
    size = s.size
    tall = size["ankle"] + 0.035 + 0.995 * (size["thigh"] + size["shin"])
    arm = s["Arm"] - s["Hips"] + [0, 0, tall]
    return {"hips": np.array([0, 0, tall]), "pelvis": np.zeros(3), "spine": np.array([1.0, 0, 0]),
            "chest": np.array([-1.0, 0, 0]), "neck": np.array([4.0, 0, 0]), "head": np.array([-4.0, 0, 0]),
            **both(shoulder=(-2, 2), hand=(arm[0] + 0.085, 0.085, arm[2] - size["upper_arm"] - size["forearm"] - 0.035),
                   fingers=(-0.05, 0.25, -1), thumb=(-0.45, 0.9, 0.1), curl=0.32, elbow=(0.6, -1, 0), foot=(0.125, 0.055, 0),
                   sole=(0, 0, -14), toes=0, knee=(0.15, 1, 0))}


class Stage:
    """Points that gestures use, for either size of rider."""

    def __init__(self, s):
        self.rest = relaxed(s)
        self.hips = self.rest["hips"]
        self.shoulder = s["Arm"] - s["Hips"] + self.hips
        self.head = s["Head"] - s["Hips"] + self.hips
        self.arm = s.size["upper_arm"] + s.size["forearm"]

    def up(self, x, y, z):
        """A hand place measured from the shoulder in arm lengths."""
        return self.shoulder + np.array([x, y, z]) * self.arm


UPRIGHT = dict(fingers=(0, 0.1, 1), thumb=(-1, 0.2, 0))
FIST = dict(UPRIGHT, curl=1.0)


def on_hips(g):
    """Hands on the hips, weight on one leg."""
    return changed(g.rest, hips_by=(0.03, 0, -0.006), pelvis=(-2, 4, 6), chest=(-5, -4, -4), head=(-2, 0, -4), hand=(0.205, 0.045, g.hips[2] + 0.075),
                   fingers=(-0.35, 0.75, -0.55), thumb=(-0.2, -0.7, -0.6), curl=0.35, elbow=(1, -0.7, 0.2), shoulder=(4, -6), footL=(0.20, 0.12, 0), soleL=(0, 0, -26))


def breathing(pose, seconds=3.2):
    return [(0, pose), (seconds * 0.45, changed(pose, chest_by=(-1.6, 0, 0), spine_by=(-0.6, 0, 0), shoulder_by=(1.6, 0), head_by=(1.2, 0, 0))), (seconds, pose)]


def let_down(g):
    """Arms hanging, looking aside and shaking the head."""
    low = changed(g.rest, pelvis=(2, 0, 0), spine=(6, 0, 0), chest=(8, 0, 0), shoulder=(-6, 8), neck=(12, 0, 0), head=(8, 0, 0), hips_by=(-0.02, 0, -0.008))
    return [(0, low), (0.9, changed(low, head_by=(2, 0, 16))), (1.5, changed(low, head_by=(3, 0, -14))), (2.1, changed(low, head_by=(2, 0, 8))), (3.6, low)]


def beaten(g):
    """Head in the hand, slumped."""
    slump = changed(g.rest, hips_by=(0, -0.02, -0.03), pelvis=(6, 0, 0), spine=(14, 0, 0), chest=(14, 0, 0), neck=(18, 0, 0), head=(16, 0, 0), shoulder=(-8, 12))
    hide = changed(slump, handR=g.head + np.array([0.04, 0.30, -0.06]), fingersR=(-0.5, -0.1, 0.8), thumbR=(-0.5, -0.8, -0.2), curlR=0.3, elbowR=(0.5, 0.6, -1))
    return [(0, hide), (1.8, changed(hide, chest_by=(3, 0, 0), head_by=(2, 0, 5))), (3.6, hide)]


def fist_pump(g):
    load = changed(g.rest, handR=g.up(0.25, 0.5, -0.35), **{k + "R": v for k, v in FIST.items()}, hips_by=(0, 0, -0.07), spine_by=(8, 0, 0))
    high = changed(load, handR=g.up(0.15, 0.22, 0.95), hips_by=(0, 0, 0.07), spine=(-4, 0, 0), chest=(-6, -6, 0), head=(8, 0, -10), shoulderR=(22, 0))
    return [(0, g.rest), (0.3, load), (0.5, high), (0.75, changed(high, handR_by=(0, 0.05, -0.20))), (0.95, high), (1.2, changed(high, handR_by=(0, 0.05, -0.20))), (1.4, high), (2.2, g.rest)]


def jump(g):
    crouch = changed(g.rest, hips_by=(0, -0.10, -0.22), pelvis=(24, 0, 0), spine=(10, 0, 0), hand=g.up(0.4, -0.5, -0.7))
    fly = changed(g.rest, hips_by=(0, 0, 0.30), foot_by=(0.06, -0.16, 0.34), sole=(40, 0, -10), hand=g.up(0.45, 0.1, 0.9), **FIST, shoulder=(24, 0), chest=(-10, 0, 0), head=(8, 0, 0), knee=(0.3, 1, 0))
    return [(0, g.rest), (0.35, crouch), (0.62, fly), (0.9, changed(crouch, hand=g.up(0.6, 0.2, 0.5), **FIST)), (1.3, changed(g.rest, hand=g.up(0.5, 0.1, 0.85), **FIST, shoulder=(22, 0))), (2.3, g.rest)]


def point_up(g):
    sky = changed(g.rest, handR=g.up(0.1, 0.35, 0.93), fingersR=(0, 0.25, 1), thumbR=(-1, 0.1, 0), curlR=0.25, shoulderR=(22, 0), neck=(-4, 0, 0), head=(-18, 0, -6), chest=(-8, 0, 0))
    heart = changed(g.rest, handR=g.shoulder * [0.1, 1, 1] + np.array([0, 0.20, -0.16]), fingersR=(-1, 0.1, 0.1), thumbR=(0, 0.1, 1), curlR=0.1, elbowR=(1, 0.2, -0.6))
    return [(0, g.rest), (0.5, heart), (0.9, heart), (1.4, sky), (2.2, sky), (2.8, g.rest)]


def salute(g):
    brow = changed(g.rest, handR=g.head + np.array([0.20, 0.10, 0.17]), fingersR=(-0.75, 0.35, 0.5), thumbR=(-0.1, 0.75, -0.6), curlR=0.05, elbowR=(1, 0.2, -0.4), shoulderR=(10, 0), chest=(-6, 0, 0))
    away = changed(brow, handR=g.up(0.55, 0.65, 0.45), fingersR=(0.1, 0.6, 0.8))
    return [(0, g.rest), (0.45, brow), (1.1, brow), (1.35, away), (1.6, away), (2.2, g.rest)]


def flex(g):
    strong = changed(g.rest, hand=g.up(0.42, 0.12, 0.42), fingers=(-0.55, 0, 0.85), thumb=(-0.2, -0.9, -0.1), curl=1.0, elbow=(1, 0.1, -0.25), shoulder=(16, 0), chest=(-8, 0, 0), spine=(-2, 0, 0))
    left, right = changed(strong, chest_by=(0, 8, 14), head_by=(0, 0, 18)), changed(strong, chest_by=(0, -8, -14), head_by=(0, 0, -18))
    return [(0, g.rest), (0.45, strong), (0.9, left), (1.3, left), (1.75, right), (2.2, right), (2.8, g.rest)]


def dance(g):
    keys = [(0, g.rest)]
    for i in range(6):
        side = 1 if i % 2 else -1
        beat = changed(g.rest, hips_by=(0.07 * side, 0, -0.08), pelvis=(4, 8 * side, 0), chest=(2, -10 * side, 8 * side), head=(6, 6 * side, 0), foot_by=(0.06, 0, 0),
                       handR=g.up(0.35, 0.6, 0.10 + 0.35 * side), handL=g.up(0.35, 0.6, 0.10 - 0.35 * side), **FIST, elbow=(1, -0.3, -0.7))
        keys += [(0.36 * (i + 1), beat)]
    return keys + [(2.7, g.rest)]


def bow(g):
    low = changed(g.rest, hips_by=(0, -0.13, -0.02), pelvis=(48, 0, 0), spine=(14, 0, 0), chest=(8, 0, 0), head=(10, 0, 0), handR=(0.02, 0.22, g.hips[2] + 0.12), fingersR=(-1, 0.2, 0),
                  thumbR=(0, 0.5, 0.8), handL=(0.62, -0.28, g.hips[2] + 0.34), fingersL=(0.8, -0.3, 0.3), thumbL=(0, 0.8, 0.5), curl=0.1, elbow=(1, -0.4, 0))
    return [(0, g.rest), (0.7, low), (1.4, low), (2.1, changed(g.rest, chest=(-6, 0, 0))), (2.5, g.rest)]


def catch_can(g):
    """The throw takes one second; the right hand closes then, opens the can and lifts it."""
    ready = changed(g.rest, handR=g.up(0.10, 0.82, 0.10), fingersR=(-0.1, 0.6, 0.8), thumbR=(-0.9, 0, 0.2), curlR=0.15, elbowR=(0.6, -0.3, -1), head=(-6, 0, 0))
    held = changed(ready, handR_by=(0, -0.10, -0.10), curlR=0.62)
    drink = changed(held, handR=g.head + np.array([0.03, 0.20, 0.045]), fingersR=(-0.85, 0.25, 0.3), thumbR=(0.1, -0.4, 0.9), head=(-26, 0, 0), chest=(-8, 0, 0), elbowR=(1, 0.3, 0))
    cheers = changed(held, handR=g.up(0.15, 0.55, 0.75), shoulderR=(16, 0), head=(-8, 0, 0))
    return [(0, g.rest), (0.55, ready), (0.95, ready), (1.12, held), (1.6, drink), (2.3, drink), (2.8, cheers), (3.4, cheers), (4.0, held)]


def put_on_helmet(g):
    """Both hands bring the helmet from the hip over the head."""
    hold = changed(g.rest, hand=(0.15, 0.34, g.hips[2] + 0.20), fingers=(-0.1, 1, 0), thumb=(-0.2, 0, 1), curl=0.3, elbow=(1, -0.5, -0.3))
    above = changed(hold, hand=g.head * [0, 1, 1] + np.array([0.16, 0.03, 0.36]), fingers=(-0.1, 0.1, 1), thumb=(-0.3, -1, 0), elbow=(1, 0.5, 0))
    pulled = changed(above, hand_by=(0, 0, -0.22), head=(8, 0, 0))
    return [(0, g.rest), (0.5, hold), (1.0, above), (1.35, pulled), (1.6, pulled), (2.2, g.rest)]


EMOTES = [fist_pump, jump, point_up, salute, flex, dance, bow]


def clips(s):
    g = Stage(s)
    made = {"stand-loop": breathing(g.rest), "pose-1-loop": breathing(on_hips(g)), "pose-2-loop": let_down(g), "pose-3-loop": beaten(g)}
    for i, emote in enumerate(EMOTES):
        made[f"emote-{i + 1}"] = emote(g)
    made["can"] = catch_can(g)
    made["helmet-on"] = put_on_helmet(g)
    # Added on top of the others: what counts is the difference to the first pose.
    look = lambda turn, lean: changed(g.rest, chest_by=(0, 0, turn * 0.25), neck_by=(0, 0, turn * 0.4), head_by=(lean, 0, turn * 0.6), hips_by=(turn * 0.0012, 0, 0))
    made["look-around-loop"] = [(0, g.rest), (1.4, look(38, 4)), (2.6, look(30, -6)), (4.0, look(-34, 2)), (5.4, look(-40, 6)), (7.0, g.rest)]
    return made
