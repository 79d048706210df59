"""Puts the skeleton into a pose from a few readable numbers: where hips, hands and feet are, and how the spine bends.

Angles are degrees (forward lean, roll to the right, turn to the left). Points are metres in Blender's axes."""
import numpy as np

from skeleton import FOREARM_REST, THUMB_SIDE

UP, AHEAD = np.array([0, 0, 1.0]), np.array([0, 1.0, 0])
SPINE = ["Hips", "Spine", "Chest", "Neck", "Head"]
FINGER_BACK = np.cross(FOREARM_REST, THUMB_SIDE)


def about(axis, degrees):
    axis = np.asarray(axis, float) / np.linalg.norm(axis)
    a = np.radians(degrees)
    k = np.array([[0, -axis[2], axis[1]], [axis[2], 0, -axis[0]], [-axis[1], axis[0], 0]])
    return np.eye(3) + np.sin(a) * k + (1 - np.cos(a)) * k @ k


def bend(lean, roll, turn):
    return about(UP, turn) @ about((1, 0, 0), -lean) @ about(AHEAD, roll)


def frame(first, second):
    """Axes with the first exact and the second as near as it can be."""
    a = first / np.linalg.norm(first)
    b = second - a * (a @ second)
    b /= np.linalg.norm(b)
    return np.stack([a, b, np.cross(a, b)], axis=1)


def reach(start, target, upper, lower, pole):
    """Middle and end of a two-bone chain that bends toward the pole."""
    way = target - start
    distance = np.clip(np.linalg.norm(way), 0.2 * (upper + lower), 0.9985 * (upper + lower))
    way = way / np.linalg.norm(way)
    x = (upper ** 2 - lower ** 2 + distance ** 2) / (2 * distance)
    side = pole - way * (way @ pole)
    side /= np.linalg.norm(side)
    return start + way * x + side * np.sqrt(max(upper ** 2 - x ** 2, 0)), start + way * distance


def quaternion(m):
    """x, y, z, w of a rotation matrix."""
    w = np.sqrt(max(0, 1 + m[0, 0] + m[1, 1] + m[2, 2])) / 2
    x = np.copysign(np.sqrt(max(0, 1 + m[0, 0] - m[1, 1] - m[2, 2])) / 2, m[2, 1] - m[1, 2])
    y = np.copysign(np.sqrt(max(0, 1 - m[0, 0] + m[1, 1] - m[2, 2])) / 2, m[0, 2] - m[2, 0])
    z = np.copysign(np.sqrt(max(0, 1 - m[0, 0] - m[1, 1] + m[2, 2])) / 2, m[1, 0] - m[0, 1])
    q = np.array([x, y, z, w])
    return q / np.linalg.norm(q)


