"""The mentors, the story's opponents and the hosts of the daily challenge. Each has an outline and a colour that nobody else has, so that they are told
apart at the size of a fingertip. Skin and jersey are those that they race in."""
from dataclasses import dataclass

import numpy as np

from dress import SKULL, band, body, goggles, hair, lock, ring, scalp
from face import Face, Mood
from kit.comic import Part
from kit.sculpt import both, box, cut, egg, join, mirrored, plane, shell, smooth, swell, tube, turn, vec

WHITE, GOLD = "#f4f1ea", "#ffc93c"
SKARN = ("#2b313b", "#ff6a13", WHITE)
BRAKK = ("#4b2a9c", "#ff5fa2", "#c8f031")
TORVEK = ("#1d5fa8", "#ffd21f", WHITE)
NIGHTCREW = ("#d8f21c", "#ff7a1a", "#16233a")
ORBIT = ("#eef1f4", "#1f4fa3", "#d3382c")
MARROW = ("#1b1c21",) * 3


@dataclass
class Person:
    face: Face
    on_head: list
    below: list
    color: str  # behind them on tokens
    cheer: Mood  # how they look when things go well
    tilt: tuple = (0, 0)  # of the head, in degrees: chin up, and to the side


def kelune():
    """Runs the riding school, and has seen every crash there is."""
    face = Face("#e8b48c", "#3f9a6a", "#5a2414", Mood(lids=0.2, frown=-0.25, smile=0.9, open=0.45, cocked=0.4), jaw=0.82, chin=0.85, length=0.94,
                nose=0.85, nose_width=0.85, eyes=1.12, brows=0.85, lips="#c4504f", mouth=0.95, age=0.25)
    red = "#a8401c"
    sweep = [lock((0.022, 0.074, 0.080), (-0.060, 0.105, 0.070), (-0.084, 0.040, -0.030), 0.016),
             lock((0.020, 0.050, 0.100), (-0.105, 0.070, 0.095), (-0.092, 0.005, -0.020), 0.020),
             lock((0.030, 0.070, 0.080), (0.098, 0.066, 0.060), (0.080, 0.034, -0.050), 0.014)]
    streak = lock((0.022, 0.078, 0.074), (-0.026, 0.108, 0.064), (-0.064, 0.072, 0.026), 0.011)
    t = np.linspace(0, 1, 13)[:, None]
    path = (1 - t) ** 2 * vec(0.060, -0.050, -0.050) + 2 * t * (1 - t) * vec(0.110, 0.070, -0.130) + t ** 2 * vec(0.078, 0.092, -0.205)
    plaits = [egg(p + vec(0.007 * (-1) ** i, 0, 0), (0.011, 0.015, 0.026), turn(y=36 * (-1) ** i)) for i, p in enumerate(path)]
    braid = [hair(red, *plaits, lock(path[-1], path[-1] + vec(0, 0.01, -0.04), path[-1] + vec(-0.014, 0, -0.07), 0.016), gloss=0.1),
             Part(ring(path[-1] + vec(0, 0.002, -0.018), 0.013, 0.007), "#35c3f3")]
    return Person(face, [hair(red, scalp(0.012), *sweep), hair("#e08a3c", streak), *goggles(WHITE, "#ffb02e")],
                  body(face.skin, *SKARN, shoulders=0.9, neck=0.8) + braid, "#2bb5a8",
                  Mood(smile=1.1, open=0.8, wink=True, cocked=0.5), (0, 4))


