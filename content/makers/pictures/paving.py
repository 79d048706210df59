"""What roads are made of besides dirt, the ripples on water, and the cloth and displays beside the track.

`paving.jpg` has a column for each material, 4 m wide and 16 m long, in the order of the track builder's list."""
import numpy as np
from PIL import Image, ImageDraw, ImageFont

from painting import fractal, mix, noise, rgb, save, smooth

SHAPE = (1024, 128)
ALONG, ACROSS = np.mgrid[0:SHAPE[0], 0:SHAPE[1]].astype(float)
ASIDE = np.abs(ACROSS - 63.5) / 64
FONT = "RobotoCondensed-BoldItalic.ttf"


def tinted(color, light):
    return rgb(color) * light[..., None]


def grain(seed):
    return 1 + 0.06 * fractal(SHAPE, 60, seed, 0.3) + 0.05 * noise(SHAPE, 1.5, seed + 5)


def dusty(picture, seed, amount=0.5):
    """Wheels have dragged dirt over it."""
    dirt = smooth(0.1, 1.1, noise(SHAPE, 300, seed, 0.03) + 0.5 * noise(SHAPE, 20, seed + 1, 0.2)) * amount
    return mix(picture, rgb("#c8a478"), np.maximum(dirt, smooth(0.9, 1.02, ASIDE + 0.06 * noise(SHAPE, 14, seed + 2, 0.5))))


def joints(every, width=1.6):
    return 1 - 0.55 * smooth(width, 0, np.minimum(ALONG % every, every - ALONG % every))


