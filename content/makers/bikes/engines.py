"""Two-stroke, four-stroke and electric engines with what hangs on them. `size` 1 is a 450."""
import math

import numpy as np

from chassis import SPROCKET
from kit.machine import bolt, sprocket
from kit.shape import around, box, curve, join, lathe, plate, rectangle, rod, rounded, sweep, tube

CRANK = (0.060, 0.365)
CLUTCH = (-0.030, 0.395)


def engine(spec):
    return {"two": two_stroke, "four": four_stroke, "electric": _electric}[spec.engine](spec)


def crankcase(size):
    """Crankcases with clutch cover on the right, ignition cover on the left, and the small sprocket."""
    case = rounded([(-0.135, 0.480), (-0.150, 0.400), (-0.095, 0.295), (0.020, 0.258), (0.130, 0.280), (0.172, 0.350),
                    (0.165, 0.430), (0.120, 0.490), (0.000, 0.505)], 0.035, 2)
    part = plate(case, 0.150, 0.018).painted("Engine")
    cover = rounded([(-0.095, 0.470), (-0.108, 0.395), (-0.060, 0.320), (0.050, 0.285), (0.128, 0.310),
                     (0.142, 0.380),
                     (0.100, 0.440), (0.020, 0.478)], 0.035, 2)
    part += plate(cover, 0.045, 0.012).moved(x=0.088).painted("EngineCover")
    part += lathe([(0.105, 0.068), (0.118, 0.066), (0.124, 0.058), (0.120, 0.040)],
                  18).moved(0, *CLUTCH).painted("Clutch")
    part += around(bolt(0.0055, 0.006).moved(z=0.060), 6, phase=20).moved(0.116, *CLUTCH)
    part += lathe([(0.105, 0.030), (0.117, 0.028)], 12).moved(0, 0.090, 0.350).painted("Clutch")
    part += lathe([(-0.074, 0.074), (-0.100, 0.070), (-0.108, 0.058), (-0.108, 0.001)], 18,
                  caps=False).moved(0, *CRANK).painted("EngineCover")
    part += around(bolt(0.005, 0.005).turned(z=180).moved(z=0.064), 5, phase=12).moved(-0.100, *CRANK)
    y, z, radius = SPROCKET
    part += sprocket(radius, 13, 0.007).moved(-0.085, y, z).painted("Metal")
    part += lathe([(-0.092, 0.013), (-0.070, 0.013)], 8).moved(0, y, z).painted("Steel")
    # Screws round the covers, the oil filter, the water pump and the breather on top.
    for y, z in ((-0.088, 0.440), (-0.070, 0.335), (0.045, 0.300), (0.122, 0.330), (0.132, 0.395), (0.060, 0.455)):
        part += bolt(0.0055, 0.006).moved(0.110, y, z)
    for y, z in ((-0.125, 0.445), (-0.090, 0.310), (0.020, 0.275), (0.145, 0.330), (0.140, 0.445)):
        part += bolt(0.0055, 0.006).mirrored().moved(-0.074, y, z)
    part += box(0.030, 0.052, 0.044, 0.010).moved(0.104, 0.112, 0.425).painted("Metal")
    part += lathe([(-0.080, 0.018), (-0.096, 0.016), (-0.096, 0.001)], 10,
                  caps=False).moved(0, 0.135, 0.440).painted("Metal")
    # Brake pedal right, gear lever left, both ending in front of the pegs.
    pedal = curve([(0.128, -0.150, 0.385), (0.140, -0.080, 0.368), (0.142, 0.000, 0.385), (0.150, 0.030, 0.402)], 2)
    part += sweep(pedal, rectangle(0.009, 0.018)).painted("Lever")
    part += box(0.034, 0.026, 0.009, 0.002).moved(0.158, 0.034, 0.408).painted("Lever")
    lever = curve([(-0.100, -0.110, 0.405), (-0.125, -0.060, 0.420), (-0.128, 0.000, 0.432)], 2)
    part += sweep(lever, rectangle(0.008, 0.014)).painted("Lever")
    return part + rod((-0.118, 0.002, 0.434), (-0.152, 0.002, 0.434), 0.008, 6).painted("Rubber")


def _cylinder(low, high, lean, width, length):
    """A water-cooled cylinder with a foot and a top flange, standing over the crank and leaning forward."""
    outline, tall = rectangle(width, length, 0.030, 1), high - low
    made = plate(outline * 0.90, tall, 0.004, "z").moved(z=tall / 2)
    for height in (0.008, tall - 0.008):
        made += plate(outline, 0.016, 0.004, "z").moved(z=height)
    made += box(width * 1.02, length * 0.45, tall * 0.42, 0.012).moved(z=tall * 0.52)
    return made.turned(x=-lean).moved(0, 0.070, low).painted("Cylinder")


