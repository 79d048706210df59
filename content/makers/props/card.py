"""The card on which a box shows a reward: its picture stands in front of the rays, in the reward's colour. All of it is
grey, because the game colours it."""
import math
import os

from kit import export
from kit.palette import Palette, fill, lettering, polygon
from kit.shape import plate, rounded

WIDE, TALL = 1.0, 1.4


def colors():
    p = Palette("reward_card", 512, 16).color("Rim", "#ffffff", 0.3).color("Edge", "#8c8c8c", 0.4)

    def rays(c, w, h):
        fill(c, "#2c2c2c")
        x, y, far = w / 2, h * 0.44, h
        for ray in range(0, 24, 2):
            a, b = math.tau * ray / 24, math.tau * (ray + 1) / 24
            polygon(c, "#444444", [(x, y), (x + far * math.cos(a), y + far * math.sin(a)),
                                   (x + far * math.cos(b), y + far * math.sin(b))])
        import cairo
        shine = cairo.RadialGradient(x, y, 0, x, y, h * 0.62)
        for at, light, alpha in ((0, 0.8, 0.7), (0.4, 0.6, 0.3), (0.75, 0.2, 0.1), (1, 0, 0.55)):
            shine.add_color_stop_rgba(at, light, light, light, alpha)
        c.set_source(shine)
        c.paint()
        polygon(c, "#1c1c1c", [(0, h * 0.83), (w, h * 0.78), (w, h), (0, h)])
        polygon(c, "#e0e0e0", [(0, h * 0.82), (w, h * 0.77), (w, h * 0.785), (0, h * 0.835)])

    def back(c, w, h):
        fill(c, "#3c3c3c")
        for stripe in range(-8, 16, 2):
            polygon(c, "#4a4a4a", [(stripe * w / 8, 0), ((stripe + 1) * w / 8, 0), ((stripe + 5) * w / 8, h),
                                   ((stripe + 4) * w / 8, h)])
        polygon(c, "#f0f0f0", [(0, h * 0.44), (w, h * 0.36), (w, h * 0.58), (0, h * 0.66)])
        c.save()
        c.translate(w / 2, h * 0.51)
        c.rotate(-0.11)
        lettering(c, "DUSTLINE", "#262626", 0, 0, h * 0.13, width=w * 0.84)
        c.restore()

    p.picture("Front", (0, 64, 256, 360), rays)
    return p.picture("Back", (256, 64, 256, 360), back)


def _corners(wide, tall, radius):
    x, z = wide / 2, tall / 2
    return rounded([(-x, -z), (x, -z), (x, z), (-x, z)], radius, 4)


def make():
    card = plate(_corners(WIDE, TALL, 0.09), 0.035, 0.008, "y").painted("Rim")
    x, z = WIDE / 2 - 0.04, TALL / 2 - 0.04
    card += (plate(_corners(WIDE - 0.08, TALL - 0.08, 0.06), 0.006, 0, "y").moved(y=0.018).painted("Edge")
             .printed("Front", (x, -z, -x, z), "xz", facing=(0, 1, 0)))
    card += (plate(_corners(WIDE - 0.08, TALL - 0.08, 0.06), 0.006, 0, "y").moved(y=-0.018).painted("Edge")
             .printed("Back", (-x, -z, x, z), "xz", facing=(0, -1, 0)))
    return list(export.save_parts("Props", {"card": card}, colors()).values())