def dorven():
    """A mechanic as broad as his workbench."""
    face = Face("#8a5636", "#5a3418", "#d9d6d2", Mood(lids=0.3, frown=-0.3, smile=0.9, open=0.5), cheeks=1.12, jaw=1.15, nose=1.1,
                nose_width=1.45, eyes=0.9, brows=1.5, age=0.8)
    grown = both(0.006, swell(face.head(), 0.011), lambda p: (p[:, 2] + 0.046 - 4.5 * p[:, 0] ** 2) * 0.6, plane((0, -0.004, 0), (0, -1, 0)),
                 plane((0, 0, 0.005), (0, 0, 1)))
    tufts = [lock((x, 0.070 - 7 * x * x, -0.085 + 3 * x * x), (x * 1.25, 0.090 - 7 * x * x, -0.13), (x * 0.7, 0.085 - 5 * x * x, -0.182 + 11 * x * x), 0.023)
             for x in np.linspace(-0.062, 0.062, 7)]
    beard = cut(0.005, join(0.006, grown, *tufts), egg((0, 0.10, -0.063), (0.034, 0.040, 0.017)))
    moustache = mirrored(lock((0.004, 0.099, -0.046), (0.034, 0.100, -0.042), (0.046, 0.084, -0.068), 0.0085))
    glasses = join(0.002, mirrored(ring((0.036, 0.095, 0.003), 0.0255, 0.0026, turn(x=90, z=-12))), tube([(-0.010, 0.101, 0.008), (0.010, 0.101, 0.008)], 0.0024),
                   mirrored(tube([(0.061, 0.089, 0.006), (0.083, 0.045, 0.012), (0.087, 0, 0.014)], 0.0024)))
    pencil = Part(tube([(-0.096, -0.040, 0.008), (-0.092, 0.040, 0.034), (-0.091, 0.054, 0.039)], [0.0048, 0.0048, 0.001]), "#ff4d4d")
    return Person(face, [hair("#cfcdd0", beard, moustache, gloss=0.15), Part(glasses, GOLD, gloss=0.7), pencil],
                  body(face.skin, *BRAKK, shoulders=1.18, neck=1.3), "#4ca832", Mood(lids=0.35, frown=-0.5, smile=1.1, open=0.9), (2, -2))


def mirsol():
    """Rides electric, and laughs all the way."""
    face = Face("#7a482e", "#8a4a1c", "#1c1218", Mood(lids=0.08, smile=1.1, open=0.7, frown=-0.45), jaw=0.82, chin=0.8, length=0.92,
                nose=0.65, nose_width=1.1, eyes=1.14, brows=0.8, lips="#a8324a", mouth=1.02)
    i = np.arange(46) + 0.5
    up = 1 - 2 * i / 46
    around = np.stack([np.sqrt(1 - up ** 2) * np.cos(i * 2.4), np.sqrt(1 - up ** 2) * np.sin(i * 2.4), up], axis=1)
    middle = vec(0.088, -0.020, 0.118)

    def curls(p):
        q = p - middle
        return np.linalg.norm(q - around[np.argmax(q @ around.T, axis=1)] * 0.044, axis=1) - 0.019
    puffs = mirrored(join(0.012, curls, egg(middle, (0.055, 0.055, 0.055))))
    hoops = mirrored(ring((0.090, 0.006, -0.054), 0.021, 0.0032, turn(x=90, z=-25)))
    return Person(face, [hair("#3a2224", scalp(0.008), puffs, gloss=0), Part(band(0.052, 0.013, 0.013, 20), "#ffd21f"), Part(hoops, GOLD, gloss=0.8)],
                  body(face.skin, *TORVEK, shoulders=0.86, neck=0.76), "#ff8a2b", Mood(lids=0, smile=1.2, open=1, wink=True), (2, -6))


