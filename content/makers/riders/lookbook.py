"""Renders parts side by side from several sides: blender -b -t 1 -P preview.py -- out.png part... [--turn 0,90]

Needs a display (xvfb-run). Parts are paths below content/models; --pose NAME:TIME poses skinned parts with a clip."""
import argparse
import importlib
import json
import os
import struct
import sys

import bpy
import numpy as np
from mathutils import Vector
from PIL import Image

sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)), os.path.dirname(os.path.dirname(os.path.abspath(__file__)))]
from kit.tailor import CONTENT
from poses import matrices
from riding import bike
from skeleton import Skeleton

KINDS = {5126: "f", 5123: "H", 5121: "B", 5125: "I"}
WIDTHS = {"SCALAR": 1, "VEC2": 2, "VEC3": 3, "VEC4": 4, "MAT4": 16}


class File:
    def __init__(self, path):
        raw = open(path, "rb").read()
        size = struct.unpack_from("<I", raw, 12)[0]
        self.doc, self.data = json.loads(raw[20:20 + size]), raw[28 + size:]

    def view(self, index):
        view = self.doc["bufferViews"][index]
        return self.data[view.get("byteOffset", 0):][:view["byteLength"]]

    def array(self, index):
        a = self.doc["accessors"][index]
        raw = self.view(a["bufferView"])[a.get("byteOffset", 0):]
        flat = np.frombuffer(raw, KINDS[a["componentType"]], a["count"] * WIDTHS[a["type"]])
        return flat.reshape(a["count"], -1)


def from_gltf(points):
    return np.stack([points[:, 0], -points[:, 2], points[:, 1]], axis=1)


def add(path, pose=None, place=(0, 0, 0), far=False, attach=None):
    """Adds a part's mesh to the scene; `pose` maps bone names to 4x4 matrices (rest space to posed space)."""
    file = File(os.path.join(CONTENT, path + ".glb"))
    meshes = []
    for mesh in file.doc["meshes"]:
        if mesh["name"].endswith("-far") != far:
            continue
        for primitive in mesh["primitives"]:
            attributes = primitive["attributes"]
            points = from_gltf(file.array(attributes["POSITION"]).astype(float))
            normals = from_gltf(file.array(attributes["NORMAL"]).astype(float))
            if "JOINTS_0" in attributes and pose is not None:
                names = [file.doc["nodes"][n]["name"] for n in file.doc["skins"][0]["joints"]]
                matrices = np.array([pose[n] for n in names])
                joints, weights = file.array(attributes["JOINTS_0"]), file.array(attributes["WEIGHTS_0"]).astype(float)
                blend = np.einsum("vk,vkij->vij", weights, matrices[joints])
                points = np.einsum("vij,vj->vi", blend[:, :3, :3], points) + blend[:, :3, 3]
                normals = np.einsum("vij,vj->vi", blend[:, :3, :3], normals)
            elif attach is not None:
                points = points @ attach[:3, :3].T + attach[:3, 3]
                normals = normals @ attach[:3, :3].T
            triangles = file.array(primitive["indices"]).reshape(-1, 3).astype(int)
            data = bpy.data.meshes.new(mesh["name"])
            data.from_pydata((points + np.asarray(place)).tolist(), [], triangles.tolist())
            data.use_auto_smooth = True
            data.polygons.foreach_set("use_smooth", [True] * len(data.polygons))
            data.normals_split_custom_set_from_vertices(normals.tolist())
            uvs = file.array(attributes["TEXCOORD_0"])[triangles.ravel()].astype(float)
            layer = data.uv_layers.new()
            layer.data.foreach_set("uv", np.stack([uvs[:, 0], 1 - uvs[:, 1]], axis=1).ravel())
            material = file.doc["materials"][primitive["material"]]
            data.materials.append(_material(file, material, path))
            thing = bpy.data.objects.new(mesh["name"], data)
            bpy.context.scene.collection.objects.link(thing)
            meshes.append(thing)
    return meshes


