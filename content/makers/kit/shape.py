"""Shapes made of points and faces, and the verbs that build them. Metres; x right, y forward, z up.

A shape is a plain value: verbs return a new one, `a + b` joins two. Every face carries the name of its paint, which
the palette turns into a place on the texture.
"""
import math

import bmesh
import bpy
import numpy as np


class Shape:
    def __init__(self, points=(), faces=(), paints=None, uvs=None):
        self.points = np.asarray(points, float).reshape(-1, 3)
        self.faces = [tuple(int(i) for i in face) for face in faces]
        self.paints = list(paints) if paints is not None else [""] * len(self.faces)
        self.uvs = list(uvs) if uvs is not None else [None] * len(self.faces)

    def __add__(self, other):
        first = len(self.points)
        return Shape(np.vstack([self.points, other.points]),
                     self.faces + [tuple(i + first for i in face) for face in other.faces],
                     self.paints + other.paints, self.uvs + other.uvs)

    def _with(self, **changes):
        new = Shape(self.points, self.faces, self.paints, self.uvs)
        for name, value in changes.items():
            setattr(new, name, value)
        return new

    def moved(self, x=0.0, y=0.0, z=0.0):
        return self._with(points=self.points + np.array([x, y, z], float))

    def scaled(self, x=1.0, y=None, z=None):
        y, z = x if y is None else y, x if z is None else z
        shape = self._with(points=self.points * np.array([x, y, z], float))
        return shape.flipped() if x * y * z < 0 else shape

    def turned(self, x=0.0, y=0.0, z=0.0):
        """Turns about x, then y, then z, in degrees."""
        points = self.points
        for axis, angle in enumerate((x, y, z)):
            if angle:
                points = points @ rotation(axis, angle).T
        return self._with(points=points)

    def flipped(self):
        return self._with(faces=[face[::-1] for face in self.faces],
                          uvs=[uv if uv is None else uv[::-1] for uv in self.uvs])

    def mirrored(self):
        """The same shape on the other side of the y-z plane."""
        return self.scaled(-1, 1, 1)

    def both_sides(self):
        return self + self.mirrored()

    def bent(self, function):
        """Moves every point by `function(points) -> points`, for curving a flat piece."""
        return self._with(points=np.asarray(function(self.points.copy()), float))

    def _chosen(self, where, facing, of):
        """Faces, with their corners, whose middle fulfils `where(middle)`, that look about into a direction, and that
        have the paint `of`."""
        for i, face in enumerate(self.faces):
            if of is not None and self.paints[i] != of:
                continue
            corners = self.points[list(face)]
            if where is not None and not where(corners.mean(axis=0)):
                continue
            if facing is not None:
                normal = np.cross(corners[2] - corners[0], corners[-1] - corners[1])
                if np.dot(normal, facing) <= 0.3 * np.linalg.norm(normal) * np.linalg.norm(facing):
                    continue
            yield i, corners

    def painted(self, paint, where=None, facing=None, of=None):
        """Paints all faces, or the chosen ones."""
        paints, uvs = list(self.paints), list(self.uvs)
        for i, _ in self._chosen(where, facing, of):
            paints[i], uvs[i] = paint, None
        return self._with(paints=paints, uvs=uvs)

    def printed(self, picture, box, axes="yz", where=None, facing=None, of=None):
        """Projects a picture of the palette along the third axis. `box` is (left, bottom, right, top) in metres
        on the two `axes`; give left > right to print it mirrored."""
        a, b = "xyz".index(axes[0]), "xyz".index(axes[1])
        left, bottom, right, top = box
        paints, uvs = list(self.paints), list(self.uvs)
        for i, corners in self._chosen(where, facing, of):
            u = (corners[:, a] - left) / (right - left)
            v = (corners[:, b] - bottom) / (top - bottom)
            paints[i], uvs[i] = picture, np.clip(np.stack([u, v], 1), 0, 1)
        return self._with(paints=paints, uvs=uvs)

    def outside(self, facing):
        """A fresh sheet's side that looks into a direction as a whole: "front" or "back"."""
        total = np.zeros(3)
        for face, paint in zip(self.faces, self.paints):
            if paint == "front":
                corners = self.points[list(face)]
                total += np.cross(corners[2] - corners[0], corners[-1] - corners[1])
        return "front" if np.dot(total, facing) > 0 else "back"

    def smoothed(self, levels=1):
        """Catmull-Clark subdivision: turns a rough cage into a soft form."""
        return _modified(self, "SUBSURF", levels=levels, render_levels=levels)

    def bevelled(self, width, segments=1, angle=35):
        """Rounds all edges sharper than `angle` degrees."""
        return _modified(self, "BEVEL", width=width, segments=segments, limit_method="ANGLE",
                                     angle_limit=math.radians(angle), use_clamp_overlap=True)

    def reduced(self, share):
        """Keeps about this share of the triangles."""
        return _modified(self, "DECIMATE", ratio=share)

    def coarse(self, triangles, smallest=0.05):
        """A version for far away: separate pieces below `smallest` metres are left out, the rest is reduced to about
        that many triangles."""
        owner = list(range(len(self.points)))

        def find(i):
            while owner[i] != i:
                owner[i] = owner[owner[i]]
                i = owner[i]
            return i

        for face in self.faces:
            first = find(face[0])
            for i in face[1:]:
                owner[find(i)] = first
        piece = np.array([find(i) for i in range(len(self.points))])
        big = {root for root in set(piece) if np.linalg.norm(np.ptp(self.points[piece == root], axis=0)) >= smallest}
        keep = [i for i, face in enumerate(self.faces) if piece[face[0]] in big]
        rest = Shape(self.points, [self.faces[i] for i in keep], [self.paints[i] for i in keep],
                     [self.uvs[i] for i in keep]).tidied()
        return rest.reduced(min(1.0, triangles / max(rest.triangles, 1)))._reprinted(rest)

    def _reprinted(self, original):
        """Pictures are projected, so their places follow from the points: found from the original, they mend what
        reducing has smeared."""
        uvs = list(self.uvs)
        for picture in {paint for paint, uv in zip(self.paints, self.uvs) if uv is not None}:
            faces = [i for i, paint in enumerate(original.paints) if paint == picture]
            corners = np.vstack([original.points[list(original.faces[i])] for i in faces])
            places = np.vstack([original.uvs[i] for i in faces])
            inside = ((places > 0) & (places < 1)).all(axis=1)
            to_place = np.linalg.lstsq(np.column_stack([corners, np.ones(len(corners))])[inside], places[inside],
                                       rcond=None)[0]
            for i, paint in enumerate(self.paints):
                if paint == picture:
                    here = self.points[list(self.faces[i])]
                    uvs[i] = np.clip(np.column_stack([here, np.ones(len(here))]) @ to_place, 0, 1)
        return self._with(uvs=uvs)

    def tidied(self):
        """Without points that no face uses."""
        used = sorted({i for face in self.faces for i in face})
        place = {old: new for new, old in enumerate(used)}
        return self._with(points=self.points[used], faces=[tuple(place[i] for i in face) for face in self.faces])

    @property
    def triangles(self):
        return sum(len(face) - 2 for face in self.faces)


