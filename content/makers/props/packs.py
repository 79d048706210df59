"""The shop's packs of money and fuel: the more is in one, the more its picture shows. `rewardpictures` takes them."""
import math

from kit import export
from kit.shape import box, join, lathe, plate, rod, rounded, tube
from rewards import bundle, coin, colors, fuel


def scattered(places):
    """Coins that lie or lean where `places` say: (x, y, z, lean, turn)."""
    return join(*[coin().turned(x=lean, z=turn).moved(x, y, z) for x, y, z, lean, turn in places])


def stack(count):
    """Coins upon each other, the lower ones only as their edges."""
    edges = join(*[lathe([(-0.045, 0.26), (-0.03, 0.285), (0.03, 0.285), (0.045, 0.26)], 20, "z", caps=False).painted("Gold")
                   .moved(0.012 * math.sin(i * 2), 0.01 * math.cos(i * 3), 0.05 + i * 0.095) for i in range(count - 1)])
    return edges + coin().turned(z=29 * count).moved(z=0.05 + (count - 1) * 0.095)


def heap(wide, deep, tall, rings=((0, 1), (0.45, 7), (0.85, 12)), lean=24):
    """Coins over a mound, leaning outwards."""
    made = join()
    for far, count in rings:
        for i in range(count):
            angle = math.tau * (i + far) / count
            coin_here = coin().turned(x=lean * far + 7 * math.sin(i * 5), z=math.degrees(angle) + 90)
            made += coin_here.moved(far * wide * math.cos(angle), far * deep * math.sin(angle), tall * (1 - far * far))
    return made


def handful():
    return scattered([(-0.26, 0.06, 0.05, 0, 0), (-0.22, 0.04, 0.145, 0, 25), (0.30, 0.10, 0.05, 0, 40), (0.06, -0.30, 0.24, 66, -14)])


def bag():
    cloth = lathe([(0.0, 0.001), (0.0, 0.42), (0.08, 0.60), (0.30, 0.70), (0.56, 0.62), (0.76, 0.46), (0.90, 0.50), (0.98, 0.58),
                   (0.95, 0.54), (0.80, 0.40), (0.78, 0.001)], 20, "z", caps=False).smoothed().painted("Sack")
    ring = [(0.475 * math.cos(math.tau * i / 24), 0.475 * math.sin(math.tau * i / 24), 0.75) for i in range(24)]
    cloth += tube(ring, 0.035, 6, closed=True).painted("Orange")
    cloth += heap(0.36, 0.36, 0.14, ((0, 1), (0.7, 6))).moved(z=0.90)
    return cloth + scattered([(-0.82, -0.36, 0.05, 0, 0), (0.80, -0.42, 0.05, 0, 30), (0.78, -0.40, 0.145, 0, 70), (-0.36, -0.78, 0.25, 68, 16)])


def open_case(wide, deep, tall):
    """A flight case with its lid up; `tall` is that of the lower half."""
    wall, made = 0.05, box(wide, deep, 0.05).moved(z=0.025)
    for side in (1, -1):
        made += box(wide, wall, tall, 0.012).moved(y=side * (deep - wall) / 2, z=tall / 2)
        made += box(wall, deep, tall, 0.012).moved(x=side * (wide - wall) / 2, z=tall / 2)
    lid = box(wide, deep, 0.05, 0.012) + join(*[box(wall, deep, 0.16, 0.01).moved(x=s * (wide - wall) / 2, z=-0.08) for s in (1, -1)])
    lid += join(*[box(wide, wall, 0.16, 0.01).moved(y=s * (deep - wall) / 2, z=-0.08) for s in (1, -1)])
    made = (made + lid.moved(y=-deep / 2).turned(x=-108).moved(y=deep / 2, z=tall + 0.02)).painted("Dark")
    for x in (-1, 1):
        for y in (-1, 1):
            made += box(0.13, 0.13, tall + 0.02, 0.02).moved(x * (wide / 2 - 0.05), y * (deep / 2 - 0.05), tall / 2).painted("Steel")
        made += box(0.16, 0.05, 0.14, 0.015).moved(x * wide * 0.27, -deep / 2 - 0.02, tall * 0.82).painted("Orange")
    return made


