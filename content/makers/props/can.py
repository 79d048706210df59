"""The drink that winners catch."""
from colors import palette
from kit import export
from kit.shape import box, lathe


def make():
    can = lathe([(0.0, 0.024), (0.006, 0.026), (0.014, 0.0305), (0.142, 0.0305), (0.156, 0.026), (0.160, 0.0265),
                 (0.158, 0.0245), (0.154, 0.001)],
                16, "z", caps=False).painted("Steel")
    for side in (1, -1):
        can = can.printed("Can", (side * 0.0305, 0.014, side * -0.0305, 0.142), "xz",
                          lambda p: 0.014 < p[2] < 0.142 and p[1] * side > 0)
    can += box(0.012, 0.024, 0.002).moved(0, 0.004, 0.158).painted("Orange")
    return list(export.save_parts("Props", {"can": can}, palette(), "props_surface").values())
