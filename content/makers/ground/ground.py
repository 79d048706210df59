"""Pictures of dirt that levels lay over their coloured ground: bright grey, so that the land's own colours show.

A road's picture lies across the road with its left half, those of the ground repeat every few metres. `strata.png` has
bands of rock down its middle and is white at its sides, for everything else that shares the material. `clouds.png`
holds four clouds."""
import os

import cairo
import numpy as np

FOLDER = os.path.join(os.path.dirname(__file__), "../../models/Ground")


def noise(shape, size, seed, stretch=1.0):
    """Clouds that repeat at the edges, about -1..1. `size` is that of a lump in pixels, `stretch` makes it longer."""
    grid = np.random.default_rng(seed).normal(size=shape)
    rows, columns = np.fft.fftfreq(shape[0]), np.fft.fftfreq(shape[1])
    distance = np.hypot(rows[:, None] * stretch, columns[None, :])
    smooth = np.real(np.fft.ifft2(np.fft.fft2(grid) * np.exp(-(distance * size) ** 2)))
    return smooth / (2.2 * smooth.std())


def pebbles(shape, count, radius, seed):
    """Little stones with a lit and a shaded side."""
    random = np.random.default_rng(seed)
    picture = np.zeros(shape)
    y, x = np.mgrid[-2 * radius:2 * radius + 1, -2 * radius:2 * radius + 1]
    for _ in range(count):
        size = radius * random.uniform(0.35, 1)
        turn, flat = random.uniform(0, np.pi), random.uniform(0.6, 1)
        u, v = x * np.cos(turn) + y * np.sin(turn), (-x * np.sin(turn) + y * np.cos(turn)) / flat
        inside = np.clip(1.3 - np.hypot(u, v) / size, 0, 1)
        stone = np.clip(inside * 4, 0, 1) * (0.35 * (-x - y) / size + random.uniform(-0.25, 0.35))
        rows = (y + random.integers(shape[0])) % shape[0]
        columns = (x + random.integers(shape[1])) % shape[1]
        picture[rows, columns] += stone
    return picture


def write(name, red, green, blue):
    pixels = np.stack([blue, green, red, np.ones_like(red)], axis=-1)
    pixels = np.ascontiguousarray(np.clip(pixels, 0, 1) * 255, np.uint8)
    surface = cairo.ImageSurface.create_for_data(pixels, cairo.FORMAT_ARGB32, red.shape[1], red.shape[0])
    os.makedirs(FOLDER, exist_ok=True)
    surface.write_to_png(os.path.join(FOLDER, name))


def save(name, grey, warmth=0.03):
    light = np.clip(grey, 0, 1)
    write(name, *(np.clip(light + shift * (1 - light) * 2, 0, 1) for shift in (warmth, 0, -warmth)))


def make_strata():
    shape = (256, 1)
    bands = 0.9 + 0.09 * np.tanh(3 * noise(shape, 34, 20)) + 0.05 * np.tanh(4 * noise(shape, 9, 21))
    rock = np.abs(np.linspace(-1, 1, 256))[None, :] < 0.6
    save("strata.png", np.where(rock, bands, 1.0), warmth=0.14)


def make_clouds():
    """Heaps of round puffs on a flat base, lit from above."""
    y, x = np.mgrid[0:128, 0:512]
    lights, densities = [], []
    for seed in range(30, 34):
        random = np.random.default_rng(seed)
        heap, light = np.zeros(x.shape), np.zeros(x.shape)
        ragged = 4 * noise(x.shape, 26, seed + 10) + 1.5 * noise(x.shape, 9, seed + 20)
        for _ in range(46):
            middle = random.uniform(-1, 1)
            room = (1 - abs(middle) ** 1.3) * (0.55 + 0.45 * np.sin(middle * 5 + seed * 2) ** 2)
            radius = 9 + 24 * room * random.uniform(0.4, 1)
            up = y - (100 - 56 * room * random.uniform(0, 1))
            puff = np.clip((radius + ragged - np.hypot((x - 256 - 205 * middle) / 1.5, up)) / 7, 0, 1)
            light += 0.6 * puff * (np.clip(0.6 - 0.6 * up / radius, 0, 1) - light)
            heap = np.maximum(heap, puff)
        lights.append(0.45 * light + 0.75 * np.clip((108 - y) / 55, 0, 1) + (1 - heap) * 0.3)
        densities.append(heap * np.clip((112 + 0.6 * ragged - y) / 14, 0, 1))
    density = np.concatenate(densities)
    write("clouds.png", np.concatenate(lights), density, 0 * density)


