from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL


def make():
    bike = Bike("hx250", "HALBREK", "HX 250", "41", "4stroke_250", size=0.5, shroud=(0.0, 0.004, 0.004), tail=0.006,
                shares=("engine",))
    return write(bike, ember=dict(
        EMBER, second="#16181c", accent="#35c3f3", spring="#35c3f3", frame="#e8561a", swingarm="#3a3d42",
        rim="#16181c", guard="#f4f1ea"), glacier=GLACIER, nightfall=NIGHTFALL)
