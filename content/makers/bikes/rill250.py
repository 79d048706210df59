"""For rivers: it breathes out through a chimney behind the saddle, and carries a light and shields before the hands."""
from engines import four_stroke
from kit.shape import curve, lathe, plate, rounded, tube
from motocross import Bike, write
from paint import GLACIER, NIGHTFALL, PINE


def make():
    bike = Bike("rill250", "TARNWICK", "RILL 250", "33", "4stroke_250", size=0.5, cut="round", guards=True, lamp=True, shroud=(-0.004, 0.0, 0.0),
                fenders=(1.08, 0.86), tail=-0.03, forms=dict(engine=lambda spec: four_stroke(spec, _chimney)))
    return write(bike, pine=dict(
        PINE, main="#f6f0dc", second="#2f9a55", light="#10251d", accent="#ff8a2b", plate="#2f9a55", number="#f6f0dc", frame="#2f9a55",
        seat_side="#10251d", guard="#2f9a55", rim="#2f9a55", exhaust="#3a3d42"), glacier=GLACIER, nightfall=NIGHTFALL)


def _chimney(top):
    line = curve([(0.020, 0.150, top - 0.055, 0.020), (0.040, 0.205, top - 0.066, 0.020), (0.088, 0.212, top - 0.052, 0.021), (0.128, 0.150, top - 0.012, 0.022),
                  (0.136, 0.030, 0.712, 0.022), (0.134, -0.100, 0.728, 0.023), (0.160, -0.300, 0.735, 0.028), (0.196, -0.520, 0.750, 0.032), (0.196, -0.690, 0.790, 0.032),
                  (0.190, -0.765, 0.900, 0.032), (0.184, -0.800, 1.060, 0.032), (0.180, -0.830, 1.270, 0.032)], 4)
    part = tube(line[:, :3], line[:, 3], 9).painted("Exhaust")
    flap = lathe([(0, 0.042), (0.008, 0.042)], 10, "z").turned(x=-40).moved(0.180, -0.850, 1.300).painted("PaintAccent")
    guard = plate(rounded([(-0.045, 0), (0.045, 0), (0.045, 0.190), (-0.045, 0.190)], 0.02), 0.006, 0.002, "y")
    return part + flap + guard.turned(z=90).turned(x=9).moved(0.222, -0.798, 0.980).painted("Metal")
