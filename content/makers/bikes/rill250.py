from motocross import Bike, write
from paint import GLACIER, NIGHTFALL, PINE


def make():
    bike = Bike("rill250", "TARNWICK", "RILL 250", "33", "4stroke_250", size=0.5,
                cut="round", guards=True, shroud=(-0.004, 0.0, 0.0))
    return write(bike, pine=dict(
        PINE, main="#2f9a55", second="#f6f0dc", light="#10251d", plate="#10251d", number="#f6f0dc",
        seat_side="#10251d"), glacier=GLACIER, nightfall=NIGHTFALL)
