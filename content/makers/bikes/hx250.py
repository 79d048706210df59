"""The desert bike: two big round lights where others have a number, and a short beak."""
import chassis
from bodywork import round_lamp
from kit.shape import rod
from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL
from plastics import front_fender, hand_guards
from stance import steering


def make():
    bike = Bike("hx250", "HALBREK", "HX 250", "41", "4stroke_250", size=0.5, shroud=(0.006, 0.004, 0.020), tail=0.006, fenders=(0.66, 0.72),
                shares=("engine",), forms=dict(cockpit=_cockpit))
    return write(bike, ember=dict(
        EMBER, main="#d9a86a", second="#16181c", light="#e8561a", accent="#e8561a", spring="#e8561a", frame="#e8561a", swingarm="#3a3d42", plate="#f4f1ea",
        rim="#16181c", guard="#d9a86a"), glacier=GLACIER, nightfall=NIGHTFALL)


def _cockpit(spec):
    y, z = steering(0.800, 0.110)[1:]
    part = chassis.cockpit(spec) + front_fender(spec) + hand_guards(spec)
    for side in (1, -1):
        part += round_lamp(y, z, 0.086, 0.090, side * 0.096, "PlasticDark")
        part += rod((side * 0.096, y - 0.050, z), (side * 0.100, y - 0.120, z - 0.020), 0.009, 6).painted("Metal")
    return part
