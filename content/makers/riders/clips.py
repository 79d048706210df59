"""Writes the riders' movements: one file a gender and subject, with the bones and all clips."""
import os

import numpy as np

import riding
import standing
from kit.glb import Glb, to_gltf
from kit.tailor import CONTENT
from poses import locals_of, quaternion, solve
from skeleton import Skeleton

RATE = 20  # samples a second; the game goes straight between them


def smoothed(keys, time):
    """The pose at a time: a curve through the keys that rests at both ends."""
    times = [t for t, _ in keys]
    i = min(max(np.searchsorted(times, time, side="right") - 1, 0), len(keys) - 2)

    def slope(j, name):
        if j in (0, len(keys) - 1):
            return 0.0
        before, after = keys[j][1][name] - keys[j - 1][1][name], keys[j + 1][1][name] - keys[j][1][name]
        a, b = before / (times[j] - times[j - 1]), after / (times[j + 1] - times[j])
        # No overshoot: a turning point of the movement is a key of its own.
        return np.where(a * b > 0, 2 * a * b / np.where(a + b == 0, 1, a + b), 0.0)
    h = times[i + 1] - times[i]
    u = (time - times[i]) / h
    return {name: ((2 * u ** 3 - 3 * u ** 2 + 1) * keys[i][1][name] + (u ** 3 - 2 * u ** 2 + u) * h * slope(i, name)
                   + (3 * u ** 2 - 2 * u ** 3) * keys[i + 1][1][name] + (u ** 3 - u ** 2) * h * slope(i + 1, name))
            for name in keys[0][1]}


def thinned(times, values, error):
    """Leaves out what lies straight between its neighbours."""
    keep = [0]
    for i in range(1, len(times) - 1):
        first = keep[-1]
        t = (times[first + 1:i + 1] - times[first])[:, None] / (times[i + 1] - times[first])
        straight = values[first] + (values[i + 1] - values[first]) * t
        if np.abs(straight - values[first + 1:i + 1]).max() > error:
            keep.append(i)
    keep.append(len(times) - 1)
    if len(keep) == 2 and np.abs(values[0] - values[-1]).max() <= error:
        keep = [0]
    return np.array(keep)


def write(path, s, clips, ground):
    out = Glb()
    nodes = out.skeleton(s)
    out.doc["animations"] = []
    stamps = {}

    def channel(animation, node, kind, times, values, error):
        keep = thinned(times, values, error) if len(times) > 1 else np.array([0])
        key = tuple(times[keep])
        if key not in stamps:
            stamps[key] = out.accessor(times[keep].astype("f"), "SCALAR", limits=True)
        animation["samplers"].append({"input": stamps[key], "output": out.accessor(values[keep].astype("f"), f"VEC{values.shape[1]}"),
                                      "interpolation": "LINEAR"})
        animation["channels"].append({"sampler": len(animation["samplers"]) - 1, "target": {"node": node, "path": kind}})

    for name, keys in clips.items():
        end = keys[-1][0]
        times = np.linspace(0, end, int(np.ceil(end * RATE)) + 1) if end > 0 else np.zeros(1)
        solved = [locals_of(s, smoothed(keys, t) if end > 0 else keys[0][1]) for t in times]
        animation = {"name": name, "samplers": [], "channels": []}
        channel(animation, nodes["Hips"], "translation", times, to_gltf(np.array([hips for hips, _ in solved]) - ground), 0.0008)
        for bone in s.names:
            turns = np.array([rotations[bone] for _, rotations in solved])
            for i in range(1, len(turns)):
                turns[i] *= 1 if turns[i] @ turns[i - 1] >= 0 else -1
            turns = np.concatenate([to_gltf(turns[:, :3]), turns[:, 3:]], axis=1)
            channel(animation, nodes[bone], "rotation", times, turns, 0.0012)
        out.doc["animations"].append(animation)
    target = os.path.join(CONTENT, path + ".glb")
    out.save(target)
    print(f"  {path}: {len(clips)} clips, {os.path.getsize(target) // 1024} KB", flush=True)


def game_angles(x, y, z, w):
    """The game's Euler angles: turned about y, then x, then z."""
    across = 2 * (y * z - w * x)
    return np.degrees([np.arcsin(np.clip(-across, -1, 1)), np.arctan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y)),
                       np.arctan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z))])


def write_bones(s):
    """The bones as a template, for the game to put parts on."""
    def lines(name, indent):
        parent = s.parents[name]
        x, y, z = s.at[name] - (s.at[parent] if parent else 0)
        below = [child for child in s.names if s.parents[child] == name]
        place = " ".join(f"{round(float(v), 5) + 0:g}" for v in (x, z, y))
        if not below:
            return [f'{indent}<object name="{name}" position="{place}"/>']
        inner = [line for child in below for line in lines(child, indent + "  ")]
        return [f'{indent}<object name="{name}" position="{place}">', *inner, f"{indent}</object>"]
    # Where hands and feet belong, measured from the grips and pegs: the game hangs these there.
    turns, spots = solve(s, riding.attack(s))
    effectors = ['    <object name="Effectors">']
    for name, joint in (("Hand", riding.bike.GRIP), ("Foot", riding.bike.PEG)):
        for side, sign in (("R", 1), ("L", -1)):
            x, y, z = spots[name + side] - joint * [sign, 1, 1]
            qx, qy, qz, qw = quaternion(turns[name + side])
            place = " ".join(f"{round(float(v), 5) + 0:g}" for v in (x, z, y))
            angles = " ".join(f"{round(float(v), 3) + 0:g}" for v in game_angles(-qx, -qz, -qy, qw))
            effectors.append(f'      <object name="{name}{side}Effector" position="{place}" rotation="{angles}"/>')
    effectors.append("    </object>")
    path = f"Streamable/Rider/{s.gender}/skeleton"
    text = ["<!-- Written by content/makers/riders/clips.py. x right, y up, z forward. -->", f'<template name="models/{path}">',
            '  <object name="Rider" tag="RootBone">', *lines("Hips", "    "), *effectors, "  </object>", "</template>", ""]
    with open(os.path.join(CONTENT, path + ".xml"), "w") as out:
        out.write("\n".join(text))


def make():
    for gender in ("male", "female"):
        s = Skeleton(gender)
        write_bones(s)
        write(f"Streamable/Rider/{gender}/riding", s, riding.clips(s), riding.bike.ORIGIN)
        write(f"Streamable/Rider/{gender}/standing", s, standing.clips(s), np.zeros(3))
