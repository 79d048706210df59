"""Heads, eyes and hair. Skin is painted light and tinted by the rider's skin tone in the game."""
import numpy as np

from kit.sculpt import both, box, cut, egg, join, limb, mirrored, plane, smooth, swell, tube, turn, vec
from skeleton import Skeleton
from kit.tailor import sew

FACES = {"male": dict(jaw=1.0, brow=1.0, lips=1.0, neck=1.0, size=1.0), "female": dict(jaw=0.86, brow=0.55, lips=1.18, neck=0.80, size=0.95)}


class Head:
    def __init__(self, s):
        self.s, self.look = s, FACES[s.gender]
        self.middle = s["Head"] + vec(0, 0.012, 0.100) * self.look["size"]

    def at(self, x, y, z):
        return self.middle + vec(x, y, z) * self.look["size"]

    def face(self):
        at, jaw, brow, lips = self.at, self.look["jaw"], self.look["brow"], self.look["lips"]
        k = self.look["size"]

        def blob(spot, radii, rotation=None):
            return egg(at(*spot), vec(radii) * k, rotation)
        skull = blob((0, -0.014, 0.022), (0.074, 0.094, 0.086))
        front = blob((0, 0.026, -0.018), (0.060, 0.064, 0.080))
        chin = join(0.03, blob((0, 0.040, -0.070), (0.044 * jaw, 0.046, 0.034)), blob((0, 0.076, -0.090), (0.021 * jaw, 0.015, 0.016)),
                    mirrored(blob((0.043 * jaw, 0.010, -0.058), (0.016, 0.030, 0.028), turn(x=-25))))
        cheeks = mirrored(blob((0.043, 0.060, -0.022), (0.020, 0.021, 0.015)))
        brows = mirrored(tube([at(0.012, 0.087, 0.019), at(0.032, 0.084, 0.024), at(0.052, 0.064, 0.015)],
                              np.array([0.0085, 0.009, 0.007]) * (0.7 + 0.3 * brow) * k))
        head = join(0.035, skull, front, chin)
        head = join(0.022, head, cheeks, brows)
        head = cut(0.016, head, mirrored(blob((0.032, 0.094, 0.0015), (0.0185, 0.014, 0.0115))))
        lid = cut(0.002, blob_ball(at(0.0315, 0.0735, 0.001), 0.0148 * k),
                  box(at(0.0315, 0.092, -0.0002), (0.0135 * k, 0.014 * k, 0.0052 * k), 0.005, turn(y=-5)))
        head = join(0.006, head, mirrored(lid))
        nose = join(0.012, tube([at(0, 0.088, 0.014), at(0, 0.104, -0.018), at(0, 0.1085, -0.026)], np.array([0.0065, 0.0082, 0.0092]) * k),
                    mirrored(blob((0.0105, 0.097, -0.029), (0.0072, 0.0095, 0.0068))))
        head = join(0.011, head, nose)
        mouth = join(0.004, mirrored(tube([at(0, 0.0965, -0.0515), at(0.010, 0.0950, -0.0505), at(0.0235, 0.0835, -0.0540)],
                                          np.array([0.0048, 0.0050, 0.0026]) * lips * k)),
                     mirrored(tube([at(0, 0.0950, -0.0600), at(0.010, 0.0930, -0.0598), at(0.0215, 0.0830, -0.0560)],
                                   np.array([0.0062, 0.0060, 0.0026]) * lips * k)))
        head = join(0.006, head, mouth)
        ear = cut(0.004, blob((0.077, -0.010, -0.006), (0.0085, 0.0185, 0.031), turn(x=12, z=-18)),
                  blob((0.087, -0.006, 0.000), (0.008, 0.011, 0.018), turn(x=12)))
        n = self.look["neck"]
        low = self.s["Neck"] - vec(0, 0.005, 0.060)
        neck = limb(low, self.at(0, -0.014, -0.035), (1, 0, 0), [(0, 0.082 * n, 0.074 * n), (0.35, 0.056 * n, 0.058 * n), (1, 0.054 * n, 0.059 * n)])
        return join(0.02, join(0.005, head, mirrored(ear)), neck)

    def paint(self, c):
        at = self.at
        off = (c.points - self.middle) / self.look["size"]
        x, y, z = np.abs(off[:, 0]), off[:, 1], off[:, 2]
        c.fill("#e9c3a6")
        blush = np.exp(-((x - 0.042) ** 2 + (z + 0.028) ** 2) / 0.00035) * (y > 0.04)
        c.fill("#dd9c80", blush * 0.45 + 0.5 * np.exp(-(x ** 2 + (z + 0.026) ** 2) / 0.00012) * (y > 0.09))
        mouth = (y > 0.070) * smooth(0.0250, 0.021, x)
        shape = np.abs(z + 0.0555 + 0.0 * x) - 0.0098 * np.sqrt(np.clip(1 - (x / 0.0255) ** 2, 0, 1))
        c.fill("#c3705f" if self.s.gender == "male" else "#c4504f", mouth * c.inside(shape, 2.0) * 0.85)
        c.fill("#6f2f2a", mouth * c.inside(np.abs(z + 0.0556 + 0.02 * x) - 0.0009, 1.5) * 0.8)
        if self.s.gender == "male":
            stubble = smooth(-0.030, -0.062, z - 0.35 * np.maximum(0.06 - y, 0)) * smooth(-0.115, -0.095, z) * (y > -0.01)
            c.fill("#8d6a58", stubble * 0.30 * (1 - mouth * c.inside(shape, 2.0)))
        arch = 0.0205 + 0.006 * np.sin(np.clip((x - 0.012) / 0.045, 0, 1) * 2.6) - 0.10 * np.maximum(x - 0.045, 0)
        thick = (0.0042 if self.s.gender == "male" else 0.0028) * np.clip((0.058 - x) / 0.035, 0.25, 1)
        c.fill("#3c2417", (y > 0.05) * smooth(0.010, 0.013, x) * smooth(0.060, 0.056, x) * c.inside(np.abs(z - arch) - thick, 1.5) * 0.9)
        socket = np.exp(-((x - 0.0315) ** 2 / 0.00030 + (z - 0.001) ** 2 / 0.00008)) * (y > 0.06)
        c.fill("#a8705a", socket * (0.35 if self.s.gender == "male" else 0.45))
        lash = (y > 0.074) * c.inside(np.hypot((x - 0.0315) * 0.42, z - 0.0006) - 0.0066, 1.2)
        c.fill("#2a1a14", lash * (z > -0.0035) * 0.85)

    def build(self):
        top = self.at(0, 0, 0.125)
        sew(f"Streamable/Rider/{self.s.gender}/head", self.face(), (self.at(-0.10, -0.13, -0.26), vec(self.at(0.10, 0.13, 0)[0], self.at(0, 0.13, 0)[1], top[2])),
             self.paint, self.s, ["Neck", "Head", "Chest"], step=0.0024, triangles=2000, far=130, size=512, roughness=0.6, light=0.35,
             weigh=self.weigh)

    def weigh(self, points, triangles):
        """The face never bends: only the throat does."""
        share = smooth(self.s["Neck"][2] + 0.02, self.s["Head"][2] + 0.03, points[:, 2])
        chest = smooth(self.s["Neck"][2] - 0.01, self.s["Neck"][2] - 0.05, points[:, 2])
        names = self.s.names
        bones = np.tile([names.index("Head"), names.index("Neck"), names.index("Chest"), 0], (len(points), 1))
        weights = np.stack([share, (1 - share) * (1 - chest), (1 - share) * chest, 0 * share], axis=1)
        return np.where(weights > 0, bones, 0), weights

    def eyes(self, color="#4b7c8f"):
        k = self.look["size"]
        ball = mirrored(blob_ball(self.at(0.0315, 0.0735, 0.0008), 0.0134 * k))

        def paint(c):
            off = (c.points - self.middle) / k
            r = np.hypot(np.abs(off[:, 0]) - 0.0312, off[:, 2] - 0.0006)
            c.fill("#f3efe8").fill("#1f2a30", c.inside(r - 0.0064)).fill(color, c.inside(r - 0.0057)).fill("#0b0d10", c.inside(r - 0.0027))
            c.fill("#ffffff", c.inside(np.hypot(off[:, 0] - 0.0312 * np.sign(off[:, 0]) - 0.0022, off[:, 2] - 0.0030) - 0.0012))
        sew(f"Streamable/Rider/{self.s.gender}/eyes", ball, (self.at(-0.05, 0.055, -0.02), self.at(0.05, 0.095, 0.02)), paint, self.s,
             ["Head"], step=0.0028, triangles=220, far=24, size=128, roughness=0.1, light=0.0)


    def hair(self, colors=("#3a2417", "#6b4426")):
        """Short for him; locks about the face and a braid for her."""
        at, k = self.at, self.look["size"]
        low = lambda p: np.interp((p[:, 1] - self.middle[1]) / k, [-0.10, -0.03, 0.015, 0.035, 0.095], [-0.075, -0.045, -0.010, 0.030, 0.068])
        line = lambda p: (low(p) - (p[:, 2] - self.middle[2]) / k) * k * 0.8

        def flow(p):
            """Across the strands, in radians: from the brow back over the head, and down the tail."""
            head = np.arctan2(p[:, 0], p[:, 2] - self.middle[2] + 0.06) * 34 + 2 * np.sin(p[:, 1] * 40)
            return np.where(p[:, 1] < self.middle[1] - 0.128 * k, p[:, 0] * 420 + 1.5 * np.sin(p[:, 2] * 30), head)
        strands = lambda p: 0.0020 * np.sin(flow(p))
        cap = egg(at(0, -0.014, 0.022), vec(0.086, 0.106, 0.098) * k)
        quiff = egg(at(0.012, 0.062, 0.094), vec(0.052, 0.036, 0.022) * k, turn(x=-24, y=8))
        shape = both(0.008, join(0.03, cap, quiff) if self.s.gender == "male" else cap, line)
        if self.s.gender == "female":  # a knot at the back; the braid is a part of its own, seen under helmets too
            shape = join(0.010, shape, egg(at(0, -0.112, 0.010), vec(0.034, 0.030, 0.034) * k))
            fringe = egg(at(-0.022, 0.068, 0.070), vec(0.058, 0.026, 0.022) * k, turn(x=-20, y=-16))
            lock = tube([at(0.062, 0.052, 0.058), at(0.080, 0.040, 0.020), at(0.081, 0.032, -0.030), at(0.072, 0.034, -0.075), at(0.062, 0.044, -0.108)],
                        np.array([0.016, 0.016, 0.015, 0.012, 0.004]) * k)
            shape = join(0.010, shape, fringe, mirrored(lock))

        def paint(c):
            strand = 0.5 + 0.5 * np.sin(flow(c.points) * 1.4)
            c.fill(colors[0]).fill(colors[1], strand * 0.55)
        sew(f"Streamable/Rider/{self.s.gender}/hair", shape, (at(-0.12, -0.22, -0.30), at(0.12, 0.14, 0.14)), paint, self.s, ["Head"], step=0.004,
            triangles=1100, far=120, size=256, roughness=0.6, light=0.5, detail=strands)

    def pressed(self):
        """What a helmet leaves to be seen of the hair: locks that hang out below its rim. The game colours them."""
        at, k = self.at, self.look["size"]
        long = 1.5 if self.s.gender == "female" else 1.2
        locks = []
        for turned, reach in ((-66, 0.8), (-46, 1.0), (-28, 0.85), (-9, 1.05), (11, 0.85), (30, 1.1), (48, 0.9), (67, 0.85)):
            x, y = np.sin(np.radians(turned)), -np.cos(np.radians(turned))
            spots = [(0.072, -0.085), (0.084, -0.115), (0.094, -0.135 - 0.010 * long), (0.098 + 0.022 * reach * long, -0.148 - 0.030 * reach * long)]
            locks.append(tube([at(x * out, y * out - 0.012, down) for out, down in spots], np.array([0.018, 0.021, 0.020, 0.009]) * k))
        sew(f"Streamable/Rider/{self.s.gender}/hair-pressed", join(0.004, *locks), (at(-0.18, -0.20, -0.24), at(0.18, 0.04, -0.06)),
            lambda canvas: canvas.fill("#ffffff"), self.s, ["Head"], step=0.003, triangles=200, far=40, size=64, light=0, symmetric=False)

    def braid(self, colors=("#3a2417", "#6b4426")):
        """Hangs down the neck; the wind lifts it ("up")."""
        at, k = self.at, self.look["size"]
        path = [at(0, -0.085, -0.050), at(0, -0.122, -0.105), at(0, -0.135, -0.180), at(0, -0.132, -0.260), at(0, -0.126, -0.335), at(0, -0.120, -0.385)]
        tail = tube(path, np.array([0.016, 0.024, 0.026, 0.024, 0.018, 0.007]) * k)
        plaits = lambda p: 0.0045 * np.abs(np.sin((p[:, 2] + 0.35 * np.abs(p[:, 0])) * 85))

        def lifted(points):
            """The braid swung out level behind the head."""
            root = path[0]
            hang = np.clip((root[2] - points[:, 2]) / 0.33, 0, 1)
            down, back = points[:, 2] - root[2], points[:, 1] - root[1]
            swung = root + np.stack([points[:, 0], down * 0.93 + back * 0.30, back * -0.80 + down * 0.06], axis=1)
            return (swung - points) * smooth(0.0, 0.35, hang)[:, None]

        def paint(c):
            plait = np.abs(np.sin((c.z + 0.35 * np.abs(c.x)) * 85))
            c.fill(colors[0]).fill(colors[1], plait * 0.7).fill("#ff6a13", c.inside(np.abs(c.z - path[4][2]) - 0.010))
        sew(f"Streamable/Rider/{self.s.gender}/braid", swell(tail, plaits), (at(-0.05, -0.19, -0.42), at(0.05, -0.04, -0.02)), paint, self.s, ["Head"],
            step=0.0035, triangles=500, far=60, size=128, roughness=0.6, light=0.4, morphs={"up": lifted})


def blob_ball(centre, radius):
    return lambda p: np.linalg.norm(p - centre, axis=1) - radius


def make():
    for gender in ("male", "female"):
        head = Head(Skeleton(gender))
        head.build()
        head.eyes()
        head.hair()
        head.pressed()
        if gender == "female":
            head.braid()
