"""What riders carry on their backs: those who follow see little else. Cape, scarf and tail stream out in the wind ("up")."""
import numpy as np

from clothes import Places
from garments import UP, torso
from kit.sculpt import along, both, box, cut, egg, join, limb, mirrored, plane, shell, smooth, swell, tube, turn, unit, vec
from kit.tailor import sew
from skeleton import Skeleton


def back(s, up, out):
    """A point behind the spine: `up` metres above the chest bone, `out` behind the cloth."""
    return s["Chest"] + vec(0, -0.142 * (0.4 + 0.6 * s.size["bulk"]) - out, up)


def straps(s):
    """Over the shoulders, and under the arms back to where they begin."""
    def line(p):
        aside, up = np.abs(p[:, 0]), p[:, 2] - s["Chest"][2]
        over = np.maximum(np.abs(aside - 0.080 - 0.12 * np.maximum(up - 0.10, 0)) - 0.017, -0.065 - up)
        under = np.maximum(np.abs(up + 0.050) - 0.015, 0.080 - aside)
        return np.minimum(over, under)
    return both(0.003, shell(torso(s, 0.022), 0.010), line)


def part_of(c, part, *others):
    """Mask of the texels that belong to this part of a shape."""
    return c.inside(part(c.points) - np.minimum.reduce([other(c.points) for other in others]))


def on_back(s, name, shape, low, high, paint, size=256, **more):
    sew(f"Streamable/Rider/{s.gender}/back/{name}", shape, (s["Chest"] + vec(low), s["Chest"] + vec(high)), paint, s, ["Chest"], size=size, **more)


def trail_pack(s):
    """A bag for the long way: bedroll on top, bottles at the sides."""
    full = lambda p: 0.012 * np.cos(9 * p[:, 0]) * np.cos(8 * (p[:, 2] - s["Chest"][2] - 0.040))  # flat sides would fold when the mesh is thinned
    bag = swell(join(0.012, box(back(s, 0.060, 0.055), (0.106, 0.054, 0.130), 0.040), box(back(s, 0.020, 0.108), (0.076, 0.022, 0.066), 0.022)), full)
    roll = tube([back(s, 0.222, 0.050) + vec(-0.125, 0, 0), back(s, 0.222, 0.050) + vec(0.125, 0, 0)], [0.046, 0.046])
    bottles = mirrored(tube([back(s, -0.04, 0.052) + vec(0.138, 0, 0), back(s, 0.085, 0.052) + vec(0.138, 0, 0)], [0.030, 0.027]))
    centre = back(s, 0.222, 0.050)

    def paint(c):
        z = c.z - s["Chest"][2]
        c.fill("#c98a3c").fill("#7a4a22", c.inside(z + 0.030)).fill("#3d2a1c", c.inside(np.abs(np.abs(c.x) - 0.062) - 0.010) * (c.y < s["Chest"][1] - 0.12))
        rolled, bottled = part_of(c, roll, bag, bottles), part_of(c, bottles, bag, roll)
        spiral = np.sin(np.hypot(c.y - centre[1], c.z - centre[2]) * 520 + np.arctan2(c.y - centre[1], c.z - centre[2]))
        c.fill("#4f8a73", rolled).fill("#2d5548", rolled * (np.abs(c.x) > 0.12) * (spiral > 0)).fill("#3d2a1c", rolled * c.inside(np.abs(np.abs(c.x) - 0.062) - 0.010))
        c.fill("#35c3f3", bottled).fill("#f4f1ea", bottled * c.inside(0.085 - z))
        c.fill("#3d2a1c", part_of(c, straps(s), bag, roll, bottles))
        c.text("FAR OUT", back(s, 0.020, 0.14), (1, 0, 0), UP, 0.034, "#f3ead6", depth=0.06)
    on_back(s, "trail-pack", join(0.006, bag, roll, bottles, straps(s)), (-0.22, -0.34, -0.12), (0.22, 0.20, 0.35), paint, size=512, step=0.005, triangles=1900, far=240, roughness=0.8,
            far_field=join(0.006, bag, roll, bottles))


