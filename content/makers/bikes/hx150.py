"""The one for hard ground: thin smooth tyres on large rims, a fender close over the front wheel, a stub of a tail."""
import chassis
import plastics
import tubular
from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL


def make():
    bike = Bike("hx150", "HALBREK", "HX 150", "51", "2stroke_125", size=0.7, tread="street", front_rim=22, rear_rim=21, front_tyre=0.100, rear_tyre=0.130,
                shroud=(0.000, 0.010, 0.010), tail=0.090, fenders=(1.0, 0.50), lamp=True, forms=dict(
                    cockpit=lambda spec: plastics.cockpit(spec, fender=False),
                    fork=lambda spec: chassis.fork(spec) + tubular.low_fender(spec, 42, 140, 0.066, 0.030)))
    return write(bike, ember=dict(
        EMBER, main="#1d4f9c", second="#e8561a", light="#f4f1ea", accent="#e8561a", plate="#f4f1ea", rim="#e8561a", guard="#1d4f9c", frame="#2b2d31",
        seat_side="#1d4f9c"), glacier=GLACIER, nightfall=NIGHTFALL)
