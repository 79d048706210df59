"""What boxes hold and shops sell, as things: money, tokens, fuel and parts. `rewardpictures` takes their pictures."""
import math

from kit import export
from kit.palette import Palette, fill, lettering, polygon
from kit.shape import box, join, lathe, plate, rounded


def colors():
    p = Palette("rewards", 512, 16)
    p.color("Note", "#5fb53f", 0.7).color("NoteDark", "#3b7f26", 0.7).color("Band", "#f6f3ec", 0.7)
    p.color("Gold", "#ffc22e", 0.25, 1).color("GoldDark", "#d98a12", 0.3, 1).color("GoldLight", "#ffe27a", 0.25, 1)
    p.color("Pink", "#f05aa6", 0.35).color("PinkDark", "#b02e72", 0.4).color("PinkLight", "#ffc2e0", 0.4)
    p.color("Fuel", "#1fa9dc", 0.4).color("FuelDark", "#12749b", 0.45).color("Cap", "#272d37", 0.5)
    p.color("Steel", "#b9c2cc", 0.3, 0.8).color("Orange", "#ff6a13", 0.35).color("Blue", "#2f9fe6", 0.35)
    p.color("Dark", "#272d37", 0.5).color("Bolt", "#ffd23c", 0.25).color("White", "#ffffff", 0.4).color("Grey", "#8d97a3", 0.4)
    p.color("Sack", "#a8713c", 0.8)

    def note(c, w, h):
        fill(c, "#6cc549")
        for x0, y0, x1, y1, color in ((0.03, 0.06, 0.97, 0.94, "#3b7f26"), (0.05, 0.10, 0.95, 0.90, "#7ed65a")):
            polygon(c, color, [(w * x0, h * y0), (w * x1, h * y0), (w * x1, h * y1), (w * x0, h * y1)])
        for radius, color in ((0.34, "#3b7f26"), (0.29, "#e9ffd9")):
            c.arc(w / 2, h / 2, h * radius, 0, math.tau)
            c.set_source_rgb(*[int(color[i:i + 2], 16) / 255 for i in (1, 3, 5)])
            c.fill()
        lettering(c, "Z", "#3b7f26", w / 2, h * 0.5, h * 0.42)
        for x in (0.16, 0.84):
            lettering(c, "100", "#2f6b1c", w * x, h * 0.5, h * 0.24)

    return p.picture("Bill", (0, 96, 320, 160), note)


def bundle():
    wide, deep, tall = 1.0, 0.5, 0.15
    notes = box(wide, deep, tall, 0.012).painted("Note").painted("NoteDark", facing=(0, 1, 0)).painted("NoteDark", facing=(0, -1, 0))
    notes = notes.printed("Bill", (-wide / 2, -deep / 2, wide / 2, deep / 2), "xy", facing=(0, 0, 1))
    return notes + box(0.17, deep + 0.012, tall + 0.012, 0.006).moved(x=0.0).painted("Band")


def cash():
    return join(bundle().turned(z=8).moved(-0.02, 0.02, 0.08), bundle().turned(z=-14).moved(0.05, 0, 0.24),
                bundle().turned(z=5).moved(-0.03, -0.02, 0.40), bundle().turned(z=-38, x=0).moved(0.62, -0.42, 0.08))


def coin(rim="Gold", face="GoldDark", sign="GoldLight"):
    body = lathe([(-0.045, 0.26), (-0.03, 0.285), (0.03, 0.285), (0.045, 0.26), (0.045, 0.225), (0.03, 0.215), (0.03, 0.001)], 24, "z",
                 caps=False).painted(rim)
    body += lathe([(0.030, 0.213), (0.031, 0.001)], 24, "z", caps=False).painted(face)
    points = [((0.17 if i % 2 == 0 else 0.075) * math.sin(math.tau * i / 10), (0.17 if i % 2 == 0 else 0.075) * math.cos(math.tau * i / 10))
              for i in range(10)]
    return body + plate(points, 0.03, 0.006, "z").moved(z=0.042).painted(sign) + lathe([(-0.045, 0.26), (-0.046, 0.001)], 24, "z", caps=False).painted(rim)


def gold():
    pile = join()
    for x, y, count, turn in ((-0.32, 0.1, 5, 0), (0.28, 0.16, 3, 20), (-0.02, -0.36, 2, 50)):
        for i in range(count):
            pile += coin().turned(z=turn + i * 17).moved(x + 0.015 * math.sin(i * 2), y + 0.012 * math.cos(i * 3), 0.05 + i * 0.095)
    return pile + coin().turned(x=68, z=-16).moved(0.52, -0.42, 0.26) + coin().turned(z=30).moved(-0.66, -0.36, 0.05)