def _material(file, source, path):
    material = bpy.data.materials.new(source["name"])
    material.use_nodes = True
    texture = source["pbrMetallicRoughness"].get("baseColorTexture")
    if texture is not None:
        image = file.doc["images"][file.doc["textures"][texture["index"]]["source"]]
        node = material.node_tree.nodes.new("ShaderNodeTexImage")
        if "uri" in image:
            node.image = bpy.data.images.load(os.path.join(CONTENT, os.path.dirname(path), image["uri"]), check_existing=True)
        else:
            name = f"/tmp/preview-{os.getpid()}.{image['mimeType'][6:]}"
            open(name, "wb").write(file.view(image["bufferView"]))
            node.image = bpy.data.images.load(name)
            node.image.pack()
            os.remove(name)
        material.node_tree.nodes.active = node
        shader = material.node_tree.nodes["Principled BSDF"]
        material.node_tree.links.new(node.outputs["Color"], shader.inputs["Base Color"])
        shader.inputs["Roughness"].default_value = source["pbrMetallicRoughness"].get("roughnessFactor", 1)
    return material


def shoot(turns, centre, height, size=(480, 720), tilt=8, cut_out=False):
    """One picture a turn (degrees about the vertical; 0 sees the front), side by side."""
    scene = bpy.context.scene
    scene.render.engine = "BLENDER_WORKBENCH"
    shading = scene.display.shading
    shading.light, shading.color_type = "STUDIO", "TEXTURE"
    shading.show_specular_highlight = False
    shading.show_cavity = shading.show_shadows = True
    shading.shadow_intensity = 0.35
    scene.display.light_direction = (0.4, 0.3, 0.8)
    scene.view_settings.view_transform = "Standard"
    scene.view_settings.exposure = 0.7
    shading.background_type, shading.background_color = "VIEWPORT", (0.30, 0.26, 0.22)
    scene.render.film_transparent = cut_out
    scene.render.resolution_x, scene.render.resolution_y = size
    camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    scene.collection.objects.link(camera)
    scene.camera = camera
    camera.data.lens = 85
    sheet = []
    for turn in turns:
        angle, lift = np.radians(turn), np.radians(tilt)
        out = Vector((np.sin(angle) * np.cos(lift), np.cos(angle) * np.cos(lift), np.sin(lift)))
        far = height * 85 / 36 * max(1, size[1] / size[0]) * (1 if size[1] > size[0] else size[0] / size[1])
        camera.location = Vector(centre) + out * far
        camera.rotation_euler = (-out).to_track_quat("-Z", "Y").to_euler()
        scene.render.filepath = f"/tmp/shot-{os.getpid()}.png"
        bpy.ops.render.render(write_still=True)
        image = bpy.data.images.load(scene.render.filepath)
        pixels = np.empty(len(image.pixels), np.float32)
        image.pixels.foreach_get(pixels)
        sheet.append(pixels.reshape(size[1], size[0], 4)[::-1])
        bpy.data.images.remove(image)
    os.remove(scene.render.filepath)
    return np.concatenate(sheet, axis=1)


def framed(picture, size, part=1.0):
    """A square of `size` pixels around what is seen, or around its upper `part`."""
    picture = Image.fromarray((np.clip(picture, 0, 1) * 255 + 0.5).astype(np.uint8), "RGBA")
    left, top, right, bottom = picture.getchannel("A").point(lambda a: 255 * (a > 12)).getbbox()
    high = part * (bottom - top)
    side = 1.06 * max(high, right - left)
    middle, top = (left + right) / 2, top - 0.03 * side if part < 1 else (top + bottom - side) / 2
    return picture.transform((size, size), Image.AFFINE, (side / size, 0, middle - side / 2, 0, side / size, top), Image.BICUBIC)


def keep(path, rows):
    width = max(row.shape[1] for row in rows)
    rows = [np.pad(row, ((0, 0), (0, width - row.shape[1]), (0, 0))) for row in rows]
    Image.fromarray((np.concatenate(rows)[..., :3] * 255).astype(np.uint8)).save(path)


def empty_scene():
    for thing in list(bpy.data.objects):
        bpy.data.objects.remove(thing)


BODY = ["head", "eyes"]
OUTFITS = {"skarn": ("corvo", "amber"), "torvek": ("talon", "lagoon"), "brakk": ("dusk", "violet"), "nightcrew": ("heritage", "aviator"),
           "bengal": ("vixen", "viper"), "orbit": ("corvo", "glacier"), "marrow": ("ram", "violet")}