def finned(y, low, high, lean, width, length, fins=7):
    """An air-cooled cylinder with its head; `lean` is forward, in degrees."""
    tall = high - low
    made = plate(rectangle(width * 0.66, length * 0.66, 0.02, 1), tall, 0.004, "z").moved(z=tall / 2)
    for i in range(fins):
        grow = 0.86 + 0.16 * math.sin(i / (fins - 1) * math.pi * 0.7)
        made += plate(rectangle(width, length, 0.026, 1) * grow, tall / fins * 0.46, 0, "z").moved(z=tall * (i + 0.6) / fins)
    head = plate(rectangle(width * 0.72, length * 0.66, 0.02, 1), 0.034, 0.008, "z").moved(z=tall + 0.012)
    return (made.painted("Cylinder") + head.painted("HeadCover")).turned(x=-lean).moved(0, y, low)


def intake(height):
    """Carburettor or throttle body and the rubber to the air box."""
    part = rod((0, 0.010, height - 0.005), (0, -0.050, height + 0.010), 0.027, 10).painted("Rubber")
    part += rod((0, -0.045, height + 0.009), (0, -0.105, height + 0.025), 0.031, 10).painted("Metal")
    part += box(0.062, 0.050, 0.075, 0.010).moved(0, -0.078, height - 0.004).painted("Metal")
    return part + rod((0, -0.100, height + 0.022), (0, -0.210, height + 0.060), 0.030, 10, 0.042).painted("Rubber")


def four_stroke(spec, exhaust=None):
    """`exhaust(top)` makes another pipe than the usual one; the port is at (0.020, 0.150, top - 0.055)."""
    top = 0.655 + 0.050 * spec.size
    part = crankcase(spec.size) + _cylinder(0.485, top - 0.085, 6, 0.138, 0.142)
    lean = 6
    head = plate(rectangle(0.146, 0.158, 0.028, 1), 0.074, 0.006, "z").turned(x=-lean).moved(0, 0.084, top - 0.050)
    part += head.painted("Engine")
    cover = plate(rectangle(0.148, 0.146, 0.036, 2), 0.046, 0.014, "z").turned(x=-lean).moved(0, 0.090, top + 0.004)
    part += cover.painted("HeadCover")
    part += box(0.060, 0.020, 0.020, 0.004).moved(0, 0.090, top + 0.030).painted("Rubber")
    part += intake(top - 0.035)
    for side in (1, -1):
        hose = curve([(side * 0.060, 0.110, top - 0.040), (side * 0.088, 0.165, top - 0.060),
                      (side * 0.098, 0.235, 0.680)], 3)
        part += tube(hose, 0.012, 6).painted("Rubber")
    for y in (0.030, 0.140):
        part += bolt(0.007, 0.010).moved(0.072, y, top - 0.046)
        part += bolt(0.007, 0.010).mirrored().moved(-0.072, y, top - 0.046)
    part += lathe([(-0.052, 0.026), (-0.046, 0.030), (0.040, 0.030), (0.046, 0.022)],
                  12).moved(0, -0.062, 0.528).painted("Steel")
    stay = rounded([(-0.005, top - 0.010), (0.050, top - 0.030), (0.062, top + 0.012), (0.020, top + 0.062),
                    (-0.010, top + 0.050)], 0.012)
    part += plate(stay, 0.006, 0.001).moved(x=0.082).both_sides().painted("Metal")
    return part + (exhaust or _four_stroke_exhaust)(top)


def _four_stroke_exhaust(top):
    """Out of the head, round the right side, up under the seat."""
    pipe = curve([(0.020, 0.150, top - 0.055), (0.040, 0.205, top - 0.066), (0.088, 0.212, top - 0.052),
                  (0.128, 0.150, top - 0.012), (0.136, 0.030, 0.712), (0.134, -0.100, 0.728), (0.118, -0.230, 0.750),
                  (0.112, -0.345, 0.770)], 4)
    radius = np.interp(pipe[:, 1], [-0.34, -0.22, 0.03, 0.16], [0.026, 0.023, 0.022, 0.020])
    part = tube(pipe, radius, 9).painted("Exhaust")
    return part + silencer((0.112, -0.335, 0.768), (0.128, -0.800, 0.846), 0.044, 0.048)


def silencer(start, end, wide, high):
    start, end = np.array(start), np.array(end)
    along = end - start

    def piece(a, b, grow, paint, grow_end=None):
        return sweep([start + along * a, start + along * b], rectangle(wide * 2, high * 2.1, 0.030, 2),
                     [grow, grow if grow_end is None else grow_end], up=(0, 0, 1)).painted(paint)

    part = (piece(0.00, 0.14, 0.55, "Metal", 0.98) + piece(0.14, 0.84, 1.0, "Silencer")
            + piece(0.84, 0.88, 1.04, "Metal"))
    part += piece(0.88, 1.0, 1.02, "PlasticDark", 0.62) + piece(0.18, 0.21, 1.05, "Steel")
    part += rod(start + along * 0.97, start + along * 1.03, 0.021, 9).painted("Exhaust")
    tall = high * 0.7
    return part.printed("SilencerPrint", (end[1] + 0.075, end[2] - tall, end[1] + 0.215, end[2] + tall), "yz",
                        lambda p: start[1] + along[1] * 0.84 < p[1] < start[1] + along[1] * 0.14, (1, 0, 0))