def hexagon(radius):
    return [(radius * math.sin(math.tau * i / 6), radius * math.cos(math.tau * i / 6)) for i in range(6)]


def token():
    body = plate(hexagon(0.36), 0.10, 0.02, "z").painted("Pink") + plate(hexagon(0.28), 0.02, 0.004, "z").moved(z=0.052).painted("PinkDark")
    return body + box(0.30, 0.08, 0.03, 0.006).moved(0, 0.09, 0.07).painted("PinkLight") + box(0.08, 0.28, 0.03, 0.006).moved(0, -0.02, 0.07).painted("PinkLight")


def tokens():
    pile = join()
    for i in range(3):
        pile += token().turned(z=i * 13).moved(-0.36, 0.16, 0.05 + i * 0.105)
    return pile + token().turned(z=20).moved(0.36, 0.14, 0.05) + token().turned(x=64, z=-10).moved(0.10, -0.36, 0.35)


def fuel():
    wide, deep, tall = 0.74, 0.36, 0.98
    can = plate(rounded([(-wide / 2, 0), (wide / 2, 0), (wide / 2, tall * 0.84), (wide / 2 - 0.16, tall), (-wide / 2, tall)], 0.06, 3), deep, 0.03, "y").painted("Fuel")
    for side in (1, -1):
        for turn in (-38, 38):
            can += box(0.075, 0.03, 0.66, 0.01).turned(y=turn).moved(0, side * deep / 2, tall * 0.43).painted("FuelDark")
        can += box(wide * 0.8, 0.02, 0.05, 0.006).moved(0, side * deep / 2, tall * 0.86).painted("FuelDark")
    for x in (-0.20, 0.02):
        can += box(0.045, 0.07, 0.12, 0.01).moved(x, 0, tall + 0.05).painted("Fuel")
    can += box(0.30, 0.085, 0.05, 0.015).moved(-0.09, 0, tall + 0.12).painted("Cap")
    return can + lathe([(0, 0.085), (0.13, 0.085), (0.15, 0.07), (0.15, 0.001)], 14, "z").turned(y=42).moved(0.27, 0, tall * 0.90).painted("Cap")


def gear(color="Orange"):
    tooth = box(0.15, 0.13, 0.16, 0.015).moved(y=0.50)
    wheel = lathe([(-0.075, 0.44), (0.075, 0.44), (0.075, 0.30), (-0.075, 0.30)], 32, "z", closed=True).painted(color)
    wheel += join(*[tooth.turned(z=360 * i / 12) for i in range(12)]).painted(color)
    wheel += join(*[box(0.08, 0.34, 0.09, 0.01).moved(y=0.19).turned(z=360 * i / 5) for i in range(5)]).painted("Steel")
    return wheel + lathe([(-0.09, 0.12), (0.09, 0.12), (0.09, 0.055), (-0.09, 0.055)], 20, "z", closed=True).painted("Steel")


def parts(color):
    small = gear(color).scaled(0.55)
    return gear(color).turned(x=-72, z=14).moved(-0.14, 0.05, 0.56) + small.turned(x=-72, z=-24).moved(0.48, -0.30, 0.34)


def bolt():
    outline = [(0.10, 0.52), (-0.26, -0.06), (-0.03, -0.06), (-0.12, -0.52), (0.26, 0.10), (0.02, 0.10), (0.22, 0.52)]
    return plate([(x, z) for x, z in outline], 0.12, 0.015, "y").painted("Bolt")


def boosted(thing):
    return thing + bolt().turned(y=10).moved(0.42, -0.62, 0.62)


def make():
    shapes = {"cash": cash(), "gold": gold(), "tokens": tokens(), "fuel": fuel(), "parts_halbrek": parts("Orange"), "parts_tarnwick": parts("Blue"),
              "parts_test": parts("Grey"), "booster_cash": boosted(cash()), "booster_tech": boosted(parts("Orange"))}
    palette = colors()
    look, made = export.material(palette, "Props/Rewards"), []
    for name, shape in shapes.items():  # each alone, or they would throw their shadows on each other
        made += export.assemble({name: shape.turned(z=180)}, palette, look, strength=0.45).values()
        export.save("Props/Rewards/" + name, made[-1:])
    return made