def rider(s, pose, place=(0, 0, 0), outfit="skarn", far=False, bare=False, more=()):
    """A dressed rider in a pose; a bare one wears no helmet. `more` names further parts of his gender's folder."""
    gear = BODY + [f"{piece}-{outfit}" for piece in ("jersey", "trousers", "gloves", "boots")] + ["hair"] * bare
    gear += [f"chest-{outfit}"] * (outfit in ("torvek", "orbit")) + list(more)
    rigid = () if bare else ("Helmet/" + OUTFITS[outfit][0], "Goggles/" + OUTFITS[outfit][1])
    moved = matrices(s, pose)
    for part in gear:
        add(f"Streamable/Rider/{s.gender}/{part}", moved, place, far)
    head = moved["Head"].copy()
    head[:3, 3] += head[:3, :3] @ s.at["Head"]
    for part in rigid:
        add("Streamable/Rider/" + part, None, place, far, head)


def machine(place=(0, 0, 0), model="hx450", engine="4stroke_450"):
    """A whole bike under the rider."""
    joints = {"cockpit": bike.steering(bike.LOWER_CLAMP), "fork": bike.FRONT_AXLE, "front_wheel": bike.FRONT_AXLE,
              "rear_wheel": bike.REAR_AXLE, "swingarm": bike.SWINGARM}
    common = ["frame", "fork", "front_wheel", "rear_wheel", "swingarm", "rear_coilspring"]
    for part in [f"common/{name}" for name in common] + [f"engines/{engine}", f"{model}/body", f"{model}/cockpit"]:
        add("Streamable/Bikeparts/" + part, None, joints.get(os.path.basename(part), bike.ORIGIN) + np.asarray(place))


if __name__ == "__main__":
    arguments = argparse.ArgumentParser()
    arguments.add_argument("out")
    arguments.add_argument("parts", nargs="*", help="parts to show as they are")
    arguments.add_argument("--pose", action="append", default=[], help="MODULE.NAME of a pose, shown with a whole rider")
    arguments.add_argument("--clips", default="", help="MODULE of clips: a strip of moments of each")
    arguments.add_argument("--only", default="", help="names of clips, separated by commas")
    arguments.add_argument("--gender", default="male")
    arguments.add_argument("--outfit", default="skarn", choices=OUTFITS)
    arguments.add_argument("--more", action="append", default=[], help="another part, such as back/hero-cape")
    arguments.add_argument("--turn", default="25,115,205,295")
    arguments.add_argument("--zoom", type=float, default=0.8)
    arguments.add_argument("--far", action="store_true")
    arguments = arguments.parse_args(sys.argv[sys.argv.index("--") + 1:])
    empty_scene()
    turns = [float(t) for t in arguments.turn.split(",")]
    things = [t for part in arguments.parts for t in add(part, far=arguments.far)]
    if things:
        corners = np.array([v.co for t in things for v in t.data.vertices])
        low, high = corners.min(0), corners.max(0)
        keep(arguments.out, [shoot(turns, (low + high) / 2, max(high - low) * arguments.zoom, (600, 600))])
    rows = []
    for name in arguments.pose:
        empty_scene()
        module, function = name.split(".")
        s = Skeleton(arguments.gender)
        rider(s, getattr(importlib.import_module(module), function)(s), outfit=arguments.outfit, far=arguments.far, more=arguments.more)
        if module != "standing":
            machine()
        rows.append(shoot(turns, (0, 0, 0.95), 2.0 * arguments.zoom, (600, 600)))
    if arguments.clips:
        module, s = importlib.import_module(arguments.clips), Skeleton(arguments.gender)
        for name, keys in module.clips(s).items():
            if arguments.only and name not in arguments.only.split(","):
                continue
            moments = []
            for _, pose in [keys[0]] if len(keys) == 1 else keys[1:-1] or keys:
                empty_scene()
                rider(s, pose, outfit=arguments.outfit, far=arguments.far)
                if arguments.clips == "riding":
                    machine()
                moments.append(shoot(turns, (0, -0.15, 1.1), 2.6 * arguments.zoom, (360, 360)))
            rows.append(np.concatenate(moments, axis=1))
    if rows:
        keep(arguments.out, rows)
