"""From shapes to model files.

Models face +Y in Blender, in metres. The file that comes out is glTF with x right, y up; a reader that makes it
left-handed gets z forward. Vertex colours carry the soft shadow in corners and are meant to be multiplied in.
"""
import json
import math
import os
import struct

import bpy
import numpy as np
from mathutils import Vector
from mathutils.bvhtree import BVHTree

CONTENT = os.path.normpath(os.path.join(os.path.dirname(__file__), "..", ".."))
MODELS = os.path.join(CONTENT, "models")


def clear():
    """An empty Blender, so that a maker starts from nothing."""
    bpy.ops.wm.read_factory_settings(use_empty=True)


def material(palette, folder, surface=None, name="Palette"):
    """The one material of a model. Saves the palette's texture into `folder` below content/models."""
    made = bpy.data.materials.new(name)
    made.use_nodes = True
    made.use_backface_culling = True
    nodes, links = made.node_tree.nodes, made.node_tree.links
    principled = nodes["Principled BSDF"]
    picture = nodes.new("ShaderNodeTexImage")
    picture.image = _load(palette.save(os.path.join(MODELS, folder)))
    links.new(picture.outputs["Color"], principled.inputs["Base Color"])
    if surface:
        second = nodes.new("ShaderNodeTexImage")
        second.image = _load(palette.save_surface(os.path.join(MODELS, folder), surface))
        second.image.colorspace_settings.name = "Non-Color"
        split = nodes.new("ShaderNodeSeparateColor")
        links.new(second.outputs["Color"], split.inputs["Color"])
        links.new(split.outputs["Green"], principled.inputs["Roughness"])
        links.new(split.outputs["Blue"], principled.inputs["Metallic"])
    else:
        principled.inputs["Roughness"].default_value = 0.6
    return made


def _load(path):
    image = bpy.data.images.load(path)
    if not image.size[0]:
        raise RuntimeError(f"{path} can't be read; the model would lose its colours")
    return image


def shadow(shapes, reach=0.35, rays=20, strength=0.75):
    """How open each point lies, 0..1: one array a shape, all shapes shadowing each other."""
    points = np.vstack([shape.points for shape in shapes])
    faces, first = [], 0
    for shape in shapes:
        faces += [tuple(i + first for i in face) for face in shape.faces]
        first += len(shape.points)
    tree = BVHTree.FromPolygons(points.tolist(), faces)
    normals = np.zeros_like(points)
    for face in faces:
        corners = points[list(face)]
        normal = sum(np.cross(corners[i] - corners[0], corners[i + 1] - corners[0]) for i in range(1, len(face) - 1))
        normals[list(face)] += normal
    normals /= np.maximum(np.linalg.norm(normals, axis=1), 1e-12)[:, None]
    # Directions spread evenly over the sphere (golden angle), leaning to the normal when added to it.
    index = np.arange(rays) + 0.5
    height, angle = 1 - 2 * index / rays, math.pi * (1 + 5 ** 0.5) * index
    sphere = np.stack([np.cos(angle) * np.sqrt(1 - height ** 2), np.sin(angle) * np.sqrt(1 - height ** 2), height], 1)
    light = np.empty(len(points))
    for i, (point, normal) in enumerate(zip(points, normals)):
        start, hidden = Vector(point + normal * 0.004), 0.0
        for direction in sphere * 0.98 + normal:
            distance = tree.ray_cast(start, Vector(direction), reach)[3]
            if distance is not None:
                hidden += 1 - distance / reach
        light[i] = 1 - strength * hidden / rays
    ends = np.cumsum([len(shape.points) for shape in shapes])[:-1]
    return np.split(light, ends)


def to_object(shape, name, palette, look, light=None, sharp=40):
    """A Blender object with the palette's texture coordinates, soft normals and the shadow as vertex colours."""
    mesh = bpy.data.meshes.new(name)
    mesh.from_pydata(shape.points.tolist(), [], shape.faces)
    layer = mesh.uv_layers.new(name="UVMap")
    places = []
    for paint, uv, face in zip(shape.paints, shape.uvs, shape.faces):
        if uv is None:
            places += palette.uv(paint) * len(face)
        else:
            for corner in uv:
                places += palette.uv(paint, corner)
    layer.data.foreach_set("uv", places)
    if light is not None:
        colors = mesh.color_attributes.new("Shadow", "FLOAT_COLOR", "POINT")
        colors.data.foreach_set("color", np.stack([light, light, light, np.ones_like(light)], 1).ravel())
    mesh.materials.append(look)
    mesh.polygons.foreach_set("use_smooth", [True] * len(mesh.polygons))
    mesh.use_auto_smooth = True
    mesh.auto_smooth_angle = math.radians(sharp)
    made = bpy.data.objects.new(name, mesh)
    bpy.context.scene.collection.objects.link(made)
    weighted = made.modifiers.new("soft", "WEIGHTED_NORMAL")
    weighted.keep_sharp = True
    return made


