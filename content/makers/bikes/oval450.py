"""A flat-tracker: long tank, a hump behind the saddle, number boards all round, and nothing in front that could brake."""
import tubular
from bodywork import board, cap, round_tank, saddle
from chassis import cockpit
from engines import four_stroke
from kit.shape import curve, plate, rod, rounded, tube
from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL
from stance import AHEAD, steering


def make():
    bike = Bike("oval450", "HALBREK", "OVAL 450", "3", "4stroke_450", size=0.8, tread="street", front_rim=19, front_tyre=0.098, rear_tyre=0.122,
                forms=dict(frame=tubular.frame, swingarm=tubular.swingarm, rear_coilspring=tubular.shocks, engine=_engine,
                           body=_body, cockpit=_cockpit, fork=tubular.fork))
    return write(bike, ember=dict(
        EMBER, graphic="retro", main="#16181c", second="#e8561a", light="#f4f1ea", accent="#e8561a", plate="#f4f1ea", frame="#e8561a", swingarm="#c9ccd0",
        rim="#e8561a", fork="#33363b", exhaust="#3a3633", seat="#2a2320", seat_side="#16181c", spring="#e8561a"), glacier=GLACIER, nightfall=NIGHTFALL)


def _engine(spec):
    return four_stroke(spec, _pipes)


def _pipes(top):
    """Two megaphones on top of each other, wide open behind."""
    part = None
    for low, end in ((0, -0.740), (0.078, -0.690)):
        line = curve([(0.026, 0.150, top - 0.055, 0.020), (0.060, 0.215, top - 0.066 - low * 0.5, 0.021), (0.124, 0.175, top - 0.070 - low, 0.022),
                      (0.142, 0.040, 0.655 - low, 0.023), (0.150, -0.200, 0.672 - low, 0.026), (0.184, -0.440, 0.700 - low, 0.032),
                      (0.190, end, 0.742 - low, 0.046)], 4)
        pipe = tube(line[:, :3], line[:, 3], 9).painted("Exhaust")
        pipe += rod((0.190, end - 0.002, 0.742 - low), (0.190, end - 0.010, 0.743 - low), 0.038, 9).painted("PlasticDark")
        part = pipe if part is None else part + pipe
    return part


def _body(spec):
    part = round_tank([(0.330, 0.962, 0.045, 0.035), (0.280, 0.970, 0.082, 0.062), (0.140, 0.958, 0.102, 0.080), (-0.020, 0.925, 0.088, 0.066),
                       (-0.130, 0.895, 0.058, 0.040)], square=3.0) + cap(0.200, 1.034, -6)
    part += saddle([(-0.060, 0.972, 0.060, 0.050), (-0.130, 0.955, 0.078, 0.058), (-0.260, 0.950, 0.098, 0.056), (-0.400, 0.962, 0.106, 0.050),
                    (-0.480, 0.985, 0.100, 0.045)])
    part += _hump()
    oval = [(-0.720, 0.800), (-0.760, 0.900), (-0.640, 0.975), (-0.420, 0.960), (-0.330, 0.880), (-0.350, 0.780), (-0.450, 0.715), (-0.640, 0.720)]
    return part + board(spec, oval, 0.148, lean=4)


def _hump():
    """What the rider slides back against."""
    made = round_tank([(-0.420, 0.950, 0.098, 0.030), (-0.500, 0.982, 0.112, 0.062), (-0.640, 0.994, 0.106, 0.056), (-0.800, 0.994, 0.080, 0.034),
                       (-0.870, 0.996, 0.050, 0.012)], square=2.8)
    return made.painted("Paint").painted("PaintSecond", lambda p: p[1] < -0.70)


def _cockpit(spec):
    """The number plate hangs low, or the rider would see little else of the road."""
    outline = rounded([(-0.109, 0.05), (-0.089, 0.234), (0.089, 0.234), (0.109, 0.05), (0.064, -0.03), (-0.064, -0.03)], 0.05, 3)
    front = plate(outline, 0.012, 0.004, "y").painted("PlasticDark").printed("FrontPlate", (0.115, -0.034, -0.115, 0.238), "xz", facing=(0, 1, 0))
    return cockpit(spec) + front.turned(x=20).moved(*(steering(0.610, 0.022) + AHEAD * 0.080))
