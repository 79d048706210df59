"""Little things that stand on the map: trees, rocks, houses, bridges. Each is a handful of triangles with its own
colours, lit like the ground. Units as on the map, z up."""
import numpy as np

from country import COURSES, ROADS, TRACKS, course, curve, rgb, smooth


class Thing:
    def __init__(self, points=(), triangles=(), colors=()):
        self.points = np.asarray(points, float).reshape(-1, 3)
        self.triangles = np.asarray(triangles, int).reshape(-1, 3)
        self.colors = np.asarray(colors, float).reshape(-1, 3)

    def __add__(self, other):
        return Thing(np.vstack([self.points, other.points]),
                     np.vstack([self.triangles, other.triangles + len(self.points)]),
                     np.vstack([self.colors, other.colors]))

    def at(self, x=0.0, y=0.0, z=0.0, size=1.0, turn=0.0):
        c, s = np.cos(np.radians(turn)), np.sin(np.radians(turn))
        points = self.points * size @ np.array([[c, s, 0], [-s, c, 0], [0, 0, 1]]) + [x, y, z]
        return Thing(points, self.triangles, self.colors)

    def edged(self):
        """With a sharp edge between all triangles."""
        return Thing(self.points[self.triangles].reshape(-1, 3), np.arange(len(self.triangles) * 3),
                     np.repeat(self.colors[self.triangles].mean(1), 3, 0))

    def normals(self):
        a, b, c = (self.points[self.triangles[:, i]] for i in range(3))
        flat, total = np.cross(b - a, c - a), np.zeros_like(self.points)
        for i in range(3):
            np.add.at(total, self.triangles[:, i], flat)
        return total / np.maximum(np.linalg.norm(total, axis=1), 1e-9)[:, None]


def turned(profile, sides, phase=0.5, stretch=1.0):
    """Rings of (radius, height, colour) from the ground up; a radius of 0 is a tip."""
    points, triangles, colors, before = [], [], [], None
    angle = (np.arange(sides) + phase) * 2 * np.pi / sides
    for radius, height, color in profile:
        first, count = len(points), sides if radius else 1
        points += [(radius * np.cos(a) * stretch, radius * np.sin(a), height) for a in angle[:count]]
        colors += [rgb(color)] * count
        if before is not None:
            low, many = before
            for i in range(sides):
                j = (i + 1) % sides
                triangles.append((low + i % many, low + j % many, first + j % count))
                triangles.append((low + i % many, first + j % count, first + i % count))
        before = first, count
    triangles = [t for t in triangles if len(set(t)) == 3]
    return Thing(points, triangles, colors)


def box(length, width, height, side, roof, ridge=0.0):
    """A house along x; with a ridge it has a gable."""
    a, b = length / 2, width / 2
    corners = [(-a, -b), (a, -b), (a, b), (-a, b)]
    walls = [(x, y, z) for z in (-0.6, height) for x, y in corners]
    house = Thing(walls, [t for i in range(4) for t in ((i, (i + 1) % 4, 4 + (i + 1) % 4), (i, 4 + (i + 1) % 4, 4 + i))],
                  [rgb(side)] * 8)
    if not ridge:
        return (house + Thing([(x, y, height) for x, y in corners], [(0, 1, 2), (0, 2, 3)], [rgb(roof)] * 4)).edged()
    house += Thing([(-a, -b, height), (-a, b, height), (-a, 0, height + ridge), (a, -b, height), (a, b, height),
                    (a, 0, height + ridge)], [(1, 0, 2), (3, 4, 5)], [rgb(side)] * 6)
    c, d, low = a * 1.08, b * 1.15, height - ridge * 0.15
    house += Thing([(-c, -d, low), (c, -d, low), (c, 0, height + ridge), (-c, 0, height + ridge), (c, d, low), (-c, d, low)],
                   [(0, 1, 2), (0, 2, 3), (3, 2, 4), (3, 4, 5)], [rgb(roof)] * 6)
    return house.edged()


def pine(color, tip):
    return turned([(0.62, 0.25, color), (0, 1.5, tip)], 5) + turned([(0.45, 1.0, color), (0, 2.3, tip)], 5, 0)


def leafy(color, top):
    return turned([(0.3, 0.25, color), (0.82, 0.8, color), (0.62, 1.5, top), (0, 1.85, top)], 6)