def rocket_pack(s):
    """Two tanks with fins. It doesn't fly, but it looks as if."""
    side = vec(0.066, 0, 0)
    tank = tube([back(s, -0.050, 0.062) + side, back(s, 0.170, 0.062) + side], [0.056, 0.056])
    nose = tube([back(s, 0.175, 0.062) + side, back(s, 0.268, 0.062) + side], [0.052, 0.005])
    nozzle = cut(0.004, tube([back(s, -0.100, 0.062) + side, back(s, -0.155, 0.062) + side], [0.030, 0.050]), tube([back(s, -0.160, 0.062) + side, back(s, -0.22, 0.062) + side], [0.040, 0.056]))
    nozzle = both(0.003, nozzle, plane(back(s, -0.168, 0.0), -UP))
    fin = both(0.003, lambda p: np.abs(p[:, 1] - back(s, 0, 0.062)[1]) - 0.006, box(back(s, -0.050, 0.062) + vec(0.140, 0, 0), (0.050, 0.02, 0.078), 0.006, turn(y=-24)))
    shape = mirrored(join(0.004, tank, nose, nozzle, fin))
    bridge = box(back(s, 0.060, 0.040), (0.060, 0.036, 0.070), 0.016)

    def paint(c):
        z = c.z - s["Chest"][2]
        c.fill("#eef1f4").fill("#d3382c", c.inside(0.175 - z)).fill("#d3382c", c.inside(mirrored(fin)(c.points) - 0.001) * (np.abs(c.x) > 0.112))
        c.fill("#1f4fa3", c.inside(np.abs(z - 0.020) - 0.018)).fill("#ffc93c", c.inside(np.abs(np.abs(z - 0.020) - 0.023) - 0.003))
        c.fill("#4a525e", c.inside(z + 0.098)).fill("#ff8a2b", smooth(-0.135, -0.168, z)).fill("#20252c", c.inside(bridge(c.points) - 0.001) * (np.abs(c.x) < 0.02))
        c.fill("#20252c", part_of(c, straps(s), shape, bridge))
        for sign in (1, -1):
            c.text("UP", back(s, 0.105, 0.12) + vec(sign * 0.066, 0, 0), (1, 0, 0), UP, 0.042, "#d3382c", depth=0.06)
    on_back(s, "rocket-pack", join(0.005, shape, bridge, straps(s)), (-0.23, -0.36, -0.20), (0.23, 0.20, 0.35), paint, size=512, step=0.005, triangles=2200, far=280, roughness=0.35,
            far_field=join(0.005, shape, bridge))


def wings(s):
    """A raven's: three rows of feathers that spread from the shoulder blades."""
    root = back(s, 0.120, 0.030) + vec(0.045, 0, 0)
    elbow = root + vec(0.165, -0.085, 0.150)
    arm = tube([root, (root + elbow) / 2 + vec(-0.01, 0, 0.02), elbow], [0.024, 0.021, 0.017])
    feathers = []
    for i in range(9):
        t = i / 8
        start = root + (elbow - root) * min(1, 0.15 + t)
        angle = np.radians(-84 + 84 * t ** 1.1)
        length = 0.185 + 0.150 * t
        tip = start + vec(np.cos(angle) * length, -0.05 - 0.03 * t, np.sin(angle) * length)
        feathers.append(limb(start, tip, np.cross(tip - start, vec(0, 1, 0)), [(0, 0.020, 0.006), (0.55, 0.027, 0.006), (0.88, 0.019, 0.005), (1, 0.006, 0.004)], cap=0.4))
    shape = mirrored(join(0.004, arm, *feathers))

    def paint(c):
        right = np.abs(c.x)
        far = np.hypot(right - root[0], c.z - root[2])
        sheen = 0.5 + 0.5 * np.sin(far * 60 + c.z * 30)
        c.fill("#14151c").fill("#27357a", 0.55 * sheen).fill("#5b2a8c", 0.6 * smooth(0.20, 0.42, far)).fill("#35c3f3", 0.45 * smooth(0.36, 0.48, far))
        c.fill("#0b0c10", c.inside(np.abs(np.sin(np.arctan2(c.z - root[2], right - root[0]) * 16)) * 0.01 - 0.0012) * (far > 0.1) * 0.6)
    on_back(s, "raven-wings", shape, (-0.62, -0.36, -0.32), (0.62, -0.06, 0.50), paint, step=0.0048, triangles=2600, far=320, roughness=0.45, light=0.25)