def save(path, objects, keep_places=False, **settings):
    """Writes objects as content/models/PATH.glb, each with its own origin in the middle unless they keep their
    places. An object "NAME-far" stands for "NAME" from afar. The textures stay files of their own, shared by all
    models that use them. Skinned figures pass `export_animations=True` and what else they need."""
    target = os.path.join(MODELS, path + ".glb")
    os.makedirs(os.path.dirname(target), exist_ok=True)
    bpy.ops.object.select_all(action="DESELECT")
    places = [thing.location.copy() for thing in objects]
    for thing in objects:
        thing.location = thing.location if keep_places else (0, 0, 0)
        thing.select_set(True)
    options = dict(export_format="GLB", use_selection=True, export_yup=True, export_apply=True,
                   export_animations=False, export_skins=False, export_morph=False)
    options.update(settings)
    bpy.ops.export_scene.gltf(filepath=target, **options)
    _tidy(target)
    for thing, place in zip(objects, places):
        thing.location = place
    print(f"  {path}.glb  {os.path.getsize(target) // 1024} KB")


def assemble(parts, palette, look, origins=None, end="", strength=0.75):
    """Objects for shapes that belong together, by name, shadowing each other. `origins` names the joint that a part
    turns about: it becomes the part's own origin. Large plain faces want a weaker shadow, or their corners darken all of them."""
    made = {}
    for (name, shape), light in zip(parts.items(), shadow(list(parts.values()), strength=strength)):
        x, y, z = (origins or {}).get(name, (0, 0, 0))
        made[name] = to_object(shape.moved(-x, -y, -z), name + end, palette, look, light)
        made[name].location = (x, y, z)
    return made


def save_parts(folder, parts, palette, surface=None, origins=None):
    """Writes several shapes that belong together, one file each. Returns their objects by name."""
    made = assemble(parts, palette, material(palette, folder, surface), origins)
    for name, thing in made.items():
        save(os.path.join(folder, name), [thing])
    return made


def _read(path):
    """The description in a .glb file and its binary part."""
    with open(path, "rb") as file:
        data = file.read()
    length = struct.unpack_from("<I", data, 12)[0]
    return json.loads(data[20:20 + length]), data[28 + length:]


def _write(path, scene, packed):
    text = json.dumps(scene, separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    binary = struct.pack("<I4s", len(packed), b"BIN\0") + packed if packed else b""
    with open(path, "wb") as file:
        file.write(struct.pack("<4sII", b"glTF", 2, 20 + len(text) + len(binary)))
        file.write(struct.pack("<I4s", len(text), b"JSON") + text + binary)


def _tidy(path):
    """Takes pictures out of the file (they lie beside it), drops what nothing uses, and packs vertex colours into
    bytes."""
    scene, body = _read(path)
    beside = {os.path.splitext(image.name)[0]: bpy.path.abspath(image.filepath) for image in bpy.data.images}
    for image in scene.get("images", []):
        source = beside.get(image.get("name", ""))
        if source:
            image.clear()
            image["uri"] = os.path.relpath(source, os.path.dirname(path))
    colors = {primitive["attributes"][name] for mesh in scene.get("meshes", []) for primitive in mesh["primitives"]
              for name in primitive["attributes"] if name.startswith("COLOR_")}
    views, packed = [], b""

    def add(content, old):
        nonlocal packed
        view = {key: value for key, value in old.items() if key in ("target", "byteStride")}
        views.append(dict(view, buffer=0, byteOffset=len(packed), byteLength=len(content)))
        packed += content + b"\0" * (-len(content) % 4)
        return len(views) - 1

    def cut(view):
        start = view.get("byteOffset", 0)
        return body[start:start + view["byteLength"]]

    moved = {}
    for index, accessor in enumerate(scene.get("accessors", [])):
        if "bufferView" not in accessor:
            continue
        old = scene["bufferViews"][accessor["bufferView"]]
        if index in colors and accessor["componentType"] != 5121:
            kind, top = {5126: ("<f4", 1.0), 5123: ("<u2", 65535.0)}[accessor["componentType"]]
            values = np.frombuffer(cut(old), kind).reshape(accessor["count"], -1) / top
            if values.shape[1] == 3:
                values = np.hstack([values, np.ones((len(values), 1))])
            accessor.update(componentType=5121, normalized=True, type="VEC4",
                            bufferView=add(np.rint(values.clip(0, 1) * 255).astype("u1").tobytes(), old))
            continue
        if accessor["bufferView"] not in moved:
            moved[accessor["bufferView"]] = add(cut(old), old)
        accessor["bufferView"] = moved[accessor["bufferView"]]
    for image in scene.get("images", []):
        if "bufferView" in image:
            image["bufferView"] = add(cut(scene["bufferViews"][image["bufferView"]]), {})
    scene["bufferViews"], scene["buffers"] = views, [{"byteLength": len(packed)}]
    _write(path, scene, packed)
