"""Cars and trains that pass in the background of levels: simple shapes, for they never come near."""
from kit import export
from kit.palette import Palette
from kit.shape import box, join, lathe, plate


def make():
    colors = Palette("vehicles", 128, 4)
    for name, color in {"Red": "#b8442f", "Blue": "#3f7396", "Cream": "#e4dccb", "Orange": "#e8641b", "Green": "#4f7355",
                        "Steel": "#8d959b", "Rust": "#8a4a34", "Dark": "#23262a", "Glass": "#39444c"}.items():
        colors.color(name, color, 0.6)
    things = {"car_red": car("Red"), "car_blue": car("Blue"), "car_cream": car("Cream"), "truck": truck(),
              "locomotive": locomotive(), "wagon_box": box_wagon("Rust"), "wagon_green": box_wagon("Green"),
              "wagon_tank": tank_wagon()}
    return list(export.save_parts("Scenery/vehicles", things, colors).values())


def wheels(places, width, radius=0.34):
    wheel = lathe([(-0.1, radius), (0.1, radius)], 8).painted("Dark")
    return join(*(wheel.moved(side * width, y, radius) for y in places for side in (-1, 1)))


def car(paint):
    side = [(-2.1, 0.3), (-2.1, 0.95), (-1.7, 1.0), (-1.25, 1.5), (0.35, 1.5), (0.95, 1.0), (2.0, 0.85), (2.1, 0.3)]
    glass = [(-1.5, 1.02), (-1.17, 1.42), (0.29, 1.42), (0.75, 1.02)]
    return (plate(side, 1.7).painted(paint) + plate(glass, 1.73).painted("Glass")
            + wheels((-1.3, 1.3), 0.8))


def truck():
    return (box(2.5, 7.5, 2.7).moved(0, -1.6, 2.35).painted("Cream") + box(2.52, 7.0, 0.5).moved(0, -1.6, 2.4).painted("Orange")
            + box(2.4, 2.0, 2.3).moved(0, 3.4, 1.75).painted("Blue") + box(2.42, 1.2, 0.8).moved(0, 3.85, 2.2).painted("Glass")
            + box(1.6, 10, 0.4).moved(0, -0.4, 0.8).painted("Dark") + wheels((-4.2, -3.0, 3.2), 1.05, 0.5))


def chassis(length):
    bogie = lathe([(-0.08, 0.46), (0.08, 0.46)], 8).painted("Dark")
    places = [y * (length / 2 - 2) + shift for y in (-1, 1) for shift in (-0.9, 0.9)]
    return (box(2.6, length - 0.6, 0.35).moved(0, 0, 1.1).painted("Dark") + box(0.4, length, 0.25).moved(0, 0, 1.05).painted("Dark")
            + join(*(bogie.moved(side * 0.78, y, 0.46) for y in places for side in (-1, 1))))


def locomotive():
    return (chassis(16) + box(2.2, 10.5, 2.5).moved(0, -1.6, 2.5).painted("Orange") + box(2.9, 3, 3.3).moved(0, 5.0, 2.9).painted("Orange")
            + box(2.94, 2.2, 0.9).moved(0, 5.1, 3.6).painted("Glass") + box(2.3, 1.4, 1.5).moved(0, 7.2, 2.0).painted("Cream")
            + box(2.24, 10.4, 0.5).moved(0, -1.6, 2.1).painted("Cream") + box(1.2, 7, 0.3).moved(0, -1.6, 3.85).painted("Dark"))


def box_wagon(paint):
    ribs = join(*(box(2.92, 0.14, 2.7).moved(0, y, 2.65) for y in (-5, -3.3, -1.6, 1.6, 3.3, 5)))
    return (chassis(13) + box(2.8, 12.2, 2.7).moved(0, 0, 2.65).painted(paint) + ribs.painted("Dark")
            + box(2.86, 2.4, 2.5).moved(0, 0, 2.6).painted("Steel"))


def tank_wagon():
    tank = lathe([(-5.8, 0.7), (-5.4, 1.35), (5.4, 1.35), (5.8, 0.7)], 12, "y").moved(0, 0, 2.65).painted("Cream")
    return chassis(13) + tank + box(0.8, 0.8, 0.5).moved(0, 0, 4.1).painted("Steel")
