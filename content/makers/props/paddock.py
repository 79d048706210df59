"""What stands about on a race weekend: the team's van, a canopy, flags, tyres, cones. One file each, to be placed freely;
content/stages/paddock.xml is one such place."""
import numpy as np

from colors import palette
from kit import export
from kit.shape import ball, box, curve, join, lathe, plate, rod, rounded, sheet, tube


def make():
    things = {"van": van(), "canopy": canopy(), "flag_orange": flag("Orange", "Cream"),
              "flag_graphite": flag("GraphiteLight", "Orange"),
              "tyres": tyres(), "cone": cone(), "chair": chair(), "toolbox": toolbox(), "stand": stand()}
    made = {}
    look = export.material(palette(), "Props", "props_surface")
    for name, shape in things.items():
        made.update(export.assemble({name: shape}, palette(), look))
        export.save("Props/" + name, [made[name]])
        print(f"  {name}: {shape.triangles} triangles")
    for i, thing in enumerate(made.values()):
        thing.location = (i % 5 * 3.4 - 6, i // 5 * 5, 0)
    return list(made.values())


def van():
    side = [(-2.70, 0.42), (-2.70, 2.42), (-2.52, 2.58), (1.05, 2.60), (1.55, 2.42), (2.20, 1.50), (2.86, 1.26),
            (2.98, 0.98), (2.98, 0.42)]
    body = plate(rounded(side, 0.10, 2), 2.02, 0.09).painted("Cream")
    body = body.painted("GraphiteLight", lambda p: p[2] < 0.72)
    for wall in (-1, 1):
        # The team's colours along the cargo room; mirrored so that the lettering reads on both sides.
        for points, paint in (([(-2.62, 0.80), (0.9, 0.80), (1.35, 1.22), (-2.62, 1.05)], "Orange"),
                              ([(-2.62, 1.10), (1.40, 1.28), (1.46, 1.34), (-2.62, 1.20)], "Graphite")):
            body += plate(points, 0.008, 0).moved(x=wall * 1.012).painted(paint)
        sign = plate([(-2.35, 1.40), (0.25, 1.40), (0.25, 2.30), (-2.35, 2.30)], 0.008, 0).moved(x=wall * 1.012)
        body += sign.painted("Cream").printed("Dirt", (-2.35, 1.40, 0.25, 2.30)
                                              if wall > 0 else (0.25, 1.40, -2.35, 2.30), "yz", facing=(wall, 0, 0))
        body += plate([(0.72, 1.52), (2.02, 1.52), (1.50, 2.24), (0.72, 2.28)], 0.010,
                      0).moved(x=wall * 1.012).painted("Black")
        body += box(0.20, 0.10, 0.26, 0.03).moved(wall * 1.13, 1.86, 1.58).painted("Black")
        for y in (-1.72, 1.98):
            body += lathe([(-0.012, 0.46), (0.012, 0.46)], 16).moved(wall * 1.008, y, 0.44).painted("Black")
            wheel = (lathe([(-0.12, 0.36), (0.10, 0.37), (0.12, 0.33), (0.12, 0.24)], 18).painted("Rubber")
                     + lathe([(0.09, 0.24), (0.125, 0.20), (0.10, 0.05)], 10).painted("Steel"))
            body += (wheel if wall > 0 else wheel.mirrored()).moved(wall * 0.93, y, 0.37)
    glass = sheet([[(x, 2.155 - 0.05 * x * x, 1.57) for x in (-0.88, 0, 0.88)],
                   [(x, 1.60 - 0.05 * x * x, 2.36) for x in (-0.80, 0, 0.80)]], 0.02, (1, 1), lip=False)
    body += glass.moved(y=0.035).painted("Black") + box(1.4, 0.06, 0.24, 0.02).moved(0, 2.96, 0.92).painted("Black")
    for x in (-0.80, 0.80):
        body += box(0.30, 0.08, 0.17, 0.03).moved(x, 2.93, 1.06).painted("Light")
        body += box(0.12, 0.03, 0.34, 0.01).moved(x * 1.16, -2.71, 1.20).painted("Red")
    return (body + box(0.02, 0.02, 1.9).moved(0, -2.705, 1.50).painted("Graphite")
            + box(2.04, 0.12, 0.16, 0.04).moved(0, 2.98, 0.50).painted("Black"))


def canopy():
    roof, half = join(), 1.5
    for i in range(4):
        panel = sheet([[(-half, half, 2.25), (0, half, 2.20), (half, half, 2.25)],
                       [(-0.75, 0.75, 2.66), (0, 0.75, 2.64), (0.75, 0.75, 2.66)],
                       [(-0.02, 0.02, 3.05), (0, 0.02, 3.05), (0.02, 0.02, 3.05)]], 0.012, (1, 1),
                       lip=False).painted("Orange")
        edge = plate([(-half, 1.97), (half, 1.97), (half, 2.25), (-half, 2.25)], 0.012, 0,
                     "y").moved(y=half).painted("Graphite")
        sign = plate([(-0.40, 1.99), (0.40, 1.99), (0.40, 2.23), (-0.40, 2.23)], 0.006, 0, "y").moved(y=half + 0.008)
        sign = sign.painted("Graphite").printed("Dirt", (0.40, 1.99, -0.40, 2.23), "xz", facing=(0, 1, 0))
        roof += (panel + edge + sign).turned(z=90 * i)
        roof += rod((half - 0.03, half - 0.03, 0), (half - 0.03, half - 0.03, 2.25), 0.022,
                    6).turned(z=90 * i).painted("Steel")
        roof += box(0.16, 0.16, 0.10, 0.02).moved(half - 0.03, half - 0.03, 0.05).turned(z=90 * i).painted("Black")
    return roof


def flag(cloth, mark):
    """A tall one like a feather, with a bent pole."""
    line = curve([(0, 0, 0), (0, 0, 1.6), (-0.04, 0, 2.7), (-0.30, 0, 3.28), (-0.62, 0, 3.32)], 4)
    made = tube(line, np.linspace(0.022, 0.010, len(line)), 5).painted("Steel")
    rows = [[(x0, 0, z), ((x0 + x1) / 2, 0.05, z), (x1, 0, z)]
            for x0, x1, z in ((-0.03, -0.66, 0.75), (-0.03, -0.74, 1.5), (-0.05, -0.76, 2.5), (-0.26, -0.72, 3.18))]
    sail = (sheet(rows, 0.008, (3, 1), lip=False).painted(cloth)
            .painted(mark, lambda p: 1.25 < p[2] < 1.60 or 1.72 < p[2] < 1.86))
    return made + sail + lathe([(0, 0.20), (0.05, 0.18), (0.07, 0.04)], 10, "z").painted("Black")


def tyres():
    pile = join()
    for i, (x, y, paint) in enumerate(((0, 0, "Rubber"), (0.02, 0.02, "Cream"), (-0.02, 0, "Rubber"),
                                       (0.01, -0.02, "Rubber"))):
        one = lathe([(-0.07, 0.20), (-0.085, 0.29), (-0.05, 0.335), (0.05, 0.335), (0.085, 0.29), (0.07, 0.20)], 16,
                    "z", caps=False)
        pile += one.moved(x, y, 0.09 + i * 0.17).painted(paint)
    return pile


def cone():
    made = box(0.36, 0.36, 0.03, 0.008).moved(z=0.015).painted("Black")
    for low, high, paint in ((0.03, 0.20, "Orange"), (0.20, 0.31, "Cream"), (0.31, 0.50, "Orange")):
        made += lathe([(low, 0.14 - low * 0.23), (high, 0.14 - high * 0.23)], 12, "z").painted(paint)
    return made


def chair():
    made = join()
    for side in (-0.27, 0.27):
        made += rod((side, -0.22, 0), (side, 0.25, 0.62), 0.012, 5)
        made += rod((side, 0.25, 0), (side, -0.22, 0.52), 0.012, 5)
        made += rod((side, -0.20, 0.44), (side, -0.32, 0.95), 0.012, 5)
        made += box(0.05, 0.46, 0.025, 0.008).moved(side, 0.03, 0.62)
    made = made.painted("SteelDark")
    seat = sheet([[(x, y, z - 0.03 * (1 - abs(x) / 0.26)) for x in (-0.26, 0, 0.26)]
                  for y, z in ((0.24, 0.44), (0.0, 0.41), (-0.20, 0.43), (-0.32, 0.93))], 0.012, (2, 1), lip=False)
    return made + seat.painted("Orange")


def toolbox():
    made = (box(0.56, 0.28, 0.22, 0.015).moved(z=0.11).painted("Red")
            + box(0.58, 0.30, 0.05, 0.012).moved(z=0.235).painted("GraphiteDark"))
    return (made + rod((-0.14, 0, 0.31), (0.14, 0, 0.31), 0.012, 6).painted("Steel")
            + join(*[rod((x, 0, 0.25), (x, 0, 0.31), 0.010, 5) for x in (-0.14, 0.14)]).painted("Steel"))


def stand():
    """Lifts a bike by its skid plate."""
    made = plate([(-0.20, 0.0), (0.20, 0.0), (0.13, 0.36), (-0.13, 0.36)], 0.36, 0.012, "y").painted("GraphiteLight")
    return (made + box(0.34, 0.40, 0.035, 0.01).moved(z=0.375).painted("Orange")
            + ball(0.03, 6, 4).moved(0, 0.2, 0.2).painted("Orange"))