def zaviro():
    """A showman, who never lands a jump without looking for the camera."""
    face = Face("#cf9566", "#6b3d1c", "#17141f", Mood(lids=0.42, cocked=1.2, smile=0.7, smirk=0.8, open=0.35), cheeks=0.93, jaw=0.95, length=1.1,
                chin=0.9, nose=1.3, nose_width=0.85, brows=1.15)
    black = "#2e2e4a"
    quiff = [lock((x * 0.8, 0.078 - 6 * x * x, 0.078 - 4 * x * x), (x * 1.1 + 0.012, 0.150 - 12 * x * x, 0.195 - 12 * x * x), (x, -0.075, 0.105 - 6 * x * x), 0.026, 0.012)
             for x in np.linspace(-0.052, 0.052, 5)]
    curl = lock((0.004, 0.092, 0.085), (0.040, 0.112, 0.058), (0.012, 0.092, 0.044), 0.006)
    whiskers = mirrored(lock((0.078, 0.018, 0.020), (0.076, 0.020, -0.030), (0.064, 0.042, -0.040), 0.008))
    moustache = mirrored(lock((0.004, 0.092, -0.050), (0.040, 0.092, -0.060), (0.050, 0.082, -0.036), 0.0052))
    goatee = join(0.012, egg((0, 0.062, -0.112), (0.022, 0.020, 0.013)), lock((0, 0.068, -0.112), (0, 0.074, -0.130), (0, 0.088, -0.146), 0.011))
    scarf = join(0.004, ring((0, -0.008, -0.146), 0.044, 0.016, turn(x=-17)), egg((0.020, 0.052, -0.166), (0.015, 0.014, 0.014)),
                 lock((0.022, 0.056, -0.170), (0.050, 0.085, -0.180), (0.072, 0.082, -0.222), 0.014),
                 lock((0.018, 0.056, -0.170), (0.010, 0.088, -0.195), (0.020, 0.092, -0.240), 0.013))
    return Person(face, [hair(black, scalp(0.007), *quiff, curl, whiskers, moustache, goatee, gloss=0.5),
                         Part(mirrored(egg((0.090, 0.008, -0.032), (0.005, 0.005, 0.005))), GOLD, gloss=0.8)],
                  body(face.skin, *SKARN, neck=0.92) + [Part(scarf, "#a55cff")], "#b58cff",
                  Mood(lids=0.25, cocked=1.2, smile=1, smirk=0.5, open=0.75, wink=True), (4, 5))


def odrim():
    """Was champion before the others were born."""
    face = Face("#f0c4a4", "#4f9fd8", "#f4f1ea", Mood(lids=0.3, frown=-0.4, smile=0.9, open=0.5), cheeks=0.98, length=1.08, chin=1.2, nose=1.55,
                nose_width=1.3, ears=1.3, eyes=0.88, brows=0.5, mouth=0.8, age=1, stubble=0.10)
    walrus = mirrored(join(0.002, lock((0.006, 0.098, -0.049), (0.050, 0.104, -0.048), (0.066, 0.078, -0.098), 0.0135),
                           lock((0.004, 0.098, -0.052), (0.026, 0.102, -0.056), (0.034, 0.090, -0.080), 0.010)))
    brows = mirrored(lock((0.018, 0.088, 0.031), (0.050, 0.086, 0.038), (0.078, 0.062, 0.014), 0.0085))
    tufts = mirrored(join(0.002, *[lock((0.070, y, 0.040), (0.100, y, 0.022), (0.112, y - 0.012, z), 0.013) for y, z in ((0.016, 0.028), (-0.020, 0.006), (-0.045, -0.02))]))
    crown = both(0.006, join(0.03, swell(SKULL, 0.008), egg((0, 0.016, 0.094), (0.102, 0.118, 0.034), turn(x=-8))), plane((0, 0, 0.048), (0, 0.12, -1)))
    peak = egg((0, 0.088, 0.064), (0.078, 0.066, 0.008), turn(x=-8))

    def tweed(c):
        c.fill("#5f7448").fill("#465836", c.inside(np.abs(c.x % 0.026 - 0.013) - 0.004) * 0.6)
        c.fill("#c9b46a", c.inside(np.abs((c.y - c.z) % 0.032 - 0.016) - 0.0012) * 0.6)
    return Person(face, [hair(WHITE, walrus, brows, tufts, gloss=0), Part(crown, tweed), Part(peak, "#465836")],
                  body(face.skin, *TORVEK, shoulders=0.98, neck=0.95), GOLD, Mood(lids=0.25, smile=0.8, open=0.9, wink=True), (1, -3))