def join(*shapes):
    total = Shape()
    for shape in shapes:
        total = total + shape
    return total


def rotation(axis, angle):
    c, s = math.cos(math.radians(angle)), math.sin(math.radians(angle))
    matrix = np.eye(3)
    a, b = [(1, 2), (2, 0), (0, 1)][axis]
    matrix[a, a], matrix[a, b], matrix[b, a], matrix[b, b] = c, -s, s, c
    return matrix


# ---------------------------------------------------------------- curves and outlines

def curve(points, steps=6, closed=False):
    """A smooth line through all points, `steps` pieces between two of them. Works for any number of columns, so a
    radius can ride along as a fourth one."""
    p = np.asarray(points, float)
    if closed:
        p = np.vstack([p[-1], p, p[0], p[1]])
    else:
        p = np.vstack([2 * p[0] - p[1], p, 2 * p[-1] - p[-2]])
    line = []
    for i in range(1, len(p) - 2):
        for t in np.arange(steps) / steps:
            line.append(0.5 * (2 * p[i] + (p[i + 1] - p[i - 1]) * t
                               + (2 * p[i - 1] - 5 * p[i] + 4 * p[i + 1] - p[i + 2]) * t ** 2
                               + (3 * p[i] - p[i - 1] - 3 * p[i + 1] + p[i + 2]) * t ** 3))
    if not closed:
        line.append(p[-2])
    return np.array(line)


