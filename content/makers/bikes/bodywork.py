"""What bodies are made of: saddles, tanks, fenders and panels with the paint job's pictures on both sides."""
import math

import numpy as np

from kit.shape import curve, lathe, plate, rounded, sheet, skin


def thin(spec, grid, steps):
    """For far away few and thick pieces, so that the inside doesn't shine through when they are reduced."""
    return sheet(grid, 0.012, (1, 1), lip=False) if spec.far else sheet(grid, 0.0035, steps)


def panel(spec, columns):
    """A panel on the right side from columns, front last; each lists points (x, y, z) from bottom to top."""
    return thin(spec, np.array(columns, float).transpose(1, 0, 2), (2, 2))


def coat(panel_, facing, paint):
    """Dark inside, coloured round the edge. What is to be printed on keeps the name "outside"."""
    outside = panel_.outside(facing)
    inside = "back" if outside == "front" else "front"
    return panel_.painted("PlasticDark", of=inside).painted(paint, of="edge").painted("outside", of=outside)


def print_sides(panel_, picture, box_):
    """The left side has a picture of its own, in which the lettering isn't mirrored."""
    left, bottom, right, top = box_
    panel_ = coat(panel_, (1, 0, 0), "Paint")
    return (panel_.printed(picture, box_, of="outside")
            + panel_.mirrored().printed(picture + "Left", (right, bottom, left, top), of="outside"))


def saddle(stations, print_box=(-0.095, -0.69, 0.095, 0.23)):
    """Rounded over the top, with a seam between cover and sides. Stations are (y, height, half width, depth), front
    first."""
    line = curve(stations, 3)
    rings = []
    for y, z, half, deep in line:
        side = [(1.00, -1.0), (1.05, -0.55), (0.98, -0.20), (0.80, -0.05), (0.45, 0.0)]
        ring = [(x * half, y, z + down * deep) for x, down in side]
        rings.append(ring + [(-x, y_, z_) for x, y_, z_ in ring[::-1]])
    order = line[::-1]
    seam = order[:, 1] - order[:, 3] * 0.45
    seat = skin(rings).printed("SeatTop", print_box, "xy")
    return seat.painted("SeatSide", lambda p: p[2] < np.interp(p[1], order[:, 0], seam))


def round_tank(stations, picture="Shroud", square=2.6, paint="Paint"):
    """A tank of sheet metal with a picture on each side. Stations are (y, middle height, half width, half height),
    front first; `square` 2 is an ellipse, more has fuller corners."""
    rings = []
    for y, z, half, high in curve(stations, 3):
        ring = []
        for angle in np.linspace(0, math.tau, 14, endpoint=False) + math.tau / 28:
            c, s = math.cos(angle), math.sin(angle)
            ring.append((math.copysign(abs(c) ** (2 / square), c) * half, y,
                         z + math.copysign(abs(s) ** (2 / square), s) * high))
        rings.append(ring)
    ends = np.array(stations, float)
    back, front = ends[-1, 0], ends[0, 0]
    low, top = (ends[:, 1] - ends[:, 3]).min(), (ends[:, 1] + ends[:, 3]).max()
    made = skin(rings).painted(paint)
    made = made.printed(picture, (back, low, front, top), facing=(1, 0, 0))
    return made.printed(picture + "Left", (front, low, back, top), facing=(-1, 0, 0))


def cap(y, z, lean=0.0):
    """A tank's lid."""
    return lathe([(0, 0.030), (0.020, 0.030), (0.026, 0.024)], 12, "z").turned(x=lean).moved(0, y, z).painted("PaintAccent")


def fender(spec, stations, picture=None, paint="Paint", box_=None, where=None, crown=0.0):
    """Bent over its length like a gutter. Stations are (y, height, half width, how far the sides hang)."""
    grid = [[(x * half, y, z - down * drop) for x, down in
             ((-1, 1.0), (-0.85, 0.31), (-0.43, 0.04), (0, -crown), (0.43, 0.04), (0.85, 0.31), (1, 1.0))]
            for y, z, half, drop in stations]
    made = coat(thin(spec, grid, (2, 1)), (0, 0, 1), paint)
    if picture:
        made = made.printed(picture, box_, "xy", where, of="outside")
    return made.painted(paint, of="outside")


def hugger(spec, middle, radius, half, start, end, paint="Paint", deep=0.030):
    """A fender that follows its wheel, from one angle to another (degrees up from ahead), about `middle` (y, z)."""
    grid = []
    for angle in np.radians(np.linspace(end, start, 8)):
        away = np.array([0, math.cos(angle), math.sin(angle)])
        centre = np.array([0, *middle])
        grid.append([centre + away * (radius - down * deep) + [x * half, 0, 0]
                     for x, down in ((-1, 1.0), (-0.85, 0.30), (0, 0), (0.85, 0.30), (1, 1.0))])
    made = coat(thin(spec, grid, (1, 1)), (0, 0, 1), paint)
    return made.painted(paint, of="outside")


def board(spec, outline, x, picture="SidePlate", deep=0.010, lean=0.0, turn=0.0):
    """A flat number board on each side, `x` from the middle. The outline is (y, z)."""
    outline = np.asarray(outline, float)
    (back, low), (front, top) = outline.min(0), outline.max(0)
    made = plate(rounded(outline, 0.03), deep, 0.003).painted("PlasticDark")
    sides = made.printed(picture, (back, low, front, top), facing=(1, 0, 0), of="PlasticDark")
    middle = (0, (back + front) / 2, (low + top) / 2)
    right = sides.moved(*(-np.array(middle))).turned(y=lean, z=turn).moved(x, *middle[1:])
    left = made.printed(picture + "Left", (front, low, back, top), facing=(-1, 0, 0), of="PlasticDark")
    left = left.moved(*(-np.array(middle))).turned(y=-lean, z=-turn).moved(-x, *middle[1:])
    return right + left


def round_lamp(y, z, radius, deep=0.10, x=0.0, shell="PaintSecond"):
    """A headlight with a bowl behind and a bright ring in front, looking ahead from (x, y, z)."""
    bowl = lathe([(-deep, radius * 0.25), (-deep * 0.75, radius * 0.72), (-deep * 0.25, radius), (0, radius * 1.02)], 14, "y").painted(shell)
    ring = lathe([(-0.006, radius * 1.05), (0.010, radius * 1.06), (0.014, radius * 0.90)], 14, "y").painted("Chrome")
    glass = lathe([(0.0, radius * 0.90), (0.016, radius * 0.88), (0.026, radius * 0.45), (0.028, 0.001)], 14, "y", caps=False).painted("Lamp")
    return (bowl + ring + glass).moved(x, y, z)