def rovik():
    """Would rather crash than come second."""
    def scar(c):
        off, along = c.x + 0.046 + 0.22 * c.z, c.z - 0.008
        c.fill("#e6ac90", (c.y > 0.03) * c.inside(np.abs(off) - 0.0024 * (1 - (along / 0.048) ** 2)))
        c.fill("#2c2026", smooth(0.003, -0.003, scalp(0.02)(c.points)) * 0.45 * (np.abs(c.x) < 0.085))
    face = Face("#b07648", "#c9a227", "#1c161c", Mood(lids=0.36, frown=1.1, smile=-0.45, smirk=0.6), cheeks=0.95, jaw=1.08, length=1.06,
                chin=1.2, nose=1.1, brows=1.45, mouth=0.9, stubble=0.28, marks=scar)
    spikes = []
    for i, (degrees, length) in enumerate(zip(range(46, 159, 16), (0.050, 0.066, 0.072, 0.076, 0.076, 0.074, 0.070, 0.060))):
        out = vec(0, np.cos(np.radians(degrees)), np.sin(np.radians(degrees)))
        root = vec(0, -0.010, 0.025) + out * 0.080
        spikes.append(tube([root, root + out * length + vec(0.013 * (-1) ** i, -0.012, 0)], [0.020, 0.0012]))

    def dyed(c):
        c.fill("#5fb52e").fill("#d4f53c", smooth(-0.005, 0.035, SKULL(c.points)))
    rings = mirrored(join(0.001, *[ring((0.098, -0.004, z), 0.007, 0.002, turn(x=70)) for z in (-0.026, -0.010, 0.006)]))
    collar = both(0.003, shell(tube([(0, -0.016, -0.19), (0, -0.022, -0.07)], [0.054, 0.082]), 0.008), plane((0, 0, -0.112), (0, 0.3, 1)),
                  lambda p: (p[:, 1] - 0.9 * np.abs(p[:, 0]) - 0.01) * 0.7)
    return Person(face, [hair(dyed, *spikes, soft=0.008), Part(rings, "#d5dbe3", gloss=0.8)],
                  body(face.skin, *NIGHTCREW, shoulders=1.05, neck=1.05) + [Part(collar, "#2b2836", gloss=0.3)], "#d63f8f",
                  Mood(lids=0.25, frown=1.1, smile=0.9, smirk=0.6, open=0.6), (-5, 0))


def dog():
    """Barks a lot. Rides less well."""
    def plaster(c):
        across = (c.y > 0.06) * c.inside(np.abs(c.z + 0.013 - 0.25 * c.x) - 0.0055) * c.inside(np.abs(c.x) - 0.022)
        c.fill("#fff3dc", across)
    face = Face("#f7d0b6", "#6f8fa8", "#b8501a", Mood(lids=0.25, frown=0.7, cocked=0.7, smile=0.5, smirk=-0.5, open=0.55), cheeks=1.22, jaw=1.3,
                chin=1.8, nose=0.8, nose_width=1.55, ears=1.15, eyes=0.82, brows=1.8, mouth=1.3, stubble=0.13, marks=plaster)
    chops = mirrored(join(0.003, *[lock((0.080, 0.020, z), (0.094, 0.040, z - 0.022), (tip, 0.046, z - 0.046), 0.016)
                                   for z, tip in ((0.012, 0.112), (-0.018, 0.116), (-0.044, 0.104), (-0.062, 0.076))]))
    cloth = both(0.003, swell(SKULL, 0.007), plane((0, 0, 0.032), (0, 0.22, -1)))
    ends = mirrored(lock((0.050, -0.040, 0.082), (0.128, -0.020, 0.105), (0.122, -0.004, 0.012), 0.018, 0.014))

    def dotted(c):
        row = np.floor(c.z / 0.022)
        spot = np.hypot((np.arctan2(c.x, c.y) * 0.085 + row * 0.015) % 0.03 - 0.015, c.z % 0.022 - 0.011)
        c.fill("#e02f2f").fill(WHITE, c.inside(spot - 0.0042))
    fangs = mirrored(tube([(0.020, 0.082, -0.069), (0.021, 0.087, -0.056)], [0.005, 0.0018]))
    angles = np.radians(np.arange(-90, 91, 30))
    studs = [tube([(0.074 * np.sin(a), -0.008 + 0.074 * np.cos(a), -0.140 - 0.018 * np.cos(a)),
                   (0.106 * np.sin(a), -0.008 + 0.106 * np.cos(a), -0.140 - 0.026 * np.cos(a))], [0.009, 0.001]) for a in angles]
    tag = egg((0, 0.086, -0.196), (0.016, 0.004, 0.016))

    def bones(c):
        x = np.abs(c.x)
        ribs = np.maximum(np.abs((c.z + 0.30 * x) % 0.034 - 0.017) - 0.0065, np.abs(x - 0.050) - 0.036)
        c.fill("#f2ecd9", c.inside(np.minimum(np.maximum(ribs, c.z + 0.190), np.abs(x - 0.178) - 0.011)) * (c.y > -0.02))
    return Person(face, [hair("#e0701f", chops, gloss=0.15), Part(join(0.003, cloth, ends), dotted), Part(fangs, "#ffffff")],
                  body(face.skin, *MARROW, shoulders=1.2, neck=1.35, printed=bones)[:2] + [Part(ring((0, -0.008, -0.140), 0.064, 0.018, turn(x=-14)), "#26222b"),
                                                                        Part(join(0.001, *studs), "#d5dbe3", gloss=0.8), Part(tag, GOLD, gloss=0.8)],
                  "#3f6fe0", Mood(lids=0.05, frown=0.3, smile=0.9, open=0.95), (3, 5))