def circle(radius=1.0, sides=8, height=None):
    angle = np.arange(sides) / sides * 2 * math.pi + math.pi / sides
    return np.stack([np.cos(angle) * radius, np.sin(angle) * (height or radius)], 1)


def rectangle(width, height, round=0.0, steps=2):
    """An outline with rounded corners, counter-clockwise about the origin."""
    if not round:
        return np.array([[1, 1], [-1, 1], [-1, -1], [1, -1]]) * [width / 2, height / 2]
    corners = []
    for quarter, (sx, sy) in enumerate([(1, 1), (-1, 1), (-1, -1), (1, -1)]):
        for step in range(steps + 1):
            angle = (quarter + step / steps) * math.pi / 2
            corners.append([sx * (width / 2 - round) + math.cos(angle) * round,
                            sy * (height / 2 - round) + math.sin(angle) * round])
    return np.array(corners)


def rounded(outline, radius, steps=2):
    """Rounds the corners of a polygon of 2D points."""
    p, line = np.asarray(outline, float), []
    for i, corner in enumerate(p):
        before, after = p[i - 1] - corner, p[(i + 1) % len(p)] - corner
        reach = min(radius, np.linalg.norm(before) * 0.45, np.linalg.norm(after) * 0.45)
        start = corner + before / np.linalg.norm(before) * reach
        end = corner + after / np.linalg.norm(after) * reach
        for t in np.linspace(0, 1, steps + 1):
            line.append((1 - t) ** 2 * start + 2 * t * (1 - t) * corner + t ** 2 * end)
    return np.array(line)


# ---------------------------------------------------------------- solids

def skin(rings, caps=True, closed=False):
    """Faces between rings with equal numbers of points."""
    rings = np.asarray(rings, float)
    count, sides = rings.shape[:2]
    faces = []
    for i in range(count if closed else count - 1):
        a, b = i * sides, (i + 1) % count * sides
        faces += [(a + j, a + (j + 1) % sides, b + (j + 1) % sides, b + j) for j in range(sides)]
    if caps and not closed:
        faces += [tuple(range(sides))[::-1], tuple((count - 1) * sides + j for j in range(sides))]
    return outward(Shape(rings.reshape(-1, 3), faces))


def sweep(path, section, size=1.0, caps=True, closed=False, up=(0, 0, 1)):
    """Carries a 2D section along a path. Its first axis points sideways, its second one towards `up`. `size` scales
    it, as one number or one for each point."""
    path = np.asarray(path, float)[:, :3]
    if closed:
        along = np.roll(path, -1, 0) - np.roll(path, 1, 0)
    else:
        along = np.gradient(path, axis=0)
    along /= np.linalg.norm(along, axis=1)[:, None]
    section, size = np.asarray(section, float), np.broadcast_to(size, len(path))
    rings, rise = [], np.asarray(up, float)
    for point, direction, factor in zip(path, along, size):
        side = np.cross(direction, rise)
        if np.linalg.norm(side) < 1e-6:
            side = np.cross(direction, [1, 0, 0] if abs(direction[0]) < 0.9 else [0, 1, 0])
        side /= np.linalg.norm(side)
        rise = np.cross(side, direction)
        rings.append(point + factor * (section[:, :1] * side + section[:, 1:] * rise))
    return skin(rings, caps, closed)


def tube(path, radius, sides=8, caps=True, closed=False):
    """A round tube along a path; `radius` is one number or one for each point."""
    return sweep(path, circle(1.0, sides), radius, caps, closed)


def rod(start, end, radius, sides=8, end_radius=None):
    return tube([start, end], [radius, radius if end_radius is None else end_radius], sides)


