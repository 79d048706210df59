"""A face with the large features of a comic. The origin is between the ears; it looks along y."""
from dataclasses import dataclass, field

import numpy as np

from kit.canvas import rgb
from kit.comic import INK, Part
from kit.sculpt import box, cut, egg, join, mirrored, smooth, tube, turn

SKIN_SHADOW = (0.76, 0.60, 0.62)
EYE_X, EYE_Z = 0.036, 0.003


@dataclass
class Mood:
    lids: float = 0.15  # 0 wide open, 1 shut
    frown: float = 0.0  # above 0 the brows sink towards the nose, below 0 they rise there
    cocked: float = 0.0  # lifts one brow
    smile: float = 0.6  # below 0 the corners hang
    smirk: float = 0.0  # lifts one corner
    open: float = 0.0
    wink: bool = False


@dataclass
class Face:
    skin: str
    iris: str
    brow_color: str
    mood: Mood = field(default_factory=Mood)
    # Proportions, 1 being everybody's.
    cheeks: float = 1.0
    jaw: float = 1.0
    length: float = 1.0
    chin: float = 1.0
    nose: float = 1.0
    nose_width: float = 1.0
    ears: float = 1.0
    eyes: float = 1.0
    brows: float = 1.0
    mouth: float = 1.0
    lips: str = ""  # a colour for full lips, which come with long lashes
    age: float = 0.0
    stubble: float = 0.0
    marks: object = None  # paints freckles, scars and the like

    @property
    def mouth_z(self):
        return -0.061 * self.length

    def head(self):
        """Without nose and ears: what beards grow on."""
        low = self.length
        skull = egg((0, -0.010, 0.025), (0.083, 0.097, 0.088))
        cheeks = egg((0, 0.020, -0.028), (0.070 * self.cheeks, 0.068, 0.066))
        jaw = egg((0, 0.024, -0.066 * low), (0.056 * self.jaw, 0.058, 0.040), turn(x=-60 * max(1 - self.jaw, 0)))
        corners = mirrored(egg((0.040 * self.jaw ** 2, 0.008, -0.062 * low), np.array((0.020, 0.034, 0.028)) * min(self.jaw, 1) ** 3))
        chin = box((0, 0.058, -0.092 * low), (0.021 * self.chin, 0.020, 0.018), 0.017)
        return join(0.022, skull, cheeks, jaw, corners, chin)

    def part(self, gaze):
        """`gaze`: metres that the pupils stand to the side."""
        tip, wide = 0.088 + 0.016 * self.nose, self.nose_width
        drop = -0.020 - 0.008 * self.nose
        nose = join(0.006, tube([(0, 0.081, 0.004), (0, tip, drop)], [0.006, 0.0095 * wide]),
                    mirrored(egg((0.011 * wide, 0.091, drop - 0.003), (0.008 * wide, 0.010, 0.0068))))
        ear = cut(0.004, egg((0.086, -0.002, -0.010), np.array((0.011, 0.019, 0.027)) * self.ears, turn(x=10, z=32)),
                  egg((0.094, 0.006, -0.008), np.array((0.009, 0.010, 0.016)) * self.ears, turn(x=10, z=32)))
        shape = join(0.005, self.head(), nose, mirrored(ear))
        return Part(shape, lambda c: self.paint(c, gaze), shadow=SKIN_SHADOW, gloss=0.10)

    def darker(self, share):
        return rgb(self.skin) * (1 - share * np.array((0.8, 1.0, 1.0)))

    def paint(self, c, gaze):
        x, front = np.abs(c.x), c.y > 0.03
        c.fill(self.skin)
        blush = np.exp(-((x - 0.050) ** 2 + (c.z + 0.030) ** 2) / 0.0004) + smooth(0.094, 0.115, c.y) + smooth(0.085, 0.1, x)
        c.fill(rgb(self.skin) * (1.0, 0.72, 0.70), np.clip(blush, 0, 1) * 0.55)
        c.fill("#33262b", self.stubble * smooth(0.003, -0.003, c.z + 0.044 - 9 * np.maximum(x - 0.04, 0) ** 2 * 2) * (x < 0.08))
        self._wrinkles(c, x, front)
        if self.marks:
            self.marks(c)
        for side in (-1, 1):
            self._eye(c, side, front, gaze)
            self._brow(c, side, front)
        self._mouth(c, front)

    def _wrinkles(self, c, x, front):
        def line(off, along, half):
            c.fill(self.darker(0.36), front * self.age * c.inside(np.abs(off) - 0.0010 * (1 - (along / half) ** 2)))
        line(c.z + 0.016 - 16 * (x - 0.039) ** 2, x - 0.039, 0.015)
        line(x - 0.038 * self.mouth + 28 * (c.z - self.mouth_z) ** 2 * 0.6, c.z - self.mouth_z - 0.010, 0.020)
        for slope in (-0.5, 0.2):
            line(c.z - EYE_Z + 0.002 - slope * (x - 0.052), x - 0.064, 0.006)
        for z in (0.052, 0.061):
            line(c.z - z + 3 * x ** 2, x, 0.038 - (z - 0.052))

    def _eye(self, c, side, front, gaze):
        mood, half = self.mood, 0.0185 * self.eyes
        u = (c.x * side - EYE_X) / half  # -1 at the nose, 1 outside
        z = c.z - EYE_Z - 0.0014 * u
        round_ = np.sqrt(np.clip(1 - u * u, 0, 1))
        lash = (0.0026 if self.lips else 0.0016) * (1 + 0.45 * u)
        if mood.wink and side > 0:
            c.fill(INK, front * c.inside(np.abs(z - 0.006 * (1 - u * u) + 0.002) - 0.0026 * round_) * (np.abs(u) < 1))
            return
        bottom = -0.0092 * self.eyes * round_ ** 1.3 * (1 - 0.3 * max(mood.smile, 0))
        full = 0.0142 * self.eyes * round_ ** 1.15
        top = np.minimum(full, 0.0142 * self.eyes * (1 - mood.lids) * (1 - 0.25 * u * u) + 0.005 * mood.frown * u)
        within = front * c.inside((np.abs(u) - 1) * half)
        c.fill(self.darker(0.24), within * c.inside(z - full - 0.003) * (z > 0))
        white = within * c.inside(z - top) * c.inside(bottom - z)
        c.fill(self.darker(0.5), within * c.inside(np.abs(z - bottom) - 0.0008))
        dx, dz = c.x - side * (EYE_X - 0.001) - gaze, c.z - EYE_Z - 0.002
        r = np.hypot(dx, dz) / self.eyes
        c.fill("#ffffff", white).fill(INK, white * c.inside(r - 0.0096)).fill(self.iris, white * c.inside(r - 0.0084))
        c.fill(INK, white * c.inside(r - 0.0046)).fill(INK, white * c.inside(top - z - 0.003) * 0.25)
        c.fill("#ffffff", white * c.inside(np.hypot(dx + 0.0034, dz - 0.0022) - 0.0023))
        flick = 0.3 if self.lips else 0.06
        c.fill(INK, front * c.inside(np.abs(z - top - 0.011 * np.maximum(u - 0.95, 0)) - lash * smooth(1 + flick, 0.95, u))
               * (u > -1.02) * (u < 1 + flick))

    def _brow(self, c, side, front):
        u = (c.x * side - 0.038) / 0.026
        lift = self.mood.cocked * 0.008 * (side < 0)
        arch = 0.029 + lift - (0.004 + lift * 0.4) * (u - 0.2) ** 2 + self.mood.frown * (0.0065 * u - 0.004)
        thick = 0.0042 * self.brows * np.sqrt(np.clip(1 - u ** 6, 0, 1)) * (0.85 - 0.35 * u)
        c.fill(self.brow_color, front * (np.abs(u) < 1) * c.inside(np.abs(c.z - arch) - thick))

    def _mouth(self, c, front):
        mood, half = self.mood, 0.029 * self.mouth
        u = (c.x - 0.004 * mood.smirk) / half
        round_ = np.clip(1 - u * u, 0, 1)
        z = c.z - self.mouth_z - 0.009 * mood.smile * (u * u - 0.25) - 0.005 * mood.smirk * u
        top, bottom = 0.003 * mood.open * round_ ** 0.5, -0.019 * mood.open * round_ ** 0.7
        within = front * (np.abs(u) < 1)
        if self.lips:
            bow = 0.0052 * round_ - 0.0016 * np.exp(-(u * 6) ** 2)
            c.fill(self.lips, within * c.inside(z - top - bow) * c.inside(bottom - 0.0072 * round_ - z))
        else:
            c.fill(self.darker(0.3), front * c.inside(np.abs(z - bottom + 0.008) - 0.0016 * (1 - (u / 0.4) ** 2)))
        edge = 0.0013
        c.fill("#3a1420", within * c.inside(z - top - edge) * c.inside(bottom - edge - z))
        inside = within * c.inside(z - top + edge * 0.3) * c.inside(bottom + edge * 0.3 - z)
        c.fill("#d9545e", inside * c.inside(np.hypot(u * half * 0.6, z + 0.022 * mood.open) - 0.009))
        c.fill("#ffffff", inside * c.inside(top - 0.0085 - z))
        c.fill(self.darker(0.5), front * c.inside(np.abs(np.abs(u) - 1.04 + 4000 * z * z) * half - 0.0009) * (np.abs(z) < 0.005))
