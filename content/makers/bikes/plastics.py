"""Seat, tank, shrouds, side plates and fenders: what gives a bike its face."""
import math

import numpy as np

import chassis
from bodywork import coat, panel, print_sides, saddle, thin
from kit.shape import Shape, box, curve, join, lathe, plate, rounded, skin, tube
from stance import AHEAD, GRIP, REAR_AXLE, REAR_RADIUS, steering


# Long and thin: y, height, half width, depth.
SEAT = [(0.225, 1.012, 0.044, 0.030), (0.100, 0.993, 0.056, 0.045), (-0.060, 0.962, 0.066, 0.062),
        (-0.220, 0.950, 0.078, 0.066), (-0.400, 0.958, 0.088, 0.062), (-0.560, 0.975, 0.082, 0.050),
        (-0.675, 0.982, 0.060, 0.028)]


def body(spec):
    part = saddle(SEAT) + _tank() + _radiators(spec)
    part += _shroud(spec) + _side_plates(spec) + _air_box() + rear_fender(spec)
    return part


def _tank():
    stations = curve([(0.300, 0.985, 0.036, 0.09), (0.215, 1.000, 0.062, 0.13), (0.080, 0.975, 0.080, 0.16),
                      (-0.080, 0.930, 0.074, 0.12)], 2)
    rings = []
    for y, z, half, deep in stations:
        side = [(0.75, -1.0), (1.0, -0.6), (1.0, -0.3), (0.80, -0.08), (0.35, 0)]
        ring = [(x * half, y, z + down * deep) for x, down in side]
        rings.append(ring + [(-x, y_, z_) for x, y_, z_ in ring[::-1]])
    cap = lathe([(0, 0.030), (0.020, 0.030), (0.026, 0.024)], 12, "z").turned(x=-4).moved(0, 0.262, 0.988)
    return skin(rings).painted("Tank") + cap.painted("PaintAccent")


def _radiators(spec):
    """Two cores beside the front tube, with louvres that are seen from ahead."""
    if spec.engine == "electric":
        return Shape()
    part = box(0.094, 0.030, 0.200, 0.005).painted("Radiator")
    part += box(0.098, 0.034, 0.022, 0.006).moved(z=0.100).painted("Metal")
    part += box(0.098, 0.034, 0.022, 0.006).moved(z=-0.100).painted("Metal")
    for i in range(6):
        part += box(0.098, 0.005, 0.016).turned(x=-35).moved(0, 0.026, -0.075 + i * 0.030).painted("PlasticDark")
    return part.turned(z=16).turned(x=12).moved(0.108, 0.268, 0.770).both_sides()


SHROUD = (-0.14, 0.58, 0.47, 0.97)
SIDE = (-0.72, 0.64, -0.08, 0.94)


def _shroud(spec):
    """From the rider's knees outwards to the radiators."""
    # Wider, longer or deeper towards the front, as the model likes it.
    wide, reach, deep = spec.shroud

    def cut(points):
        front = np.clip((points[:, 1] + 0.05) / 0.5, 0, 1)
        low = np.clip((0.86 - points[:, 2]) / 0.28, 0, 1)
        return points + np.column_stack([wide * front, reach * front, -deep * front * low])

    panels = {"sharp": _sharp_shroud, "round": _round_shroud}[spec.cut]()
    return join(*[print_sides(panel(spec, columns).bent(cut), "Shroud", SHROUD) for columns in panels])


def _sharp_shroud():
    """A hard shoulder divides the upper panel from the scoop below it, which ends in a corner low in front."""
    shoulder = [(0.092, -0.150, 0.868), (0.113, -0.010, 0.852), (0.146, 0.130, 0.820), (0.186, 0.262, 0.786),
                (0.207, 0.372, 0.776), (0.203, 0.425, 0.790)]
    top = [(0.076, -0.150, 0.908), (0.080, 0.010, 0.950), (0.088, 0.150, 0.976), (0.116, 0.290, 0.968),
           (0.150, 0.400, 0.932), (0.166, 0.462, 0.896)]
    middle = [(0.090, -0.152, 0.890), (0.106, 0.000, 0.908), (0.134, 0.140, 0.908), (0.172, 0.276, 0.886),
              (0.194, 0.392, 0.862), (0.196, 0.452, 0.852)]
    low = [(0.100, -0.105, 0.838), (0.116, 0.018, 0.778), (0.130, 0.120, 0.706), (0.143, 0.215, 0.634),
           (0.150, 0.282, 0.582), (0.152, 0.312, 0.566)]
    inner = [(x - 0.007, y, z + 0.010) for x, y, z in shoulder]
    inner[0] = (0.088, -0.108, 0.862)
    belly = [tuple((np.array(a) + b) / 2 + [0.010, 0.012, 0]) for a, b in zip(low, inner)]
    return list(zip(shoulder, middle, top)), list(zip(low, belly, inner))