def lathe(profile, sides=16, axis="x", caps=True, closed=False):
    """Turns a profile of (offset along the axis, radius) about an axis through the origin."""
    profile = np.asarray(profile, float)
    angle = np.arange(sides) / sides * 2 * math.pi + math.pi / sides
    rings = [np.stack([np.full(sides, offset), np.cos(angle) * radius, np.sin(angle) * radius], 1)
             for offset, radius in profile]
    shape = skin(rings, caps, closed)
    return {"x": shape, "y": shape.turned(z=90), "z": shape.turned(y=-90)}[axis]


def plate(outline, thickness, bevel=0.0, axis="x"):
    """A flat piece with the given outline and softened edges. Axis "x": the outline is (y, z), the piece is centred
    on x = 0; "y": (x, z); "z": (x, y)."""
    outline = np.asarray(outline, float)
    if _area(outline) < 0:
        outline = outline[::-1]
    half = thickness / 2
    if bevel:
        inner = inset(outline, bevel)
        layers = [(-half, inner), (bevel - half, outline), (half - bevel, outline), (half, inner)]
    else:
        layers = [(-half, outline), (half, outline)]
    order = {"x": lambda h, p: (h, p[0], p[1]), "y": lambda h, p: (p[0], h, p[1]),
             "z": lambda h, p: (p[0], p[1], h)}[axis]
    return skin([[order(height, point) for point in ring] for height, ring in layers])


def box(x, y, z, bevel=0.0, segments=1):
    shape = skin([[(sx * x / 2, sy * y / 2, sz * z / 2) for sx, sy in ((1, 1), (-1, 1), (-1, -1), (1, -1))]
                  for sz in (-1, 1)])
    return shape.bevelled(bevel, segments) if bevel else shape


def ball(radius, sides=10, rings=6, squash=1.0):
    angles = np.linspace(-math.pi / 2, math.pi / 2, rings + 1)[1:-1]
    return lathe([(-radius * squash, 1e-4)] + [(math.sin(a) * radius * squash, math.cos(a) * radius) for a in angles]
                 + [(radius * squash, 1e-4)], sides, "z", caps=False)


def sheet(grid, thickness, steps=(4, 4), lip=True):
    """A curved panel (fender, shroud, cloth) through a grid of points, rows first. Thickness grows against the
    normal of the front, which looks to the side where rows run left and columns run up. The new sheet's paints are
    "front", "back" and "edge"."""
    grid = np.asarray(grid, float)
    rows = np.array([curve(row, steps[1]) for row in grid])
    lines = np.stack([curve(rows[:, i], steps[0]) for i in range(rows.shape[1])], 1)
    m, n = lines.shape[:2]
    normal = np.cross(np.gradient(lines, axis=0), np.gradient(lines, axis=1))
    normal /= np.maximum(np.linalg.norm(normal, axis=2), 1e-9)[..., None]
    back = lines - normal * thickness
    faces = []
    for i in range(m - 1):
        for j in range(n - 1):
            a, b, c, d = i * n + j, (i + 1) * n + j, (i + 1) * n + j + 1, i * n + j + 1
            faces += [(a, b, c, d), tuple(k + m * n for k in (d, c, b, a))]
    rim = ([(0, j) for j in range(n - 1)] + [(i, n - 1) for i in range(m - 1)]
           + [(m - 1, j) for j in range(n - 1, 0, -1)] + [(i, 0) for i in range(m - 1, 0, -1)])
    points = np.vstack([lines.reshape(-1, 3), back.reshape(-1, 3)])
    around = [i * n + j for i, j in rim]
    if lip:
        # A middle line, pushed out a little, gives the edge a soft round lip.
        first = len(points)
        edge = []
        for index, (i, j) in enumerate(rim):
            before, after = rim[index - 1], rim[(index + 1) % len(rim)]
            out = np.cross(lines[after] - lines[before], normal[i, j])
            length = np.linalg.norm(out)
            edge.append((lines[i, j] + back[i, j]) / 2 + out / max(length, 1e-9) * thickness * 0.45)
        points = np.vstack([points, edge])
        for index, a in enumerate(around):
            b, e, f = around[(index + 1) % len(around)], first + index, first + (index + 1) % len(around)
            faces += [(a, b, f, e), (e, f, b + m * n, a + m * n)]
    else:
        faces += [(a, around[(k + 1) % len(around)], around[(k + 1) % len(around)] + m * n, a + m * n)
                  for k, a in enumerate(around)]
    sides = ["front", "back"] * ((m - 1) * (n - 1))
    return outward(Shape(points, faces, sides + ["edge"] * (len(faces) - len(sides))))