def solve(s, pose):
    """World rotation and position of every bone."""
    turns, spots = {}, {}

    def place(name, rotation, spot=None):
        parent = s.parents[name]
        turns[name] = rotation
        spots[name] = spot if spot is not None else spots[parent] + turns[parent] @ (s.at[name] - s.at[parent])

    place("Hips", bend(*pose["pelvis"]), np.asarray(pose["hips"], float))
    for name in SPINE[1:]:
        place(name, turns[s.parents[name]] @ bend(*pose[name.lower()]))
    for side, sign in (("R", 1), ("L", -1)):
        flip = np.array([sign, 1, 1])
        shrug, forward = pose["shoulder" + side]
        place("Shoulder" + side, turns["Chest"] @ about(AHEAD, -sign * shrug) @ about(UP, sign * forward))
        place("Arm" + side, np.eye(3))
        # The palm's middle lies on the target; the wrist follows from how the hand is turned.
        fingers, thumb = pose["fingers" + side] * flip, pose["thumb" + side] * flip
        f_rest, t_rest = FOREARM_REST * flip, THUMB_SIDE * flip
        hand = frame(fingers, thumb) @ frame(f_rest, t_rest).T
        back = hand @ (FINGER_BACK * flip)
        size = s.size["hand"] / 0.088
        wrist = pose["hand" + side] * flip - hand @ f_rest * 0.066 * size + back * 0.030 * size
        _chain(s, turns, spots, ("Arm", "Forearm", "Hand"), side, wrist, pose["elbow" + side] * flip, place)
        place("Hand" + side, hand)
        curl = pose["curl" + side]
        # Curling turns the fingers from the back of the hand towards the palm.
        axis = hand @ np.cross(f_rest, -FINGER_BACK * flip)
        place("Fingers" + side, about(axis, 78 * curl - 8) @ hand)
        place("FingerTips" + side, about(axis, 150 * curl - 12) @ hand)
        place("Thumb" + side, about(axis, 38 * curl) @ about(back, sign * -20 * curl) @ hand)
        # Half of the wrist's twist goes into the forearm, as in a real one.
        axis = hand_way = spots["Hand" + side] - spots["Forearm" + side]
        twist = quaternion(hand @ turns["Forearm" + side].T)
        angle = 2 * np.degrees(np.arctan2(twist[:3] @ (hand_way / np.linalg.norm(hand_way)), twist[3]))
        angle = (angle + 180) % 360 - 180
        turns["Forearm" + side] = about(axis, 0.5 * angle) @ turns["Forearm" + side]

        foot = bend(*(pose["sole" + side] * [1, sign, sign]))
        ankle = pose["foot" + side] * flip - foot @ np.array([0, 0.055, 0.0]) + foot @ UP * s.size["ankle"]
        place("Thigh" + side, np.eye(3))
        _chain(s, turns, spots, ("Thigh", "Shin", "Foot"), side, ankle, pose["knee" + side] * flip, place)
        place("Foot" + side, foot)
        place("Toes" + side, foot @ about((1, 0, 0), pose["toes" + side]))
    return turns, spots


def _chain(s, turns, spots, names, side, target, pole, place):
    a, b, c = (name + side for name in names)
    upper, lower = s.at[b] - s.at[a], s.at[c] - s.at[b]
    middle, end = reach(spots[a], target, np.linalg.norm(upper), np.linalg.norm(lower), pole)
    across = np.cross(upper, lower)
    now = np.cross(middle - spots[a], end - middle)
    if np.linalg.norm(now) < 1e-5:
        now = np.cross(middle - spots[a], -pole)
    turns[a] = frame(middle - spots[a], now) @ frame(upper, across).T
    place(b, frame(end - middle, now) @ frame(lower, across).T)


def matrices(s, pose):
    """Rest space to posed space for every bone, for skinning."""
    turns, spots = solve(s, pose)
    made = {}
    for name in s.names:
        m = np.eye(4)
        m[:3, :3] = turns[name]
        m[:3, 3] = spots[name] - turns[name] @ s.at[name]
        made[name] = m
    return made


def locals_of(s, pose):
    """What a clip stores: the hips' place and each bone's rotation against its parent."""
    turns, spots = solve(s, pose)
    return spots["Hips"], {name: quaternion(turns[s.parents[name]].T @ turns[name] if s.parents[name] else turns[name])
                           for name in s.names}


def both(**values):
    """The same values for the right and the mirrored left side."""
    return {name + side: np.asarray(value, float) for name, value in values.items() for side in "RL"}


def changed(pose, **values):
    """A pose with some values replaced. A name without side ("hand") sets both; "hips_by" adds to "hips"."""
    new = dict(pose)
    for name, value in values.items():
        value = np.asarray(value, float)
        add = name.endswith("_by")
        name = name[:-3] if add else name
        for key in ([name] if name in new else [name + "R", name + "L"]):
            if key not in new:
                raise KeyError(name)
            new[key] = new[key] + value if add else value
    return new


def blend(a, b, t):
    return {key: a[key] * (1 - t) + b[key] * t for key in a}


def mirrored(pose):
    """Right becomes left."""
    new = {}
    for key, value in pose.items():
        if key in ("hips",):
            new[key] = value * [-1, 1, 1]
        elif key in ("pelvis", "spine", "chest", "neck", "head"):
            new[key] = value * [1, -1, -1]
        else:
            new[key[:-1] + ("L" if key[-1] == "R" else "R")] = value
    return new
