"""The shared build of every helmet and its goggles, in head space: the origin is the head bone.

A helmet script chooses proportions, adds or cuts shapes of its own and paints the shell (see helmet_*.py)."""
import numpy as np

from kit.sculpt import along, both, box, cut, egg, join, limb, mirrored, plane, shell, smooth, swell, tube, turn, unit, vec
from kit.tailor import sew

SKULL = vec(0, 0.012, 0.100)  # middle of the head above the head bone
GRAPHITE, RUBBER = "#20252c", "#14171b"


def at(x, y, z):
    return SKULL + vec(x, y, z)


def dome():
    """The shell that straps and stickers lie on."""
    skirt = limb(at(0, -0.012, -0.105), at(0, -0.010, 0.02), (1, 0, 0), [(0, 0.112, 0.130), (0.6, 0.124, 0.142), (1, 0.128, 0.147)], 2.2, 0.4)
    return join(0.05, egg(at(0, -0.012, 0.010), (0.130, 0.152, 0.136)), skirt)


def port(grow=0.0, drop=0.0):
    """The opening for the eyes."""
    return box(at(0, 0.17, -0.002 - drop), (0.112 + grow, 0.125, 0.050 + grow), 0.034 + grow * 0.5, turn(x=-4))


class Helmet:
    """`chin` and `peak` are lengths in metres ahead of the skull's middle; `peak_rise` is the peak's slope. `extra` is what
    grows out of the shell: horns, ears, spikes."""

    def __init__(self, chin=0.205, chin_height=0.036, peak=0.275, peak_width=0.098, peak_rise=0.20, peak_sweep=0.035,
                 ridge=0.008, vents=True, extra=None):
        self.peak_line = (peak, peak_width, peak_rise, peak_sweep)
        flat = chin_height / 0.030
        jaw = tube([at(0.112, 0.010, -0.062 / 1), at(0.100, 0.085, -0.080), at(0.062, chin - 0.032, -0.092), at(0, chin - 0.018, -0.094)],
                   [0.026, 0.026, 0.027, 0.030])
        squash = vec(1, 1, 1 / flat)
        pivot = at(0, 0, -0.088)
        self.jaw = lambda p: jaw(np.abs(p - pivot) * [1, 0, 0] + (p - pivot) * [0, 1, 1 / flat] + pivot)
        nose = box(at(0, chin - 0.020, -0.084), (0.026, 0.026, 0.034), 0.012, turn(x=18))
        body = join(0.045, dome(), join(0.03, self.jaw, nose))
        closed = cut(0.008, body, port())
        if vents:
            gills = mirrored(box(at(0.062, chin - 0.030, -0.092), (0.022, 0.030, 0.0085), 0.006, turn(x=0, y=-14, z=-52)))
            body = cut(0.004, body, gills)
        body = cut(0.008, body, port())
        base = plane(at(0, 0, -0.132), (0, 0.10, 1))
        inside = join(0.02, egg(at(0, 0.0, -0.002), (0.104, 0.126, 0.122)), tube([at(0, -0.004, -0.04), at(0, 0.004, -0.2)], [0.092, 0.098]),
                      egg(at(0, 0.085, -0.070), (0.078, 0.085, 0.045)))
        crest = mirrored(tube([at(0.030, 0.070, 0.126), at(0.037, -0.02, 0.139), at(0.036, -0.105, 0.100), at(0.030, -0.155, 0.02)],
                              [0.002, ridge, ridge, 0.002]))
        self.shell = dome()
        self.shape = join(0.014, join(0.012, cut(0.006, body, inside, base), crest), self._peak())
        self.solid = join(0.014, cut(0.006, closed, base), self._peak(slotted=False))
        self.extra = extra
        if extra is not None:
            self.shape, self.solid = join(0.010, self.shape, extra), join(0.010, self.solid, extra)

    def _sheet(self, p):
        length, _, rise, _ = self.peak_line
        y = p[:, 1] - SKULL[1]
        x = np.abs(p[:, 0])
        bend = -2.2 * np.maximum(y - 0.16, 0) ** 2 * 1.4
        return SKULL[2] + 0.112 + rise * (y - 0.03) + bend - 14 * np.maximum(x - 0.045, 0) ** 2 + 0.006 * smooth(0.026, 0.018, x)

    def _peak(self, slotted=True):
        length, width, _, sweep = self.peak_line

        def outline(p):
            x, y = np.abs(p[:, 0]), p[:, 1] - SKULL[1]
            edge = x - (width - 0.022 * smooth(0.10, length, y) - 0.045 * smooth(0.09, 0.03, y))
            front = y - (length - sweep * (x / width) ** 2)
            corner = np.hypot(np.maximum(edge + 0.022, 0), np.maximum(front + 0.022, 0)) - 0.022
            return np.maximum.reduce([edge, front, corner, 0.035 - y])
        field = both(0.007, lambda p: np.abs(p[:, 2] - self._sheet(p)) * 0.95 - 0.0058, outline)
        slots = mirrored(box(at(0.046, 0.150, 0.13), (0.013, 0.032, 0.05), 0.008, turn(z=8)))
        return cut(0.003, field, slots) if slotted else field

    def on_peak(self, p):
        """Mask of the points that belong to the peak."""
        return (np.abs(p[:, 2] - self._sheet(p)) < 0.011) & (p[:, 1] - SKULL[1] > 0.06) & (self.shell(p) > 0.006)

    def trim(self, canvas, color=RUBBER):
        """Rubber around the eyes and the lower edge, padding inside, grille in the chin."""
        p = canvas.points
        canvas.fill(color, canvas.inside(port(0.006)(p)) * (p[:, 1] > SKULL[1]))
        canvas.fill(color, canvas.inside(p[:, 2] - 0.10 * -(p[:, 1] - SKULL[1]) - SKULL[2] + 0.124))
        canvas.fill("#2b2f36", ((p - SKULL) * canvas.normals).sum(1) < 0)

    def build(self, path, paint, triangles=2600, far=280, low=(-0.155, -0.185, -0.155), high=(0.155, 0.31, 0.21), **more):
        def all_paint(canvas):
            paint(canvas)
            self.trim(canvas)
        sew("Streamable/Rider/Helmet/" + path, self.shape, (at(*low), at(*high)), all_paint,
             far_field=self.solid, step=0.0034, triangles=triangles, far=far, roughness=0.25, origin=(0, 0, 0),
            seen=lambda p: np.where(egg(at(0, 0.0, -0.002), (0.110, 0.134, 0.129))(p) < 0, 0.3, 1.0), **more)


