"""Pieces that machines are made of: tyres, spokes, springs, chains, discs, screws. Wheels turn about x."""
import math

import numpy as np

from kit.shape import Shape, around, box, join, lathe, skin, tube


def tyre(radius, width, rim, knobs, pitch, height=0.013, sides=40):
    """A knobbly tyre. `knobs` are (place across the tread from -1 to 1, width, length, shift along the tread) of one
    repeat, `pitch` is how many repeats go round."""
    body, half = radius - height, width / 2
    # From one bead over the crown to the other one: a bulging wall and a round tread.
    side = [(0.52, rim - 0.004), (0.80, rim + 0.014), (1.0, rim + (body - rim) * 0.56)]
    tread = [(math.sin(angle), math.cos(angle)) for angle in np.radians([60, 24])]
    drop = (body - rim) * 0.30
    crown = [(half * 0.94 * s, body - drop * (1 - c) / (1 - math.cos(math.radians(75)))) for s, c in tread]
    right = [(half * x, r) for x, r in side] + crown
    profile = right + [(-x, r) for x, r in right[::-1]]
    carcass = lathe(profile, sides, caps=False, closed=False).painted("Rubber")
    blocks = []
    for place, wide, long, shift in knobs:
        angle = math.radians(75) * place
        x, r = half * 0.96 * math.sin(angle), body - drop * (1 - math.cos(angle)) / (1 - math.cos(math.radians(75)))
        block = _knob(wide, long, height + 0.004).turned(y=math.degrees(angle) * 0.8).moved(x, 0, r - 0.004)
        blocks.append(block.turned(x=math.degrees(shift / radius)))
    return carcass + around(join(*blocks), pitch)


def _knob(wide, long, high):
    """A block standing on z = 0, a little slimmer at the top, without a bottom."""
    ring = np.array([[1, 1], [-1, 1], [-1, -1], [1, -1]]) / 2
    low, top = ring * [wide * 1.12, long * 1.12], ring * [wide * 0.9, long * 0.9]
    points = [(x, y, 0) for x, y in low] + [(x, y, high) for x, y in top]
    faces = [(i, (i + 1) % 4, (i + 1) % 4 + 4, i + 4) for i in range(4)] + [(4, 5, 6, 7)]
    return Shape(points, faces, ["Rubber"] * 4 + ["RubberTop"])


def rim(radius, width, sides=40):
    """The metal ring that carries the tyre; `radius` is where the tyre sits."""
    half = width / 2
    profile = [(half, radius + 0.008), (half * 0.9, radius - 0.008), (half * 0.3, radius - 0.020),
               (-half * 0.3, radius - 0.020), (-half * 0.9, radius - 0.008), (-half, radius + 0.008)]
    return lathe(profile, sides, caps=False).painted("Rim")