def case():
    gold = heap(0.72, 0.36, 0.26, ((0, 1), (0.4, 7), (0.72, 11), (1, 16)), 14).moved(z=0.48)
    return open_case(2.0, 1.24, 0.52) + gold + scattered([(-0.86, -0.92, 0.05, 0, 0), (0.62, -0.98, 0.25, 66, 20)])


def vault():
    """A safe with its door open, full to the top and over."""
    wide, deep, tall, wall = 1.9, 1.2, 1.75, 0.13
    safe = box(wide, wall, tall).moved(y=(deep - wall) / 2, z=tall / 2)
    for side in (1, -1):
        safe += box(wall, deep, tall, 0.03).moved(x=side * (wide - wall) / 2, z=tall / 2)
        safe += box(wide, deep, wall, 0.03).moved(z=tall / 2 + side * (tall - wall) / 2)
    safe = safe.painted("Dark").painted("Grey", lambda p: p[1] < -deep / 2 + 0.01)
    door = plate(rounded([(0, 0), (wide - 0.24, 0), (wide - 0.24, tall - 0.24), (0, tall - 0.24)], 0.05, 2), 0.16, 0.02, "y").painted("Dark")
    door += lathe([(-0.12, 0.30), (-0.08, 0.34), (0.0, 0.34)], 24, "y").moved(0.82, -0.08, 0.75).painted("Steel")
    door += join(*[rod((0, 0, -0.40), (0, 0, 0.40), 0.035).turned(y=60 * i).moved(0.82, -0.23, 0.75) for i in range(3)]).painted("Orange")
    door = door.turned(z=-112).moved(-wide / 2 + 0.05, -deep / 2, 0.12)
    gold = join()
    for x, count in ((-0.62, 11), (-0.03, 14), (0.57, 12)):
        for row, less in ((0.14, 0), (-0.32, 4)):
            gold += stack(count - less).moved(x, row, 0.13)
    spilled = [(0.02, -0.82, 0.05, 0, 0), (0.55, -0.80, 0.05, 0, 20), (0.53, -0.82, 0.145, 0, 50), (1.02, -0.98, 0.05, 0, 10), (0.28, -1.12, 0.25, 66, 12)]
    return safe + door + gold + scattered(spilled)


def pile(*rows):
    """Layers of bundles: each row is (x, y, height of the stack)."""
    made = join()
    for x, y, count in rows:
        for i in range(count):
            made += bundle().turned(z=4 * math.sin(i * 3 + x * 7)).moved(x, y, 0.08 + i * 0.155)
    return made


def budget():
    money = pile((-0.54, 0.30, 4), (0.54, 0.30, 4), (-0.54, -0.28, 3), (0.54, -0.28, 3), (0.0, 0.02, 5))
    return open_case(2.36, 1.36, 0.44) + money + bundle().turned(z=-24).moved(-0.5, -1.0, 0.08)


def make():
    shapes = {"gold_handful": handful(), "gold_bag": bag(), "gold_case": case(), "gold_vault": vault(),
              "cash_small": bundle().turned(z=-16).moved(z=0.08) + bundle().turned(z=12).moved(0.03, 0, 0.235), "cash_large": budget(),
              "fuel_large": fuel().moved(-0.46, 0.24) + fuel().turned(z=8).moved(0.46, 0.24) + fuel().turned(z=-12).moved(0.02, -0.34)}
    palette = colors()
    look, made = export.material(palette, "Props/Rewards"), []
    for name, shape in shapes.items():
        made += export.assemble({name: shape.turned(z=180)}, palette, look, strength=0.45).values()
        export.save("Props/Rewards/" + name, made[-1:])
        print(f"  {name}: {shape.triangles} triangles")
    return made
