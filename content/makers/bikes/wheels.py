"""Front and rear wheel, standing about their own axle."""
import numpy as np

from kit.machine import bolt, disc, hub, rim, spokes, sprocket, tyre
from kit.shape import Shape, around, lathe
from stance import FRONT_RADIUS, REAR_RADIUS


def front(spec):
    if spec.far:
        return _far(FRONT_RADIUS, spec.front_tyre, spec.front_rim / 2 * 0.0254, 0.130, -0.052)
    seat = spec.front_rim / 2 * 0.0254 + 0.002
    knobs = [(0.0, 0.024, 0.022, 0), (0.40, 0.015, 0.020, 0.024), (-0.40, 0.015, 0.020, 0.024),
             (0.82, 0.015, 0.022, 0.002), (-0.82, 0.015, 0.022, 0.002)]
    wheel = _tyre(spec, FRONT_RADIUS, spec.front_tyre, seat, knobs, 33, 0.013)
    wheel += rim(seat, 0.046, 32) + spokes(0.026, seat - 0.018, 32, 0.028) + hub(0.019, 0.085, 0.032, 12)
    wheel += disc(0.130).moved(x=-0.052)
    return wheel + lathe([(-0.062, 0.012), (0.062, 0.012)], 8).painted("Metal")


def _tyre(spec, radius, width, seat, knobs, pitch, height):
    """With the tread that the bike likes: knobs, or long slanted blocks with narrow grooves for hard ground."""
    if spec.tread == "street":
        block = width * 0.21
        knobs = [(place, block, 0.042, shift) for place, shift in ((-0.80, 0.030), (-0.28, 0), (0.28, 0.024), (0.80, 0.006))]
        pitch, height = 36, 0.005
    return tyre(radius, width, seat, knobs, pitch, height, 32)


def rear(spec):
    if spec.far:
        return _far(REAR_RADIUS, spec.rear_tyre, spec.rear_rim / 2 * 0.0254, 0.110, 0.062)
    seat = spec.rear_rim / 2 * 0.0254 + 0.002
    knobs = [(0.17, 0.024, 0.023, 0), (-0.17, 0.024, 0.023, 0), (0.54, 0.020, 0.025, 0.028),
             (-0.54, 0.020, 0.025, 0.028), (0.90, 0.015, 0.028, 0.004), (-0.90, 0.015, 0.028, 0.004)]
    if spec.tread == "paddles":
        knobs = [(0, spec.rear_tyre * 0.86, 0.012, 0)]
    wheel = _tyre(spec, REAR_RADIUS, spec.rear_tyre, seat, knobs, 12 if spec.tread == "paddles" else 30,
                  0.034 if spec.tread == "paddles" else 0.015)
    wheel += rim(seat, 0.058, 32) + spokes(0.032, seat - 0.018, 32, 0.032) + hub(0.024, 0.105, 0.042, 12)
    wheel += disc(0.110).moved(x=0.062)
    wheel += sprocket(0.104, 28).moved(x=-0.085) + around(bolt(0.006, 0.006).moved(0, 0, 0.045), 6).moved(x=-0.083)
    wheel += lathe([(-0.086, 0.040), (-0.05, 0.040)], 12).painted("Hub")
    return wheel + lathe([(-0.1, 0.012), (0.1, 0.012)], 8).painted("Metal")


def _tread(tyre, half):
    """Prints knobs on the faces between the walls, once a face."""
    paints, uvs = list(tyre.paints), list(tyre.uvs)
    for i, face in enumerate(tyre.faces):
        corners = tyre.points[list(face)]
        if abs(corners[:, 0].mean()) > half * 0.8 or np.hypot(corners[:, 1], corners[:, 2]).mean() < tyre.points[:, 2].max() * 0.88:
            continue
        angle = np.arctan2(corners[:, 2], corners[:, 1])
        angle = np.where(angle < angle.max() - np.pi, angle + 2 * np.pi, angle)
        along = (angle - angle.min()) / (angle.max() - angle.min())
        paints[i], uvs[i] = "Tread", np.column_stack([0.5 + 0.5 * corners[:, 0] / half, along.round()])
    return Shape(tyre.points, tyre.faces, paints, uvs)


def _far(radius, width, seat, brake, side):
    """Seen from afar a wheel is a dark ring, a bright one, a few spokes and a disc."""
    half = width / 2
    wheel = lathe([(half * 0.6, seat), (half, (seat + radius) / 2), (half * 0.55, radius), (-half * 0.55, radius),
                   (-half, (seat + radius) / 2), (-half * 0.6, seat)], 16, caps=False).painted("Rubber")
    wheel = _tread(wheel, half)
    wheel += lathe([(half * 0.55, seat), (0.01, seat - 0.022), (-0.01, seat - 0.022), (-half * 0.55, seat)], 16,
                   caps=False).painted("Rim")
    wheel += spokes(0.02, seat - 0.018, 10, 0.026, 0.0035)
    return wheel + lathe([(-0.04, 0.03), (0.04, 0.03)], 6).painted("Hub") + lathe(
        [(side - 0.001, brake), (side + 0.001, brake)], 10).painted("Disc")
