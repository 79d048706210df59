"""How a rider moves on a motocross bike: the poses and clips of the race.

Places come from the bikes' own joints, so that hands meet the grips and boots the pegs. A clip is a list of
(seconds, pose), smoothed in between; a single pose is a clip of its own that the game blends with others."""
import os
import sys

import numpy as np

sys.path.append(os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "bikes"))
import stance as bike  # noqa: E402
from poses import blend, both, changed, mirrored, solve  # noqa: E402

# Hands: fingers over the bar, thumb inward. Feet: the arch on the peg.
GRIP = dict(hand=bike.GRIP + [0.0, 0.004, 0.004], fingers=(0.05, 0.93, -0.34), thumb=(-1, 0.16, 0.10), curl=0.92)
PEG = dict(foot=bike.PEG + [0.018, 0, 0.012], sole=(4, 0, -8), toes=0)


def attack(s):
    """Standing on the pegs, elbows out, eyes ahead: the pose that all others start from."""
    short = 0 if s.gender == "male" else 1
    return {"hips": np.array([0, -0.40 + 0.03 * short, 1.225 - 0.035 * short]), "pelvis": np.array([40.0, 0, 0]),
            "spine": np.array([10.0, 0, 0]), "chest": np.array([8.0, 0, 0]), "neck": np.array([-20.0, 0, 0]),
            "head": np.array([-30.0, 0, 0]),
            **both(shoulder=(0, 14), elbow=(0.85, -0.35, 0.45), knee=(0.35, 1.0, 0.15), **GRIP, **PEG)}


def seated(s):
    """On the saddle, ready to go."""
    return changed(attack(s), hips=(0, -0.235, 1.075 if s.gender == "male" else 1.065), pelvis=(14, 0, 0), spine=(16, 0, 0),
                   chest=(10, 0, 0), neck=(-12, 0, 0), head=(-20, 0, 0), elbow=(0.8, -0.5, 0.1), knee=(0.55, 1.0, 0.3))


def waiting(s):
    """Standing still: on the saddle with the tip of the left boot on the ground."""
    return changed(seated(s), hips=(-0.06, -0.20, 1.055), pelvis=(10, -4, 0), spine=(14, 2, 0), footL=(0.37, -0.10, 0.125),
                   soleL=(30, 0, -14), toesL=24, kneeL=(0.5, 1, 0.2))


def fast(s):
    """Low behind the plate at full speed."""
    return changed(attack(s), hips_by=(0, -0.09, -0.03), pelvis=(56, 0, 0), spine=(8, 0, 0), chest=(2, 0, 0), neck=(-26, 0, 0), head=(-34, 0, 0),
                   elbow=(0.95, -0.15, 0.35))


def leaned(pose, slope):
    """The same pose on a climb (slope 1: weight over the bars) or a descent (-1: hips far back, arms long)."""
    if slope > 0:
        return changed(pose, hips_by=(0, 0.16, 0.02), pelvis_by=(10, 0, 0), head_by=(6, 0, 0), elbow=(0.9, -0.1, 0.6))
    return changed(pose, hips_by=(0, -0.22, -0.10), pelvis_by=(4, 0, 0), spine_by=(-2, 0, 0), head_by=(-2, 0, 0), elbow=(0.75, -0.4, 0.2))


def floating(s, nose=0.0):
    """In the air: legs long, bike held away. `nose` +1 with the front high, -1 with it low."""
    base = changed(attack(s), hips_by=(0, 0.05, 0.10), pelvis=(30, 0, 0), spine=(12, 0, 0), knee=(0.5, 1.0, 0.2), elbow=(0.9, -0.3, 0.35), sole=(10, 0, -8))
    if nose > 0:
        return changed(base, hips_by=(0, 0.13, -0.02), pelvis=(44, 0, 0), elbow=(1, 0.1, 0.5), head_by=(8, 0, 0))
    return changed(base, hips_by=(0, -0.16, -0.06), pelvis=(34, 0, 0), elbow=(0.8, -0.5, 0.1)) if nose < 0 else base


def tucked(s):
    """Bike pulled up against the body, to come down sooner."""
    return changed(attack(s), hips_by=(0, -0.02, -0.13), pelvis=(58, 0, 0), spine=(14, 0, 0), chest=(8, 0, 0), head=(-38, 0, 0),
                   knee=(0.75, 1.0, 0.2), elbow=(1.0, -0.1, 0.55), sole=(16, 0, -12))