def streaming(root, length, lift):
    """Moves what hangs below `root` backwards to `lift` degrees from hanging, ever more towards its end. A rider leans
    far forward already, so a few degrees do."""
    def move(points):
        hang = np.clip((root[2] - points[:, 2]) / length, 0, 1)
        angle = np.radians(lift) * smooth(0.0, 0.55, hang)
        off = points - root
        turned = np.stack([off[:, 0] * (1 + 0.10 * hang), off[:, 1] * np.cos(angle) + off[:, 2] * np.sin(angle),
                           off[:, 2] * np.cos(angle) - off[:, 1] * np.sin(angle) + 0.030 * np.sin(hang * 9 + off[:, 0] * 9) * hang], axis=1)
        return turned - off
    return move


def cape(s):
    root = back(s, 0.190, 0.014)
    long = 0.60

    def sheet(p):
        down = np.clip((root[2] - p[:, 2]) / long, 0, 1)
        half = 0.118 + 0.125 * down
        waves = 0.020 * down * np.cos(p[:, 0] * 38)
        depth = p[:, 1] - (root[1] - 0.036 - 0.095 * down + waves + 2.6 * (1 - 0.5 * down) * p[:, 0] ** 2)
        hem = root[2] - long - p[:, 2] - 0.020 * np.cos(p[:, 0] * 38)
        return np.maximum.reduce([np.abs(depth) * 0.9 - 0.006, np.abs(p[:, 0]) - half, hem, p[:, 2] - root[2] - 0.004])
    collar = both(0.004, shell(torso(s, 0.026), 0.014), lambda p: np.abs(p[:, 2] - s["Neck"][2] + 0.040 - 0.12 * np.minimum(-p[:, 1], 0.1)) - 0.024)

    def paint(c):
        down = (root[2] - c.z) / long
        c.fill("#c4161c").fill("#7d0d18", smooth(0.1, 1.0, down) * 0.7).fill("#ffc93c", c.inside(np.abs(np.abs(c.x) - 0.108 - 0.125 * down) - 0.0045) * (down > 0.02)).fill("#ffc93c", c.inside(0.950 - down) * (down < 0.975))
        spot = np.hypot(c.x, (c.z - root[2] + 0.200)) - 0.070
        c.fill("#ffc93c", c.inside(spot) * (c.normals[:, 1] < 0))
        bolt = np.abs(c.x - 0.014 * np.sign(np.sin((c.z - root[2] + 0.200) * 70)) - 0.35 * (c.z - root[2] + 0.200)) - 0.013
        c.fill("#7d0d18", c.inside(bolt) * c.inside(spot + 0.012) * (c.normals[:, 1] < 0))
        c.fill("#ffc93c", c.inside(collar(c.points) - 0.002) * (c.z > s["Neck"][2] - 0.07) * (c.y > root[1] + 0.02))
    on_back(s, "hero-cape", join(0.004, sheet, collar), (-0.27, -0.38, -0.46), (0.27, 0.22, 0.30), paint, step=0.006, triangles=1900, far=240, roughness=0.7, light=0.3, symmetric=False,
            morphs={"up": streaming(root + vec(0, -0.02, -0.02), long, 8)})


