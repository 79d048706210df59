from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL


def make():
    bike = Bike("hx125", "HALBREK", "HX 125", "12", "2stroke_125", size=0.6, rear_tyre=0.106,
                shroud=(-0.006, 0.0, 0.0),
                shares=("engine",))
    return write(bike, ember=dict(
        EMBER, second="#24272c", fork="#b9bec6", frame="#33363b", swingarm="#8f9499"), glacier=GLACIER,
        nightfall=NIGHTFALL)
