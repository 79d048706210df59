"""Three trophies, for low, middle and high leagues, in white: the game tints them with the league's metal. And the rays
that shine behind them."""
import math

import numpy as np

from kit import export
from kit.machine import spokes
from kit.palette import Palette
from kit.shape import Shape, around, box, curve, join, lathe, plate, rounded, sweep, rectangle


def make():
    colors = (Palette("trophy", 64, 2).color("Metal", "#ffffff", 0.25, 1.0).color("Base", "#3a3a40", 0.5)
              .color("Shade", "#b8b8b8", 0.35, 1.0))
    shapes = {"trophy_low": _base(0.22) + _wheel(0.30).moved(z=0.52), "trophy_middle": _base(0.24) + _cup(),
              "trophy_high": _base(0.26) + _cup().scaled(0.9).moved(z=0.02) + _wings()
              + _wheel(0.17).moved(0, 0, 0.96)}
    made = export.save_parts("Props", shapes, colors)
    rays = Palette("shine", 64, 2).picture("Ray", (0, 0, 64, 64), _fade)
    made.update(export.assemble({"shine": _shine()}, rays, export.material(rays, "Props", name="Glow")))
    export.save("Props/shine", [made["shine"]])
    for i, thing in enumerate(made.values()):
        thing.location.x = i * 1.1
    return list(made.values())


def _base(radius):
    base = lathe([(0, radius), (0.03, radius), (0.05, radius * 0.94), (0.13, radius * 0.80), (0.14, radius * 0.74)],
                 6, "z").painted("Base")
    plaque = plate(rounded([(-0.09, 0.055), (0.09, 0.055), (0.08, 0.115), (-0.08, 0.115)], 0.008), 0.008, 0.002, "y")
    return base + plaque.turned(x=-17).moved(y=radius * 0.82, z=-0.015).painted("Metal")


def _wheel(radius):
    """A knobbly wheel, facing the viewer."""
    body = radius * 0.90
    tyre = lathe([(-0.034, body * 0.80), (-0.042, body * 0.93), (-0.02, body), (0.02, body), (0.042, body * 0.93),
                  (0.034, body * 0.80)], 28, caps=False)
    knobs = around(join(box(0.028, radius * 0.13, radius * 0.12).moved(0.016, 0, body),
                        box(0.028, radius * 0.13, radius * 0.12)
                        .moved(-0.016, 0, body).turned(x=9)), 20)
    wheel = (tyre.painted("Shade") + knobs.painted("Shade")
             + lathe([(-0.03, body * 0.81), (-0.024, body * 0.74), (0.024, body * 0.74), (0.03, body * 0.81)], 28,
                     caps=False).painted("Metal"))
    star = [(math.sin(i * math.pi / 5) * radius * (0.42 if i % 2 == 0 else 0.19),
             math.cos(i * math.pi / 5) * radius * (0.42 if i % 2 == 0 else 0.19)) for i in range(10)]
    wheel += spokes(radius * 0.2, body * 0.76, 20, 0.012, 0.0035).painted("Metal")
    wheel += plate(star, 0.045, 0.012).painted("Metal")
    stem = lathe([(0.13, 0.05), (0.18, 0.028), (0.52 - radius * 0.9, 0.035)], 10,
                 "z").painted("Metal") if radius > 0.2 else Shape()
    return wheel.turned(z=90) + stem.moved(z=-0.52)


def _cup():
    cup = lathe([(0.13, 0.085), (0.15, 0.04), (0.26, 0.026), (0.34, 0.045), (0.37, 0.12), (0.50, 0.195),
                 (0.68, 0.225), (0.80, 0.235), (0.81, 0.222),
                 (0.68, 0.205), (0.50, 0.16), (0.42, 0.001)], 24, "z", caps=False).painted("Metal")
    cup += lathe([(0.615, 0.219), (0.63, 0.228), (0.65, 0.228), (0.665, 0.224)], 24, "z", caps=False).painted("Shade")
    handle = curve([(0.215, 0, 0.72), (0.33, 0, 0.74), (0.36, 0, 0.62), (0.27, 0, 0.49), (0.165, 0, 0.465)], 4)
    return cup + sweep(handle, rectangle(0.030, 0.022, 0.006, 1), up=(0, 1, 0)).both_sides().painted("Metal")


def _wings():
    wings = join()
    for i, (long, lift) in enumerate(((0.46, 0.30), (0.40, 0.17), (0.32, 0.06))):
        feather = plate(rounded([(0.0, -0.035), (long * 0.7, lift * 0.6 - 0.04), (long, lift + 0.03),
                                 (long * 0.6, lift * 0.75 + 0.05), (0, 0.05)], 0.02), 0.022, 0.007, "y")
        wings += feather.moved(0.20, -0.01 * i, 0.66 - i * 0.085)
    return wings.both_sides().painted("Metal")


def _fade(c, w, h):
    for y in range(h):
        light = (1 - y / (h - 1)) ** 1.6
        c.set_source_rgb(light, light, light)
        c.rectangle(0, y, w, 1)
        c.fill()


def _shine():
    """Flat rays, seen from +y, that fade towards their ends. They are drawn by adding light."""
    points, faces, uvs = [], [], []
    for i in range(16):
        angle, wide, long = math.tau * i / 16, 0.085 if i % 2 else 0.05, 1.0 if i % 2 else 0.75
        points += [(0, 0, 0)] + [(math.sin(a) * long, 0, math.cos(a) * long) for a in (angle - wide, angle + wide)]
        faces.append((i * 3, i * 3 + 1, i * 3 + 2))
        uvs.append(np.array([(0.5, 1), (0.5, 0), (0.5, 0)]))
    return Shape(points, faces, ["Ray"] * 16, uvs).moved(z=0.55)
