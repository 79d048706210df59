"""The riders' tent, where they are dressed: canvas behind, a rail with kit, crates and a low stage of its own object."""
import numpy as np

from colors import palette
from kit import export
from kit.shape import ball, box, curve, join, lathe, plate, rod, rounded, sheet, tube

BACK, SIDE, TALL = -2.4, 2.3, 3.1


def make():
    inside = (_canvas() + _floor() + _rail().moved(-1.25, -1.95, 0) + _shelf().moved(1.30, -2.0, 0)
              + _box().moved(1.35, -1.05, 0))
    tent = inside + _lights()
    print("  triangles:", tent.triangles)
    wing = _wing()
    step = lathe([(0, 0.80), (0.07, 0.80), (0.09, 0.77), (0.09, 0.001)], 32, "z", caps=False).painted("Graphite")
    step += lathe([(0.075, 0.802), (0.094, 0.775), (0.094, 0.725), (0.085, 0.72)], 32, "z",
                  caps=False).painted("Orange")
    colors = palette()
    made = export.assemble({"tent": tent, "tent_wing": wing, "step": step}, colors,
                           export.material(colors, "Props", "props_surface"), {"step": (0, 0, 0.09)})
    _darken(made["tent"], _spotlight(inside.points))
    _darken(made["tent_wing"], _spotlight(wing.points))
    for name, thing in made.items():
        export.save(f"Props/{name}", [thing])
    return list(made.values())


def _darken(thing, light):
    """Its first points, as many as there are lights for."""
    colors = thing.data.color_attributes["Shadow"].data
    values = np.empty((len(colors), 4), np.float32)
    colors.foreach_get("color", values.ravel())
    values[:len(light), :3] *= light[:, None]
    colors.foreach_set("color", values.ravel())


def _spotlight(points):
    """A lamp above the rider: the cloth behind him glows, and all that hangs around him lies in the dark."""
    x, y, z = points.T
    behind = np.hypot(x / 1.05, (z - 1.25) / 1.45)
    below = np.hypot(x, y) / 1.5
    return 0.22 + 0.78 * np.exp(-np.where(z < 0.05, below, behind) ** 2)


def _cloth(left, right, stripes):
    """Wall and roof between two places, in stripes that hang in folds."""
    cloth = join()
    edges = np.linspace(left, right, stripes + 1)
    for i, (left, right) in enumerate(zip(edges[:-1], edges[1:])):
        columns = np.linspace(left, right, 3)
        wall = [[(x, BACK + 0.05 * np.cos(x * 13.7) - 0.03 * (z < 1), z) for x in columns] for z in np.linspace(0, TALL, 8)]
        roof = [[(x, y, TALL + 0.42 * (y - BACK) / 3.2 - 0.10 * np.sin((y - BACK) * 1.0)) for x in columns]
                for y in (BACK, BACK + 1.6, BACK + 3.2)]
        paint = "CanvasDark" if i % 2 else "Canvas"
        cloth += (sheet(wall, 0.01, (1, 2), lip=False) + sheet(roof, 0.01, (2, 1), lip=False)).painted(paint)
    return cloth


def _wing():
    """What a wide window sees beside the tent's middle: more cloth, a wall to the side, and spare tyres."""
    end, front = SIDE + 2.76, BACK + 5.2
    wing = _cloth(SIDE, end, 6)
    for i, y in enumerate(np.arange(BACK, front, 0.46)):
        wall = [[(end + 0.05 * np.cos(depth * 13.7), depth, z) for depth in np.linspace(y, y + 0.46, 3)]
                for z in (0, 1.4, TALL + 0.8)]
        wing += sheet(wall, 0.01, (2, 2), lip=False).painted("CanvasDark" if i % 2 else "Canvas")
    wing += rod((SIDE, BACK + 0.1, TALL - 0.05), (end, BACK + 0.1, TALL - 0.05), 0.025, 6).painted("Steel")
    wing += box(end - SIDE, 0.02, 0.07).moved((SIDE + end) / 2, BACK + 0.11, 2.12).painted("Orange")
    for x, y, tyres in ((SIDE + 0.75, BACK + 0.62, 5), (SIDE + 1.50, BACK + 0.55, 3)):
        for i in range(tyres):
            tyre = lathe([(-0.05, 0.24), (-0.05, 0.33), (0, 0.35), (0.05, 0.33), (0.05, 0.24)], 16, "z", caps=False)
            wing += tyre.moved(x + 0.02 * (i % 2), y, 0.055 + i * 0.105).painted("Black")
    for x, paint in ((SIDE + 2.15, "Red"), (SIDE + 2.42, "Orange")):
        wing += box(0.22, 0.34, 0.42, 0.03).moved(x, BACK + 0.55, 0.21).painted(paint)
        wing += box(0.06, 0.16, 0.05, 0.01).moved(x, BACK + 0.55, 0.455).painted("Black")
    return wing


