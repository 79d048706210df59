"""Pictures of dirt that levels lay over their coloured ground: bright grey, so that the land's own colours show.

`road.png` lies across the road with its left half, `ground.png` repeats every few metres. `water-shine.png` says how
rough (green) and how much of a mirror (blue) still water is."""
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


def save(name, grey, warmth=0.03):
    light = np.clip(grey, 0, 1)
    pixels = np.zeros(grey.shape + (4,), np.uint8)
    for channel, shift in enumerate((-warmth, 0, warmth)):  # blue, green, red
        pixels[..., channel] = np.clip(light + shift * (1 - light) * 2, 0, 1) * 255
    pixels[..., 3] = 255
    surface = cairo.ImageSurface.create_for_data(pixels, cairo.FORMAT_ARGB32, grey.shape[1], grey.shape[0])
    os.makedirs(FOLDER, exist_ok=True)
    surface.write_to_png(os.path.join(FOLDER, name))


def make_water():
    calm = noise((128, 128), 24, 13)
    pixels = np.zeros((128, 128, 4), np.uint8)
    pixels[..., 0] = np.clip(0.62 + 0.12 * calm, 0, 1) * 255
    pixels[..., 1] = np.clip(0.16 - 0.1 * calm, 0.04, 1) * 255
    pixels[..., 3] = 255
    surface = cairo.ImageSurface.create_for_data(pixels, cairo.FORMAT_ARGB32, 128, 128)
    surface.write_to_png(os.path.join(FOLDER, "water-shine.png"))


def make():
    make_water()
    shape = (512, 512)
    earth = (0.88 + 0.06 * noise(shape, 90, 1) + 0.05 * noise(shape, 22, 2) + 0.035 * noise(shape, 5, 3) +
             0.22 * pebbles(shape, 420, 5, 4) + 0.3 * pebbles(shape, 40, 11, 5))
    save("ground.png", earth)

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
    save("road.png", np.concatenate([road, road], axis=1))
