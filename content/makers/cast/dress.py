"""What grows on a head and what is worn on and below it."""
import numpy as np

from face import SKIN_SHADOW
from kit.comic import Part
from kit.sculpt import both, box, cut, egg, join, limb, mirrored, plane, shell, smooth, swell, tube, turn, vec

SKULL = egg((0, -0.010, 0.025), (0.083, 0.097, 0.088))


def lock(root, bend, tip, thick, end=0.0015):
    """A curved lock of hair, thickest in its first half."""
    t = np.linspace(0, 1, 33)[:, None]
    spine = (1 - t) ** 2 * vec(root) + 2 * t * (1 - t) * vec(bend) + t ** 2 * vec(tip)
    starts, steps = spine[:-1], np.diff(spine, axis=0)
    middles = starts + steps / 2

    def field(p):
        i = np.argmin((middles ** 2).sum(1) - 2 * p @ middles.T, axis=1)
        off, step = p - starts[i], steps[i]
        share = np.clip((off * step).sum(1) / (step * step).sum(1), 0, 1)
        along = (i + share) / len(steps)
        radius = end + (thick - end) * (0.75 + 1.5 * along - 2.25 * along ** 2)
        return (np.linalg.norm(off - share[:, None] * step, axis=1) - radius) * 0.85
    return field


def ring(centre, radius, thick, rotation=np.eye(3)):
    """Lying flat, until it is turned."""
    def field(p):
        q = (p - vec(centre)) @ rotation
        return np.hypot(np.hypot(q[:, 0], q[:, 1]) - radius, q[:, 2]) - thick
    return field


def scalp(thick, brow=0.066):
    """Hair that lies on the skull, down to a hairline `brow` high."""
    def hairline(p):
        return (np.interp(p[:, 1], [-0.10, -0.025, -0.005, 0.018, 0.032, 0.06], [-0.07, -0.04, 0.016, -0.008, 0.035, brow]) - p[:, 2]) * 0.5
    return both(0.004, swell(SKULL, thick), hairline)


def hair(color, *fields, soft=0.003, gloss=0.35):
    return Part(join(soft, *fields), color, gloss=gloss)


def band(height, half, thick, tilt):
    """A strap around the skull, `tilt` degrees higher at the brow."""
    return both(0.002, swell(SKULL, thick), shell(plane((0, 0, height), turn(x=tilt) @ vec(0, 0, 1)), 2 * half))


def goggles(frame, lens):
    """Pushed up into the hair."""
    lean = turn(x=32)
    window = cut(0.008, box((0, 0.070, 0.092), (0.068, 0.06, 0.024), 0.02, lean), egg((0, 0.10, 0.076), (0.014, 0.05, 0.016), lean))

    def glass(c):
        c.fill(lens).fill("#fff2c4", c.inside(np.abs(c.x + c.z - 0.075) - 0.007) * 0.7).fill("#f3560b", smooth(0.10, 0.07, c.z) * 0.6)
    return [Part(band(0.058, 0.014, 0.017, 24), "#20252c"), Part(both(0.004, window, swell(SKULL, 0.031)), frame),
            Part(both(0.002, swell(window, -0.006), swell(SKULL, 0.034)), glass, gloss=0.6)]


def body(skin, jersey, trim, collar, shoulders=1.0, neck=1.0, printed=None):
    """Neck and shoulders in a racing jersey with a yoke in the colour `trim`, or with a picture that `printed` paints."""
    throat = limb((0, -0.018, -0.20), (0, -0.008, -0.04), (1, 0, 0), [(0, 0.046 * neck, 0.044 * neck), (1, 0.040 * neck, 0.042 * neck)])
    wide = 0.135 * shoulders
    trunk = join(0.035, egg((0, -0.012, -0.29), (wide, 0.088, 0.135)),
                 mirrored(tube([(0.02, -0.028, -0.165), (wide, -0.022, -0.215)], [0.030 * neck, 0.040])))
    arms = mirrored(tube([(wide + 0.006, -0.020, -0.226), (wide + 0.026, -0.020, -0.36)], 0.045))

    def cloth(c):
        x = np.abs(c.x)
        chevron = c.z + 0.262 - 0.42 * x
        c.fill(jersey).fill(trim, c.inside(np.abs(chevron) - 0.015)).fill(collar, c.inside(np.abs(chevron + 0.025) - 0.004))
        c.fill(trim, c.inside(wide + 0.012 - x - 0.25 * (c.z + 0.22)))
        if printed:
            printed(c)
    return [Part(throat, skin, shadow=SKIN_SHADOW), Part(join(0.008, trunk, arms), cloth),
            Part(ring((0, -0.012, -0.156), 0.047 * neck + 0.004, 0.012, turn(x=-17)), collar)]
