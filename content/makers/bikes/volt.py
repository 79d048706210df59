from motocross import Bike, write
from paint import GLACIER, NIGHTFALL, PINE


def make():
    bike = Bike("volt", "TARNWICK", "VOLT", "01", "electric",
                cut="round", lamp=True, shroud=(-0.004, 0.016, -0.012), tail=0.026, shares=("engine",))
    return write(bike, pine=dict(
        PINE, main="#eef2ee", second="#12403a", light="#12d69a", accent="#12d69a", plate="#12403a", number="#12d69a",
        frame="#24272c",
        swingarm="#24272c", fork="#24272c", rim="#12d69a", spring="#12d69a", seat_side="#12403a", engine="#3b4148",
        cover="#24272c"), glacier=GLACIER, nightfall=NIGHTFALL)
