"""The trader's stall of the paddock, empty: content/stages/stall.xml puts his wares on it."""
import math

from colors import palette
from kit import export
from kit.shape import box, join, lathe, plate, rod, sheet

WIDE, HIGH = 3.9, 2.75  # between the posts, and up to the roof's back edge


def make():
    look = export.material(palette(), "Props", "props_surface")
    stall = join(counter(), wall(), roof())
    made = export.assemble({"stall": stall}, palette(), look)
    export.save("Props/stall", list(made.values()))
    print(f"  stall: {stall.triangles} triangles")
    return list(made.values())


def counter():
    made = box(WIDE, 0.80, 0.07, 0.02).moved(z=0.96).painted("GraphiteLight") + box(WIDE - 0.1, 0.70, 0.92).moved(z=0.46).painted("Wood")
    for i in range(11):
        made += box(0.30, 0.03, 0.90, 0.01).moved((i - 5) * 0.345, -0.36, 0.46).painted("Wood" if i % 2 else "WoodDark")
    return made + box(WIDE + 0.02, 0.03, 0.05).moved(y=-0.41, z=0.96).painted("Orange")


def wall():
    """Boards at the back with a shelf. A sign would stand behind the shop's tabs, half hidden."""
    made = box(WIDE, 0.05, HIGH - 0.2).moved(y=1.30, z=(HIGH - 0.2) / 2).painted("Cream")
    for i in range(8):
        made += box(0.02, 0.012, HIGH - 0.2).moved((i - 3.5) * 0.49, 1.272, (HIGH - 0.2) / 2).painted("Canvas")
    made += box(WIDE - 0.2, 0.36, 0.04, 0.01).moved(y=1.10, z=1.42).painted("Wood")
    for x in (-1.6, 0, 1.6):
        made += plate([(1.27, 1.20), (1.27, 1.42), (0.98, 1.42)], 0.04, 0).moved(x=x).painted("SteelDark")
    posts = [rod((x, y, 0), (x, y, z), 0.035, 6) for x in (-WIDE / 2, WIDE / 2) for y, z in ((-0.55, 2.37), (1.28, HIGH - 0.03))]
    return made + join(*posts).painted("Steel")


def roof():
    """Striped cloth that falls to the front, with a fringe of half discs."""
    made, stripes = join(), 12
    step = (WIDE + 0.3) / stripes
    low, high = (-0.95, 2.32), (1.40, HIGH)
    disc = [(-step / 2, 0)] + [(-step / 2 * math.cos(a), -0.10 - 0.13 * math.sin(a)) for a in (i * math.pi / 8 for i in range(9))] + [(step / 2, 0)]
    for i in range(stripes):
        x, paint = (i - stripes / 2 + 0.5) * step, "Orange" if i % 2 else "Cream"
        rows = [[(x - step / 2, y, z), (x + step / 2, y, z)] for y, z in (low, (0.2, 2.50), high)]
        made += (sheet(rows, 0.012, (1, 2), lip=False) + plate(disc[::-1], 0.012, 0, "y").moved(x, low[0], low[1])).painted(paint)
    return made + rod((-WIDE / 2 - 0.15, low[0], low[1]), (WIDE / 2 + 0.15, low[0], low[1]), 0.022, 6).painted("Steel")
