from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL


def make():
    bike = Bike("hx85", "HALBREK", "HX 85", "85", "2stroke_85", size=0.3, front_rim=19, rear_rim=16,
                front_tyre=0.072, rear_tyre=0.094, shroud=(-0.020, -0.050, -0.06), tail=0.080, fenders=(0.62, 0.50),
                shares=("engine", "front_wheel", "rear_wheel"))
    return write(bike, ember=dict(
        EMBER, graphic="stripes", main="#f5b81f", second="#16181c", light="#16181c", accent="#e8561a", plate="#16181c", number="#f5b81f", fork="#b9bec6",
        frame="#16181c", swingarm="#33363b", rim="#f5b81f", sprocket="#5b5f64"), glacier=GLACIER, nightfall=NIGHTFALL)
