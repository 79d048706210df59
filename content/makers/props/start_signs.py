"""The signs in the paddock that start something when they are touched: a large one for the race, small ones beside it.
They stand on the ground, lean back and look towards -y. Letters are put on them in the scene; the small sign comes in
white too, so that an event can give it its own colour."""
from colors import palette
from kit import export
from kit.shape import join, plate, rod, rounded

LEAN = 24  # degrees


def make():
    shapes = {"sign_race": _sign(1.0, 0.27, "Orange", "OrangeDark") + _chequers(1.0, 0.27),
              "sign_small": _sign(0.49, 0.155, "Green", "Cream"),
              "sign_event": _sign(0.49, 0.155, "White", "Cream")}
    shapes = {name: shape.turned(x=-LEAN).moved(z=0.05) + _legs(0.36 if name == "sign_race" else 0.16)
              for name, shape in shapes.items()}
    print("  triangles:", {name: shape.triangles for name, shape in shapes.items()})
    made = export.save_parts("Props", shapes, palette())
    for i, thing in enumerate(made.values()):
        thing.location.x = i * 1.2
    return list(made.values())


def _outline(wide, tall, inset=0.0):
    """Slanted like the lettering."""
    slant, half = tall * 0.16, wide / 2 - inset
    return [(-half - slant, inset), (half - slant, inset), (half + slant, tall - inset), (-half + slant, tall - inset)]


def _sign(wide, tall, face, edge):
    back = plate(rounded(_outline(wide, tall), 0.022, 3), 0.05, 0.008, "y").moved(y=0.03).painted("GraphiteDark")
    rim = plate(rounded(_outline(wide, tall, 0.010), 0.018, 3), 0.03, 0.006, "y").moved(y=0.0).painted(edge)
    front = plate(rounded(_outline(wide, tall, 0.022), 0.014, 3), 0.03, 0.008, "y").moved(y=-0.014).painted(face)
    return back + rim + front


def _chequers(wide, tall):
    """At both ends, so that it says "race" before it is read."""
    ends = join()
    for side in (-1, 1):
        x, half = side * (wide / 2 - 0.068), 0.030
        lean = lambda z: (z - tall / 2) * 0.32
        low, high = 0.030, tall - 0.030
        end = plate([(x - half + lean(low), low), (x + half + lean(low), low), (x + half + lean(high), high),
                     (x - half + lean(high), high)], 0.004, 0, "y").moved(y=-0.030).painted("Graphite")
        ends += end.printed("Chequers", (x - half - 0.04, low, x + half + 0.13, high), "xz", facing=(0, -1, 0))
    return ends


def _legs(apart):
    legs = join()
    for side in (-1, 1):
        legs += rod((side * apart, 0.00, 0.0), (side * apart, 0.05, 0.12), 0.012, 6)
        legs += rod((side * apart, 0.16, 0.0), (side * apart, 0.07, 0.12), 0.010, 6)
    return legs.painted("Steel")
