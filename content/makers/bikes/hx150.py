from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL


def make():
    bike = Bike("hx150", "HALBREK", "HX 150", "51", "2stroke_125", size=0.7, rear_tyre=0.106,
                shroud=(-0.002, 0.008, 0.006), tail=0.008)
    return write(bike, ember=dict(
        EMBER, second="#173a63", accent="#f4f1ea", plate="#173a63", number="#f4f1ea", rim="#173a63", guard="#173a63"),
        glacier=GLACIER, nightfall=NIGHTFALL)
