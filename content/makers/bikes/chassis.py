"""Frame, swing arm, shock, fork and handlebar."""
import numpy as np

from kit.machine import bolt, chain, loop, spring
from kit.shape import ball, box, curve, join, lathe, plate, rectangle, rod, rounded, sheet, sweep, tube
from stance import (AHEAD, BAR, FRONT_AXLE, GRIP, PEG, REAR_AXLE, SHOCK_FOOT, SHOCK_TOP, SWINGARM, TOP_CLAMP,
                    LOWER_CLAMP, leg, steering)

SPROCKET = (-0.072, 0.435, 0.031)  # y, z and radius of the one on the engine


def frame(spec):
    """Twin spars round the engine, a cradle below it, and the light frame that carries the seat."""
    spar = curve([(0.030, 0.345, 0.965), (0.058, 0.265, 0.900), (0.080, 0.115, 0.805), (0.092, -0.030, 0.700),
                  (0.098, -0.110, 0.585), (0.100, -0.140, 0.500)], 3)
    size = np.interp(np.arange(len(spar)), [0, 4, 9, 15], [0.80, 1.1, 1.0, 1.0])
    side = sweep(spar, rectangle(0.024, 0.086, 0.007, 1), size, up=(0, 0.6, 1)).painted("Frame")
    # The broad plate round the swing arm's pivot.
    pivot = rounded([(-0.080, 0.560), (-0.180, 0.540), (-0.192, 0.440), (-0.172, 0.345), (-0.110, 0.318),
                     (-0.098, 0.400)], 0.02)
    side += plate(pivot, 0.022, 0.005).moved(x=0.099).painted("Frame")
    cradle = curve([(0.012, 0.226, 0.500), (0.050, 0.206, 0.370), (0.070, 0.150, 0.268), (0.080, 0.020, 0.240),
                    (0.086, -0.095, 0.262), (0.092, -0.140, 0.350)], 3)
    side += tube(cradle, 0.0150, 6).painted("Frame")
    rear = curve([(0.070, 0.010, 0.872), (0.082, -0.180, 0.868), (0.080, -0.400, 0.890), (0.060, -0.640, 0.925)], 2)
    side += sweep(rear, rectangle(0.014, 0.026, 0.004, 1)).painted("Subframe")
    stay = curve([(0.100, -0.105, 0.640), (0.088, -0.270, 0.745), (0.078, -0.450, 0.855)], 2)
    side += sweep(stay, rectangle(0.014, 0.024, 0.004, 1)).painted("Subframe")
    side += lathe([(0, 0.024), (0.016, 0.022)], 10).moved(0.103, *SWINGARM[1:]).painted("Metal")
    side += bolt(0.012, 0.006).moved(0.119, *SWINGARM[1:])
    side += peg()
    down = curve([(0, 0.362, 0.935), (0, 0.312, 0.790), (0, 0.252, 0.610), (0, 0.222, 0.485)], 3)
    middle = sweep(down, rectangle(0.036, 0.046, 0.008, 1), up=(0, 1, 0)).painted("Frame")
    head = lathe([(-0.095, 0.031), (-0.080, 0.034), (0.080, 0.034), (0.095, 0.031)], 12, "z").painted("Frame")
    middle += head.turned(x=26.5).moved(*steering((LOWER_CLAMP + TOP_CLAMP) / 2))
    guard = sheet([[(x, y, z + 0.025 * (abs(x) / 0.1) ** 3) for x in (-0.100, -0.075, 0, 0.075, 0.100)]
                   for y, z in ((0.206, 0.330), (0.168, 0.262), (0.030, 0.218), (-0.085, 0.234))], 0.004, (2, 1))
    return side.both_sides() + middle + guard.painted("PlasticDark")


def peg():
    x, y, z = PEG
    outline = rounded([(x - 0.045, y - 0.022), (x + 0.05, y - 0.026), (x + 0.05, y + 0.026), (x - 0.045, y + 0.022)],
                      0.012)
    peg = plate(outline, 0.007, 0.002, "z").moved(z=z)
    teeth = join(*[box(0.008, 0.007, 0.009).moved(x + i * 0.018, y + j * 0.020, z + 0.006)
                   for i in (-1, 0, 1, 2) for j in (-1, 1)])
    holder = box(0.040, 0.030, 0.034, 0.006).moved(x - 0.062, y, z)
    return (peg + teeth).painted("Metal") + holder.painted("Steel")


def swingarm(spec):
    beam = [(0.094, -0.145, 0.440), (0.097, -0.260, 0.432), (0.100, -0.420, 0.405), (0.099, -0.580, 0.362),
            (0.098, -0.690, 0.332), (0.098, -0.765, 0.326)]
    path = curve(beam, 2)
    size = np.interp(np.arange(len(path)), [0, 2, 5, 10], [0.85, 1.0, 0.88, 0.56])
    arm = sweep(path, rectangle(0.028, 0.086, 0.008, 1), size, up=(0, 0, 1)).painted("Swingarm")
    arm += box(0.040, 0.062, 0.040, 0.007).moved(0.099, REAR_AXLE[1] - 0.005, REAR_AXLE[2]).painted("PaintAccent")
    arm += bolt(0.014, 0.010).moved(0.118, *REAR_AXLE[1:])
    both = arm.both_sides()
    bridge = sweep([(-0.10, -0.285, 0.428), (0.10, -0.285, 0.428)], rectangle(0.080, 0.066, 0.012, 1), up=(0, 0, 1))
    both += bridge.painted("Swingarm")
    return both + drive()


