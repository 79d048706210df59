"""The picture that lies over the map's ground: its colours in a late sun, with all shadows."""
import numpy as np

from country import SUN, mix, noise, rgb, smooth

SUNLIGHT, SKYLIGHT = np.array([1.22, 1.02, 0.74]), np.array([0.42, 0.47, 0.60])
HAZE = rgb("#e9c9a4")


def slopes(height, scale):
    """Which way the ground looks, as three fields."""
    down, right = np.gradient(height, 1 / scale)
    length = np.sqrt(right ** 2 + down ** 2 + 1)
    return -right / length, down / length, 1 / length


def shade(top, ground, scale, reach=34):
    """1 where the sun reaches the ground, whatever stands on it."""
    lit, way = np.ones(top.shape), SUN[:2] / np.hypot(*SUN[:2])
    rise = SUN[2] / np.hypot(*SUN[:2])
    for distance in np.arange(0.25, reach, 0.25):
        right, up = round(way[0] * distance * scale), round(way[1] * distance * scale)
        there = np.roll(top, (up, -right), (0, 1))
        lit = np.minimum(lit, smooth(0.25, -0.05, there - distance * rise - ground))
        if distance * rise > top.max():
            break
    return lit


def albedo(land):
    fine, grain = land.lumps(1.6, 61), noise(land.shape, 1.6, 62)
    patches = land.lumps(9, 63)
    steep = 1 - slopes(land.height, land.scale)[2]

    sand = mix(rgb("#d99a5e"), rgb("#e8b878"), smooth(-0.8, 0.9, patches))
    layers = 0.5 + 0.5 * np.sin(land.height * 4.4 + fine)
    rock = mix(rgb("#a9522f"), rgb("#d98550"), layers)
    desert = mix(sand, rock, smooth(0.08, 0.3, steep))
    desert = mix(desert, rgb("#c87f4c"), 0.75 * smooth(1.5, 4, land.mesa) * smooth(0.3, 0.05, steep))

    grass = mix(rgb("#5f8a3a"), rgb("#86a648"), smooth(-0.7, 0.9, patches))
    forest = mix(grass, rgb("#43692f"), smooth(0.1, 0.9, land.lumps(5, 64)))
    forest = mix(forest, rgb("#8c7d6a"), smooth(0.16, 0.34, steep))
    snow = smooth(17, 23, land.peaks + 2.5 * fine) * smooth(0.62, 0.4, steep)
    forest = mix(mix(forest, rgb("#8d8a84"), smooth(9, 15, land.peaks + 2 * fine)), rgb("#f4f1ea"), snow)

    bare = mix(rgb("#8d8a84"), rgb("#a3a07e"), smooth(-0.4, 0.8, patches))
    white = smooth(-0.55, 0.05, land.lumps(8, 66) + 0.25 * fine + 0.02 * (land.y - 50)) * smooth(0.5, 0.25, steep)
    summit = mix(bare, rgb("#f1f2f0"), white)

    moss = mix(rgb("#4b5f38"), rgb("#6d7440"), smooth(-0.6, 0.8, patches))
    swamp = mix(moss, rgb("#4a4a2c"), smooth(0.02, 0.4, land.pools) * 0.9)

    # Fields and yards in blocks.
    block = np.floor((land.x * 0.97 + land.y * 0.24) / 8.5) * 7 + np.floor((land.y * 0.97 - land.x * 0.24) / 6.5) * 13
    yards = np.array([rgb(c) for c in ("#b9a36c", "#9aa05a", "#c7b27c", "#a6936b", "#8b9a55", "#c2a873")])
    outskirts = yards[(block % 6).astype(int)]
    rows = 0.5 + 0.5 * np.sin((land.x * 0.97 + land.y * 0.24) * 5.0)
    outskirts = outskirts * (1 - 0.10 * rows * ((block % 3) != 0))[..., None]

    color = sum(part * share[..., None] ** 1.0 for part, share in
                ((desert, land.desert), (forest, land.forest), (summit, land.summit), (swamp, land.swamp),
                 (outskirts, land.outskirts)))
    color = color * (1 + 0.07 * fine + 0.05 * grain)[..., None]

    # Where people drive.
    dirt = mix(rgb("#a9744a"), rgb("#d6a873"), land.desert)
    color = mix(color, dirt, 0.8 * smooth(0.95, 0.45, land.track + 0.25 * fine))
    color = mix(color, rgb("#b08a5c"), 0.6 * smooth(1.9, 1.2, land.road + 0.2 * fine))
    color = mix(color, rgb("#57534f"), smooth(1.05, 0.93, land.road))
    color = mix(color, rgb("#f1d9a0"), 0.8 * smooth(0.11, 0.05, land.road))
    color = mix(color, rgb("#e6dcc8"), 0.7 * smooth(0.08, 0.03, np.abs(land.road - 0.84)))
    color = mix(color, rgb("#8d5a35"), smooth(1.75, 1.35, land.lap + 0.12 * fine))
    color = mix(color, rgb("#e0a263"), smooth(0.95, 0.75, land.lap + 0.08 * fine))
    ruts = 0.5 + 0.5 * np.cos(land.lap * 21)
    color = mix(color, rgb("#a86a3c"), 0.45 * ruts * smooth(0.72, 0.6, land.lap))

    # Water, brighter at its banks.
    shore = smooth(0.0, 0.9, land.bed) * (1 - land.water)
    color = mix(color, rgb("#c9ab78"), 0.7 * shore * (1 - land.swamp))
    depth = smooth(0.2, 1.6, np.maximum(land.broad - land.river, 2 * (land.pools - 0.5)))
    clear = mix(rgb("#4fb3b4"), rgb("#1f6f8f"), depth)
    murky = mix(rgb("#6d8a5c"), rgb("#3a5f55"), depth)
    water = mix(clear, murky, land.swamp)
    water = water * (1 + 0.10 * np.sin(land.y * 3 + 3 * fine + land.x))[..., None]
    return mix(color, water, land.water)


def picture(land, lit):
    """`lit` tells where the sun reaches the ground."""
    east, north, up = slopes(land.height, land.scale)
    flat = land.water > 0.5
    facing = np.clip(np.where(flat, SUN[2], east * SUN[0] + north * SUN[1] + up * SUN[2]), 0, 1) / SUN[2]
    small = land.height - land.fitted(blurred(land.height, land.scale * 3))
    hollow = 1 + 0.10 * np.clip(small, -2, 1.5)
    light = SKYLIGHT * (hollow * (0.75 + 0.25 * up))[..., None] + SUNLIGHT * (0.62 * np.minimum(facing, 1.5) * land.fitted(lit))[..., None]
    color = albedo(land) * light
    edge = np.minimum.reduce([land.x + 152, 152 - land.x, land.y + 104, 160 - land.y])
    return mix(color, HAZE, smooth(26, 3, edge + 5 * land.lumps(14, 71)))


def blurred(field, size):
    rows, columns = np.fft.fftfreq(field.shape[0])[:, None], np.fft.rfftfreq(field.shape[1])[None, :]
    return np.fft.irfft2(np.fft.rfft2(field) * np.exp(-((rows ** 2 + columns ** 2) * (size * 2) ** 2)), field.shape)
