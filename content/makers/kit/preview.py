"""Pictures of a model from four sides on one sheet, to look at what was made. Run by `make --preview`."""
import math
import os
import sys
import tempfile

import bpy
import cairo
from mathutils import Vector

VIEWS = {"right": (90, 4), "quarter": (48, 16), "front": (0, 6), "back": (-140, 22)}


def sheet(path, objects, width=480, samples=10, views=VIEWS, columns=2, zoom=1.0, about=None):
    """Renders the objects, as they stand, from several sides into one PNG. A view is (degrees from the front,
    degrees up)."""
    shots(path, [(objects, view) for view in views.values()], width, samples, columns, zoom, about)


def shots(path, pictures, width=480, samples=10, columns=2, zoom=1.0, about=None):
    """One PNG with a picture for each (objects, view)."""
    scene, height = bpy.context.scene, width * 3 // 4
    scene.render.engine = "CYCLES"
    scene.cycles.samples = samples
    scene.cycles.use_denoising = False
    scene.cycles.max_bounces = 2
    scene.render.resolution_x, scene.render.resolution_y = width, height
    scene.view_settings.view_transform = "Standard"
    light(scene)
    camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    camera.data.lens = 70
    scene.collection.objects.link(camera)
    scene.camera = camera
    page = cairo.ImageSurface(cairo.FORMAT_RGB24, width * columns, height * math.ceil(len(pictures) / columns))
    context = cairo.Context(page)
    floor = _floor()
    with tempfile.TemporaryDirectory() as folder:
        for index, (objects, (turn, rise)) in enumerate(pictures):
            for thing in bpy.data.objects:
                thing.hide_render = thing.type == "MESH" and thing not in objects and thing != floor
            corners = [thing.matrix_world @ Vector(corner) for thing in objects if thing.type == "MESH"
                       for corner in thing.bound_box]
            low = Vector([min(corner[i] for corner in corners) for i in range(3)])
            high = Vector([max(corner[i] for corner in corners) for i in range(3)])
            middle = Vector(about) if about else (low + high) / 2
            floor.location = (middle.x, middle.y, low.z)
            turn, rise = math.radians(turn), math.radians(rise)
            away = Vector((math.sin(turn) * math.cos(rise), math.cos(turn) * math.cos(rise), math.sin(rise)))
            side = away.cross(Vector((0, 0, 1))).normalized()
            reach = [(abs((corner - middle).dot(side)) / 18, abs((corner - middle).dot(side.cross(away))) / 18
                      * width / height, (corner - middle).dot(away) / 70) for corner in corners]
            distance = max(max(x, y) + z for x, y, z in reach) * 70 * 1.04 / zoom
            camera.location = middle + away * distance
            camera.rotation_euler = (-away).to_track_quat("-Z", "Y").to_euler()
            scene.render.filepath = os.path.join(folder, f"{index}.png")
            bpy.ops.render.render(write_still=True)
            context.set_source_surface(cairo.ImageSurface.create_from_png(scene.render.filepath),
                                       index % columns * width, index // columns * height)
            context.paint()
    os.makedirs(os.path.dirname(os.path.abspath(path)), exist_ok=True)
    page.write_to_png(path)
    for thing in (floor, camera):
        bpy.data.objects.remove(thing)
    print("preview:", path)


def light(scene, sky=0.7):
    """A late sun from behind the camera's right, and a blue sky."""
    if scene.world is None:
        scene.world = bpy.data.worlds.new("world")
    scene.world.use_nodes = True
    background = scene.world.node_tree.nodes["Background"]
    background.inputs[0].default_value = (0.55, 0.68, 0.85, 1)
    background.inputs[1].default_value = sky
    if "sun" not in bpy.data.objects:
        sun = bpy.data.objects.new("sun", bpy.data.lights.new("sun", "SUN"))
        sun.data.energy, sun.data.angle, sun.data.color = 3.4, 0.05, (1, 0.86, 0.68)
        sun.rotation_euler = (math.radians(50), 0, math.radians(62))
        scene.collection.objects.link(sun)


def _floor():
    mesh = bpy.data.meshes.new("floor")
    mesh.from_pydata([(-30, -30, 0), (30, -30, 0), (30, 30, 0), (-30, 30, 0)], [], [(0, 1, 2, 3)])
    look = bpy.data.materials.new("floor")
    look.use_nodes = True
    look.node_tree.nodes["Principled BSDF"].inputs["Base Color"].default_value = (0.62, 0.42, 0.25, 1)
    look.node_tree.nodes["Principled BSDF"].inputs["Roughness"].default_value = 1.0
    mesh.materials.append(look)
    floor = bpy.data.objects.new("floor", mesh)
    bpy.context.scene.collection.objects.link(floor)
    return floor


if __name__ == "__main__":
    made, folder, width = sys.argv[sys.argv.index("--") + 1:]
    bpy.ops.wm.open_mainfile(filepath=made)
    for group in list(bpy.data.collections):
        sheet(os.path.join(os.path.abspath(folder), group.name + ".png"), list(group.objects), int(width))
