"""A dark strip with arrows and lamps, for bikes that ride along before a camera. It is made of pieces of 12 metres."""
from colors import palette
from kit import export
from kit.shape import ball, box, join, plate, rod

LENGTH = 12


def make():
    strip = plate([(-9, 0), (9, 0), (9, LENGTH), (-9, LENGTH)], 0.04, 0, "z").moved(z=-0.04).painted("GraphiteDark")
    for y in (1.5, 4.5, 7.5, 10.5):
        for side in (1, -1):
            arrow = box(1.25, 0.16, 0.012).turned(z=-28 * side).moved(side * 0.56, y, 0.002)
            strip += arrow.painted("Orange" if y in (1.5, 7.5) else "GraphiteLight")
    for side in (1, -1):
        strip += box(0.12, LENGTH, 0.014).moved(side * 2.3, LENGTH / 2, 0.002).painted("GraphiteLight")
        for y in (3, 9):
            strip += join(rod((side * 3.1, y, 0), (side * 3.1, y, 0.62), 0.035, 6).painted("Steel"), ball(0.085, 8, 5).moved(side * 3.1, y, 0.68).painted("Light"))
    print("  triangles:", strip.triangles)
    return list(export.save_parts("Props", {"runway": strip}, palette(), "props_surface").values())