def _canvas():
    """Striped cloth on steel poles."""
    canvas = _cloth(-SIDE, SIDE, 10)
    for side in (-1, 1):
        for y in (BACK + 0.1, BACK + 3.2):
            canvas += rod((side * SIDE, y, 0), (side * SIDE, y, TALL + 0.42 * (y - BACK) / 3.2), 0.03,
                          6).painted("Steel")
        canvas += rod((side * SIDE, BACK, TALL), (side * SIDE, BACK + 3.2, TALL + 0.42), 0.025, 6).painted("Steel")
    canvas += rod((-SIDE, BACK + 0.1, TALL - 0.05), (SIDE, BACK + 0.1, TALL - 0.05), 0.025, 6).painted("Steel")
    canvas += box(2 * SIDE, 0.02, 0.07).moved(0, BACK + 0.11, 2.12).painted("Orange")
    return canvas


def _floor():
    floor = plate([(-8, -7), (8, -7), (8, 8), (-8, 8)], 0.04, 0, "z").moved(z=-0.05).painted("Sand")
    for i in range(6):
        for j in range(6):
            floor += box(0.77, 0.77, 0.03, 0.004).moved(-1.925 + i * 0.77, BACK + 0.40 + j * 0.77, -0.012).painted(
                "GraphiteLight" if (i + j) % 2 else "Graphite")
    return floor


def _rail():
    """Jerseys on a rail, seen from the side."""
    rail = rod((-0.55, 0, 1.62), (0.55, 0, 1.62), 0.015, 6) + join(
        *[rod((x, y * 0.25, 0), (x, 0, 1.62), 0.014, 6) for x in (-0.55, 0.55) for y in (-1, 1)])
    rail = rail.painted("Steel")
    for i, paint in enumerate(("Orange", "Blue", "Cream", "Green", "Red", "GraphiteLight", "Yellow")):
        x = -0.42 + i * 0.14
        cloth = plate(rounded([(-0.20, 0.88), (0.20, 0.88), (0.22, 1.42), (0.07, 1.56), (-0.07, 1.56), (-0.22, 1.42)],
                              0.04), 0.045, 0.014)
        rail += cloth.turned(z=-18 + 5 * (i % 3)).moved(x=x).painted(paint)
        rail += tube(curve([(x, 0, 1.55), (x, 0, 1.60), (x, 0.015, 1.635), (x, 0.0, 1.645)], 2), 0.004,
                     4).painted("Steel")
    return rail


def _shelf():
    shelf = join()
    for z in (0.45, 0.95, 1.45):
        shelf += box(1.0, 0.36, 0.03, 0.005).moved(z=z).painted("Wood")
    for x in (-0.48, 0.48):
        shelf += box(0.04, 0.34, 1.50).moved(x, 0, 0.75).painted("SteelDark")
    for x, z, paint in ((-0.28, 1.46, "Orange"), (0.10, 1.46, "Blue"), (-0.30, 0.96, "Cream"), (0.05, 0.96, "Red")):
        helmet = ball(0.135, 10, 6, 0.95).moved(0, 0, 0.13).painted(paint)
        helmet += box(0.17, 0.12, 0.07, 0.02).moved(0, 0.095, 0.13).painted("Black")
        helmet += box(0.18, 0.16, 0.018, 0.006).turned(x=14).moved(0, 0.155, 0.225).painted(paint)
        helmet += box(0.13, 0.09, 0.06, 0.02).moved(0, 0.135, 0.05).painted(paint)
        shelf += helmet.moved(x, 0.02, z)
    for x, z, paint in ((0.36, 1.46, "Yellow"), (0.34, 0.96, "Green")):
        shelf += box(0.16, 0.22, 0.20, 0.01).moved(x, 0, z + 0.11).painted(paint)
    for x in (-0.32, -0.16, 0.08, 0.24):
        boot = plate(rounded([(-0.13, 0), (0.15, 0), (0.15, 0.07), (0.0, 0.12), (-0.01, 0.36), (-0.12, 0.36)], 0.02),
                     0.10, 0.02)
        shelf += boot.moved(x, 0, 0.465).painted("Cream" if x < 0 else "Black")
    return shelf


def _box():
    chest = (box(0.62, 0.42, 0.36, 0.03).moved(z=0.20).painted("Blue")
             + box(0.64, 0.44, 0.09, 0.03).moved(z=0.42).painted("Cream"))
    return (chest + rod((-0.2, 0.24, 0.36), (0.2, 0.24, 0.36), 0.012, 6).painted("Steel")).turned(z=-12)


def _lights():
    line = curve([(-SIDE, BACK + 0.3, 2.72), (-1.1, BACK + 0.4, 2.52), (0, BACK + 0.4, 2.64), (1.1, BACK + 0.4, 2.52),
                  (SIDE, BACK + 0.3, 2.72)], 4)
    lights = tube(line, 0.006, 3).painted("Black")
    for x, y, z in line[1:-1:2]:
        lights += ball(0.045, 6, 4).moved(x, y, z - 0.05).painted("Light")
    return lights