def mangrove(color, top):
    return turned([(0.12, 0, "#5b4a35"), (0.08, 1.0, "#5b4a35")], 3) + \
        turned([(0.35, 0.85, color), (1.0, 1.05, color), (0, 1.6, top)], 6)


def rock(color, top):
    return turned([(0.8, -0.2, color), (0.72, 0.45, color), (0.35, 0.85, top), (0, 0.9, top)], 5, stretch=1.3).edged()


def cactus(color="#4f7d45"):
    column = turned([(0.14, 0, color), (0.14, 1.25, "#7fa862"), (0, 1.36, "#7fa862")], 4)
    arm = turned([(0.1, 0.45, color), (0.1, 0.95, "#7fa862"), (0, 1.02, "#7fa862")], 4)
    return column + arm.at(0.34) + arm.at(-0.32, z=0.15) + box(0.7, 0.12, 0.12, color, color).at(0, 0, 0.5)


def silo():
    return turned([(0.75, -0.3, "#b9bcb8"), (0.75, 2.8, "#d8d9d2"), (0, 3.3, "#f3efe2")], 10)


def water_tower():
    legs = [box(0.12, 0.12, 2.4, "#6f6257", "#6f6257").at(x, y) for x in (-0.5, 0.5) for y in (-0.5, 0.5)]
    tank = turned([(0.3, 2.1, "#d1512a"), (0.95, 2.5, "#d1512a"), (0.95, 3.5, "#ee7a3c"), (0, 4.0, "#f6e6cf")], 10)
    return sum(legs, tank)


def windmill():
    tower = turned([(0.55, -0.3, "#a8947c"), (0.22, 3.4, "#c9b79c"), (0, 3.6, "#c9b79c")], 4)
    blades = Thing()
    for i in range(8):
        a = i * np.pi / 4
        tip, side = np.array([np.cos(a), 0, np.sin(a)]) * 1.35, np.array([-np.sin(a), 0, np.cos(a)]) * 0.22
        hub = np.array([0, -0.35, 3.3])
        blades += Thing([hub, hub + tip - side, hub + tip + side], [(0, 1, 2)], [rgb("#f3efe2")] * 3)
    return tower.edged() + blades


def tent(color):
    return turned([(0.85, 0, "#f4efe4"), (0.85, 0.55, "#f4efe4"), (0, 1.25, color)], 4).edged()


def gate():
    """The arch over a start."""
    posts = box(0.3, 0.3, 2.0, "#2c333e", "#2c333e")
    return posts.at(-1.35) + posts.at(1.35) + box(3.3, 0.4, 0.75, "#ff6a13", "#ffb02e").at(z=2.0)


def wheel():
    """A big wheel for the fair in town, its rim along x."""
    hub, wheel = np.array([0, 0, 3.4]), Thing()
    for i in range(12):
        a, b = i * np.pi / 6, (i + 1) * np.pi / 6
        rim, on = (hub + np.array([np.cos(t), 0, np.sin(t)]) * 2.9 for t in (a, b))
        color = ("#ff6a13", "#f4efe4", "#35a3c3")[i % 3]
        wheel += Thing([hub, rim, rim + [0, 0.12, 0.12]], [(0, 1, 2), (0, 2, 1)], [rgb("#d8d4cc")] * 3)
        wheel += Thing([rim * 0.96 + hub * 0.04, rim, on, on * 0.96 + hub * 0.04], [(0, 1, 2), (0, 2, 3), (2, 1, 0), (3, 2, 0)], [rgb("#f4efe4")] * 4)
        wheel += box(0.55, 0.55, 0.5, color, color).at(rim[0], 0, rim[2] - 0.35)
    legs = Thing([(-1.5, -0.3, 0), (-1.2, -0.3, 0), (0.1, -0.3, 3.4), (-0.1, -0.3, 3.4), (1.5, -0.3, 0), (1.2, -0.3, 0)],
                 [(0, 1, 2), (0, 2, 3), (4, 3, 2), (4, 5, 3), (4, 2, 3), (2, 4, 5)], [rgb("#8c8f94")] * 6)
    return wheel + legs


