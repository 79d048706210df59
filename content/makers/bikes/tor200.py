"""A trials bike: nothing but frame, engine and a pad on a post that nobody sits on for long."""
import tubular
from bodywork import fender, round_tank, saddle
from chassis import cockpit
from engines import silencer, two_stroke
from kit.shape import box, curve, plate, rod, rounded, tube
from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL
from stance import AHEAD, steering


def make():
    bike = Bike("tor200", "HALBREK", "TOR 200", "8", "2stroke_125", size=0.5, forms=dict(
        frame=lambda spec: tubular.frame(spec, loop=False), engine=lambda spec: two_stroke(spec, _pipe), body=_body, cockpit=_cockpit,
        fork=lambda spec: tubular.fork(spec) + tubular.low_fender(spec, 50, 128, 0.050, 0.040)))
    return write(bike, ember=dict(
        EMBER, main="#f4f1ea", second="#e8561a", light="#16181c", accent="#c8f03c", plate="#e8561a", number="#ffffff", frame="#e8561a", swingarm="#c9ccd0",
        rim="#e8561a", fork="#c79a45", spring="#c8f03c", sprocket="#5b5f64"), glacier=GLACIER, nightfall=NIGHTFALL)


def _pipe(spec):
    line = curve([(0.000, 0.125, 0.560, 0.020), (0.010, 0.185, 0.545, 0.024), (0.060, 0.215, 0.500, 0.030), (0.112, 0.170, 0.520, 0.034),
                  (0.124, 0.060, 0.600, 0.032), (0.116, -0.060, 0.660, 0.020), (0.110, -0.190, 0.690, 0.016)], 4)
    return tube(line[:, :3], line[:, 3], 10).painted("Exhaust") + silencer((0.110, -0.180, 0.688), (0.112, -0.560, 0.765), 0.034, 0.050)


def _body(spec):
    """One blade from the steering head down behind the engine and up again over the wheel."""
    part = round_tank([(0.325, 0.968, 0.034, 0.030), (0.260, 0.962, 0.062, 0.052), (0.100, 0.915, 0.070, 0.056), (-0.060, 0.842, 0.066, 0.046),
                       (-0.200, 0.800, 0.058, 0.026)], square=3.2)
    part += fender(spec, [(-0.140, 0.818, 0.058, 0.020), (-0.340, 0.826, 0.066, 0.026), (-0.560, 0.880, 0.072, 0.034), (-0.760, 0.938, 0.070, 0.032),
                          (-0.930, 0.966, 0.056, 0.018), (-1.000, 0.968, 0.036, 0.006)])
    part += saddle([(-0.070, 0.955, 0.030, 0.024), (-0.130, 0.958, 0.048, 0.030), (-0.270, 0.955, 0.068, 0.032), (-0.390, 0.966, 0.070, 0.030),
                    (-0.430, 0.970, 0.056, 0.020)], (-0.075, -0.43, 0.075, -0.02))
    for start, end in (((0, -0.130, 0.820), (0, -0.200, 0.935)), ((0, -0.330, 0.825), (0, -0.300, 0.935))):
        part += rod(start, end, 0.014, 8).painted("Metal")
    stay = rod((0.060, -0.150, 0.640), (0.050, -0.420, 0.836), 0.011, 6).both_sides()
    return part + stay.painted("Frame")


def _cockpit(spec):
    """A small board with a slim light."""
    outline = rounded([(-0.062, -0.080), (0.062, -0.080), (0.088, 0.090), (0.050, 0.120), (-0.050, 0.120), (-0.088, 0.090)], 0.02)
    front = plate(outline, 0.014, 0.005, "y").painted("PlasticDark").printed("FrontPlate", (0.09, -0.09, -0.09, 0.13), "xz", facing=(0, 1, 0))
    front += box(0.080, 0.020, 0.026, 0.006).moved(0, 0.012, -0.050).painted("Lamp")
    return cockpit(spec) + front.turned(x=20).moved(*(steering(0.770, 0.022) + AHEAD * 0.060))
