"""Thick letters for captions that stand in the scene: one object a character, named by its lower-case form.

They lie on their back: the writing runs towards -x, the top points to -z, the face looks up (+y in the game). Capitals
are 0.65 high and 0.15 thick. The first material is the face, the second one the outline behind it.
latin.json beside the model says how far each letter moves the pen."""
import json
import os

import bpy
import numpy as np
from mathutils import Vector
from mathutils.geometry import delaunay_2d_cdt

from kit import export

FONT = "/usr/share/fonts/truetype/roboto/unhinted/RobotoCondensed-BoldItalic.ttf"
CHARACTERS = "abcdefghijklmnopqrstuvwxyz0123456789.,:;!?-+'\"&%/()#*äöüßàâáãåæçéèêëíìîïñóòôõœúùûÿ¡¿"
HEIGHT, DEPTH, OUTLINE = 0.65, 0.15, 0.05
SPACING = -0.1  # what the game adds to the width of every letter


def solid(font, letter, size, thick, grow, bevel, fill="BOTH"):
    """Points and faces of one character, standing on y = 0, as deep as `thick`."""
    curve = bpy.data.curves.new("letter", "FONT")
    curve.font, curve.body, curve.size = font, letter, size
    curve.resolution_u, curve.fill_mode = 2, fill
    curve.extrude, curve.bevel_depth, curve.bevel_resolution, curve.offset = thick / 2 - bevel, bevel, 0, grow
    thing = bpy.data.objects.new("letter", curve)
    bpy.context.scene.collection.objects.link(thing)
    mesh = bpy.data.meshes.new_from_object(thing.evaluated_get(bpy.context.evaluated_depsgraph_get()))
    points = np.array([vertex.co[:] for vertex in mesh.vertices])
    faces = [tuple(polygon.vertices) for polygon in mesh.polygons]
    bpy.data.objects.remove(thing)
    bpy.data.meshes.remove(mesh)
    return points, faces


def outline(font, letter, size):
    """Points and faces of what stands behind a character. In narrow places and below accents it grows into itself, and
    Blender would leave gaps in its front: everything that its walls surround is filled here, however often they do."""
    points, walls = solid(font, letter, size, DEPTH * 0.5, OUTLINE, 0, fill="NONE")
    rim = np.array([(points[a], points[b]) for wall in walls for a, b in zip(wall, wall[1:] + wall[:1])
                    if points[a][2] > 0 and points[b][2] > 0])[:, :, :2]
    corners, _, triangles, *_ = delaunay_2d_cdt([Vector(corner) for edge in rim for corner in edge],
                                                [(i, i + 1) for i in range(0, 2 * len(rim), 2)], [], 0, 1e-6)
    corners = np.array([corner[:] for corner in corners])

    def surrounded(triangle):
        x, y = (rim - corners[list(triangle)].mean(axis=0)).T  # of each wall's two ends, seen from the middle
        turned = np.arctan2(x[0] * y[1] - y[0] * x[1], x[0] * x[1] + y[0] * y[1])
        return abs(turned.sum()) > 1

    front = [tuple(triangle) for triangle in triangles if surrounded(triangle)]
    first = len(points)
    for side, order in ((points[:, 2].max(), 1), (points[:, 2].min(), -1)):
        walls += [tuple(first + i for i in triangle[::order]) for triangle in front]
        points = np.vstack([points, np.column_stack([corners, np.full(len(corners), side)])])
        first += len(corners)
    return points, walls


def advance(font, letter, size):
    """How far the font moves its pen for a character."""
    def width(word):
        return np.ptp(solid(font, word, size, DEPTH, 0, 0)[0][:, 0])
    return width("H" + letter + "H") - width("HH")


def make():
    font = bpy.data.fonts.load(FONT)
    size = HEIGHT / np.ptp(solid(font, "H", 1, DEPTH, 0, 0)[0][:, 1])
    looks = []
    for name, color in (("LetterFace", (1, 1, 1, 1)), ("LetterOutline", (0.03, 0.035, 0.045, 1))):
        looks.append(bpy.data.materials.new(name))
        looks[-1].use_nodes = True
        looks[-1].node_tree.nodes["Principled BSDF"].inputs["Base Color"].default_value = color
    letters, kerning = [], {}
    for index, character in enumerate(CHARACTERS):
        capital = character.upper() if len(character.upper()) == 1 else character
        face, face_parts = solid(font, capital, size, DEPTH * 0.75, -0.004, 0.012)
        edge, edge_parts = outline(font, capital, size)
        face[:, 2] -= DEPTH * 0.375
        edge[:, 2] -= DEPTH * 0.75
        points = np.vstack([face, edge])
        points[:, 0] -= OUTLINE  # they lean to the right, so that a word would seem to stand off its middle
        kerning[character] = round(float(advance(font, capital, size) + 0.012 - np.ptp(points[:, 0]) - SPACING), 3)
        mesh = bpy.data.meshes.new(character)
        mesh.from_pydata((points * [-1, -1, 1]).tolist(), [],
                         face_parts + [tuple(i + len(face) for i in part) for part in edge_parts])
        for look in looks:
            mesh.materials.append(look)
        mesh.polygons.foreach_set("material_index", [0] * len(face_parts) + [1] * len(edge_parts))
        mesh.use_auto_smooth, mesh.auto_smooth_angle = True, 0.6
        mesh.polygons.foreach_set("use_smooth", [True] * len(mesh.polygons))
        letters.append(bpy.data.objects.new(character, mesh))
        bpy.context.scene.collection.objects.link(letters[-1])
    print("  triangles:", sum(len(part.vertices) - 2 for letter in letters for part in letter.data.polygons))
    export.save("Letters/latin", letters, export_texcoords=False)
    with open(os.path.join(export.MODELS, "Letters", "latin.json"), "w", encoding="utf-8") as file:
        json.dump({"glyphs": " " + CHARACTERS, "sourceModels": ["models/Letters/latin"], "fontHeight": HEIGHT,
                   "fontDepth": DEPTH, "kerning": kerning}, file, ensure_ascii=False, indent=1)
        file.write("\n")
    for index, letter in enumerate(letters):
        letter.location = (-(index % 14) * 0.75, index // 14 * 1.0, 0)
    return letters