def _round_shroud():
    """One bowed shield with a long rear tip, and a fin that stands off below it and lets hot air out."""
    shield = [
        [(0.088, -0.190, 0.868), (0.090, -0.192, 0.882), (0.087, -0.192, 0.896), (0.080, -0.190, 0.908)],
        [(0.108, -0.040, 0.812), (0.118, -0.030, 0.860), (0.108, -0.022, 0.908), (0.080, -0.015, 0.944)],
        [(0.138, 0.100, 0.762), (0.158, 0.118, 0.836), (0.144, 0.132, 0.912), (0.090, 0.145, 0.974)],
        [(0.172, 0.236, 0.738), (0.198, 0.262, 0.812), (0.184, 0.282, 0.900), (0.118, 0.292, 0.968)],
        [(0.184, 0.330, 0.752), (0.210, 0.366, 0.812), (0.200, 0.392, 0.878), (0.150, 0.398, 0.936)],
        [(0.180, 0.375, 0.784), (0.196, 0.412, 0.824), (0.190, 0.436, 0.866), (0.160, 0.440, 0.908)],
    ]
    fin = [
        [(0.106, -0.010, 0.772), (0.110, -0.006, 0.786), (0.106, -0.004, 0.800)],
        [(0.124, 0.110, 0.672), (0.136, 0.116, 0.712), (0.130, 0.118, 0.752)],
        [(0.146, 0.220, 0.604), (0.168, 0.232, 0.666), (0.162, 0.240, 0.724)],
        [(0.152, 0.296, 0.600), (0.176, 0.316, 0.668), (0.176, 0.334, 0.736)],
    ]
    return shield, fin


def _side_plates(spec):
    """Number plates below the seat. They close over the air box and the front of the silencer."""
    columns = [
        [(0.112, -0.735, 0.925), (0.114, -0.735, 0.934), (0.112, -0.735, 0.942), (0.100, -0.735, 0.950)],
        [(0.150, -0.600, 0.850), (0.156, -0.605, 0.880), (0.142, -0.610, 0.910), (0.100, -0.610, 0.942)],
        [(0.168, -0.450, 0.756), (0.176, -0.455, 0.815), (0.160, -0.455, 0.870), (0.098, -0.455, 0.922)],
        [(0.158, -0.300, 0.672), (0.170, -0.300, 0.752), (0.150, -0.295, 0.830), (0.090, -0.285, 0.902)],
        [(0.126, -0.185, 0.640), (0.136, -0.170, 0.722), (0.120, -0.155, 0.810), (0.084, -0.140, 0.892)],
        [(0.112, -0.145, 0.690), (0.116, -0.120, 0.750), (0.106, -0.105, 0.820), (0.082, -0.095, 0.888)],
    ]
    return print_sides(panel(spec, columns), "SidePlate", SIDE)


def _air_box():
    """Dark plastic between the plates, hollowed for the rear wheel."""
    reach = REAR_RADIUS + 0.078
    hollow = [(REAR_AXLE[1] + math.cos(math.radians(angle)) * reach,
               min(REAR_AXLE[2] + 0.14 + math.sin(math.radians(angle)) * reach, 0.9))
               for angle in (80, 60, 42, 26, 11)]
    outline = [(-0.250, 0.570), (-0.215, 0.640), (-0.205, 0.890), (-0.640, 0.912)] + hollow
    return plate(outline, 0.150, 0.006).painted("PlasticDark")


def rear_fender(spec):
    """Grows out of the side plates, rises over the wheel and ends in a thin tip."""
    grid = []
    for y, z, half, drop in ((-0.500, 0.918, 0.102, 0.040), (-0.640, 0.952, 0.112, 0.050),
                             (-0.760, 0.982, 0.110, 0.054),
                             (-0.880, 1.008, 0.098, 0.044), (-0.985, 1.022, 0.078, 0.026),
                             (-1.030, 1.022, 0.058, 0.010)):
        grid.append([(x * half, y, z - down * drop) for x, down in
                     ((-1, 1.0), (-0.86, 0.32), (-0.45, 0.05), (0, 0), (0.45, 0.05), (0.86, 0.32), (1, 1.0))])
    grid = [[(x, -0.640 + (y + 0.640) * spec.fenders[1] if y < -0.640 else y, z) for x, y, z in row] for row in grid]
    grid = [[(x, y, z + spec.tail * max(0, (-0.55 - y) / 0.5)) for x, y, z in row] for row in grid]
    fender = coat(thin(spec, grid, (2, 1)), (0, 0, 1), "Paint")
    fender = fender.printed("RearFender", (-0.115, -1.035, 0.115, -0.66), "xy", lambda p: p[1] < -0.66, of="outside")
    return fender.painted("Paint", of="outside")


