from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL


def make():
    bike = Bike("hx350", "HALBREK", "HX 350", "58", "4stroke_350", size=0.8, shroud=(0.004, 0.010, 0.014), tail=0.012,
                shares=("engine",))
    return write(bike, ember=dict(
        EMBER, main="#d9431a", second="#5a1420", light="#ffe9c9", plate="#ffe9c9", rim="#c79a45", hub="#c79a45",
        frame="#2b2d31", swingarm="#c9ccd0"), glacier=GLACIER, nightfall=NIGHTFALL)
