"""Writes ribbon.glb: a strip of two quads that two bones bend, with a second shape and a one-second movement."""
import json
import os
import struct

positions = [(x, float(y), 0.0) for y in range(3) for x in (-0.5, 0.5)]  # glTF: y up, z towards the viewer
joints = [(0, 0, 0, 0)] * 2 + [(0, 1, 0, 0)] * 2 + [(1, 0, 0, 0)] * 2
weights = [(1, 0, 0, 0)] * 2 + [(0.5, 0.5, 0, 0)] * 2 + [(1, 0, 0, 0)] * 2
wider = [(x, 0.0, 0.0) for x, _, _ in positions]
indices = [0, 1, 3, 0, 3, 2, 2, 3, 5, 2, 5, 4]
half = 2 ** -0.5


def still(y):  # column by column: moves the bone's own place to the origin
    return (1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, -y, 0, 1)


binary, views, accessors = b"", [], []


def add(form, kind, rows, component, **more):
    global binary
    data = b"".join(struct.pack("<" + form, *(row if isinstance(row, tuple) else (row,))) for row in rows)
    views.append({"buffer": 0, "byteOffset": len(binary), "byteLength": len(data)})
    accessors.append({"bufferView": len(views) - 1, "componentType": component, "count": len(rows), "type": kind, **more})
    binary += data + b"\0" * (-len(data) % 4)
    return len(accessors) - 1


def bounds(rows):
    return {"min": [min(c) for c in zip(*rows)], "max": [max(c) for c in zip(*rows)]}


place = add("3f", "VEC3", positions, 5126, **bounds(positions))
normal = add("3f", "VEC3", [(0.0, 0.0, 1.0)] * 6, 5126)
joint = add("4B", "VEC4", joints, 5121)
weight = add("4f", "VEC4", weights, 5126)
shape = add("3f", "VEC3", wider, 5126, **bounds(wider))
index = add("H", "SCALAR", indices, 5123)
inverse = add("16f", "MAT4", [still(0), still(1)], 5126)
times = add("f", "SCALAR", [0.0, 1.0], 5126, min=[0], max=[1])
turns = add("4f", "VEC4", [(0, 0, 0, 1), (half, 0, 0, half)], 5126)  # a quarter turn about x
growth = add("f", "SCALAR", [0.0, 1.0], 5126)

scene = {
    "asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": [0, 2]}],
    "nodes": [{"name": "Hips", "children": [1]}, {"name": "Spine", "translation": [0, 1, 0]},
              {"name": "Ribbon", "mesh": 0, "skin": 0}],
    "meshes": [{"name": "Ribbon", "weights": [0], "extras": {"targetNames": ["Wide"]}, "primitives": [
        {"attributes": {"POSITION": place, "NORMAL": normal, "JOINTS_0": joint, "WEIGHTS_0": weight},
         "targets": [{"POSITION": shape}], "indices": index}]}],
    "skins": [{"joints": [0, 1], "inverseBindMatrices": inverse}],
    "animations": [{"name": "Bow", "samplers": [{"input": times, "output": turns}, {"input": times, "output": growth}],
                    "channels": [{"sampler": 0, "target": {"node": 1, "path": "rotation"}},
                                 {"sampler": 1, "target": {"node": 2, "path": "weights"}}]}],
    "accessors": accessors, "bufferViews": views, "buffers": [{"byteLength": len(binary)}]}
text = json.dumps(scene, separators=(",", ":")).encode()
text += b" " * (-len(text) % 4)
with open(os.path.join(os.path.dirname(__file__), "ribbon.glb"), "wb") as file:
    file.write(struct.pack("<4sII", b"glTF", 2, 28 + len(text) + len(binary)))
    file.write(struct.pack("<I4s", len(text), b"JSON") + text + struct.pack("<I4s", len(binary), b"BIN\0") + binary)