def dalen():
    """Seventeen, fast, and he knows it."""
    def freckles(c):
        for x, z in ((0.030, -0.020), (0.041, -0.025), (0.050, -0.018), (0.036, -0.031), (0.055, -0.028), (0.022, -0.026)):
            c.fill("#b06c40", (c.y > 0.03) * c.inside(np.hypot(np.abs(c.x) - x, c.z - z) - 0.0015))
    face = Face("#ecbc94", "#2f86d8", "#9a6418", Mood(lids=0.32, frown=0.45, cocked=0.9, smile=0.6, smirk=1.1), jaw=0.94, length=0.97, chin=0.95,
                nose=0.75, nose_width=0.9, ears=1.12, eyes=1.04, brows=1.1, mouth=0.88, marks=freckles)
    fringe = [lock((x * 0.4 + 0.01, 0.072, 0.080), (x * 0.7, 0.112, 0.092), (x * 1.1 - 0.016, 0.106 - 5 * x * x, 0.036 + lift), 0.015)
              for x, lift in ((-0.056, 0.0), (-0.030, 0.014), (-0.002, 0.0), (0.026, 0.010), (0.056, 0.012), (0.084, 0.004))]
    sides = mirrored(join(0.002, *[lock((0.072, y, 0.050), (0.092, y, 0.020), (0.110, y, z), 0.013) for y, z in ((0.030, 0.010), (-0.030, -0.020), (-0.052, -0.05))]))
    crown = both(0.003, swell(SKULL, 0.018), plane((0, 0, 0.046), (0, 0.32, -1)))
    askew = turn(z=-78)
    peak = egg(askew @ vec(0, -0.100, 0.074), (0.064, 0.074, 0.008), askew @ turn(y=24, x=-16))
    button = egg((0, -0.020, 0.132), (0.010, 0.010, 0.006))
    return Person(face, [hair("#e9b04a", scalp(0.008), *fringe, sides), Part(crown, "#1f8fe0"), Part(join(0.001, peak, button), "#ffd21f")],
                  body(face.skin, *ORBIT, shoulders=0.95, neck=0.86), "#ff4d4d",
                  Mood(lids=0.1, frown=0.3, cocked=0.6, smile=1.1, smirk=0.4, open=0.85), (4, -5))