def scarf(s):
    neck = s["Neck"]
    ring = tube([neck + vec(np.sin(a) * 0.094, 0.006 + np.cos(a) * 0.092, 0.008 - 0.014 * np.cos(a)) for a in np.radians(np.arange(0, 361, 24))], [0.027] * 16)
    folds = lambda p: 0.004 * np.sin((p[:, 2] - neck[2]) * 260 + np.arctan2(p[:, 0], p[:, 1]) * 2)
    root = neck + vec(0.0, -0.118, 0.0)
    knot = egg(root, (0.034, 0.026, 0.030))
    tails = [limb(root, root + vec(x, -0.060 - 0.01 * i, -0.36 - 0.07 * i), (1, 0, 0), [(0, 0.022, 0.008), (0.2, 0.040, 0.008), (1, 0.050, 0.006)], power=4, cap=0.1) for i, x in enumerate((-0.045, 0.050))]

    def paint(c):
        down = root[2] - c.z
        c.fill("#f2c230").fill("#20252c", (np.abs((down / 0.074) % 1 - 0.5) < 0.25) * (down > 0.03))
        c.fill("#20252c", c.inside(ring(c.points) - 0.004) * (np.sin(np.arctan2(c.x, c.y - neck[1]) * 9) > 0) * (down < 0.03)).fill("#f4f1ea", (down > 0.37) * (np.sin(c.x * 500) > 0))
    on_back(s, "checked-scarf", join(0.006, swell(ring, folds), knot, *tails), (-0.16, -0.30, -0.24), (0.16, 0.17, 0.34), paint, step=0.005, triangles=1700, far=220, roughness=0.9, symmetric=False,
            morphs={"up": streaming(root, 0.40, 18)})


def fox_tail(s):
    hips = s["Hips"]
    root = hips + vec(0, -0.150, 0.055)
    path = [root + vec(0, 0.03, 0), root + vec(0, -0.050, -0.012), root + vec(0, -0.110, -0.085), root + vec(0, -0.140, -0.200), root + vec(0, -0.170, -0.310), root + vec(0, -0.215, -0.400)]
    tail = tube(path, [0.016, 0.026, 0.054, 0.072, 0.054, 0.008])
    belt = both(0.003, shell(torso(s, 0.030), 0.012), lambda p: np.abs(p[:, 2] - hips[2] - 0.062) - 0.017)
    tufts = lambda p: 0.007 * np.abs(np.sin((p[:, 2] - 0.4 * np.abs(p[:, 0])) * 70 + 3 * np.sin(p[:, 0] * 60))) * (p[:, 1] < root[1] - 0.02)

    def paint(c):
        down = root[2] - c.z
        hair = 0.5 + 0.5 * np.sin(c.x * 420 + 3 * np.sin(c.z * 60))
        c.fill("#f27a1a").fill("#c24a10", 0.5 * hair).fill("#fbf5ea", smooth(0.260, 0.300, down + 0.018 * np.sin(c.x * 130))).fill("#fbf5ea", 0.2 * smooth(0.0, -0.6, c.normals[:, 2]))
        c.fill("#2a1c14", c.inside(belt(c.points) - 0.002) * (c.y > root[1] + 0.005))
    sew(f"Streamable/Rider/{s.gender}/back/fox-tail", join(0.006, swell(tail, tufts), belt), (hips + vec(-0.23, -0.44, -0.40), hips + vec(0.23, 0.20, 0.12)), paint, s, ["Hips"],
        step=0.0055, triangles=1500, far=200, size=256, roughness=0.9, light=0.4, morphs={"up": streaming(root + vec(0, -0.04, 0), 0.42, 8)})


def make():
    for gender in ("male", "female"):
        s = Skeleton(gender)
        for part in (trail_pack, rocket_pack, wings, cape, scarf, fox_tail):
            part(s)