def make_grounds():
    shape = (512, 512)
    earth = 0.88 + 0.06 * noise(shape, 90, 1) + 0.05 * noise(shape, 22, 2) + 0.035 * noise(shape, 5, 3)
    stones = 0.22 * pebbles(shape, 420, 5, 4) + 0.3 * pebbles(shape, 40, 11, 5)
    save("ground.png", earth + stones + 0.25 * pebbles(shape, 1500, 4, 14))
    # Ripples that the wind has left where it found no stones.
    y, x = np.mgrid[0:512, 0:512] / 512 * 2 * np.pi
    ripples = np.sin(11 * x + 5 * y + 3.5 * noise(shape, 150, 15)) * np.clip(0.6 + noise(shape, 170, 16), 0, 1)
    save("sand.png", 0.4 * earth + 0.55 + 0.05 * ripples + 0.8 * stones)
    tufts = 0.07 * noise(shape, 12, 17) + 0.07 * noise(shape, 3, 18, 4) + 0.06 * noise(shape, 3, 19, 4).T
    save("turf.png", 0.89 + 0.06 * noise(shape, 70, 1) + tufts, warmth=-0.06)


def make_roads():
    # 7.5 m long, and in its left half one road wide; the right half repeats it.
    shape = (1024, 256)
    across = np.linspace(-1, 1, shape[1])[None, :]
    # Packed dirt, combed along the road by many wheels.
    streaks = noise(shape, 4, 6, 70) * 0.05 + noise(shape, 1.6, 7, 110) * 0.035
    road = 0.9 + streaks + 0.025 * noise(shape, 40, 8, 6) + 0.03 * noise(shape, 2.2, 9)
    along = np.arange(shape[0])[:, None] / shape[0] * 2 * np.pi
    for place, wander, depth, width, phase in ((-0.36, 0.05, 0.15, 0.05, 0.4), (-0.2, 0.08, 0.08, 0.035, 1.2),
                                               (0.32, 0.07, 0.13, 0.05, 2.1), (0.04, 0.1, 0.1, 0.04, 4.0),
                                               (0.5, 0.04, 0.07, 0.035, 5.0)):
        # A wheel's groove: dark, with the knobs' pattern, and bright crumbs thrown up beside it.
        off = across - place - 0.22 * wander * (np.sin(along + phase) + 0.5 * np.sin(3 * along + 2 * phase))
        groove = np.exp(-(off / width) ** 2)
        knobs = 0.85 + 0.15 * np.sin(along * 70 + 3 * np.sign(off))
        road += -0.8 * depth * groove * knobs + 0.055 * np.exp(-((np.abs(off) - 1.8 * width) / (0.6 * width)) ** 2)
    ragged = np.abs(across) + 0.1 * noise(shape, 18, 10, 2) + 0.05 * noise(shape, 5, 11)
    road -= 0.22 * np.clip((ragged - 0.8) / 0.16, 0, 1)
    road += 0.2 * pebbles(shape, 130, 4, 12) * (0.35 + 0.65 * np.clip((np.abs(across) - 0.35) * 2, 0, 1))
    save("road.png", np.tile(road, 2))
    # Wet where the ruts are deepest, and with more stones where the town has tipped its gravel.
    damp = np.clip((noise(shape, 30, 22, 9) - 0.1) * 1.6, 0, 1) * np.clip(1.2 - np.abs(np.abs(across) - 0.35) * 2.4, 0, 1)
    save("mud-road.png", np.tile(road - 0.1 * damp + 0.03 * noise(shape, 9, 23), 2))
    save("gravel-road.png", np.tile(road + 0.22 * pebbles(shape, 1500, 3, 24) * (0.4 + np.abs(across)), 2))


def make():
    for maker in (make_strata, make_clouds, make_grounds, make_roads):
        maker()
