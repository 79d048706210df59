"""The end of a race: four steps with their numbers, and the stage that they stand on, with a truss of lamps."""
import numpy as np

from colors import palette
from kit import export
from kit.shape import box, join, lathe, plate, rod

# x of the middle, height, picture; x points right in the game, so to the left of the picture. There is room for a
# rider and his bike on each.
STEPS = [(0.0, 0.92, "One"), (1.3, 0.74, "Two"), (-1.3, 0.59, "Three"), (-2.6, 0.46, "Four")]
WIDE, DEEP = 1.24, 2.2


def make():
    steps = join()
    for x, tall, number in STEPS:
        steps += box(WIDE, DEEP, tall, 0.025).moved(x, 0, tall / 2).painted("Graphite")
        half, z = 0.15, tall - 0.17
        sign = plate([(x - half, z - half), (x + half, z - half), (x + half, z + half), (x - half, z + half)], 0.01,
                     0, "y")
        steps += sign.moved(y=DEEP / 2).painted("Graphite").printed(
            number, (x + half, z - half, x - half, z + half), "xz", facing=(0, 1, 0))
        steps += box(WIDE + 0.02, DEEP + 0.02, 0.030, 0.008).moved(x, 0, tall).painted("Orange")
    stage = lathe([(-0.02, 17), (0.0, 17), (0.0, 0.001)], 24, "z", caps=False).painted("GraphiteDark") + _truss()
    print("  triangles:", steps.triangles, stage.triangles)
    return list(export.save_parts("Props", {"podium": steps, "winners-stage": stage}, palette(), "props_surface").values())


def _truss():
    """It frames the wall behind."""
    truss, wide, deep = join(), 4.3, -2.5
    for z in (4.98, 5.22):
        truss += rod((-wide, deep, z), (wide, deep, z), 0.03, 5).painted("Steel")
    for x in np.linspace(-wide + 0.1, wide - 0.3, 17):
        truss += rod((x, deep, 4.98), (x + 0.25, deep, 5.22), 0.014, 3).painted("Steel")
    for side in (-1, 1):
        truss += box(0.22, 0.22, 5.3, 0.02).moved(side * wide, deep, 2.65).painted("Steel")
    for x in (-3, 3):  # in the middle they would peep out behind the result
        lamp = lathe([(-0.13, 0.07), (0.05, 0.12), (0.08, 0.11)], 8, "y").painted("Black")
        truss += ((lamp + lathe([(0.081, 0.100), (0.095, 0.001)], 8, "y", caps=False).painted("Light")).turned(x=-40)
                  .moved(x, deep + 0.12, 4.86))
    return truss
