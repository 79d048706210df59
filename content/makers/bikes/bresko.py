from motocross import Bike, write
from paint import PINE


def make():
    bike = Bike("bresko", "BRESKO", "BRESKO", "7", "2stroke_125", size=0.6, rear_tyre=0.106, cut="round", fenders=(0.85, 0.75), gaiters=True,
                shroud=(-0.012, -0.02, -0.03), tail=-0.02)
    return write(bike, pine=dict(
        PINE, graphic="retro", main="#f2e6cc", second="#b3302a", accent="#e88a2a", light="#2f6f8f", plate="#f5c21b",
        seat="#5a3a28",
        seat_side="#5a3a28", tank="#b3302a", frame="#b3302a", swingarm="#8f9499", rim="#c9ccd0", guard="#f2e6cc"))