def corner(s, share=1.0):
    """Right-hand corner: on the front of the saddle, inner boot ahead above the ground, outer elbow high."""
    full = changed(seated(s), hips=(-0.06, -0.10, 1.095), pelvis=(14, -10, -4), spine=(14, -8, 0), chest=(6, -6, -6), head=(-20, -6, -8), neck=(-10, -4, 0),
                   footR=(0.44, 0.50, 0.40), soleR=(-12, 4, -14), kneeR=(0.5, 0.8, 0.7), elbowL=(1, -0.1, 0.75), elbowR=(0.7, -0.7, -0.2))
    return blend(attack(s), full, share)


def scrubbed(s):
    """Laid low over the flat bike, hips out to the left, eyes on the landing."""
    return changed(attack(s), hips=(-0.17, -0.36, 1.13), pelvis=(52, 24, 10), spine=(10, 14, 0), chest=(6, 10, 8), neck=(-16, -14, 4), head=(-28, -20, 10),
                   kneeL=(0.9, 0.8, 0.3), kneeR=(0.0, 1.0, 0.1), elbowR=(0.9, -0.2, 0.9), elbowL=(0.9, -0.6, -0.4), soleR=(18, 0, -6))


def jolt(pose, push, lean=0.0):
    return changed(pose, hips_by=push, pelvis_by=(lean, 0, 0))


def mount(s):
    """From the left side of the bike into the saddle. The left foot steps on the peg, the right leg swings over."""
    left = dict(handL=GRIP["hand"], curlL=0.92)
    stand = changed(seated(s), hips=(-0.62, -0.20, 0.985), pelvis=(8, 4, 0), spine=(8, 4, 0), chest=(4, 4, -10), head=(-8, 0, -14), neck=(0, 0, -6),
                    footL=(0.74, -0.22, 0), footR=(-0.50, -0.10, 0), sole=(0, 0, 0), kneeL=(0.1, 1, 0), kneeR=(0.1, 1, 0), handR=(-0.26, 0.20, 1.16),
                    fingersR=(0.5, 0.7, -0.5), curlR=0.5, elbow=(0.5, -1, 0), **left)
    step = changed(stand, hips=(-0.42, -0.22, 1.14), pelvis=(24, 14, 0), footL=PEG["foot"], footR=(-0.46, -0.42, 0.16), soleR=(40, 0, 0), handR=(0.10, 0.24, 1.20))
    swing = changed(seated(s), hips=(-0.20, -0.26, 1.30), pelvis=(42, 20, 0), footR=(-0.10, -0.86, 1.16), soleR=(60, 0, 0), kneeR=(0.9, 0.2, 0.4), kneeL=(0.2, 1, 0))
    over = changed(seated(s), hips=(-0.05, -0.25, 1.25), pelvis=(32, 6, 0), footR=(0.46, -0.50, 0.85), soleR=(30, 0, -10), kneeR=(1, 0.5, 0.2))
    down = jolt(seated(s), (0, 0, -0.018), 4)
    return [(0, stand), (0.45, step), (0.85, swing), (1.15, over), (1.5, down), (1.8, seated(s))]


def put_on_helmet(s):
    """On the saddle, from the tank over the head. Places are the helmet's, seen from the head: animators/menu-helmet has them too."""
    sit = changed(waiting(s), pelvis=(4, -3, 0), spine=(6, 2, 0), chest=(4, 0, 0), neck=(8, 0, 0), head=(10, 0, 0), shoulder=(2, 6), elbow=(0.9, -0.4, -0.3), curl=0.3)

    def holding(place, fingers, thumb, **more):
        pose = changed(sit, **more)
        turns, spots = solve(s, pose)
        hands = [(spots["Head"] + turns["Head"] @ (np.array(place) + [side * 0.15, 0.02, 0.06])) * [side, 1, 1] for side in (1, -1)]
        return changed(pose, handR=hands[0], handL=hands[1], fingers=fingers, thumb=thumb)

    lap = holding((0, 0.46, -0.36), (-0.1, 1, -0.1), (-0.1, 0, 1), head=(22, 0, 0), neck=(14, 0, 0))
    face = holding((0, 0.36, -0.10), (-0.1, 0.8, 0.6), (-0.1, -0.6, 0.8))
    above = holding((0, 0.06, 0.30), (-0.1, 0.1, 1), (-0.3, -1, 0), elbow=(1, 0.3, -0.1), shoulder=(14, 6))
    on = holding((0, 0, 0), (-0.1, 0.1, 1), (-0.3, -1, 0), elbow=(1, 0.2, -0.4), head=(14, 0, 0))
    return [(0, lap), (0.8, changed(lap, chest_by=(-1, 0, 0))), (1.2, face), (1.5, above), (1.8, on), (2.1, changed(on, head_by=(-8, 0, 0))), (2.7, waiting(s))]