def two_stroke(spec, exhaust=None):
    top = 0.590 + 0.070 * spec.size
    part = crankcase(spec.size) + _cylinder(0.485, top, 4, 0.108 + 0.022 * spec.size, 0.110 + 0.020 * spec.size)
    part += plate(rectangle(0.118, 0.118, 0.036, 2), 0.030, 0.008,
                  "z").turned(x=-4).moved(0, 0.078, top + 0.014).painted("HeadCover")
    part += around(bolt(0.006, 0.010, "z").moved(x=0.044), 6, "z").moved(0, 0.078, top + 0.028)
    part += rod((0, 0.079, top + 0.026), (0, 0.080, top + 0.062), 0.010, 8, 0.007).painted("Rubber")
    part += intake(0.560)
    # The kick starter, folded against the case.
    kick = curve([(0.122, -0.075, 0.425), (0.134, -0.082, 0.500), (0.130, -0.070, 0.590)], 2)
    part += sweep(kick, rectangle(0.012, 0.020, 0.004, 1), up=(0, 1, 0)).painted("Metal")
    part += rod((0.126, -0.070, 0.592), (0.170, -0.072, 0.596), 0.008, 6).painted("Rubber")
    return part + (exhaust or expansion_chamber)(spec)


def expansion_chamber(spec):
    """The fat pipe that makes a two-stroke: out at the front, down, round the right side and up."""
    fat = 0.046 + 0.012 * spec.size
    pipe = [(0.000, 0.125, 0.560, 0.021), (0.006, 0.185, 0.545, 0.024), (0.030, 0.228, 0.470, 0.030),
            (0.075, 0.222, 0.385, fat * 0.80), (0.122, 0.165, 0.372, fat * 0.98), (0.148, 0.110, 0.440, fat * 1.05),
            (0.150, 0.075, 0.540, fat), (0.142, 0.020, 0.640, fat * 0.80), (0.130, -0.080, 0.712, 0.026),
            (0.116, -0.200, 0.740, 0.016), (0.112, -0.330, 0.763, 0.015)]
    line = curve(pipe, 4)
    part = tube(line[:, :3], line[:, 3], 12).painted("Exhaust")
    return part + silencer((0.112, -0.325, 0.762), (0.124, -0.700, 0.822), 0.034, 0.035)


def _electric(spec):
    """A slab of battery with cooling fins, and a round motor where the crank would be."""
    slab = rounded([(-0.110, 0.470), (0.150, 0.340), (0.205, 0.420), (0.235, 0.640), (0.215, 0.760), (0.060, 0.800),
                    (-0.060, 0.760), (-0.110, 0.620)], 0.03, 2)
    part = plate(slab, 0.170, 0.016).painted("Engine")
    for i in range(6):
        z = 0.500 + i * 0.040
        part += box(0.186, 0.215, 0.014, 0.003).turned(x=-4).moved(0, 0.075 + i * 0.006, z).painted("Cylinder")
    part += plate(rounded([(-0.02, 0.735), (0.14, 0.735), (0.175, 0.76), (0.15, 0.785), (0.0, 0.785)], 0.01), 0.182,
                  0.006).painted("HeadCover")
    motor = lathe([(-0.092, 0.052), (-0.086, 0.082), (-0.070, 0.094), (0.070, 0.094), (0.088, 0.082), (0.096, 0.052),
                   (0.096, 0.001)], 22, caps=False)
    part += motor.moved(0, 0.020, 0.365).painted("EngineCover")
    part += around(box(0.120, 0.012, 0.010).moved(z=0.096), 16).moved(0, 0.020, 0.365).painted("Cylinder")
    part += lathe([(0.090, 0.052), (0.101, 0.048), (0.101, 0.001)], 18,
                  caps=False).moved(0, 0.020, 0.365).painted("Clutch")
    y, z, radius = SPROCKET
    part += plate(rounded([(-0.125, 0.485), (-0.135, 0.395), (0.02, 0.300), (0.09, 0.36), (0.03, 0.46)], 0.03), 0.05,
                  0.01).moved(x=-0.050).painted("Engine")
    part += sprocket(radius, 13, 0.007).moved(-0.085, y, z).painted("Metal")
    part += lathe([(-0.092, 0.013), (-0.070, 0.013)], 8).moved(0, y, z).painted("Steel")
    for side in (1, -1):
        wire = curve([(side * 0.060, 0.060, 0.440), (side * 0.100, 0.020, 0.500), (side * 0.098, -0.030, 0.600),
                      (side * 0.060, -0.060, 0.680)], 4)
        part += tube(wire, 0.008, 6).painted("PaintAccent")
    return part


