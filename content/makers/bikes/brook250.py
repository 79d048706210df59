from motocross import Bike, write
from paint import GLACIER, NIGHTFALL, PINE


def make():
    bike = Bike("brook250", "TARNWICK", "BROOK 250", "72", "2stroke_250", size=1.0,
                cut="round", guards=True, lamp=True, shroud=(0.0, 0.004, 0.010), shares=("engine",))
    return write(bike, pine=dict(
        PINE, main="#178f8a", second="#0e2b33", accent="#ff8a2b", spring="#ff8a2b", rim="#0e2b33", frame="#0e2b33",
        exhaust="#8c857b"), glacier=GLACIER, nightfall=NIGHTFALL)
