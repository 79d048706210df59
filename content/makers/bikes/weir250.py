"""A scrambler of the old school: round tank, flat saddle, two shocks and pipes that run high along the side."""
import numpy as np

import tubular
from bodywork import board, cap, fender, round_lamp, round_tank, saddle
from chassis import cockpit
from engines import crankcase, finned, intake
from kit.shape import box, curve, rectangle, rod, sweep, tube
from motocross import Bike, write
from paint import GLACIER, NIGHTFALL, PINE
from stance import TOP_CLAMP, steering


def make():
    bike = Bike("weir250", "TARNWICK", "WEIR 250", "64", "4stroke_250", size=0.6, gaiters=True, shares=("frame", "swingarm", "rear_coilspring"), forms=dict(
        frame=tubular.frame, swingarm=tubular.swingarm, rear_coilspring=tubular.shocks, engine=_engine, body=_body,
        cockpit=_cockpit, fork=lambda spec: tubular.fork(spec) + tubular.low_fender(spec, paint="Chrome")))
    return write(bike, pine=dict(
        PINE, graphic="retro", main="#f1e3c4", second="#1f6b45", accent="#e0862c", light="#1f6b45", seat="#6b4024", seat_side="#6b4024",
        frame="#1f5a3c", swingarm="#1f5a3c", rim="#c9ccd0", fork="#c3c6c9", plate="#1f6b45", number="#f1e3c4", exhaust="#c9cbcd", spring="#d5d8da"),
        glacier=GLACIER, nightfall=NIGHTFALL)


def _engine(spec):
    part = crankcase(spec.size) + finned(0.072, 0.485, 0.690, 8, 0.165, 0.165) + intake(0.630)
    for shift, low in ((0, 0), (0.052, -0.052)):  # two pipes, one above the other
        line = curve([(0.026, 0.150, 0.665 + low, 0.019), (0.055, 0.222, 0.668 + low, 0.020), (0.118, 0.200, 0.680 + low, 0.020),
                      (0.142, 0.090, 0.706 + low, 0.021), (0.146, -0.100, 0.742 + low, 0.022), (0.166, -0.300, 0.770 + low, 0.026),
                      (0.186, -0.480, 0.786 + low, 0.031), (0.186, -0.780 - shift, 0.812 + low, 0.031), (0.186, -0.800 - shift, 0.814 + low, 0.022)], 4)
        part += tube(line[:, :3], line[:, 3], 9).painted("Exhaust")
    shield = sweep([(0.190, -0.060, 0.712), (0.206, -0.330, 0.750)], rectangle(0.008, 0.100, 0.003, 1), up=(0, 0, 1))
    return part + shield.painted("Metal")


def _body(spec):
    part = round_tank([(0.318, 0.950, 0.045, 0.040), (0.270, 0.958, 0.090, 0.075), (0.150, 0.955, 0.118, 0.092),
                       (0.020, 0.935, 0.098, 0.078), (-0.070, 0.915, 0.060, 0.045)], square=2.3) + cap(0.170, 1.042)
    part += saddle([(0.000, 0.968, 0.070, 0.052), (-0.080, 0.958, 0.084, 0.062), (-0.250, 0.955, 0.098, 0.066), (-0.460, 0.962, 0.102, 0.066),
                    (-0.640, 0.972, 0.094, 0.062), (-0.690, 0.968, 0.080, 0.040)])
    part += fender(spec, [(-0.480, 0.890, 0.074, 0.030), (-0.680, 0.926, 0.080, 0.036), (-0.820, 0.934, 0.080, 0.038),
                          (-0.940, 0.908, 0.076, 0.034), (-1.020, 0.864, 0.066, 0.024)], paint="Chrome", crown=0.012)
    part += box(0.080, 0.034, 0.046, 0.010).moved(0, -0.985, 0.935).painted("PaintAccent")
    part += board(spec, [(-0.410, 0.660), (-0.180, 0.610), (-0.140, 0.820), (-0.390, 0.835)], 0.112)
    return part


def _cockpit(spec):
    y, z = steering(0.745, 0.125)[1:]
    part = cockpit(spec) + round_lamp(y, z, 0.090, 0.110)
    part += rod((0, y - 0.060, z), (0.104, y - 0.130, z - 0.020), 0.008, 6).both_sides().painted("Metal")
    dial = steering(TOP_CLAMP + 0.035, 0.075)
    return part + rod(dial, dial + np.array([0, -0.020, 0.036]), 0.036, 12).painted("Metal")