def cockpit(spec, fender=True):
    """Front fender and number plate turn with the handlebar."""
    part = chassis.cockpit(spec) + _front_plate(spec) + (front_fender(spec) if fender else Shape())
    return part + (_lamp() if spec.lamp else Shape()) + (hand_guards(spec) if spec.guards else Shape())


def front_fender(spec):
    grid = []
    for y, z, half, drop in ((0.296, 0.760, 0.056, 0.022), (0.345, 0.835, 0.064, 0.032), (0.425, 0.888, 0.070, 0.040),
                             (0.570, 0.922, 0.082, 0.052), (0.730, 0.926, 0.086, 0.050), (0.890, 0.902, 0.078, 0.038),
                             (1.010, 0.862, 0.058, 0.020), (1.050, 0.844, 0.040, 0.008)):
        grid.append([(x * half, y, z - down * drop) for x, down in
                     ((-1, 1.0), (-0.84, 0.30), (-0.40, 0.02), (0, -0.10), (0.40, 0.02), (0.84, 0.30), (1, 1.0))])
    grid = [[(x, 0.425 + (y - 0.425) * spec.fenders[0] if y > 0.425 else y, z) for x, y, z in row] for row in grid]
    part = coat(thin(spec, grid, (2, 1)), (0, 0, 1), "Paint")
    part = part.printed("FrontFender", (0.09, 1.055, -0.09, 0.52), "xy", lambda p: p[1] > 0.52, of="outside")
    return part.painted("Paint", of="outside")


def _front_plate(spec):
    rows = []
    for height, half, ahead in ((0.640, 0.070, 0.078), (0.700, 0.088, 0.084), (0.790, 0.108, 0.086),
                                (0.880, 0.114, 0.080),
                                (0.945, 0.094, 0.070)):
        middle = steering(height, 0.022)
        rows.append([middle + np.array([x * half, 0, 0]) + AHEAD * (ahead - back) for x, back in
                     ((-1, 0.050), (-0.78, 0.014), (0, 0.0), (0.78, 0.014), (1, 0.050))])
    plate_ = coat(thin(spec, rows, (2, 2)), (0, 1, 0.3), "Plate")
    low, top = steering(0.640)[2], steering(0.945)[2]
    return plate_.printed("FrontPlate", (0.125, low, -0.125, top + 0.04), "xz", of="outside")


def _lamp():
    """Two lights, one above the other, in a dark frame low in the front plate."""
    lamp = plate(rounded([(-0.078, -0.052), (0.078, -0.052), (0.092, 0.058), (-0.092, 0.058)], 0.025), 0.040, 0.010,
                 "y").painted("PlasticDark")
    for z, half, tall in ((0.018, 0.062, 0.026), (-0.028, 0.046, 0.013)):
        lamp += plate(rounded([(-half, z - tall), (half, z - tall), (half, z + tall), (-half, z + tall)], tall * 0.8),
                      0.012, 0.004, "y").moved(y=0.018).painted("Lamp")
    return lamp.turned(x=22).moved(*(steering(0.715, 0.022) + AHEAD * 0.088))


def hand_guards(spec):
    """Shields that bend round the levers, on a stay from the bar's end."""
    x, y, z = GRIP
    rows = [[(x - 0.100 * long, y + 0.088, z + up + 0.010), (x - 0.045, y + 0.108, z + up * 1.1),
             (x + 0.030 * long, y + 0.096, z + up * 0.9), (x + 0.080 * long, y + 0.045, z + up * 0.45)]
            for up, long in ((-0.050, 0.62), (-0.022, 0.96), (0.014, 1.0), (0.046, 0.70))]
    guard = coat(thin(spec, rows, (1, 1)), (0, 1, 0), "Paint").painted("Paint", of="outside")
    stay = curve([(x + 0.062, y - 0.020, z + 0.004), (x + 0.086, y + 0.030, z), (x + 0.040, y + 0.086, z - 0.004),
                  (x - 0.100, y + 0.086, z - 0.010),
                  (x - 0.125, y + 0.020, z - 0.008)], 2)
    return (guard + tube(stay, 0.006, 4).painted("Metal")).both_sides()


