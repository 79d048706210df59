"""Whole bikes put together from their files, in any paint job, as the game does it."""
import json
import os

import bpy
import numpy

from kit import export
from motocross import FOLDER, JOINTS

numpy.bool = bool  # Blender's glTF reader still asks for the old name


def all_bikes():
    """(name of the paint job, objects) of every bike in every paint."""
    folder = os.path.join(export.MODELS, FOLDER)
    for bike in sorted(os.listdir(folder)):
        if not os.path.exists(os.path.join(folder, bike, "parts.json")):
            continue
        with open(os.path.join(folder, bike, "parts.json")) as file:
            parts = json.load(file)
        for file in sorted(name for name in os.listdir(os.path.join(folder, "paints")) if name.startswith(bike + "_")):
            paint = bpy.data.images.load(os.path.join(folder, "paints", file))
            yield file.removesuffix(".png"), [_load(path, paint, JOINTS[part]) for part, path in parts.items()]


def _load(path, paint, place):
    """The near version of a part in the colours of a paint job."""
    before = set(bpy.data.objects)
    bpy.ops.import_scene.gltf(filepath=os.path.join(export.MODELS, FOLDER, path + ".glb"))
    new = [thing for thing in bpy.data.objects if thing not in before]
    near = next(thing for thing in new if "-far" not in thing.name)
    for thing in new:
        if thing != near:
            bpy.data.objects.remove(thing)
    near.location = place
    for slot in near.material_slots:
        for node in slot.material.node_tree.nodes:
            if node.type == "TEX_IMAGE" and "surface" not in node.image.name:
                node.image = paint
    return near
