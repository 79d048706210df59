"""The dune climber: paddles on the rear wheel, and pipes like antlers."""
import numpy as np

from engines import four_stroke, silencer
from kit.shape import curve, tube
from motocross import Bike, write
from paint import EMBER, GLACIER, NIGHTFALL


def make():
    bike = Bike("hx350", "HALBREK", "HX 350", "58", "4stroke_350", size=0.8, tread="paddles", rear_tyre=0.150, shroud=(0.004, 0.010, 0.014), fenders=(1.0, 0.40),
                tail=0.05, forms=dict(engine=lambda spec: four_stroke(spec, _antlers)))
    return write(bike, ember=dict(
        EMBER, main="#8f1d24", second="#2a1114", light="#ffe9c9", accent="#e8a02e", plate="#ffe9c9", rim="#c79a45", hub="#c79a45",
        frame="#2b2d31", swingarm="#c9ccd0", exhaust="#c9cbcd", silencer="#c9ccd0"), glacier=GLACIER, nightfall=NIGHTFALL)


def _antlers(top):
    part = None
    for side in (1, -1):
        pipe = curve([(side * 0.020, 0.150, top - 0.055), (side * 0.050, 0.210, top - 0.066), (side * 0.108, 0.205, top - 0.052), (side * 0.136, 0.130, top - 0.020),
                      (side * 0.140, 0.020, 0.705), (side * 0.150, -0.140, 0.700), (side * 0.194, -0.330, 0.740), (side * 0.206, -0.470, 0.810)], 4)
        antler = tube(pipe, np.interp(pipe[:, 1], [-0.47, 0.16], [0.026, 0.020]), 8).painted("Exhaust")
        part = antler if part is None else part + antler
    can = silencer((0.206, -0.455, 0.800), (0.190, -0.900, 1.120), 0.040, 0.044)
    return part + can + can.mirrored().painted("Silencer", of="SilencerPrint")