def each(every, seed, spread):
    """Another brightness for each board."""
    return 1 + np.random.default_rng(seed).uniform(-spread, spread, SHAPE[0] // every)[(ALONG // every).astype(int)]


def rubber(seed):
    """Where wheels have braked, dark lines run along the road."""
    lines = sum(smooth(0.07, 0.02, np.abs((ACROSS - 63.5) / 64 - place - 0.05 * noise(SHAPE, 260, seed + i, 0.01)))
                for i, place in enumerate((-0.42, -0.3, 0.28, 0.44)))
    return 1 - 0.22 * lines * smooth(-0.3, 0.6, noise(SHAPE, 150, seed + 9, 0.01))


def cracks(size, seed, width=0.05):
    return smooth(width, 0, np.abs(fractal(SHAPE, size, seed, 0.5)))


def tarmac():
    patch = (np.abs(ACROSS - 88) < 26) * (ALONG > 560) * (ALONG < 730) + (np.abs(ACROSS - 36) < 20) * (ALONG > 150) * (ALONG < 250)
    road = tinted("#8a8078", grain(1) * (1 - 0.24 * patch) * rubber(6) * (1 - 0.35 * cracks(150, 3)))
    paint = smooth(0.05, 0.03, np.abs(ASIDE - 0.8)) + smooth(0.05, 0.03, ASIDE) * (ALONG % 256 < 130)
    return dusty(mix(road, rgb("#f2e6cc"), paint * np.clip(0.85 + 0.5 * noise(SHAPE, 4, 4), 0, 1)), 5, 0.45)


def concrete():
    """Cast slabs with rounded edges. Dirt and a little moss fill the joints."""
    end, side = np.minimum(ALONG % 256, 256 - ALONG % 256), 2 * np.abs(ACROSS - 63.5)
    joint = np.minimum(end + 1.4 * noise(SHAPE, 7, 14), side + 0.8 * noise(SHAPE, 7, 15))
    half = np.random.default_rng(11).uniform(-0.1, 0.1, (SHAPE[0] // 256, 2))[(ALONG // 256).astype(int), (ACROSS // 64).astype(int)]
    slab = grain(10) * (1 + half) * rubber(16) * (1 - 0.3 * cracks(230, 13, 0.02)) * (1 - 0.13 * smooth(26, 4, joint))
    slab *= 1 + 0.16 * smooth(9, 6, joint)
    picture = dusty(tinted("#e6d6bc", slab), 12, 0.6)
    return mix(picture, mix(rgb("#5c4c38"), rgb("#66703c"), smooth(0, 0.5, noise(SHAPE, 16, 17))), smooth(5.5, 3.5, joint))


def rock():
    """Worn plates with sand in the cracks between them."""
    random = np.random.default_rng(20)
    wander = [9 * fractal(SHAPE, 60, seed, 0.5) for seed in (21, 22)]
    nearest, second, plate = np.full(SHAPE, 1e9), np.full(SHAPE, 1e9), np.zeros(SHAPE)
    for _ in range(34):
        middle, tone = (random.uniform(0, SHAPE[0]), random.uniform(-16, SHAPE[1] + 16)), random.uniform(-0.12, 0.1)
        along = np.abs(ALONG + wander[0] - middle[0]) % SHAPE[0]
        away = np.hypot(np.minimum(along, SHAPE[0] - along) / 1.3, ACROSS + wander[1] - middle[1])
        closer = away < nearest
        second = np.minimum(second, np.where(closer, nearest, away))
        plate, nearest = np.where(closer, tone, plate), np.minimum(nearest, away)
    edge = second - nearest
    worn = mix(rgb("#f4c894"), rgb("#dc9a66"), smooth(-0.3, 1, noise(SHAPE, 90, 24, 0.5)))
    light = grain(25) * (1 + plate) * (1 - 0.2 * smooth(16, 4, edge)) * rubber(26) * (1 - 0.25 * cracks(120, 27, 0.02))
    return mix(worn * light[..., None], rgb("#8c5430"), 0.85 * smooth(5, 2.5, edge))


def river_bed():
    return tinted("#7c6c48", grain(30) + 0.3 * smooth(0.2, 0.6, noise(SHAPE, 12, 31, 0.5)))


def logs():
    round_side = 0.5 + 0.6 * np.sin((ALONG % 32) / 32 * np.pi) ** 0.7
    return dusty(tinted("#a87a4c", round_side * each(32, 40, 0.14) * (1 + 0.12 * noise(SHAPE, 2.5, 41, 9))), 42, 0.35)


def sheet_metal():
    sheets = tinted("#bcb6aa", grain(50) * each(128, 51, 0.12) * joints(128, 5) * (1 + 0.16 * np.sin(ALONG * np.pi / 8)))
    return dusty(mix(sheets, rgb("#b06a3c"), smooth(0.3, 0.9, fractal(SHAPE, 70, 52, 0.5)) * 0.8), 56, 0.3)


def steel_plates():
    studs = np.sin((ALONG / 2 + ACROSS) * np.pi / 4) * np.sin((ALONG / 2 - ACROSS) * np.pi / 4)
    plates = tinted("#9c968c", grain(60) * each(256, 61, 0.12) * joints(256, 6) * (1 + 0.12 * studs) * rubber(64))
    plates = dusty(mix(plates, rgb("#a8683c"), 0.7 * smooth(0.45, 1, fractal(SHAPE, 60, 66, 0.5))), 68, 0.35)
    stripes = mix(rgb("#f2c230"), rgb("#2a2a2c"), smooth(-0.3, 0.3, np.sin((ALONG / 2 + ACROSS) * np.pi / 16)))
    return mix(plates, stripes, smooth(0.76, 0.78, ASIDE))


def boardwalk():
    boards = each(32, 70, 0.13) * joints(32, 3) * (1 + 0.1 * noise(SHAPE, 2.5, 71, 14))
    return dusty(tinted("#dab682", boards * (1 - 0.3 * smooth(0.82, 0.84, ASIDE))), 72, 0.25)


def make_ripples():
    height = fractal((128, 128), 16, 80, 1.6, 3)
    slopes = [np.roll(height, 1, axis) - np.roll(height, -1, axis) for axis in (1, 0)]
    save("models/Ground/ripples.png", np.stack([0.5 + slope / (7 * slope.std()) for slope in slopes] + [0 * height], axis=-1))


def make_banner():
    cloth = Image.new("RGB", (256, 144), "#f3560b")
    pen = ImageDraw.Draw(cloth)
    for row in range(8):
        for column in range(3):
            pen.rectangle([202 + 18 * column, 18 * row, 220 + 18 * column, 18 * row + 18], "#f6f3ec" if (row + column) % 2 else "#1b2027")
    pen.text((100, 72), "ZELT", "#f6f3ec", ImageFont.truetype(FONT, 84), "mm")
    save("models/Ground/banner.png", cloth)
    save("models/Ground/banner-mask.png", np.tile(np.linspace(0, 1, 32)[None, :, None], (2, 1, 3)))


def make_arrows():
    down, right = np.mgrid[0:64, 0:192] + 0.5
    place = (right + np.abs(down - 32) * 0.8) % 64
    lit = smooth(14, 16, place) * smooth(42, 40, place) * smooth(29, 27, np.abs(down - 32))
    save("models/Ground/arrows.png", mix(rgb("#17191d"), rgb("#ffb02e"), lit))


def make():
    columns = (tarmac, concrete, rock, river_bed, logs, sheet_metal, steel_plates, boardwalk)
    save("models/Ground/paving.jpg", np.concatenate([column() for column in columns], axis=1))
    make_ripples()
    make_banner()
    make_arrows()


if __name__ == "__main__":
    make()
