from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL


def make():
    bike = Bike("hx85", "HALBREK", "HX 85", "85", "2stroke_85", size=0.3, front_rim=19, rear_rim=16,
                front_tyre=0.072, rear_tyre=0.094, shroud=(-0.012, -0.018, -0.03), tail=-0.015,
                shares=("engine", "front_wheel", "rear_wheel"))
    return write(bike, ember=dict(
        EMBER, second="#f4f1ea", light="#1c2430", plate="#ffb02e", fork="#b9bec6", frame="#33363b",
        sprocket="#5b5f64"), glacier=GLACIER, nightfall=NIGHTFALL)
