"""The country of the world map: where its deserts, woods, roads and waters are, and how high it lies.

Units as on the map: x to the right, y away from the viewer. Fields are arrays over a grid, the far edge first."""
import pathlib
import sys

import numpy as np
from PIL import Image

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1] / "pictures"))
from painting import fractal, mix, noise, rgb, smooth  # noqa: E402,F401

LEFT, RIGHT, NEAR, FAR = -152, 152, -104, 160

RIVER = [(14, 150), (6, 118), (16, 96), (4, 76), (-7, 60), (2, 44), (13, 33), (8, 21), (-3, 12), (0, 1), (11, -8),
         (14, -20), (26, -30), (40, -36), (54, -48), (58, -66), (72, -84), (76, -110)]
# Main roads, and dirt tracks beside them.
ROADS = [
    [(-152, -22), (-118, -30), (-92, -18), (-70, -24), (-46, -16), (-27, -21), (-12, -8), (-4, 3), (12, 6), (27, 3),
     (42, 6), (60, 2), (84, 8), (112, 2), (152, 12)],
    [(-12, -8), (-18, 8), (-13, 22), (-20, 38), (-14, 54), (-24, 74), (-20, 96), (-30, 160)],
    [(42, 6), (44, 22), (36, 38), (42, 56), (34, 74), (48, 96), (44, 160)],
    [(42, 6), (38, -14), (24, -42), (30, -62), (20, -84), (26, -104)],
    [(-92, -18), (-88, 6), (-74, 24), (-80, 48), (-62, 66), (-24, 74)],
    [(84, 8), (88, 34), (78, 56), (42, 56)],
]
TRACKS = [
    [(-70, -24), (-66, -44), (-46, -56), (-40, -78), (-52, -104)],
    [(-24, 74), (-2, 84), (10, 92), (34, 74)],
    [(84, 8), (92, -16), (82, -34), (90, -58), (30, -62)],
    [(-18, 8), (-34, 4), (-52, 8), (-74, 24)],
]
# Race courses: middle, size and turn. The first five are landmarks of the story's acts.
COURSES = [((-11, -21), 6.5, 20), ((-3, 28), 6.5, -15), ((25, -15), 6.5, -30), ((19, 14.5), 7.0, 10), ((15, 47), 6.5, 40),
           ((-38, -8), 8.0, 20), ((42, 29), 6.0, 60), ((-72, -4), 8.0, 70), ((72, 32), 8.0, 100), ((-60, 52), 7.5, 10),
           ((66, -22), 7.0, 30)]
SUN = np.array([-0.62, 0.30, 0.50]) / np.linalg.norm([-0.62, 0.30, 0.50])  # towards it


def curve(points, steps=10):
    """A smooth line through all points."""
    p = np.asarray(points, float)
    p = np.vstack([2 * p[0] - p[1], p, 2 * p[-1] - p[-2]])
    t = np.arange(steps)[:, None] / steps
    line = [0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t ** 2 + (3 * b - a - 3 * c + d) * t ** 3)
            for a, b, c, d in zip(p, p[1:], p[2:], p[3:])]
    return np.vstack(line + [p[-2:-1]])


def course(middle, size, turn):
    """A closed lap with bends to both sides."""
    angle = np.linspace(0, 2 * np.pi, 49)
    radius = size * (0.74 + 0.2 * np.cos(2 * angle + turn) + 0.14 * np.sin(3 * angle + 0.05 * turn))
    c, s = np.cos(np.radians(turn)), np.sin(np.radians(turn))
    x, y = radius * np.cos(angle) * 1.15, radius * np.sin(angle) * 0.72
    return np.stack([middle[0] + c * x - s * y, middle[1] + s * x + c * y], 1)


