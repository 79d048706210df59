"""A street fighter among motocross bikes: a round number disc, no beak, and the tail sawn off."""
import chassis
import tubular
from kit.shape import lathe
from motocross import Bike, write
from paint import GLACIER, NIGHTFALL, PINE
from stance import AHEAD, steering


def make():
    bike = Bike("brook250", "TARNWICK", "BROOK 250", "72", "2stroke_250", size=1.0, cut="round", shroud=(0.010, 0.020, 0.030), fenders=(1.0, 0.36), tail=0.10,
                shares=("engine",), forms=dict(cockpit=_cockpit, fork=lambda spec: chassis.fork(spec) + tubular.low_fender(spec, 60, 128, 0.060, 0.036)))
    return write(bike, pine=dict(
        PINE, graphic="badger", main="#1d2024", second="#f4f1ea", light="#f4f1ea", accent="#17b5a8", plate="#f4f1ea", spring="#17b5a8", rim="#17b5a8", frame="#17b5a8",
        guard="#1d2024", seat_side="#1d2024", exhaust="#d5d8da"), glacier=GLACIER, nightfall=NIGHTFALL)


def _cockpit(spec):
    disc = lathe([(-0.006, 0.148), (0.004, 0.152), (0.008, 0.140), (0.009, 0.001)], 20, "y", caps=False).painted("PlasticDark")
    disc = disc.printed("FrontPlate", (0.155, -0.155, -0.155, 0.155), "xz", facing=(0, 1, 0))
    return chassis.cockpit(spec) + disc.turned(x=20).moved(*(steering(0.800, 0.022) + AHEAD * 0.085))
