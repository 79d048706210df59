"""The workshop in which bikes are shown: an open gate to the desert behind a turntable. Looked at from the front, so the
camera stands at +y and looks towards -y. The turntable is an object of its own."""


import numpy as np

from colors import palette
from kit import export
from kit.shape import around, box, join, lathe, plate, rod, rounded, sheet

BACK, FRONT, SIDE, TALL, GATE = -3.2, 10.4, 2.6, 3.6, 1.02  # the gate's half width
MIDDLE, LONG = (FRONT + BACK) / 2, FRONT - BACK


def make():
    # The window is high and narrow: what should be seen stands close to the gate.
    room = _floor() + _walls() + _view() + _bench().moved(-1.62, -2.75, 0) + _chest().moved(1.52, -2.85, 0)
    room += _tyres().moved(1.62, -1.95, 0) + _lamps() + _banners() + _fuel().moved(1.40, -2.80, 1.14)
    print("  triangles:", room.triangles)
    return list(export.save_parts("Props", {"garage": room, "turntable": turntable()}, palette(), "props_surface",
                                  {"turntable": (0, 0, 0.075)}).values())


def turntable():
    disc = lathe([(0.0, 1.30), (0.055, 1.30), (0.075, 1.27), (0.075, 0.001)], 40, "z", caps=False).painted("GraphiteLight")
    ring = lathe([(0.060, 1.302), (0.079, 1.275), (0.079, 1.215), (0.070, 1.210)], 40, "z",
                 caps=False).painted("Orange")
    lines = around(box(0.02, 0.75, 0.004).moved(0, 0.72, 0.076), 12, "z").painted("Graphite")
    return disc + ring + lines


def _floor():
    floor = plate([(-SIDE, BACK), (SIDE, BACK), (SIDE, FRONT), (-SIDE, FRONT)], 0.04, 0,
                  "z").moved(z=-0.02).painted("Concrete")
    for x in (-1.2, 1.2):
        floor += box(0.012, LONG, 0.002).moved(x, MIDDLE, 0.001).painted("ConcreteDark")
    for y in (-1.8, 0.2, 2.2, 4.2, 6.2, 8.2):
        floor += box(2 * SIDE, 0.012, 0.002).moved(0, y, 0.001).painted("ConcreteDark")
    # The evening lies on the floor behind the gate.
    floor += plate([(-GATE, BACK), (GATE, BACK), (GATE + 0.75, -0.2), (-GATE + 0.75, -0.2)], 0.002, 0,
                   "z").moved(z=0.001).painted("RockFar")
    border = lathe([(0, 1.62), (0.003, 1.62), (0.003, 1.54), (0, 1.54)], 40, "z", caps=False).painted("Yellow")
    return floor + border


def _walls():
    """Ribbed panels, a steel frame round the gate, beams below the roof."""
    walls = join()
    for x in np.arange(-SIDE + 0.15, SIDE, 0.30):
        if abs(x) > GATE + 0.2:
            walls += box(0.24, 0.05, TALL).moved(x, BACK, TALL / 2).painted("GraphiteLight")
    walls += box(2 * SIDE, 0.04, TALL - 2.75).moved(0, BACK - 0.02, (TALL + 2.75) / 2).painted("Graphite")
    for side in (-1, 1):
        walls += (box(SIDE - GATE, 0.03, TALL).moved(side * (SIDE + GATE) / 2, BACK - 0.03, TALL / 2)
                  .painted("Graphite"))
        walls += box(0.05, LONG, TALL).moved(side * SIDE, MIDDLE, TALL / 2).painted("Graphite")
        walls += box(0.04, LONG, 0.16).moved(side * (SIDE - 0.04), MIDDLE, 1.05).painted("Orange")
        walls += box(0.16, 0.16, TALL).moved(side * (GATE + 0.08), BACK + 0.06, TALL / 2).painted("SteelDark")
    # The rolled-up gate.
    walls += box(2 * GATE + 0.3, 0.22, 0.30, 0.06).moved(0, BACK + 0.12, 2.80).painted("SteelDark")
    for i in range(3):
        walls += box(2 * GATE, 0.03, 0.10).moved(0, BACK + 0.06, 2.59 - i * 0.11).painted("Steel")
    for y in (-2.4, -0.6, 1.2):
        walls += box(2 * SIDE, 0.12, 0.20).moved(0, y, TALL - 0.1).painted("SteelDark")
    return walls


def _view():
    """Evening outside: sand, table mountains and the sky on a bent screen."""
    view = plate([(-14, BACK - 16), (14, BACK - 16), (6, BACK), (-6, BACK)], 0.02, 0,
                 "z").moved(z=-0.05).painted("Sand")
    grid = [[(x, BACK - 16 + 0.02 * x * x, z) for x in np.linspace(-14, 14, 7)] for z in (-0.1, 9.0)]
    points = np.array(grid)
    view += sheet(points, 0.05, (1, 1), lip=False).printed("Sky", (-14, -0.1, 14, 9.0), "xz")
    butte = [(-1.15, 0), (-0.85, 0.20), (-0.66, 0.30), (-0.58, 0.82), (-0.50, 0.96), (-0.20, 1.0), (0.28, 0.97),
             (0.36, 0.84),
             (0.52, 0.80), (0.60, 0.36), (0.82, 0.24), (1.2, 0)]
    for x, y, wide, tall, paint in ((-5.4, 15.2, 2.6, 2.1, "RockFar"), (0.6, 15.0, 1.5, 1.5, "RockFar"),
                                    (6.0, 15.3, 2.8, 1.9, "RockFar"),
                                    (-2.5, 12.5, 1.5, 2.0, "RockRed"), (3.4, 13.0, -1.7, 1.6, "RockRed")):
        view += plate([(px * wide, pz * tall) for px, pz in butte], 0.6, 0.12,
                      "y").moved(x, BACK - y, -0.35).painted(paint)
    return view


