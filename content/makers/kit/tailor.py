"""Turns a field and a paint function into a finished part: mesh, weights, painted texture, far version, file."""
import io
import os

import bpy
import numpy as np
from PIL import Image

from kit.canvas import Canvas
from kit.glb import Glb
from kit.sculpt import gradient, surface

CONTENT = os.path.normpath(os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../models"))


def triangles_of(mesh):
    mesh.calc_loop_triangles()
    corners = np.empty(len(mesh.loop_triangles) * 3, int)
    mesh.loop_triangles.foreach_get("loops", corners)
    vertices = np.empty(len(mesh.loops), int)
    mesh.loops.foreach_get("vertex_index", vertices)
    return vertices[corners].reshape(-1, 3), corners.reshape(-1, 3)


def reduced(points, faces, triangles, symmetric):
    """Collapses edges until the mesh has about this many triangles. Thin plates need several rounds."""
    mesh = bpy.data.meshes.new("part")
    mesh.from_pydata(points.tolist(), [], faces.tolist())
    count = 2 * len(faces)
    for _ in range(4):
        thing = bpy.data.objects.new("part", mesh)
        bpy.context.scene.collection.objects.link(thing)
        modifier = thing.modifiers.new("reduce", "DECIMATE")
        modifier.ratio = min(1.0, triangles / count)
        modifier.use_collapse_triangulate = True
        modifier.use_symmetry = symmetric
        modifier.symmetry_axis = "X"
        bpy.context.view_layer.update()
        mesh = bpy.data.meshes.new_from_object(thing.evaluated_get(bpy.context.evaluated_depsgraph_get()))
        bpy.data.objects.remove(thing)
        count = len(mesh.polygons)
        if count < 1.3 * triangles:
            break
    return mesh


def unwrapped(mesh, margin, height, seen):
    """Lays the surface out flat; returns triangles of corners, their vertices and the corners' texture places."""
    thing = bpy.data.objects.new("flat", mesh)
    bpy.context.scene.collection.objects.link(thing)
    bpy.context.view_layer.objects.active = thing
    thing.select_set(True)
    bpy.ops.object.mode_set(mode="EDIT")
    bpy.ops.mesh.select_all(action="SELECT")
    bpy.ops.uv.smart_project(angle_limit=1.25, island_margin=0, area_weight=0.5)
    bpy.ops.object.mode_set(mode="OBJECT")
    triangles, corners = triangles_of(mesh)
    uvs = np.empty(len(mesh.loops) * 2)
    mesh.uv_layers.active.data.foreach_get("uv", uvs)
    uvs = np.round(uvs.reshape(-1, 2), 6)
    points = np.empty(len(mesh.vertices) * 3)
    mesh.vertices.foreach_get("co", points)
    bpy.data.objects.remove(thing)
    points = points.reshape(-1, 3)
    return points, triangles, packed(points, triangles, uvs[corners], margin, height, seen)


def islands(triangles, uvs):
    """Number of the connected piece of each triangle on the flat sheet."""
    keys = np.concatenate([triangles.reshape(-1, 1), uvs.reshape(-1, 2)], axis=1)
    _, corner = np.unique(keys, axis=0, return_inverse=True)
    corner = corner.reshape(-1, 3)
    label = np.arange(corner.max() + 1)
    while True:
        lowest = label[corner].min(1)
        fresh = label.copy()
        np.minimum.at(fresh, corner.ravel(), np.repeat(lowest, 3))
        if (fresh == label).all():
            return np.unique(label[corner[:, 0]], return_inverse=True)[1]
        label = fresh


def stretch(solid, flat):
    """How much longer things are on the body than on the flat sheet."""
    area = np.linalg.norm(np.cross(solid[:, 1] - solid[:, 0], solid[:, 2] - solid[:, 0]), axis=1).sum()
    a, b = flat[:, 1] - flat[:, 0], flat[:, 2] - flat[:, 0]
    return np.sqrt(area / max(np.abs(a[:, 0] * b[:, 1] - a[:, 1] * b[:, 0]).sum(), 1e-12))


def packed(points, triangles, uvs, margin, height=1.0, seen=None):
    """Sets the pieces in rows as large as a sheet of 1 by `height` allows. `seen(points)` says how much of the scale
    a piece deserves (less for the insides)."""
    piece = islands(triangles, uvs)
    largest = 2 * stretch(points[triangles], uvs)  # or a triangle as thin as a hair takes the whole sheet
    boxes, flat = [], uvs.copy()
    for i in range(piece.max() + 1):
        own = piece == i
        corner = uvs[own]
        solid = points[triangles[own]]
        scale = min(stretch(solid, corner), largest)
        if seen is not None:
            scale *= float(np.mean(seen(solid.reshape(-1, 3))))
        spots = corner.reshape(-1, 2) * scale
        turns = [np.array([[np.cos(t), -np.sin(t)], [np.sin(t), np.cos(t)]]) for t in np.radians(np.arange(0, 180, 5))]
        spots = spots @ min(turns, key=lambda turn: np.prod(np.ptp(spots @ turn, axis=0)))
        if np.ptp(spots[:, 1]) > np.ptp(spots[:, 0]):
            spots = spots[:, ::-1] * [1, -1]
        spots -= spots.min(0)
        flat[own] = spots.reshape(-1, 3, 2)
        boxes.append(spots.max(0))
    boxes = np.array(boxes)
    order = np.argsort(-boxes[:, 1], kind="stable")

    def rows(scale):
        x, y, tall = margin, margin, 0.0
        places = np.zeros_like(boxes)
        for i in order:
            w, h = boxes[i] * scale
            if x + w + margin > 1:
                x, y, tall = margin, y + tall + margin, 0.0
            places[i] = x, y
            x, tall = x + w + margin, max(tall, h)
        fits = y + tall + margin <= height and boxes[:, 0].max() * scale + 2 * margin <= 1
        return places if fits else None
    low, high = 0.0, 1 / boxes.max()
    for _ in range(30):
        middle = (low + high) / 2
        low, high = (middle, high) if rows(middle) is not None else (low, middle)
    return flat * low + rows(low)[piece][:, None]


def texels(points, triangles, uvs, size):
    """Which texels the mesh covers, and the surface point under each."""
    place = np.zeros((size, size, 3))
    covered = np.zeros((size, size), bool)
    for face, corner in zip(triangles, uvs * size - 0.5):
        low = np.maximum(np.floor(corner.min(0) - 1).astype(int), 0)
        high = np.minimum(np.ceil(corner.max(0) + 1).astype(int) + 1, size)
        x, y = np.meshgrid(np.arange(low[0], high[0]), np.arange(low[1], high[1]))
        a, b, c = corner
        area = (b[0] - a[0]) * (c[1] - a[1]) - (b[1] - a[1]) * (c[0] - a[0])
        if abs(area) < 1e-9:
            continue
        v = ((x - a[0]) * (c[1] - a[1]) - (y - a[1]) * (c[0] - a[0])) / area
        w = ((b[0] - a[0]) * (y - a[1]) - (b[1] - a[1]) * (x - a[0])) / area
        reach = 0.75 * max(np.abs(corner - np.roll(corner, 1, 0)).max(), 1) / abs(area)  # three quarters of a texel
        hit = (v > -reach) & (w > -reach) & (v + w < 1 + reach)
        row, column = y[hit], x[hit]
        v, w = v[hit][:, None], w[hit][:, None]
        fresh = ~covered[row, column]
        spot = points[face[0]] * (1 - v - w) + points[face[1]] * v + points[face[2]] * w
        place[row[fresh], column[fresh]] = spot[fresh]
        covered[row, column] = True
    return place, covered


def spread(picture, covered, rounds):
    """Lets colours bleed over the islands' edges, so that no background shows at the seams."""
    for _ in range(rounds):
        total, count = np.zeros_like(picture), np.zeros(covered.shape)
        for dy, dx in ((0, 1), (0, -1), (1, 0), (-1, 0), (1, 1), (1, -1), (-1, 1), (-1, -1)):
            near = np.roll(covered, (dy, dx), (0, 1))
            total += np.roll(picture, (dy, dx), (0, 1)) * near[..., None]
            count += near
        grow = ~covered & (count > 0)
        picture[grow] = total[grow] / count[grow][:, None]
        covered = covered | grow
    picture[~covered] = picture[covered].mean(0)
    return picture


def daylight(field, points, normals, reach=0.06):
    """How open the surface lies, 0..1: darkens creases and the undersides of pads."""
    shut = np.zeros(len(points))
    for i, weight in enumerate((0.45, 0.3, 0.25)):
        h = reach * (i + 1) / 3
        shut += weight * np.clip(1 - field(points + normals * h) / h, 0, 1)
    return 1 - shut


def painted(field, paint, mesh, picture, covered, detail, light):
    """Paints the mesh's part of the picture."""
    points, triangles, uvs = mesh
    size = len(picture)
    place, mine = texels(points, triangles, uvs, size)
    spots = place[mine]
    normals = gradient(field, spots)
    spots = spots - normals * np.clip(field(spots), -0.02, 0.02)[:, None]
    normals = gradient(field, spots)
    edges = np.linalg.norm(uvs[:, 1] - uvs[:, 0], axis=1)
    length = np.linalg.norm(points[triangles[:, 1]] - points[triangles[:, 0]], axis=1)
    canvas = Canvas(spots, normals, np.median(length / np.maximum(edges, 1e-9)) / size)
    paint(canvas)
    shade = 1 - light * (1 - daylight(field, spots, normals))
    if detail is not None:
        # Folds and seams too fine for the mesh: light from above and the front, as the drawn normals would catch it.
        fine = gradient(lambda p: field(p) - detail(p), spots, 0.001)
        shade = shade * np.clip(1 + 1.1 * (fine - normals) @ np.array([0.1, 0.35, 0.93]), 0.55, 1.35)
    canvas.shade(shade)
    picture[mine] = canvas.color
    covered |= mine


def finish(field, mesh, weigh):
    points, triangles, uvs = mesh
    keys = np.concatenate([triangles.reshape(-1, 1), uvs.reshape(-1, 2)], axis=1)
    unique, index = np.unique(keys, axis=0, return_inverse=True)
    source = unique[:, 0].astype(int)
    normals = gradient(field, points, 0.003)
    result = {"points": points[source], "normals": normals[source], "triangles": index.reshape(-1, 3),
              "uvs": np.stack([unique[:, 1], 1 - unique[:, 2]], axis=1)}
    if weigh:
        bones, weights = weigh(points, triangles)
        result["bones"], result["weights"] = bones[source], weights[source]
    return result


FAR_STRIP = 0.18  # of the texture's height


def sew(path, field, bounds, paint, skeleton=None, bones=None, step=0.008, triangles=1500, far=200, size=512,
        detail=None, roughness=0.7, metallic=0.0, symmetric=True, light=0.55, morphs=None, origin=None, weigh=None, seen=None,
        far_field=None):
    """Writes content/models/<path>.glb with a near mesh and a far one ("NAME-far") that share a texture.

    With `bones` the part is skinned to those bones; without, it is rigid and its origin is the point `origin`.
    `morphs` maps names of blend shapes to functions from points to offsets. `far_field` is a simpler shape for the far
    mesh, without what nobody sees from there."""
    if weigh is None and bones is not None:
        weigh = lambda p, t: skeleton.weights(p, bones, t)
    out = Glb()
    nodes = out.skeleton(skeleton) if weigh else None
    skin = out.skin(skeleton, nodes) if weigh else None
    name = os.path.basename(path)
    picture, covered, solids = np.zeros((size, size, 3)), np.zeros((size, size), bool), []
    points, quads = surface(field, *bounds, step)
    for budget, low, height in ((triangles, FAR_STRIP, 1 - FAR_STRIP), (far, 0.0, FAR_STRIP)):
        near = low > 0
        if not near and far_field is not None:
            field, seen = far_field, None
            points, quads = surface(field, *bounds, step)
        mesh = unwrapped(reduced(points, quads, budget, symmetric and near), (4 if near else 2) / size, height, seen)
        mesh[0][:] -= gradient(field, mesh[0]) * np.clip(field(mesh[0]), -step, step)[:, None]
        mesh[2][:] = np.round(mesh[2] + [0, low], 6)
        painted(field, paint, mesh, picture, covered, detail, light)
        solids.append(finish(field, mesh, weigh))
    raw = io.BytesIO()
    flat = Image.fromarray((np.clip(spread(picture, covered, 6)[::-1], 0, 1) * 255 + 0.5).astype(np.uint8))
    flat.save(raw, "JPEG", quality=88, subsampling=0, optimize=True)
    material = out.material(name, roughness, metallic, out.texture(raw.getvalue(), "image/jpeg"))
    for solid, suffix in zip(solids, ("", "-far")):
        shapes = [(key, move(solid["points"])) for key, move in (morphs or {}).items()] if not suffix else []
        if origin is not None:
            solid["points"] = solid["points"] - np.asarray(origin)
        out.node(name + suffix, mesh=out.mesh(name + suffix, solid, material, shapes), **({"skin": skin} if weigh else {}))
    target = os.path.join(CONTENT, path + ".glb")
    os.makedirs(os.path.dirname(target), exist_ok=True)
    out.save(target)
    counts = [len(solid["triangles"]) for solid in solids]
    print(f"  {path}: {counts[0]} triangles, far {counts[1]}, {os.path.getsize(target) // 1024} KB", flush=True)
    return path
