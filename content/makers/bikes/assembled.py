"""Whole bikes put together from their files, in any paint job, as the game does it."""
import os

import bpy
import numpy

from kit import export
from motocross import FOLDER, JOINTS

numpy.bool = bool  # Blender's glTF reader still asks for the old name
BIKES = {"hx85": "2stroke_85", "hx125": "2stroke_125", "hx150": "2stroke_125", "hx250": "4stroke_250",
         "hx350": "4stroke_350", "hx450": "4stroke_450", "rill125": "2stroke_125", "rill250": "4stroke_250",
         "brook250": "2stroke_250", "volt": "electric", "torrent450": "4stroke_450", "bresko": "2stroke_125"}


def all_bikes():
    """(name of the paint job, objects) of every bike in every paint."""
    paints = os.path.join(export.MODELS, FOLDER, "paints")
    for bike, engine in BIKES.items():
        small = "_small" if bike == "hx85" else ""
        parts = {part: f"common/{part}" + small * part.endswith("wheel") for part in JOINTS}
        parts.update(engine="engines/" + engine, body=bike + "/body", cockpit=bike + "/cockpit")
        for file in sorted(name for name in os.listdir(paints) if name.startswith(bike + "_")):
            paint = bpy.data.images.load(os.path.join(paints, file))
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
