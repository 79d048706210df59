"""A trophy for each league: its badge (cast/badges.py) as a solid emblem on a stem and a base. And the star of which a
player wins one with each step, and the rays that shine behind a trophy. They look towards -y."""
import math

import numpy as np

from cast import badges
from kit import export
from kit.palette import Palette
from kit.shape import Shape, lathe, plate

SIZE, MIDDLE = 0.52, 0.86  # metres of a badge's unit, and how high its middle stands


def colors():
    palette = Palette("league_trophies", 256, 8)
    for name, (_, body, _) in badges.METALS.items():
        palette.color(name, body, 0.24, 0.45)
    for league in badges.LEAGUES:
        palette.color(league.enamel, league.enamel, 0.12)
    return (palette.color("Base", "#1b1f26", 0.35).color("BaseEdge", "#2f3641", 0.3)
            .color("Unranked", "#2c333e", 0.2).color("Star", "#ffd04a", 0.25, 0.3).color("StarEdge", "#c47a10", 0.3, 0.4))


class Relief:
    """Takes what a badge is drawn with, and makes a plate of every stroke, each a little nearer to the viewer."""

    def __init__(self):
        self.shape, self.depth, self.ground = Shape(), 0.07, 0.0

    def metal(self, shapes, metal, bevel=3, holes=False):
        if holes:  # a ring of plates: its hole is a darker one
            self._add(shapes[:1], metal, 0.032, 0.02)
            self._add(shapes[1:2], "iron", 0.040, 0.004)
            self._add(shapes[2:], metal, 0.046, 0.008)
        else:
            self._add(shapes, metal, 0.07 if bevel == 5 else 0.032, 0.006 + 0.0025 * bevel)

    def enamel(self, shape, color, _rays):
        self._add([shape], "Unranked" if color not in [league.enamel for league in badges.LEAGUES] else color, 0.05, 0.008, 0.022)
        self.ground = 0.042  # the league's sign stands on it

    def _add(self, outlines, paint, thick, bevel, ahead=0.0):
        self.depth -= 0.0055
        for outline in outlines:
            piece = plate(_plain(outline) * SIZE, thick, bevel * SIZE, "y").painted(paint)
            self.shape += piece.moved(y=self.depth - self.ground - ahead, z=MIDDLE)


def _plain(outline, error=0.012):
    """Without the points that hardly turn it, the same ones on both sides."""
    outline = np.asarray(outline, float)
    outline = list(outline[np.linalg.norm(outline - np.roll(outline, 1, 0), axis=1) > 1e-6])
    while len(outline) > 4:
        sides = [(outline[i - 1], outline[(i + 1) % len(outline)]) for i in range(len(outline))]
        off = [abs(np.cross(b - a, point - a)) / max(np.linalg.norm(b - a), 1e-9) for point, (a, b) in zip(outline, sides)]
        least = min(off)
        if least > error:
            break
        gone = [i for i, distance in enumerate(off) if distance < least + 1e-6]
        apart = [i for n, i in enumerate(gone) if n == 0 or i - gone[n - 1] > 1]
        outline = [point for i, point in enumerate(outline) if i not in apart]
    return np.array(outline)


def _trophy(league):
    relief = Relief()
    badges.emblem(league, relief)
    stem = lathe([(0.13, 0.105), (0.15, 0.07), (0.20, 0.034), (0.34, 0.026), (0.42, 0.040), (0.46, 0.075), (0.60, 0.085)], 12,
                 "z").painted(league.metal)
    ring = lathe([(0.255, 0.030), (0.270, 0.052), (0.285, 0.030)], 12, "z").painted(league.metal)
    base = lathe([(0, 0.30), (0.045, 0.30), (0.06, 0.285)], 8, "z").painted("BaseEdge")
    base += lathe([(0.055, 0.245), (0.125, 0.215), (0.14, 0.195)], 8, "z").painted("Base")
    base += lathe([(0.048, 0.262), (0.066, 0.262), (0.072, 0.25)], 8, "z").painted(league.metal)
    return relief.shape + stem.moved(y=0.035) + ring.moved(y=0.035) + base


def _star():
    outer = plate(badges.STAR * 0.105, 0.030, 0.008, "y").painted("StarEdge")
    return outer + plate(badges.STAR * 0.080, 0.044, 0.012, "y").painted("Star")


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


def make():
    shapes = {"trophy_" + league.key.lower(): _trophy(league) for league in badges.LEAGUES + [badges.UNRANKED]}
    shapes["league_star"] = _star()
    print("  triangles:", {name: shape.triangles for name, shape in shapes.items()})
    palette = colors()
    look = export.material(palette, "Props", "league_trophies_surface")
    made = []
    for i, (name, shape) in enumerate(shapes.items()):
        made.append(export.assemble({name: shape}, palette, look)[name])
        export.save("Props/" + name, made[-1:])
        made[-1].location = (i % 6 * 1.2, 0, i // 6 * 1.5)
    rays = Palette("shine", 64, 2).picture("Ray", (0, 0, 64, 64), _fade)
    made.append(export.assemble({"shine": _shine()}, rays, export.material(rays, "Props", name="Glow"))["shine"])
    export.save("Props/shine", made[-1:])
    return made