def _glass(height, width):
    """Outline of a goggle lens seen from the front, dipping over the nose."""
    def field(p):
        x, z = np.abs(p[:, 0]) / width, (p[:, 2] - SKULL[2] + 0.002) / height
        z = z + 0.22 * smooth(0.35, 0.0, x) * (z < 0) * np.abs(z)
        return ((x ** 3.2 + np.abs(z) ** 3.2) ** (1 / 3.2) - 1) * height
    return field


def round_glass(height, width):
    """Two round glasses on one bridge."""
    def field(p):
        x, z = np.abs(p[:, 0]), p[:, 2] - SKULL[2]
        ring = np.hypot(x - 0.047, z) - height * 1.02
        return np.minimum(ring, np.maximum(x - 0.03, np.abs(z - 0.004) - (height - 0.030)))
    return field


def goggles(path, paint, bulge=0.0, _glass=_glass, extra=None):
    """Frame, lens and strap over the common shell. `_glass` is the lens's outline, `extra` stands on the frame."""
    face = limb(at(0, 0.004, -0.09), at(0, 0.004, 0.09), (1, 0, 0), [(0, 0.100, 0.128 + bulge), (1, 0.100, 0.128 + bulge)], 2.3, 0.2)
    ahead = plane(at(0, 0.030, 0), (0, -1, 0))
    frame = both(0.006, shell(face, 0.026), _glass(0.047, 0.100), ahead)
    window = both(0.003, swell(face, 0.03), cut(0.01, plane(at(0, 0, 0), (0, -1, 0)), swell(face, 0.004)), _glass(0.036, 0.086))
    lens = both(0.002, shell(swell(face, 0.004), 0.008), _glass(0.040, 0.090), ahead)
    level = lambda p: np.abs(p[:, 2] - SKULL[2] - 0.002 + 0.06 * (p[:, 1] - SKULL[1])) - 0.019
    strap = both(0.003, shell(swell(dome(), 0.002), 0.007), level, plane(at(0, 0.088, 0), (0, 1, 0)))
    buckle = mirrored(box(at(0.107, 0.078, -0.004), (0.009, 0.020, 0.021), 0.006, turn(z=28)))
    shape = join(0.003, cut(0.003, frame, window), lens, strap, buckle, *([extra] if extra else []))

    def all_paint(c):
        c.glass = c.inside(_glass(0.0368, 0.0868)(c.points)) * (c.y > at(0, 0.04, 0)[1]) * (np.abs(face(c.points)) < 0.0125)
        c.strap = (c.y < at(0, 0.085, 0)[1]) * c.inside(level(c.points) - 0.002)
        paint(c)
    sew("Streamable/Rider/Goggles/" + path, shape, (at(-0.15, -0.185, -0.075), at(0.15, 0.175, 0.075)), all_paint, step=0.0030,
         triangles=800, far=100, size=256, roughness=0.15, origin=(0, 0, 0), light=0.4)
