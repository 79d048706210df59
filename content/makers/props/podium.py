"""Where the four riders of a race stand in the end: three steps and a place beside them, before a wall of sponsors."""
import numpy as np

from colors import palette
from kit import export
from kit.shape import box, curve, join, lathe, plate, rod, sheet, tube

# x of the middle, height, picture; x points right in the game, so to the left of the picture.
STEPS = [(0.0, 0.56, "One"), (0.98, 0.38, "Two"), (-0.98, 0.22, "Three")]


def make():
    stage = join()
    for x, tall, number in STEPS:
        step = box(0.94, 0.90, tall, 0.025).moved(x, 0, tall / 2).painted("Graphite")
        half, z = tall * 0.40, tall * 0.48
        sign = plate([(x - half, z - half), (x + half, z - half), (x + half, z + half), (x - half, z + half)], 0.01,
                     0, "y")
        stage += step + sign.moved(y=0.45).painted("Graphite").printed(
            number, (x + half, z - half, x - half, z + half), "xz", facing=(0, 1, 0))
        stage += box(0.96, 0.92, 0.030, 0.008).moved(x, 0, tall).painted("Orange")
    stage += box(0.90, 0.90, 0.06, 0.015).moved(-1.96, 0.1, 0.03).painted("GraphiteLight")
    ground = lathe([(-0.02, 7), (0.0, 7), (0.0, 0.001)], 24, "z", caps=False).painted("Sand")
    print("  triangles:", (stage + ground + _wall() + _truss()).triangles)
    shapes = {"podium": stage + ground + _wall() + _truss()}
    return list(export.save_parts("Props", shapes, palette(), "props_surface").values())


def _wall():
    wall = box(5.6, 0.06, 2.5, 0.01).moved(0, -1.15, 1.45).painted("GraphiteDark")
    logos = ("Dirt", "Banner", "BannerGreen")
    for row in range(5):
        for column in range(4):
            x, z = -1.95 + column * 1.30, 0.46 + row * 0.50
            sign = plate([(x - 0.56, z - 0.19), (x + 0.56, z - 0.19), (x + 0.56, z + 0.19), (x - 0.56, z + 0.19)],
                         0.01, 0, "y")
            wall += sign.moved(y=-1.115).painted("Graphite").printed(
                logos[(row + column) % 3], (x + 0.56, z - 0.19, x - 0.56, z + 0.19), "xz", facing=(0, 1, 0))
    return wall


def _truss():
    """Lights above, flags at the sides."""
    truss = join()
    for z in (2.98, 3.20):
        truss += rod((-3.0, -1.0, z), (3.0, -1.0, z), 0.025, 6).painted("Steel")
    for x in np.linspace(-2.9, 2.9, 13):
        truss += rod((x, -1.0, 2.98), (x + 0.22 * (-1) ** round(x * 2), -1.0, 3.20), 0.012, 4).painted("Steel")
    for side in (-1, 1):
        truss += rod((side * 3.0, -1.0, 0), (side * 3.0, -1.0, 3.25), 0.035, 6).painted("Steel")
        pole = rod((side * 2.75, -0.4, 0), (side * 2.75, -0.4, 2.9), 0.018, 6).painted("Cream")
        rows = [[(side * (2.77 + t * 0.62), -0.4 + 0.07 * np.sin(t * 6), z - 0.10 * t) for t in np.linspace(0, 1, 5)]
                for z in (1.35, 2.1, 2.85)]
        truss += pole + sheet(rows, 0.006, (1, 1), lip=False).painted("Orange" if side < 0 else "Cream")
    for x in (-1.8, -0.6, 0.6, 1.8):
        lamp = lathe([(-0.10, 0.05), (0.04, 0.09), (0.06, 0.08)], 8, "y").painted("Black")
        truss += ((lamp + lathe([(0.055, 0.078), (0.060, 0.001)], 8, "y", caps=False).painted("Light")).turned(x=-35)
                  .moved(x, -0.92, 2.90))
    line = curve([(-3.0, -0.95, 2.9), (-1.5, -0.9, 2.62), (0, -0.9, 2.74), (1.5, -0.9, 2.62), (3.0, -0.95, 2.9)], 4)
    truss += tube(line, 0.005, 3).painted("Black")
    for i, (x, y, z) in enumerate(line[1:-1]):
        flag = plate([(x - 0.08, z), (x + 0.08, z), (x, z - 0.20)], 0.004, 0, "y").moved(y=y)
        truss += flag.painted(("Orange", "Cream", "Yellow", "Blue")[i % 4])
    return truss