def pump():
    """It nods for oil."""
    frame = box(1.6, 0.7, 0.25, "#6f6257", "#8a7a6a") + box(0.2, 0.5, 1.3, "#c9432e", "#c9432e")
    return frame + box(2.1, 0.22, 0.22, "#c9432e", "#e0643f").at(z=1.3) + box(0.35, 0.3, 0.8, "#2c333e", "#2c333e").at(1.05, 0, 0.75)


def balloon(color, band):
    basket = box(0.5, 0.5, 0.4, "#8a6239", "#6b4a2a")
    return basket + turned([(0.25, 0.9, band), (0.95, 1.7, color), (1.45, 2.7, band), (1.4, 3.5, color), (0.8, 4.3, band), (0, 4.6, color)], 10)


def rider(color):
    """On his bike, along x."""
    bike = box(1.1, 0.16, 0.3, "#2c333e", color).at(z=0.2) + turned([(0.26, -0.1, "#1b1d20"), (0.26, 0.1, "#1b1d20"), (0, 0.12, "#4a4d52")], 6).at(0.5)
    return bike + box(0.35, 0.3, 0.75, color, color).at(-0.1, 0, 0.4) + box(0.3, 0.3, 0.28, "#f4efe4", "#ffffff").at(0.05, 0, 1.12)


def truck(color):
    """Along x."""
    return box(1.7, 0.75, 0.85, "#f4efe4", "#ffffff").at(-0.35, 0, 0.2) + box(0.6, 0.7, 0.65, color, color).at(0.85, 0, 0.2)


def stand():
    """Steps for the crowd, along x."""
    steps = Thing()
    for i, color in enumerate(("#3f5b8a", "#c9432e", "#e9b23c", "#3f5b8a")):
        steps += box(4.6, 0.5, 0.35 + 0.4 * i, "#8f8a83", color).at(0, 0.5 * i)
    return steps + box(4.9, 1.6, 0.12, "#f3efe2", "#ff8a2b").at(0, 1.4, 2.5) + \
        box(0.12, 0.12, 2.5, "#55585c", "#55585c").at(-2.2, 1.9) + box(0.12, 0.12, 2.5, "#55585c", "#55585c").at(2.2, 1.9)


def bridges(land):
    """Decks where a road crosses the water."""
    decks = []
    for lines, half, deck, rail in ((ROADS, 1.25, "#6b6660", "#e8dcc4"), (TRACKS, 0.8, "#8a6239", "#6b4a2a")):
        for line in lines:
            path = curve(line, 24)
            wet = land.at(land.river, path[:, 0], path[:, 1]) < land.at(land.broad, path[:, 0], path[:, 1]) + 1.1
            for i in np.flatnonzero(wet[1:-1]) + 1:
                (x, y), (dx, dy) = path[i], path[i + 1] - path[i - 1]
                turn, length = np.degrees(np.arctan2(dy, dx)), np.hypot(dx, dy) * 0.56
                piece = box(length, half * 2, 0.35, deck, deck)
                for side in (-half, half):
                    piece += box(length, 0.16, 0.75, rail, rail).at(0, side)
                decks.append((piece, x, y, 0.12, turn))
    return decks


def scattered(land, seed, step, wanted):
    """Places on a shaken grid, as far as `wanted` (0..1, a field) likes them."""
    random = np.random.default_rng(seed)
    x, y = np.meshgrid(np.arange(-148, 148, step), np.arange(-100, 156, step))
    x, y = (place + random.uniform(-0.48, 0.48, place.shape) * step for place in (x, y))
    chosen = random.uniform(0, 1, x.shape) < land.at(wanted, x, y)
    return np.stack([x[chosen], y[chosen]], 1), random


