from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL


def make():
    bike = Bike("hx125", "HALBREK", "HX 125", "12", "2stroke_125", size=0.6, rear_tyre=0.106,
                shroud=(-0.020, -0.035, -0.05), fenders=(0.85, 0.80), shares=("engine",))
    return write(bike, ember=dict(
        EMBER, main="#f4f1ea", second="#1b1d21", light="#e8561a", accent="#e8561a", plate="#e8561a", number="#ffffff", fork="#b9bec6", frame="#1b1d21",
        swingarm="#8f9499", rim="#e8561a", guard="#e8561a", spring="#e8561a"), glacier=GLACIER, nightfall=NIGHTFALL)