def spokes(hub, rim_radius, count=32, spread=0.030, thick=0.0021):
    """Crossed spokes from both flanges of the hub to the middle of the rim."""
    made = []
    for i in range(count):
        angle = math.tau * i / count
        side, lean = (1 if i % 2 else -1), (0.42 if i // 2 % 2 else -0.42)
        start = (side * spread, math.cos(angle + lean) * hub, math.sin(angle + lean) * hub)
        end = (side * 0.004, math.cos(angle) * rim_radius, math.sin(angle) * rim_radius)
        made.append(tube([start, end], thick, 3, caps=False))
    return join(*made).painted("Spoke")


def disc(radius, thick=0.004, sides=27):
    """A wavy brake disc with its carrier arms."""
    angle = np.arange(sides) / sides * math.tau
    wave = radius * (1 + 0.022 * np.cos(angle * 9))
    outer = np.stack([np.cos(angle) * wave, np.sin(angle) * wave], 1)
    inner = np.stack([np.cos(angle) * radius * 0.74, np.sin(angle) * radius * 0.74], 1)
    rings = [np.column_stack([np.full(sides, x), ring]) for x, ring in
             ((-thick / 2, inner), (-thick / 2, outer), (thick / 2, outer), (thick / 2, inner))]
    ring = skin(rings, closed=True).painted("Disc")
    arm = box(thick * 0.9, radius * 0.13, radius * 0.42).moved(z=radius * 0.60).turned(x=18).painted("Disc")
    return ring + around(arm, 6)


def sprocket(radius, teeth, thick=0.005):
    """A chain wheel with one point a tooth and a gap, and open arms."""
    angle = np.arange(teeth * 2) / (teeth * 2) * math.tau
    reach = np.where(np.arange(teeth * 2) % 2, radius * 0.975, radius * 1.03)
    outer = np.stack([np.cos(angle) * reach, np.sin(angle) * reach], 1)
    inner = np.stack([np.cos(angle), np.sin(angle)], 1) * radius * 0.80
    rings = [np.column_stack([np.full(teeth * 2, x), ring]) for x, ring in
             ((-thick / 2, inner), (-thick / 2, outer), (thick / 2, outer), (thick / 2, inner))]
    arm = box(thick, radius * 0.16, radius * 0.5).moved(z=radius * 0.58)
    return (skin(rings, closed=True) + around(arm, 6)).painted("Sprocket")


def spring(start, end, radius, wire=0.005, turns=8, sides=5, steps=9):
    """A coil between two points."""
    start, end = np.asarray(start, float), np.asarray(end, float)
    along = end - start
    direction = along / np.linalg.norm(along)
    a = np.cross(direction, [1, 0, 0])
    a /= np.linalg.norm(a)
    b = np.cross(direction, a)
    t = np.linspace(0, 1, int(turns * steps) + 1)[:, None]
    angle = t * turns * math.tau
    return tube(start + along * t + radius * (np.cos(angle) * a + np.sin(angle) * b), wire, sides)


def chain(path, links, wide=0.009, high=0.007):
    """A closed chain along a loop of (y, z) points: alternating wide and narrow links."""
    loop = np.asarray(path, float)
    loop = np.vstack([loop, loop[:1]])
    length = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(loop, axis=0), axis=1))])
    places = np.linspace(0, length[-1], links + 1)
    points = np.stack([np.interp(places, length, loop[:, i]) for i in (0, 1)], 1)
    made = []
    for i, (a, b) in enumerate(zip(points[:-1], points[1:])):
        middle, angle = (a + b) / 2, math.degrees(math.atan2(*(b - a)[::-1]))
        size = np.linalg.norm(b - a) * 1.05
        made.append(_link(wide if i % 2 else wide * 0.6, size, high if i % 2 else high * 1.25)
                    .turned(x=angle).moved(0, *middle).painted("Chain" if i % 2 else "Steel"))
    return join(*made)


def _link(x, y, z):
    """Open at the ends, where the next links follow."""
    ring = np.array([[1, 1], [-1, 1], [-1, -1], [1, -1]]) / 2 * [x, z]
    points = [(px, end * y / 2, pz) for end in (-1, 1) for px, pz in ring]
    return Shape(points, [(i, i + 4, (i + 1) % 4 + 4, (i + 1) % 4) for i in range(4)])


def loop(first, second, steps=10):
    """The line of a belt round two wheels, each (y, z, radius); the first one lies in front."""
    (y1, z1, r1), (y2, z2, r2) = first, second
    lean = math.atan2(z1 - z2, y1 - y2)
    tilt = math.asin((r2 - r1) / math.hypot(y1 - y2, z1 - z2))
    top, bottom = math.pi / 2 - tilt, -math.pi / 2 + tilt
    front = [(y1 + r1 * math.cos(lean + a), z1 + r1 * math.sin(lean + a)) for a in np.linspace(bottom, top, steps)]
    rear = [(y2 + r2 * math.cos(lean + a), z2 + r2 * math.sin(lean + a))
            for a in np.linspace(top, math.tau + bottom, steps)]
    return np.array(front + rear)


def bolt(radius, high, axis="x"):
    return lathe([(0, radius), (high, radius * 0.85)], 5, axis).painted("Steel")


def hub(radius, width, flange, sides=14):
    """The middle of a spoked wheel."""
    half = width / 2
    return lathe([(-half, radius * 0.6), (-half, flange), (-half + 0.006, flange), (-half + 0.012, radius),
                  (half - 0.012, radius), (half - 0.006, flange), (half, flange), (half, radius * 0.6)],
                 sides).painted("Hub")