def grelda():
    """Runs the express post. Dalen's grandmother, and faster than he is."""
    face = Face("#eec3a6", "#4a8f8a", "#b9b4bc", Mood(lids=0.14, frown=-0.35, smile=1.05, open=0.35, cocked=0.5), cheeks=1.12, jaw=0.92, length=0.90,
                chin=0.85, nose=0.95, nose_width=1.2, ears=1.1, eyes=1.05, brows=0.7, lips="#c8566a", mouth=0.9, age=0.9)
    silver = "#e6e2ea"
    bun = egg((0, -0.026, 0.132), (0.058, 0.056, 0.038))
    coils = join(0.002, *[ring((0, -0.026, 0.132 + up), radius, 0.010, turn(x=-8)) for up, radius in ((-0.018, 0.050), (0.004, 0.056), (0.024, 0.042))])
    waves = mirrored(join(0.003, *[lock((x, 0.072, 0.086), (x + 0.040, 0.098, 0.064), (0.088, 0.040, z), 0.016) for x, z in ((0.004, 0.030), (0.024, 0.004))]))
    needles = mirrored(join(0.001, tube([(-0.086, -0.020, 0.112), (0.092, -0.016, 0.166)], 0.0045), egg((0.094, -0.016, 0.167), (0.010, 0.010, 0.010))))
    glasses = join(0.002, mirrored(ring((0.036, 0.096, 0.001), 0.0285, 0.0040, turn(x=90, z=-12))), tube([(-0.009, 0.103, 0.006), (0.009, 0.103, 0.006)], 0.0034),
                   mirrored(lock((0.058, 0.092, 0.016), (0.070, 0.090, 0.022), (0.080, 0.084, 0.036), 0.006)),
                   mirrored(tube([(0.064, 0.089, 0.008), (0.083, 0.045, 0.012), (0.087, 0, 0.014)], 0.003)))
    envelope = box((0.050, 0.060, -0.238), (0.022, 0.008, 0.015), 0.003, turn(x=25, z=-25))

    def folded(c):
        c.fill(WHITE).fill("#e0457b", c.inside(np.hypot(c.x - 0.050, c.z + 0.240) - 0.0055))
    return Person(face, [hair(silver, scalp(0.010), bun, coils, waves, gloss=0.2), Part(needles, "#e0457b", gloss=0.5), Part(glasses, "#22b3a6", gloss=0.7)],
                  body(face.skin, "#f58a1f", "#17130f", "#fdf0d5", shoulders=0.82, neck=0.78) + [Part(envelope, folded)], "#35c3f3",
                  Mood(lids=0.1, frown=-0.3, smile=1.2, open=0.75, wink=True), (2, -5))


def tilda():
    """Drives a taxi, also across country. The meter is always running."""
    face = Face("#c98a5c", "#3f7a4a", "#3a1c12", Mood(lids=0.34, cocked=0.9, smile=0.8, smirk=0.7, open=0.25), cheeks=1.08, jaw=0.9, chin=0.9, nose=0.9,
                nose_width=1.05, eyes=1.05, brows=0.9, lips="#d8283c", mouth=1.0, age=0.2)
    curls = mirrored(join(0.004, *[egg((x, y, z), (0.030, 0.030, 0.027)) for x, y, z in (
        (0.084, 0.020, 0.022), (0.100, -0.010, -0.006), (0.104, 0.010, -0.040), (0.108, -0.024, -0.066), (0.096, 0.006, -0.090), (0.078, -0.040, -0.100))]))
    crown = both(0.005, join(0.02, swell(SKULL, 0.012), egg((0, -0.004, 0.118), (0.112, 0.112, 0.030), turn(x=-6))), plane((0, 0, 0.052), (0, 0.18, -1)))
    peak = egg((0, 0.088, 0.058), (0.074, 0.060, 0.008), turn(x=-14))

    def checked(c):
        around = np.floor(np.arctan2(c.x, c.y) * 0.085 / 0.0135)
        row = np.floor((c.z - 0.18 * c.y) / 0.0135)
        belt = c.inside(np.abs(c.z - 0.18 * c.y - 0.0675) - 0.0135)
        c.fill("#ffc21f").fill(WHITE, belt).fill("#1d1b20", belt * ((around + row) % 2 == 0))
    hoops = mirrored(ring((0.092, 0.030, -0.060), 0.017, 0.0035, turn(x=90, z=-25)))
    return Person(face, [hair("#5a2b1c", scalp(0.010), curls, gloss=0.25), Part(crown, checked), Part(peak, "#1d1b20", gloss=0.5), Part(hoops, GOLD, gloss=0.8)],
                  body(face.skin, "#ffc21f", "#1d1b20", WHITE, shoulders=0.9, neck=0.82), "#8a6cff", Mood(lids=0.1, smile=1.1, open=0.9, wink=True), (2, 5))


