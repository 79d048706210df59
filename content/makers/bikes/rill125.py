"""From the years when cylinders still had fins: a flat saddle up to the tank, square number plates, no shrouds."""
import chassis
import tubular
from bodywork import board, cap, round_tank, saddle
from engines import crankcase, expansion_chamber, finned, intake
from kit.shape import plate, rounded
from motocross import Bike, write
from paint import GLACIER, NIGHTFALL, PINE
from plastics import front_fender, rear_fender
from stance import AHEAD, steering


def make():
    bike = Bike("rill125", "TARNWICK", "RILL 125", "19", "2stroke_125", size=0.6, rear_tyre=0.106, fenders=(0.80, 0.80), tail=-0.03, gaiters=True, forms=dict(
        frame=tubular.frame, engine=_engine, body=_body, cockpit=_cockpit, fork=tubular.fork))
    return write(bike, pine=dict(
        PINE, main="#57a83a", plate="#ffd23f", number="#10251d", frame="#33363b", swingarm="#8f9499", sprocket="#5b5f64", rim="#c79a45", fork="#33363b",
        seat="#1d4f9c", seat_side="#1d4f9c"), glacier=GLACIER, nightfall=NIGHTFALL)


def _engine(spec):
    return crankcase(spec.size) + finned(0.072, 0.485, 0.670, 4, 0.180, 0.180, 8) + intake(0.560) + expansion_chamber(spec)


def _body(spec):
    part = round_tank([(0.325, 0.945, 0.050, 0.040), (0.280, 0.950, 0.100, 0.085), (0.130, 0.935, 0.118, 0.100), (0.000, 0.915, 0.100, 0.080),
                       (-0.060, 0.905, 0.070, 0.050)], square=4.5) + cap(0.220, 1.030, -4)
    part += saddle([(0.130, 1.028, 0.070, 0.026), (0.040, 1.012, 0.086, 0.050), (-0.100, 0.968, 0.098, 0.066), (-0.260, 0.955, 0.102, 0.070),
                    (-0.520, 0.968, 0.104, 0.070), (-0.690, 0.976, 0.094, 0.050)], (-0.11, -0.70, 0.11, 0.14))
    part += rear_fender(spec)
    return part + board(spec, [(-0.600, 0.700), (-0.300, 0.660), (-0.270, 0.880), (-0.580, 0.905)], 0.150, lean=5)


def _cockpit(spec):
    outline = rounded([(-0.115, -0.110), (0.115, -0.110), (0.125, 0.150), (-0.125, 0.150)], 0.03)
    board_ = plate(outline, 0.012, 0.004, "y").painted("PlasticDark").printed("FrontPlate", (0.13, -0.12, -0.13, 0.16), "xz", facing=(0, 1, 0))
    return chassis.cockpit(spec) + front_fender(spec) + board_.turned(x=18).moved(*(steering(0.810, 0.022) + AHEAD * 0.085))