def around(shape, count, axis="x", phase=0.0):
    """Copies of a shape in a circle about an axis through the origin."""
    copies = []
    for i in range(count):
        angle = phase + i * 360 / count
        copies.append(shape.turned(**{axis: angle}))
    return join(*copies)


# ---------------------------------------------------------------- helpers

def inset(outline, distance):
    """Moves the edges of a counter-clockwise polygon inwards."""
    p = np.asarray(outline, float)
    before, after = p - np.roll(p, 1, 0), np.roll(p, -1, 0) - p
    before /= np.maximum(np.linalg.norm(before, axis=1), 1e-9)[:, None]
    after /= np.maximum(np.linalg.norm(after, axis=1), 1e-9)[:, None]
    a, b = np.stack([-before[:, 1], before[:, 0]], 1), np.stack([-after[:, 1], after[:, 0]], 1)
    return p + (a + b) / np.maximum(1 + (a * b).sum(1), 0.4)[:, None] * distance


def outward(shape):
    """Turns all faces of a closed shape to the outside. For fresh shapes: prints are not kept."""
    mesh = bmesh.new()
    corners = [mesh.verts.new(point) for point in shape.points]
    made = [mesh.faces.new([corners[i] for i in face]) for face in shape.faces]
    bmesh.ops.recalc_face_normals(mesh, faces=made)
    mesh.verts.index_update()
    faces = [tuple(vertex.index for vertex in face.verts) for face in made]
    mesh.free()
    return Shape(shape.points, faces, shape.paints)


def _area(outline):
    x, y = outline[:, 0], outline[:, 1]
    return 0.5 * float(np.sum(x * np.roll(y, -1) - np.roll(x, -1) * y))


def _modified(shape, kind, **settings):
    """The shape after one of Blender's modifiers, with its paints and prints."""
    names = sorted(set(shape.paints))
    mesh = bpy.data.meshes.new("shape")
    mesh.from_pydata(shape.points.tolist(), [], shape.faces)
    layer = mesh.uv_layers.new(name="uv")
    for polygon, paint, uv in zip(mesh.polygons, shape.paints, shape.uvs):
        polygon.material_index = names.index(paint)
        if uv is not None:
            for loop, place in zip(polygon.loop_indices, uv):
                layer.data[loop].uv = place
    for name in names:
        mesh.materials.append(None)
    thing = bpy.data.objects.new("shape", mesh)
    bpy.context.scene.collection.objects.link(thing)
    modifier = thing.modifiers.new("modifier", kind)
    for name, value in settings.items():
        setattr(modifier, name, value)
    result = bpy.data.meshes.new_from_object(thing.evaluated_get(bpy.context.evaluated_depsgraph_get()))
    bpy.data.objects.remove(thing)
    bpy.data.meshes.remove(mesh)
    points = np.empty(len(result.vertices) * 3)
    result.vertices.foreach_get("co", points)
    printed = {paint for paint, uv in zip(shape.paints, shape.uvs) if uv is not None}
    layer = result.uv_layers.get("uv")
    faces, paints, uvs = [], [], []
    for polygon in result.polygons:
        faces.append(tuple(polygon.vertices))
        paint = names[min(polygon.material_index, len(names) - 1)]
        paints.append(paint)
        uvs.append(np.array([layer.data[i].uv[:] for i in polygon.loop_indices]) if paint in printed else None)
    bpy.data.meshes.remove(result)
    return Shape(points.reshape(-1, 3), faces, paints, uvs)