def orso():
    """Cooks for the whole paddock, and eats half of it."""
    face = Face("#e0a07a", "#5a3a1c", "#1d1517", Mood(lids=0.18, frown=-0.3, smile=1.0, open=0.7, cocked=0.3), cheeks=1.25, jaw=1.22, length=0.95, chin=1.3,
                nose=1.25, nose_width=1.5, ears=1.05, eyes=0.92, brows=1.5, age=0.35, stubble=0.2)
    moustache = mirrored(join(0.002, lock((0.004, 0.100, -0.046), (0.040, 0.108, -0.062), (0.080, 0.078, -0.048), 0.0125),
                              lock((0.060, 0.088, -0.052), (0.094, 0.070, -0.046), (0.092, 0.070, -0.016), 0.0065)))
    sides = both(0.004, swell(SKULL, 0.008), plane((0, 0, 0.045), (0, 0, 1)), plane((0, 0.012, 0), (0, 1, 0)), plane((0, 0, -0.035), (0, 0, -1)))
    cuff = both(0.003, swell(SKULL, 0.014), plane((0, 0, 0.055), (0, 0.12, -1)), plane((0, 0, 0.100), (0, -0.05, 1)))
    puffs = join(0.012, egg((0, -0.010, 0.138), (0.075, 0.075, 0.045)), *[
        egg((0.070 * np.sin(a), -0.010 + 0.070 * np.cos(a), 0.152), (0.040, 0.040, 0.036)) for a in np.radians(np.arange(0, 360, 51.5))])
    scarf = join(0.004, ring((0, -0.008, -0.146), 0.050, 0.016, turn(x=-17)), egg((0, 0.062, -0.170), (0.015, 0.013, 0.013)),
                 mirrored(lock((0.004, 0.064, -0.172), (0.034, 0.092, -0.186), (0.040, 0.090, -0.222), 0.014)))
    return Person(face, [hair("#1d1517", moustache, sides, gloss=0.5), Part(join(0.004, cuff, puffs), WHITE)],
                  body(face.skin, WHITE, "#d9d4ca", "#d9d4ca", shoulders=1.22, neck=1.35)[:2] + [Part(scarf, "#e02f2f")], "#ff5a3c",
                  Mood(lids=0.3, frown=-0.5, smile=1.25, open=1, wink=True), (3, -4))


def quenby():
    """Measures everything, and believes only that."""
    face = Face("#f3d2b8", "#7a5cc8", "#3c2d6a", Mood(lids=0.12, frown=-0.2, cocked=1.1, smile=0.35, smirk=0.4), cheeks=0.92, jaw=0.84, length=1.05, chin=0.85,
                nose=1.15, nose_width=0.8, eyes=1.12, brows=0.75, lips="#8a4a9a", mouth=0.8, age=0.3)
    violet = "#4a3590"
    bell = both(0.006, cut(0.012, join(0.02, swell(SKULL, 0.016), egg((0, -0.022, -0.030), (0.124, 0.088, 0.082))), egg((0, 0.085, -0.045), (0.084, 0.088, 0.098))),
                plane((0, 0, -0.082), (0, 0, -1)))
    fringe = both(0.004, swell(SKULL, 0.018), plane((0, 0, 0.043), (0, 0, -1)), plane((0, 0.01, 0), (0, -1, 0)))
    glasses = join(0.002, mirrored(ring((0.040, 0.098, 0.001), 0.034, 0.0052, turn(x=90, z=-12))), tube([(-0.008, 0.106, 0.006), (0.008, 0.106, 0.006)], 0.004),
                   mirrored(tube([(0.073, 0.090, 0.008), (0.092, 0.045, 0.012), (0.092, 0, 0.014)], 0.0035)))
    pencil = join(0.001, tube([(-0.122, -0.010, 0.060), (0.108, -0.010, 0.128)], [0.0062, 0.0062]), tube([(0.108, -0.010, 0.128), (0.124, -0.010, 0.133)], [0.006, 0.001]))
    bow = join(0.002, egg((0, 0.066, -0.172), (0.011, 0.012, 0.012)), mirrored(both(0.003, egg((0.034, 0.064, -0.172), (0.030, 0.012, 0.028)),
                                                                                  lambda p: (np.abs(p[:, 2] + 0.172) - 0.008 - 0.5 * np.abs(p[:, 0])) * 0.8)))
    return Person(face, [hair(violet, scalp(0.012), bell, fringe, gloss=0.6), Part(glasses, "#ffb02e", gloss=0.7), Part(pencil, "#35c3f3", gloss=0.4)],
                  body(face.skin, "#f4f1ea", "#c9d6dd", "#c9d6dd", shoulders=0.84, neck=0.76) + [Part(bow, "#e0457b")], "#4cc0a0",
                  Mood(lids=0, frown=-0.6, cocked=0.4, smile=0.9, open=0.95), (1, 6))