def drive():
    """What every swing arm carries: its pivot, the chain with slider and guide, the brake caliper and its guard."""
    both = lathe([(-0.098, 0.026), (0.098, 0.026)], 10).moved(*SWINGARM).painted("Swingarm")
    front, rear = SPROCKET, (REAR_AXLE[1], REAR_AXLE[2], 0.107)
    line = loop(front, rear, 12)
    both += chain(line, 66).moved(x=-0.085)
    # The slider over the arm and the guide below it keep the chain in place.
    both += plate(rounded([(-0.17, 0.474), (-0.17, 0.488), (-0.34, 0.468), (-0.40, 0.455), (-0.40, 0.440)], 0.008),
                  0.022, 0.002).moved(x=-0.088).painted("PlasticDark")
    guide = rounded([(-0.560, 0.335), (-0.535, 0.255), (-0.600, 0.222), (-0.650, 0.235), (-0.640, 0.335)], 0.02)
    both += plate(guide, 0.032, 0.004).moved(x=-0.085).painted("PlasticDark")
    # Brake caliper and disc guard.
    both += box(0.046, 0.085, 0.048, 0.010).turned(x=-12).moved(0.070, -0.615, 0.385).painted("Steel")
    fin = rounded([(-0.640, 0.315), (-0.590, 0.300), (-0.610, 0.235), (-0.720, 0.205), (-0.735, 0.240)], 0.015)
    return both + plate(fin, 0.005, 0.001).moved(x=0.080).painted("PlasticDark")


def coilspring(spec):
    along = SHOCK_TOP - SHOCK_FOOT
    part = spring(SHOCK_FOOT + along * 0.20, SHOCK_FOOT + along * 0.78, 0.034, 0.0058, 7, 4, 9).painted("Spring")
    part += rod(SHOCK_FOOT, SHOCK_FOOT + along * 0.35, 0.008, 8).painted("Chrome")
    part += rod(SHOCK_FOOT + along * 0.35, SHOCK_TOP, 0.024, 10).painted("Steel")
    for at in (0.18, 0.79):
        part += rod(SHOCK_FOOT + along * at, SHOCK_FOOT + along * (at + 0.035), 0.041, 12).painted("PaintAccent")
    part += lathe([(-0.018, 0.020), (0.018, 0.020)], 8).moved(*SHOCK_FOOT).painted("Steel")
    return part + lathe([(-0.018, 0.020), (0.018, 0.020)], 8).moved(*SHOCK_TOP).painted("Steel")


def fork(spec):
    """What moves with the front wheel: the bright lower tubes with their guards, the axle and the brake."""
    def along(side, profile, sides=10):
        return tube([leg(height, side) for height, _ in profile], [radius for _, radius in profile], sides)

    part = join()
    for side in (1, -1):
        part += along(side, [(0.03, 0.0235), (0.44, 0.0235)]).painted("Chrome")
        part += along(side, [(-0.030, 0.018), (-0.022, 0.027), (0.050, 0.029), (0.075, 0.0255)]).painted("Metal")
        foot = leg(0.0, side)
        part += box(0.034, 0.075, 0.048, 0.010).turned(x=26.5).moved(*(foot + AHEAD * 0.018)).painted("Metal")
        # The guard wraps the front of the tube.
        rows = []
        for height, wide in ((0.015, 0.032), (0.10, 0.040), (0.22, 0.038), (0.335, 0.034), (0.362, 0.022)):
            middle = leg(height, side)
            rows.append([middle + np.array([x * wide, 0, 0]) + AHEAD * ahead
                         for x, ahead in ((-1, 0.004), (-0.75, 0.028), (0, 0.040), (0.75, 0.028), (1, 0.004))])
        part += sheet(rows, 0.003, (2, 1), lip=False).painted("Guard")
    part += lathe([(-0.128, 0.013), (0.128, 0.013)], 8).moved(*FRONT_AXLE).painted("Steel")
    # Left side: the caliper behind the leg and the guard in front of the disc.
    part += (box(0.040, 0.060, 0.095, 0.011).turned(x=26.5)
             .moved(*(leg(0.105, -1) - AHEAD * 0.058 + np.array([0.036, 0, 0]))).painted("Steel"))
    hose = curve([leg(0.15, -1) - AHEAD * 0.05, leg(0.28, -1) - AHEAD * 0.036, leg(0.42, -1) - AHEAD * 0.040], 3)
    return part + tube(hose, 0.004, 5).painted("Rubber")


