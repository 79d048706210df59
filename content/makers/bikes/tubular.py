"""Frames of steel tube, slim swing arms and pairs of shocks, for bikes from before the big jumps and such that like to
look it."""
import numpy as np

from bodywork import hugger
from chassis import drive, peg
from kit.machine import bolt, spring
from kit.shape import box, curve, lathe, plate, rod, rounded, sweep, tube
from stance import AHEAD, FRONT_AXLE, FRONT_RADIUS, LOWER_CLAMP, REAR_AXLE, SWINGARM, TOP_CLAMP, leg, steering

SHOCKS = np.array([0.0, -0.520, 0.830])  # the upper eyes; the lower ones hang LONG below them, on the swing arm
LONG, APART = 0.400, 0.128


def frame(spec, loop=True):
    """A backbone, a cradle round the engine, and with `loop` the tube that carries the saddle."""
    def pipe(points, radius, steps=3, sides=7):
        # From afar few sides from the start: reducing a round tube leaves a ribbon.
        return tube(points, radius * 1.2, 3, caps=False) if spec.far else tube(curve(points, steps), radius, sides)

    side = pipe([(0.014, 0.232, 0.520), (0.050, 0.206, 0.370), (0.072, 0.150, 0.268), (0.084, 0.020, 0.240),
                 (0.090, -0.095, 0.262), (0.094, -0.150, 0.350), (0.092, -0.176, 0.520), (0.080, -0.160, 0.700),
                 (0.058, -0.110, 0.845)], 0.0155)
    if loop:
        side += pipe([(0.050, -0.060, 0.862), (0.078, -0.220, 0.862), (0.086, -0.480, 0.868), (0.078, -0.660, 0.892)], 0.0125, 3, 6)
        side += pipe([(0.092, -0.178, 0.540), (0.090, -0.500, 0.852)], 0.0115, 1, 6)
    middle = pipe([(0, 0.345, 0.950), (0, 0.200, 0.905), (0, 0.020, 0.872), (0, -0.130, 0.850)], 0.022, 3, 8)
    middle += pipe([(0, 0.365, 0.880), (0, 0.312, 0.735), (0, 0.235, 0.505)], 0.021, 3, 8)
    if spec.far:
        return (side.both_sides() + middle).painted("Frame")
    if loop:
        side += box(0.040, 0.040, 0.034, 0.006).moved(0.100, SHOCKS[1], SHOCKS[2])
    plate_ = rounded([(-0.095, 0.500), (-0.185, 0.500), (-0.192, 0.400), (-0.160, 0.330), (-0.105, 0.330)], 0.02)
    side = (side + plate(plate_, 0.012, 0.003).moved(x=0.100)).painted("Frame")
    side += lathe([(0, 0.022), (0.012, 0.020)], 10).moved(0.105, *SWINGARM[1:]).painted("Metal")
    side += bolt(0.012, 0.006).moved(0.116, *SWINGARM[1:]) + peg()
    head = lathe([(-0.095, 0.030), (-0.080, 0.034), (0.080, 0.034), (0.095, 0.030)], 12, "z")
    middle += head.turned(x=26.5).moved(*steering((LOWER_CLAMP + TOP_CLAMP) / 2))
    return side.both_sides() + middle.painted("Frame")


def fork(spec):
    """The lower half of an old fork: thick bright legs, without guards. Bellows hide where they slide."""
    part = rod((-0.128, *FRONT_AXLE[1:]), (0.128, *FRONT_AXLE[1:]), 0.013, 8).painted("Steel")
    for side in (1, -1):
        part += tube([leg(height, side) for height in (-0.030, -0.022, 0.060, 0.075, 0.430)],
                     [0.020, 0.029, 0.031, 0.027, 0.027], 10).painted("ForkTube")
        part += box(0.034, 0.070, 0.044, 0.010).turned(x=26.5).moved(*(leg(0.0, side) + AHEAD * 0.016)).painted("Metal")
    return part


def low_fender(spec, start=38, end=150, half=0.062, gap=0.050, paint="Paint"):
    """Close over the front wheel, and moving with it."""
    part = hugger(spec, FRONT_AXLE[1:], FRONT_RADIUS + gap, half, start, end, paint)
    for angle in (70, 118):
        away = np.array([0, np.cos(np.radians(angle)), np.sin(np.radians(angle))]) * (FRONT_RADIUS + gap - 0.028)
        part += rod(leg(0.12) + [-0.008, 0, 0], FRONT_AXLE + away + [half, 0, 0], 0.0055, 5).both_sides().painted("Metal")
    return part


def swingarm(spec):
    """Two straight tubes with the lower eyes of the shocks."""
    path = [(0.092, -0.145, 0.440), (0.094, -0.420, 0.388), (0.096, -0.760, 0.326)]
    if spec.far:
        arm = tube(path, 0.023, 4, caps=False).painted("Swingarm") + box(0.034, 0.060, 0.044).moved(0.098, *REAR_AXLE[1:]).painted("Metal")
        chain = tube([(-0.085, -0.060, 0.470), (-0.085, -0.720, 0.430)], 0.009, 3, caps=False)
        chain += tube([(-0.085, -0.060, 0.405), (-0.085, -0.720, 0.228)], 0.009, 3, caps=False)
        return arm.both_sides() + chain.painted("Chain")
    arm = tube(path, [0.022, 0.020, 0.018], 8).painted("Swingarm")
    arm += box(0.034, 0.060, 0.044, 0.007).moved(0.098, REAR_AXLE[1], REAR_AXLE[2]).painted("Metal")
    arm += bolt(0.014, 0.010).moved(0.116, *REAR_AXLE[1:])
    foot = SHOCKS + [APART - 0.010, 0, -LONG]
    arm += sweep([(0.098, foot[1], foot[2] - 0.060), foot], [(-0.007, -0.016), (0.007, -0.016), (0.007, 0.016), (-0.007, 0.016)],
                 up=(0, 1, 0)).painted("Swingarm")
    bridge = rod((-0.092, -0.270, 0.418), (0.092, -0.270, 0.418), 0.020, 8).painted("Swingarm")
    return arm.both_sides() + bridge + drive()


def shocks(spec):
    """A pair, hanging from SHOCKS. The game turns and shortens the part as the swing arm moves."""
    top, foot = np.array([APART, 0, 0]) + SHOCKS, np.array([APART, 0, -LONG]) + SHOCKS
    along = foot - top
    if spec.far:
        return tube([top, top + along * 0.8, foot], [0.030, 0.030, 0.010], 3, caps=False).painted("Spring").both_sides()
    part = spring(top + along * 0.12, top + along * 0.80, 0.027, 0.0052, 8, 4, 8).painted("Spring")
    part += rod(top + along * 0.03, top + along * 0.42, 0.0185, 8).painted("Steel")
    part += rod(top + along * 0.40, top + along * 0.97, 0.009, 6).painted("Chrome")
    for at in (0.09, 0.80):
        part += rod(top + along * at, top + along * (at + 0.030), 0.033, 10).painted("Metal")
    for eye in (top, foot):
        part += lathe([(-0.014, 0.018), (0.014, 0.018)], 8).moved(*eye).painted("Steel")
    return part.both_sides()