def trick(s, *keys, out=1.0):
    """From the air pose through `keys` (time, pose) and back."""
    return [(0, floating(s)), *keys, (out, floating(s))]


def hands_free(s):
    """Arms thrown wide, knees hold the bike."""
    wide = changed(floating(s), hips=(0, -0.16, 1.235), pelvis=(6, 0, 0), spine=(-8, 0, 0), chest=(-14, 0, 0), neck=(4, 0, 0), head=(6, 0, 0), hand=(0.74, -0.02, 1.86),
                   fingers=(0.8, 0.1, 0.6), thumb=(-0.3, 0.9, 0.3), curl=0.1, elbow=(0.2, -1, -0.3), shoulder=(12, -10), knee=(0.15, 1, 0.1))
    return trick(s, (0.32, wide), (0.62, changed(wide, hand_by=(0.03, -0.05, 0.05))))


def side_step(s):
    """One leg over the saddle to the other side, kicked out."""
    lift = changed(floating(s), footR=(0.08, -0.46, 1.16), kneeR=(1, 0.6, 0.5), hips_by=(0.08, 0, 0.08), soleR=(40, 0, 0))
    kick = changed(floating(s), footR=(-0.66, 0.16, 0.92), kneeR=(-0.2, 0.7, 1), soleR=(20, -20, 20), hips=(0.13, -0.24, 1.28), pelvis=(18, 12, 24), spine=(14, 4, 0),
                   head=(-18, 0, 14), elbow=(0.9, -0.4, 0.2))
    return trick(s, (0.26, lift), (0.48, kick), (0.64, kick), (0.84, lift), out=1.1)


def heel_tap(s):
    """Both legs outside the arms, heels together in front of the bars."""
    spread = changed(floating(s), hips=(0, -0.17, 1.26), pelvis=(6, 0, 0), foot=(0.52, 0.16, 1.18), knee=(1, 0.3, 0.8), sole=(-30, 0, -20), spine=(20, 0, 0))
    click = changed(spread, hips=(0, -0.10, 1.30), pelvis=(-8, 0, 0), spine=(24, 0, 0), chest=(22, 0, 0), head=(-6, 0, 0), neck=(-4, 0, 0), foot=(0.075, 0.66, 1.52),
                    knee=(1.0, 0.1, 0.75), sole=(-62, 0, 34), elbow=(0.2, -0.4, -1))
    return trick(s, (0.28, spread), (0.52, click), (0.62, changed(click, foot_by=(0.05, 0, 0))), (0.70, click), (0.92, spread), out=1.2)


def flyer(s):
    """Body stretched out flat behind the bike, only the hands hold on."""
    rise = changed(floating(s), hips=(0, -0.52, 1.42), pelvis=(64, 0, 0), foot=(0.16, -0.86, 0.86), sole=(50, 0, 0), knee=(0.3, 1, 0))
    long = changed(rise, hips=(0, -0.70, 1.47), pelvis=(84, 0, 0), spine=(-6, 0, 0), chest=(-8, 0, 0), neck=(-26, 0, 0), head=(-36, 0, 0), foot=(0.13, -1.62, 1.56),
                   sole=(136, 0, 0), knee=(0.3, 0.3, -1), elbow=(1, 0, -0.3), shoulder=(0, 26))
    return trick(s, (0.30, rise), (0.62, long), (0.88, changed(long, foot_by=(0.05, 0, 0.05))), (1.16, rise), out=1.45)


def back_kick(s):
    """One leg over the rear and out to the side, the rider looks back over the shoulder."""
    lift = changed(floating(s), footR=(0.12, -0.72, 1.20), kneeR=(0.9, 0.3, 0.4), soleR=(60, 0, 0), hips_by=(0.02, 0, 0.10))
    kick = changed(floating(s), hips=(-0.06, -0.38, 1.36), pelvis=(34, -16, 46), spine=(10, 0, 14), chest=(4, 0, 12), neck=(-10, 0, 22), head=(-8, 0, 34),
                   footR=(-0.86, -0.62, 1.22), kneeR=(0.0, 0.4, 1), soleR=(60, 0, 30), elbowR=(0.7, 0.2, 0.8))
    return trick(s, (0.30, lift), (0.56, kick), (0.76, kick), (0.98, lift), out=1.25)


