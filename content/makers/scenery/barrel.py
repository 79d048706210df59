from kit import export
from kit.palette import Palette
from kit.shape import lathe


def make():
    colors = Palette("barrel", 64, 2).color("Paint", "#e8641b", 0.4).color("Steel", "#9a9da0", 0.4, 0.8)
    profile = [(0, 0.27), (0.02, 0.29), (0.28, 0.28), (0.30, 0.295), (0.32, 0.28), (0.58, 0.28), (0.60, 0.295),
               (0.62, 0.28), (0.88, 0.29), (0.90, 0.27), (0.87, 0.255)]
    barrel = lathe(profile, 16, "z").painted("Paint").painted("Steel", lambda p: p[2] > 0.86)
    return list(export.save_parts("Scenery", {"barrel": barrel}, colors).values())
