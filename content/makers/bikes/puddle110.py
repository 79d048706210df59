"""A fun bike on balloon tyres: a backbone, a small engine lying in it, and a saddle like a sofa."""
import tubular
from bodywork import cap, fender, round_lamp, round_tank, saddle
from chassis import cockpit
from engines import crankcase, finned
from kit.shape import curve, rod, tube
from motocross import Bike, write
from paint import GLACIER, NIGHTFALL, PINE
from stance import steering


def make():
    bike = Bike("puddle110", "TARNWICK", "PUDDLE 110", "5", "4stroke_250", size=0.2, front_rim=12, rear_rim=12, front_tyre=0.138, rear_tyre=0.152, gaiters=True,
                forms=dict(frame=tubular.frame, swingarm=tubular.swingarm, rear_coilspring=tubular.shocks, engine=_engine, body=_body, cockpit=_cockpit,
                           fork=lambda spec: tubular.fork(spec) + tubular.low_fender(spec, 40, 146, 0.082, 0.040)))
    return write(bike, pine=dict(
        PINE, graphic="retro", main="#ff6f61", second="#f6f0dc", accent="#2fb5a8", light="#f6f0dc", plate="#f6f0dc", frame="#ff6f61", swingarm="#ff6f61",
        rim="#f6f0dc", hub="#f6f0dc", fork="#c3c6c9", seat="#2a2d33", seat_side="#f6f0dc", spring="#f6f0dc", exhaust="#c9cbcd"), glacier=GLACIER, nightfall=NIGHTFALL)


def _engine(spec):
    """The cylinder lies nearly flat, and the pipe comes up to blow over the puddles."""
    part = crankcase(0.2) + finned(0.100, 0.440, 0.560, 62, 0.120, 0.120, 6)
    line = curve([(0.020, 0.215, 0.450, 0.015), (0.070, 0.190, 0.400, 0.016), (0.118, 0.120, 0.430, 0.016), (0.136, -0.010, 0.560, 0.017),
                  (0.146, -0.180, 0.660, 0.020), (0.184, -0.440, 0.700, 0.034), (0.186, -0.760, 0.752, 0.036), (0.186, -0.800, 0.756, 0.018)], 4)
    return part + tube(line[:, :3], line[:, 3], 9).painted("Exhaust")


def _body(spec):
    part = round_tank([(0.330, 0.930, 0.040, 0.034), (0.280, 0.925, 0.078, 0.070), (0.170, 0.905, 0.092, 0.084), (0.060, 0.885, 0.070, 0.060),
                       (0.000, 0.870, 0.040, 0.030)], square=2.2) + cap(0.210, 0.988)
    part += saddle([(-0.010, 0.985, 0.070, 0.070), (-0.080, 0.972, 0.100, 0.100), (-0.260, 0.955, 0.122, 0.104), (-0.480, 0.965, 0.128, 0.104),
                    (-0.640, 0.990, 0.120, 0.100), (-0.720, 0.992, 0.100, 0.070)], (-0.130, -0.73, 0.130, 0.0))
    part += fender(spec, [(-0.420, 0.850, 0.092, 0.040), (-0.620, 0.890, 0.100, 0.050), (-0.820, 0.892, 0.100, 0.052), (-0.960, 0.840, 0.096, 0.046),
                          (-1.040, 0.768, 0.086, 0.034)], crown=0.016)
    rack = tube(curve([(0.080, -0.700, 0.960), (0.086, -0.800, 1.010), (0.080, -0.960, 1.016), (0, -0.990, 1.016)], 3), 0.008, 6)
    for y in (-0.810, -0.880, -0.950):
        rack += rod((0, y, 1.014), (0.084, y, 1.014), 0.006, 5)
    rack += rod((0.084, -0.880, 1.010), (0.090, -0.860, 0.880), 0.007, 5)
    return part + rack.both_sides().painted("Chrome")


def _cockpit(spec):
    y, z = steering(0.760, 0.130)[1:]
    part = cockpit(spec) + round_lamp(y, z, 0.100, 0.120, shell="Paint")
    return part + rod((0, y - 0.060, z), (0.104, y - 0.130, z - 0.020), 0.008, 6).both_sides().painted("Metal")
