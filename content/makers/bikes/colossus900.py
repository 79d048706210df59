"""The big one: two cylinders, a tank like a barrel, a beak, bars to fall on and a silencer on either side."""
from bodywork import cap, coat, fender, panel, print_sides, round_tank, saddle, thin
from chassis import cockpit, frame
from engines import crankcase, finned, intake, silencer
from kit.shape import curve, rod, tube
from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL
from plastics import hand_guards


def make():
    bike = Bike("colossus900", "HALBREK", "COLOSSUS 900", "", "4stroke_450", front_tyre=0.108, rear_tyre=0.148,
                forms=dict(frame=_frame, engine=_engine, body=_body, cockpit=_cockpit))
    return write(bike, ember=dict(
        EMBER, main="#8d1f1b", second="#1b1d21", light="#f4e3c4", accent="#e8a02e", plate="#1b1d21", number="#f4e3c4", frame="#1b1d21", swingarm="#2b2d31",
        rim="#c79a45", hub="#2b2d31", fork="#c79a45", exhaust="#6b5a4a", silencer="#2b2d31", seat_side="#1b1d21", tank="#8d1f1b"), glacier=GLACIER, nightfall=NIGHTFALL)


def _frame(spec):
    bars = tube(curve([(0.060, 0.330, 0.820), (0.190, 0.320, 0.760), (0.226, 0.300, 0.620), (0.214, 0.240, 0.440), (0.120, 0.200, 0.330)], 4), 0.0135, 7)
    bars += tube([(0.222, 0.290, 0.580), (0.090, 0.205, 0.560)], 0.0115, 6)
    return frame(spec) + bars.both_sides().painted("Bar")


def _engine(spec):
    part = crankcase(1.0) + finned(0.120, 0.470, 0.690, 26, 0.180, 0.170) + finned(-0.020, 0.490, 0.700, -20, 0.170, 0.150) + intake(0.690)
    for side in (1, -1):
        line = curve([(side * 0.030, 0.270 if side > 0 else 0.250, 0.600, 0.024), (side * 0.090, 0.270, 0.540, 0.025), (side * 0.142, 0.180, 0.560, 0.026),
                      (side * 0.140, 0.020, 0.650, 0.026), (side * 0.136, -0.160, 0.715, 0.026), (side * 0.138, -0.330, 0.760, 0.028)], 4)
        part += tube(line[:, :3], line[:, 3], 9).painted("Exhaust")
    can = silencer((0.142, -0.310, 0.755), (0.158, -0.860, 0.880), 0.050, 0.064)
    return part + can + can.mirrored().painted("Silencer", of="SilencerPrint")


def _body(spec):
    part = round_tank([(0.400, 0.935, 0.080, 0.050), (0.330, 0.950, 0.168, 0.112), (0.190, 0.955, 0.178, 0.128), (0.050, 0.940, 0.128, 0.108),
                       (-0.070, 0.915, 0.088, 0.070), (-0.120, 0.905, 0.060, 0.040)], square=2.7) + cap(0.230, 1.078, -2)
    part += saddle([(-0.010, 0.992, 0.066, 0.060), (-0.090, 0.960, 0.088, 0.080), (-0.260, 0.950, 0.112, 0.080), (-0.400, 0.960, 0.116, 0.076),
                    (-0.450, 1.010, 0.112, 0.080), (-0.620, 1.036, 0.108, 0.070), (-0.760, 1.034, 0.080, 0.040)], (-0.12, -0.77, 0.12, 0.0))
    side = [
        [(0.070, -0.900, 0.972), (0.074, -0.905, 0.990), (0.070, -0.905, 1.010), (0.050, -0.900, 1.026)],
        [(0.120, -0.660, 0.900), (0.126, -0.665, 0.940), (0.120, -0.665, 0.980), (0.094, -0.660, 1.010)],
        [(0.134, -0.420, 0.800), (0.142, -0.420, 0.850), (0.134, -0.420, 0.900), (0.104, -0.420, 0.950)],
        [(0.116, -0.160, 0.700), (0.124, -0.150, 0.770), (0.116, -0.140, 0.840), (0.086, -0.120, 0.900)]]
    part += print_sides(panel(spec, side), "SidePlate", (-0.80, 0.68, -0.12, 1.03))
    return part + fender(spec, [(-0.600, 0.985, 0.098, 0.030), (-0.780, 1.000, 0.094, 0.036), (-0.920, 0.985, 0.080, 0.030), (-1.000, 0.950, 0.064, 0.014)], paint="PaintSecond")


def _cockpit(spec):
    """A beak below two round lights, and a low screen."""
    part = fender(spec, [(0.400, 0.905, 0.130, 0.060), (0.520, 0.935, 0.122, 0.052), (0.680, 0.940, 0.092, 0.036), (0.840, 0.915, 0.056, 0.016), (0.900, 0.900, 0.030, 0.004)])
    mask = [[(x * wide, y - back * x * x, z) for x in (-1, -0.7, 0, 0.7, 1)]
            for y, z, wide, back in ((0.540, 0.930, 0.130, 0.070), (0.520, 1.040, 0.150, 0.100), (0.465, 1.130, 0.130, 0.090), (0.400, 1.230, 0.090, 0.060))]
    part += coat(thin(spec, mask, (2, 2)), (0, 1, 0), "PaintSecond").painted("PaintSecond", of="outside")
    for side in (1, -1):
        part += rod((side * 0.066, 0.470, 1.010), (side * 0.066, 0.534, 1.010), 0.056, 14).painted("PlasticDark")
        part += rod((side * 0.066, 0.500, 1.010), (side * 0.066, 0.544, 1.010), 0.047, 14, 0.032).painted("Lamp")
    return part + cockpit(spec) + hand_guards(spec)