def _bench():
    bench = (box(1.15, 0.62, 0.05, 0.01).moved(z=0.90).painted("Wood")
             + box(1.10, 0.56, 0.04).moved(z=0.30).painted("WoodDark"))
    for x in (-0.52, 0.52):
        for y in (-0.25, 0.25):
            bench += box(0.06, 0.06, 0.88).moved(x, y, 0.44).painted("SteelDark")
    # A vice, a few tins, and the board with tools on the wall.
    bench += box(0.10, 0.16, 0.12, 0.02).moved(0.40, 0.18, 0.985).painted("Blue")
    bench += rod((0.40, 0.26, 0.98), (0.40, 0.42, 0.98), 0.012, 6).painted("Steel")
    for x, color, tall in ((-0.42, "Orange", 0.20), (-0.28, "Cream", 0.15), (-0.16, "Green", 0.17)):
        bench += lathe([(0, 0.05), (tall, 0.05), (tall + 0.02, 0.025)], 10, "z").moved(x, 0.0, 0.925).painted(color)
    bench += box(1.25, 0.03, 0.80).moved(0, -0.42, 1.65).painted("WoodDark")
    for i, (long, color) in enumerate(((0.40, "Steel"), (0.34, "Red"), (0.28, "Steel"), (0.36, "Yellow"),
                                       (0.24, "Steel"), (0.42, "Steel"))):
        x = -0.50 + i * 0.20
        bench += box(0.030, 0.02, long, 0.006).moved(x, -0.39, 1.88 - long / 2).painted(color)
        bench += box(0.065, 0.02, 0.07, 0.012).moved(x, -0.39, 1.90).painted("Steel")
    return bench


def _chest():
    chest = box(0.95, 0.50, 0.98, 0.02).moved(z=0.62).painted("Orange")
    for i, tall in enumerate((0.10, 0.10, 0.14, 0.18, 0.24)):
        z = 1.02 - sum((0.10, 0.10, 0.14, 0.18, 0.24)[:i]) - tall / 2 - i * 0.015
        chest += box(0.87, 0.02, tall, 0.006).moved(0, 0.255, z).painted("GraphiteDark")
        chest += box(0.60, 0.025, 0.018).moved(0, 0.272, z + tall * 0.25).painted("Steel")
    for x in (-0.38, 0.38):
        chest += lathe([(-0.03, 0.06), (0.03, 0.06)], 10).moved(x, 0.12, 0.06).painted("Rubber")
    return chest + box(0.97, 0.52, 0.03, 0.008).moved(z=1.125).painted("GraphiteDark")


def _tyres():
    """Three worn ones on a pile."""
    pile = join()
    for i in range(3):
        tyre = lathe([(-0.05, 0.235), (-0.06, 0.29), (-0.035, 0.33), (0.035, 0.33), (0.06, 0.29), (0.05, 0.235)], 18,
                     "z",
                     caps=False).painted("Rubber")
        pile += tyre.moved(0.03 * (i % 2), 0.02 * i, 0.06 + i * 0.122)
    return pile


def _lamps():
    lamps = join()
    for x in (-1.5, 1.5):
        lamps += box(0.14, 1.5, 0.05, 0.01).moved(x, 0.3, 3.10).painted("SteelDark")
        lamps += box(0.10, 1.44, 0.02).moved(x, 0.3, 3.07).painted("Light")
        for y in (-0.3, 0.9):
            lamps += rod((x, y, 3.12), (x, y, TALL), 0.006, 4).painted("Black")
    return lamps


def _banners():
    def banner(picture, x, z, wide, tall):
        cloth = box(wide, 0.02, tall).moved(x, BACK + 0.09, z).painted("Graphite")
        # Seen from the front, +x lies to the left.
        return cloth.printed(picture, (x + wide / 2, z - tall / 2, x - wide / 2, z + tall / 2), "xz",
                             facing=(0, 1, 0))

    return (banner("Dirt", 0, 3.22, 1.60, 0.56) + banner("Banner", 1.72, 2.42, 1.05, 0.36)
            + banner("BannerGreen", -1.72, 2.62, 1.05, 0.36))


def _fuel():
    can = plate(rounded([(-0.17, 0), (0.17, 0), (0.17, 0.40), (0.06, 0.47), (-0.17, 0.47)], 0.03), 0.16, 0.02,
                "y").painted("Red")
    can += rod((0.10, 0, 0.42), (0.17, 0, 0.50), 0.025, 8).painted("Yellow")
    return can + rod((-0.10, 0, 0.50), (0.03, 0, 0.50), 0.014, 6).painted("Red")