def everything(land):
    """All things with their places: (thing, x, y, lift, turn), standing on the ground."""
    dry = (land.water < 0.3) & (land.bed < 0.35)
    open_ground = dry & (land.road > 1.9) & (land.track > 1.3) & (land.lap > 2.3)
    level = np.hypot(*np.gradient(land.height, 1 / land.scale)) < 0.75
    woods = np.clip(0.75 + 0.9 * land.lumps(10, 81), 0, 1)
    found = []

    def sow(seed, step, wanted, kinds, small, large):
        places, random = scattered(land, seed, step, wanted * open_ground * level)
        for x, y in places:
            thing = kinds[random.integers(len(kinds))].at(size=random.uniform(small, large))
            found.append((thing, x, y, 0, random.uniform(0, 360)))

    high = land.peaks > 8
    sow(1, 2.1, woods * smooth(0.3, 0.75, land.forest) * ~high, [pine("#2f5a33", "#6f9a48"), pine("#38663a", "#86ab4f"), pine("#2b5238", "#5f8f4c"),
                                                     leafy("#5d8233", "#a9b948")], 0.8, 1.35)
    sow(8, 3.0, 0.55 * woods * land.summit ** 2 * ~high, [pine("#3f6152", "#f4f6f4"), pine("#4c6b5a", "#e4ebe6")], 0.9, 1.5)
    sow(9, 5.0, 0.5 * land.summit ** 2, [rock("#7f7b76", "#f1f2f0"), rock("#8d8a84", "#c9c7c0")], 0.6, 1.6)
    sow(2, 2.6, 0.8 * woods * land.swamp ** 1.3, [mangrove("#47602f", "#8a9a4a"), mangrove("#56652f", "#a09c4c"),
                                                  leafy("#4a6535", "#7f9146")], 0.7, 1.25)
    sow(3, 5.2, 0.45 * land.desert ** 2, [cactus()], 0.9, 1.5)
    sow(4, 4.6, 0.4 * land.desert, [rock("#a9522f", "#e09a5e"), rock("#b8683c", "#eab074")], 0.4, 1.1)
    sow(5, 7.0, 0.35 * land.forest, [rock("#7d776c", "#aba48f")], 0.4, 0.9)
    sow(6, 5.0, 0.35 * land.outskirts ** 2, [leafy("#6a8438", "#b0b050")], 0.7, 1.0)

    near_road = (land.road < 13) & (land.road > 2.6)
    homes = [box(2.0, 1.4, 0.9, wall, roof, 0.7) for wall, roof in
             (("#efe3cd", "#c4512f"), ("#e3d2b4", "#a8442c"), ("#f4efe4", "#3f7f8c"), ("#d9c6a6", "#8a5a3a"))]
    halls = [box(4.2, 2.6, 1.3, "#c9c4ba", "#e9e4da", 0.5), box(3.6, 2.6, 1.7, "#b7b2a8", "#7d8794"),
             box(4.4, 2.4, 1.2, "#c98a4a", "#e8a05a", 0.4)]
    places, random = scattered(land, 7, 2.9, 0.9 * (land.outskirts > 0.5) * near_road * open_ground * level)
    for x, y in places:
        hall = random.uniform() < 0.2
        thing = (halls if hall else homes)[random.integers(3 if hall else 4)]
        found.append((thing, x, y, 0, 14 + 90 * random.integers(2) + random.uniform(-4, 4)))

    for number, ((x, y), size, turn) in enumerate(COURSES):
        lap = course((x, y), size, turn)
        start, ahead = lap[8], lap[9] - lap[7]
        found.append((gate(), *start, 0, np.degrees(np.arctan2(ahead[1], ahead[0])) + 90))
        found.append((stand(), x, y - 0.5, 0, 0))
        for i in range(5):
            color = ("#ff6a13", "#35a3c3", "#f4efe4")[(i + number) % 3]
            found.append((tent(color), x - size * 0.9 + i * 1.9, y + size * 0.98, 0, 10 * i))
    for thing, x, y, turn in ((silo(), 30, 9.5, 0), (silo(), 31.8, 9.8, 0), (water_tower(), 36, 11.5, 0), (water_tower(), -8, -3.6, 0),
                              (windmill(), 19.5, 27, 20), (windmill(), -35, 12, -10), (windmill(), 54, 9, 15),
                              (water_tower(), -74, -14, 0), (silo(), 58, -2.5, 0), (wheel(), 34.5, 2.2, -12), (wheel(), 50, 13, 20),
                              (pump(), -21, -27, 30), (pump(), -25, -29, 40), (pump(), -2, -12, 15), (pump(), -60, -33, 60)):
        found.append((thing, x, y, 0, turn))
    placed = [(thing, x, y, float(land.at(land.height, x, y)) + lift, turn) for thing, x, y, lift, turn in found]
    return placed + bridges(land)