def cockpit(spec):
    """What turns with the handlebar, down to the fixed upper tubes of the fork."""
    part = join()
    for side in (1, -1):
        tube_ = [(0.372, 0.0265), (0.378, 0.0295), (0.640, 0.0295), (0.690, 0.0305), (0.885, 0.0305), (0.892, 0.026)]
        if spec.gaiters:
            folds = [(0.360 + i * 0.0145, 0.041 if i % 2 else 0.033) for i in range(20)]
            part += tube([leg(height, side) for height, _ in folds], [r for _, r in folds], 10).painted("Rubber")
        part += tube([leg(height, side) for height, _ in tube_], [r for _, r in tube_], 10).painted("ForkTube")
        part += tube([leg(0.892, side), leg(0.902, side)], [0.024, 0.015], 8).painted("PaintAccent")
    for height, deep in ((LOWER_CLAMP, 0.044), (TOP_CLAMP, 0.030)):
        outline = rounded([(-0.140, -0.020), (-0.060, -0.055), (0.060, -0.055), (0.140, -0.020), (0.142, 0.046),
                           (0.060, 0.030), (-0.060, 0.030), (-0.142, 0.046)], 0.022, 2)
        clamp = plate(outline, deep, 0.005, "z").turned(x=26.5).moved(*steering(height)).painted("Clamp")
        part += clamp
    part += _bar(spec) + _controls()
    return part


def _bar(spec):
    x, y, z = GRIP
    half = [(0, BAR[1], BAR[2]), (0.060, BAR[1], BAR[2]), (0.125, BAR[1] + 0.002, BAR[2] + 0.018),
            (0.205, BAR[1] - 0.008, BAR[2] + 0.080), (0.262, BAR[1] - 0.036, z - 0.006),
            (0.402, y - 0.020, z + 0.004)]
    right = curve(half, 2)
    line = np.vstack([(right * [-1, 1, 1])[:0:-1], right])
    bar = tube(line, np.interp(np.abs(line[:, 0]), [0.10, 0.22], [0.0143, 0.0112]), 8).painted("Bar")
    pad = box(0.150, 0.052, 0.050, 0.016, 2).moved(0, BAR[1] + 0.004, BAR[2] + 0.024)
    pad = pad.painted("PaintSecond").printed("BarPad", (0.08, BAR[2], -0.08, BAR[2] + 0.05), "xz", facing=(0, 1, 0))
    bar += pad.printed("BarPad", (-0.08, BAR[2], 0.08, BAR[2] + 0.05), "xz", facing=(0, -1, 0))
    for side in (1, -1):
        bar += rod(steering(TOP_CLAMP, 0.022) + [side * 0.05, 0, 0], BAR + [side * 0.05, 0, 0], 0.018,
                   8).painted("Clamp")
        a, b = np.array([0.276, 0, 0]), np.array([0.404, 0, 0])
        path = [np.array([p[0] * side, np.interp(p[0], right[:, 0], right[:, 1]),
                          np.interp(p[0], right[:, 0], right[:, 2])])
                for p in np.linspace(a, b, 7)]
        ribs = [0.021] + [0.0175, 0.0158] * 2 + [0.0175, 0.019]
        bar += tube(path, ribs, 8).painted("Grip")
    return bar


def _controls():
    """Levers, their clamps, throttle housing and hoses."""
    part = join()
    for side in (1, -1):
        perch = np.array([side * 0.240, GRIP[1] + 0.030, GRIP[2] - 0.010])
        part += box(0.042, 0.040, 0.034, 0.008).moved(*perch).painted("Steel")
        lever = curve([perch + [0, 0.022, 0], perch + [side * 0.035, 0.050, -0.004],
                       perch + [side * 0.095, 0.044, -0.010],
                       perch + [side * 0.158, 0.026, -0.012]], 2)
        part += sweep(lever, rectangle(0.009, 0.014, 0.003, 1), up=(0, 0, 1)).painted("Lever")
        part += ball(0.008, 6, 4).moved(*lever[-1]).painted("Lever")
    part += box(0.050, 0.034, 0.028, 0.006).moved(0.226, GRIP[1] + 0.052, GRIP[2] + 0.018).painted("PlasticDark")
    part += (lathe([(0.246, 0.024), (0.274, 0.026)], 10).moved(0, GRIP[1] + 0.018, GRIP[2] - 0.002)
             .painted("PlasticDark"))
    for points in ([(0.215, GRIP[1] + 0.060, GRIP[2]), (0.135, 0.350, 1.170), (0.060, 0.405, 1.080),
                    (0.050, 0.420, 0.960)],
                   [(-0.235, GRIP[1] + 0.060, GRIP[2]), (-0.165, 0.350, 1.190), (-0.075, 0.360, 1.080),
                    (-0.040, 0.300, 0.960)],
                   [(0.255, GRIP[1] + 0.040, GRIP[2] - 0.02), (0.160, 0.330, 1.160), (0.070, 0.340, 1.060),
                    (0.030, 0.270, 0.960)]):
        part += tube(curve(points, 3), 0.0045, 4, caps=False).painted("Rubber")
    return part


