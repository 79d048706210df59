from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL


def make():
    bike = Bike("hx450", "HALBREK", "HX 450", "27", "4stroke_450", shroud=(0.012, 0.030, 0.030), tail=0.035, shares=(
        "engine", "frame", "fork", "swingarm", "rear_coilspring", "front_wheel", "rear_wheel"))
    return write(bike, ember=dict(
        EMBER, rim="#e8561a"), glacier=GLACIER, nightfall=NIGHTFALL)
