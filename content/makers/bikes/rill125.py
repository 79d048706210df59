from motocross import Bike, write
from paint import GLACIER, NIGHTFALL, PINE


def make():
    bike = Bike("rill125", "TARNWICK", "RILL 125", "19", "2stroke_125", size=0.6, rear_tyre=0.106, cut="round",
                shroud=(-0.010, -0.006, -0.01))
    return write(bike, pine=dict(
        PINE, main="#57a83a", frame="#33363b", swingarm="#8f9499", sprocket="#5b5f64"), glacier=GLACIER,
        nightfall=NIGHTFALL)
