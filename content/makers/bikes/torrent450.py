"""The bear: fat tyres, bars round the radiators and a row of lights for the woods at night."""
import chassis
import plastics
from kit.shape import box, curve, rod, tube
from motocross import Bike, write
from paint import GLACIER, NIGHTFALL, PINE


def make():
    bike = Bike("torrent450", "TARNWICK", "TORRENT 450", "9", "4stroke_450", cut="round", guards=True, shroud=(0.010, 0.012, 0.040), tail=-0.010,
                fenders=(0.80, 0.80), front_rim=18, rear_rim=16, front_tyre=0.126, rear_tyre=0.152, forms=dict(frame=_frame, cockpit=_cockpit))
    return write(bike, pine=dict(
        PINE, main="#5b4630", second="#0f3d27", light="#f6f0dc", accent="#ffb02e", plate="#0f3d27", number="#f6f0dc", fork="#2b2d31", rim="#0f3d27", hub="#c79a45",
        frame="#24272c", guard="#5b4630", bar="#16181c"), glacier=GLACIER, nightfall=NIGHTFALL)


def _frame(spec):
    bars = tube(curve([(0.050, 0.330, 0.560), (0.190, 0.360, 0.580), (0.246, 0.330, 0.680), (0.246, 0.230, 0.800), (0.200, 0.120, 0.660), (0.110, 0.090, 0.420)], 4), 0.013, 7)
    return chassis.frame(spec) + bars.both_sides().painted("Bar")


def _cockpit(spec):
    y, z = 0.440, 1.215
    part = plastics.cockpit(spec) + box(0.330, 0.050, 0.070, 0.012).moved(0, y, z).painted("PlasticDark")
    for i in range(5):
        part += rod(((i - 2) * 0.062, y + 0.020, z), ((i - 2) * 0.062, y + 0.034, z), 0.026, 10).painted("Lamp")
    return part + rod((0.080, y - 0.010, z - 0.030), (0.080, y - 0.060, z - 0.180), 0.008, 6).both_sides().painted("Metal")