class Country:
    """`scale` is how many cells of the grid lie in a unit."""

    def __init__(self, scale):
        self.scale = scale
        self.shape = int((FAR - NEAR) * scale), int((RIGHT - LEFT) * scale)
        rows, columns = np.mgrid[0:self.shape[0], 0:self.shape[1]]
        self.x, self.y = LEFT + (columns + 0.5) / scale, FAR - (rows + 0.5) / scale
        self.river = self.away(curve(RIVER))
        self.road = np.minimum.reduce([self.away(curve(line)) for line in ROADS])
        self.track = np.minimum.reduce([self.away(curve(line)) for line in TRACKS])
        self.lap = np.minimum.reduce([self.away(course(*lap)) for lap in COURSES])
        self._share_out()
        self._raise()

    def lumps(self, size, seed, octaves=4):
        """The same lumps whatever the grid's scale; `size` in units."""
        shape = int((FAR - NEAR) * 2), int((RIGHT - LEFT) * 2)
        return self.fitted(fractal(shape, size * 2, seed, octaves=octaves))

    def fitted(self, field):
        if field.shape == self.shape:
            return field
        return np.asarray(Image.fromarray(np.float32(field)).resize(self.shape[::-1], Image.BICUBIC), float)

    def away(self, line):
        """How far each place is from a line."""
        coarse = 2
        rows, columns = np.mgrid[0:int((FAR - NEAR) * coarse), 0:int((RIGHT - LEFT) * coarse)]
        x, y = LEFT + (columns + 0.5) / coarse, FAR - (rows + 0.5) / coarse
        x, y, least = np.float32(x), np.float32(y), np.full(x.shape, 1e9, np.float32)
        for (ax, ay), (bx, by) in zip(line, line[1:]):
            dx, dy = bx - ax, by - ay
            along = np.clip(((x - ax) * dx + (y - ay) * dy) / max(dx * dx + dy * dy, 1e-9), 0, 1)
            least = np.minimum(least, (x - ax - along * dx) ** 2 + (y - ay - along * dy) ** 2)
        return self.fitted(np.sqrt(least))

    def _share_out(self):
        """How much of each landscape there is: 0 to 1, together 1."""
        ragged = self.lumps(22, 1) * 9
        x, y = self.x + ragged, self.y + self.lumps(22, 5) * 9
        shares = {"desert": smooth(6, -14, x + np.clip(y - 12, 0, 200) * 0.9),
                  "swamp": 1.6 * smooth(-2, -12, y) * smooth(-2, 9, x),
                  "outskirts": 2.2 * smooth(5, 13, x) * smooth(-10, -3, y) * smooth(34, 24, y),
                  "forest": (0.35 + smooth(14, 32, y)) * smooth(45, 37, y),
                  "summit": 1.5 * smooth(36, 44, y)}
        total = sum(shares.values())
        for name, share in shares.items():
            setattr(self, name, share / total)

    def _raise(self):
        free = smooth(2.5, 9, np.minimum.reduce([self.road, self.track * 1.3, self.lap * 0.8])) * smooth(2, 11, self.river)
        hills = self.lumps(24, 11, 2)
        # Table mountains with steps in their walls.
        table = (self.lumps(17, 21, 1) + 0.10 * self.lumps(4, 23) + 0.25 * smooth(20, 70, -self.x)) * self.desert
        steps = [(0.46, 3.4), (0.58, 3.2), (0.76, 4.4)]
        mesa = sum(height * smooth(at, at + 0.045, table * free ** 0.7) for at, height in steps)
        dunes = self.desert * smooth(-24, -44, self.y) * (np.abs(np.sin(self.x * 0.13 + self.y * 0.22 + hills * 1.6)) ** 1.5) * 2.4
        peaks = np.clip(self.lumps(30, 31, 3) + 0.75, 0, 3) ** 1.3 * 13 * smooth(50, 104, self.y)
        rolling = (1.2 + hills) * (3.4 * self.forest + 4.2 * self.summit + 0.7 * self.desert + 0.25 * self.outskirts) * free
        self.pools = smooth(0.02, 0.16, self.lumps(11, 41, 3)) * smooth(0.55, 0.8, self.swamp) * smooth(1.5, 4, self.road) * \
            smooth(2, 4.5, self.lap) * smooth(1.2, 3, self.track)
        self.broad = 1.5 + 1.1 * smooth(40, -80, self.y) + 0.25 * self.lumps(6, 43)
        self.bed = smooth(self.broad + 1.1, self.broad - 0.3, self.river)
        self.water = np.maximum(smooth(self.broad + 0.15, self.broad - 0.15, self.river), smooth(0.45, 0.55, self.pools))
        self.height = (mesa + dunes * free + peaks * free + rolling) + 0.18 * self.lumps(3, 51)
        berms = np.exp(-((self.lap - 1.15) / 0.35) ** 2) * 0.35
        self.height = self.height * (1 - self.bed) + berms - 1.1 * self.bed - 0.6 * self.pools
        self.mesa, self.peaks = mesa, peaks * free

    def at(self, field, x, y):
        rows = np.clip(((FAR - np.asarray(y)) * self.scale).astype(int), 0, self.shape[0] - 1)
        columns = np.clip(((np.asarray(x) - LEFT) * self.scale).astype(int), 0, self.shape[1] - 1)
        return field[rows, columns]