def brine():
    """A captain whose ship went down in the desert."""
    def strap(c):
        c.fill("#1b1a22", c.inside(np.abs(c.z - 0.014 - 0.42 * (c.x + 0.036)) - 0.0035) * (c.y > -0.02))
    face = Face("#d08a66", "#2f8fb8", "#a8481c", Mood(lids=0.28, frown=0.5, cocked=0.5, smile=0.6, smirk=0.5, open=0.4), cheeks=1.05, jaw=1.12, length=1.04, chin=1.1,
                nose=1.3, nose_width=1.35, ears=1.1, eyes=0.95, brows=1.7, age=0.7, marks=strap)
    patch = Part(egg((-0.038, 0.080, 0.002), (0.030, 0.022, 0.025), turn(z=18)), "#1b1a22", gloss=0.3)
    ginger = "#c4591f"
    grown = both(0.006, swell(face.head(), 0.014), lambda p: (p[:, 2] + 0.044 - 4.0 * p[:, 0] ** 2) * 0.6, plane((0, -0.004, 0), (0, -1, 0)),
                 plane((0, 0, 0.012), (0, 0, 1)))
    fan = [lock((x, 0.066 - 6 * x * x, -0.085 + 3 * x * x), (x * 1.6, 0.092 - 6 * x * x, -0.135), (x * 2.0, 0.080 - 5 * x * x, -0.196 + 9 * x * x), 0.024)
           for x in np.linspace(-0.056, 0.056, 7)]
    beard = cut(0.005, join(0.006, grown, *fan), egg((0, 0.10, -0.064), (0.032, 0.040, 0.015)))
    moustache = mirrored(lock((0.004, 0.101, -0.047), (0.036, 0.104, -0.044), (0.060, 0.082, -0.074), 0.010))
    crown = both(0.005, join(0.02, swell(SKULL, 0.010), egg((0, 0.000, 0.128), (0.120, 0.112, 0.026), turn(x=8))), plane((0, 0, 0.058), (0, 0.10, -1)))
    peak = egg((0, 0.090, 0.056), (0.072, 0.052, 0.008), turn(x=-18))

    def cap(c):
        belt = c.inside(c.z - 0.10 * c.y - 0.088)
        anchor = np.minimum(np.minimum(np.maximum(np.abs(c.x) - 0.0026, np.abs(c.z - 0.103) - 0.014), np.maximum(np.abs(c.x) - 0.009, np.abs(c.z - 0.109) - 0.0022)),
                            np.maximum(np.abs(np.hypot(c.x, c.z - 0.101) - 0.012) - 0.0026, c.z - 0.097))
        c.fill(WHITE).fill("#1c2c50", belt).fill(GOLD, c.inside(np.abs(c.z - 0.10 * c.y - 0.088) - 0.0025)).fill(GOLD, c.inside(anchor) * (c.y > 0.04))
    return Person(face, [hair(ginger, beard, moustache, gloss=0.2), patch, Part(crown, cap), Part(peak, "#161b2a", gloss=0.6)],
                  body(face.skin, "#1c2c50", WHITE, GOLD, shoulders=1.1, neck=1.2), "#3fa0e0", Mood(lids=0.15, frown=-0.2, smile=1.1, open=0.9), (2, 4))


EVERYBODY = [kelune, dorven, mirsol, zaviro, odrim, rovik, dog, dalen, grelda, tilda, orso, quenby, brine]