def toe_hang(s):
    """Boots hooked under the bars, the rider stands up straight with the arms to the sky."""
    hook = changed(floating(s), hips=(0, -0.20, 1.42), pelvis=(20, 0, 0), foot=(0.17, 0.15, 1.13), sole=(-18, 0, 0), knee=(0.8, 0.6, 0.4), toes=18)
    proud = changed(hook, hips=(0, -0.15, 2.00), pelvis=(-8, 0, 0), spine=(-8, 0, 0), chest=(-10, 0, 0), neck=(10, 0, 0), head=(10, 0, 0), knee=(0.2, 1, 0),
                    hand=(0.46, -0.22, 3.00), fingers=(0.35, 0, 1), thumb=(-1, 0.2, 0.3), curl=0.15, elbow=(1, 0.1, 0), shoulder=(26, 0), sole=(-10, 0, 0))
    return trick(s, (0.34, hook), (0.70, proud), (0.96, changed(proud, hand_by=(0.04, 0, 0))), (1.24, hook), out=1.55)


def easy_chair(s):
    """Lying back on the saddle, boots on the bars, hands behind the head's height."""
    lift = changed(floating(s), hips=(0, -0.24, 1.16), pelvis=(-10, 0, 0), foot=(0.20, 0.20, 1.16), sole=(-40, 0, 0), knee=(0.9, 0.3, 0.6))
    back = changed(lift, hips=(0, -0.30, 1.10), pelvis=(-58, 0, 0), spine=(-4, 0, 0), chest=(2, 0, 0), neck=(16, 0, 0), head=(20, 0, 0), foot=(0.17, 0.30, 1.33), sole=(-66, 0, 0),
                   knee=(0.5, 0.2, 1), hand=(0.44, -1.28, 1.66), fingers=(0.3, -0.9, 0.4), thumb=(-0.6, 0, 0.8), curl=0.1, elbow=(1, 0, 0.2), shoulder=(20, 0))
    return trick(s, (0.32, lift), (0.66, back), (0.88, back), (1.12, lift), out=1.4)


TRICKS = [hands_free, side_step, heel_tap, back_kick, flyer, easy_chair, toe_hang]


def clips(s):
    """All clips of the race: name -> [(seconds, pose)]."""
    a = attack(s)
    made = {}
    made["ride-wait"], made["ride-slow"], made["ride-fast"] = [(0, waiting(s))], [(0, a)], [(0, fast(s))]
    made["air"], made["air-up"], made["air-down"] = ([(0, floating(s, nose))] for nose in (0, 1, -1))
    made["air-control"] = [(0, tucked(s))]
    made["land-ready"] = [(0, changed(floating(s), hips_by=(0, -0.06, 0.05), pelvis_by=(-4, 0, 0)))]
    made["land"] = [(0, floating(s)), (0.11, jolt(a, (0, -0.04, -0.17), 16)), (0.30, jolt(a, (0, 0, 0.025), -3)), (0.5, a)]
    made["scrub"] = [(0, a), (0.22, blend(a, scrubbed(s), 0.75)), (0.5, scrubbed(s)), (0.78, blend(a, scrubbed(s), 0.7)), (1.0, a)]
    made["accelerate"] = [(0, a), (0.14, jolt(a, (0, -0.10, -0.02), -8)), (0.45, jolt(a, (0, 0.05, -0.01), 6)), (0.8, a)]
    made["mount"], made["helmet-on"] = mount(s), put_on_helmet(s)
    for i, move in enumerate(TRICKS):
        made[f"trick-{i + 1}"] = move(s)
    # Added on top of the others: what counts is the difference to their first pose.
    for name, pose in (("slope-up", leaned(a, 1)), ("slope-down", leaned(a, -1)), ("turn-right", corner(s)), ("turn-left", mirrored(corner(s)))):
        made[name] = [(0, a), (0.1, pose)]
    shake = np.random.RandomState(7).uniform(-1, 1, (7, 5)) * [0.004, 0.006, 0.012, 2.5, 2.0]
    made["noise-loop"] = [(0, a), *((0.08 * (i + 1), changed(a, hips_by=n[:3], chest_by=(n[3], n[4], 0), head_by=(-n[3], -n[4], 0))) for i, n in enumerate(shake)), (0.64, a)]
    made["shift-loop"] = [(0, a), (1.6, changed(a, hips_by=(0.035, 0, -0.01), pelvis_by=(0, -4, 0), chest_by=(0, 3, 3))), (3.1, changed(a, hips_by=(0.005, -0.03, 0.01))),
                     (4.6, changed(a, hips_by=(-0.04, 0.01, -0.012), pelvis_by=(0, 4, 0), chest_by=(0, -3, -4))), (6.0, a)]
    return made
