from motocross import Bike, write
from paint import GLACIER, NIGHTFALL, PINE


def make():
    bike = Bike("torrent450", "TARNWICK", "TORRENT 450", "9", "4stroke_450",
                cut="round", guards=True, shroud=(0.006, 0.012, 0.016), tail=0.016)
    return write(bike, pine=dict(
        PINE, main="#0f6b3c", fork="#c79a45", rim="#ffd23f", hub="#c79a45", frame="#24272c"), glacier=GLACIER,
        nightfall=NIGHTFALL)
