"""The pictures of the skies in content/skies, from the colours that stand there, and the tables that grade a scene.

A picture goes once around with the sun in its middle; its rows are the sine of the height. It holds what is soft: the
air, the sun or the moon, high clouds, the band of the stars. Heaped clouds and hills stand before it in the levels."""
import xml.etree.ElementTree as xml
import zlib

import numpy as np

from painting import CONTENT, fractal, mix, noise, rgb, save, smooth

SHAPE = (320, 2048)
# How much of a sky is covered by streaks and by flocks of little clouds, and the colours of their lit and shaded sides.
CLOUDS = {
    "desert-late-sun": (0.6, 0.25, "#fff0d2", "#e8b8a4"), "desert-noon": (0.4, 0.1, "#ffffff", "#dce8f2"),
    "desert-dusk": (0.75, 0.6, "#ffc070", "#c2567a"), "desert-night": (0.2, 0, "#7888b8", "#28345c"),
    "forest-morning-haze": (0.55, 0.45, "#fffaea", "#d2dede"), "forest-clear-noon": (0.35, 0.3, "#ffffff", "#d8e8f4"),
    "forest-golden-hour": (0.7, 0.5, "#ffe0a0", "#e0988a"), "forest-night": (0.2, 0, "#7898c0", "#1c3852"),
    "city-hot-afternoon": (0.6, 0.3, "#fff8ea", "#e0d6d2"), "city-evening": (0.8, 0.55, "#ffc48a", "#b0608e"),
    "city-night": (0.55, 0.3, "#8a7898", "#3a3458"), "swamp-steam": (0.7, 0.55, "#f8f8e0", "#b4c6bc"),
    "swamp-red-evening": (0.8, 0.65, "#ffcc84", "#b85468"), "swamp-night": (0.4, 0.25, "#78b0b0", "#183c48")}
NORTHERN_LIGHTS = ("forest-night", "swamp-night")

AROUND = (np.arange(SHAPE[1])[None, :] + 0.5) / SHAPE[1] * 2 * np.pi - np.pi
HEIGHT = 1 - (np.arange(SHAPE[0])[:, None] + 0.5) / SHAPE[0] + 0 * AROUND


def towards(altitude):
    """The cosine between each direction and the sun."""
    return np.sqrt(1 - HEIGHT ** 2) * np.cos(AROUND) * np.cos(altitude) + HEIGHT * np.sin(altitude)


def overhead(field):
    """A level layer of cloud as it is seen from below: crowded towards the horizon."""
    far = np.sqrt(1 - HEIGHT ** 2) / (HEIGHT + 0.16) * 150
    x, y = far * np.cos(AROUND + 0.6), far * np.sin(AROUND + 0.6)
    left, top = np.floor(x).astype(int), np.floor(y).astype(int)

    def row(at):
        near, beside = (field[at % field.shape[0], (left + step) % field.shape[1]] for step in (0, 1))
        return near + (beside - near) * (x - left)

    return row(top) + (row(top + 1) - row(top)) * (y - top)


def with_clouds(sky, name, seed, sun):
    streaks, flocks, lit, shaded = CLOUDS[name]
    plane = (1024, 1024)
    veil = smooth(0.75 - 1.05 * streaks, 1.15, fractal(plane, 90, seed, 5, 5))
    flock = smooth(-0.1, 0.7, fractal(plane, 26, seed + 7, 1.4, 3)) * smooth(0.6 - flocks, 1.2 - flocks, noise(plane, 330, seed + 11))
    cover = overhead(np.maximum(veil * 0.9, flock * 0.8 * (flocks > 0))) * smooth(0.03, 0.13, HEIGHT)
    light = np.clip(0.62 + 0.3 * sun - 0.75 * (HEIGHT - 0.15) + 0.5 * overhead(noise(plane, 60, seed + 13, 3)), 0, 1)
    return mix(sky, mix(rgb(shaded), rgb(lit), light), cover)


def night_glow(name, seed):
    band = np.exp(-((HEIGHT - 0.34 - 0.3 * np.sin(AROUND * 2 + 0.7)) / 0.1) ** 2)
    glow = (band * np.clip(0.6 + 0.7 * fractal(SHAPE, 40, seed + 20), 0, 1.4))[..., None] * rgb("#2c2c4c") * 0.8
    if name in NORTHERN_LIGHTS:
        above = HEIGHT - 0.15 - 0.05 * noise((1, SHAPE[1]), 260, seed + 30)
        curtain = smooth(-0.012, 0.02, above) * np.exp(-np.maximum(above, 0) / 0.085)
        curtain *= (0.75 + 0.3 * noise(SHAPE, 260, seed + 31, 0.04)) * smooth(-0.6, 0.5, noise((1, SHAPE[1]), 420, seed + 32))
        glow = glow + mix(rgb("#38f0a0"), rgb("#7a50e8"), smooth(0.03, 0.2, above)) * curtain[..., None] * 0.55
    return glow


def paint_sky(file):
    name, settings = file.stem, xml.parse(file).find(".//SkyTexture")
    seed, flare = zlib.crc32(name.encode()) % 1000, settings.find("lensFlareSettings")
    sun = towards(np.radians(float(settings.get("lensFlareAltitude"))))
    sky = mix(rgb(settings.get("low")), rgb(settings.get("middle")), smooth(0.03, 0.22, HEIGHT))
    sky = mix(sky, rgb(settings.get("high")), smooth(0.14, 0.62, HEIGHT))
    if flare is None:
        sky = sky + night_glow(name, seed)
    sky = with_clouds(sky, name, seed, sun)
    near = np.maximum(sun, 0)
    halo = near ** 12 * 0.22 + near ** 180 * 0.5
    sky = sky + (rgb(flare.get("color")) if flare is not None else rgb("#44506c")) * halo[..., None]
    save(f"skies/pictures/{name}.jpg", mix(sky, rgb("#fffdf2"), smooth(0.99915, 0.9994, sun)))


def grade(name, contrast, saturation, shadows, lights):
    """16 squares side by side: red to the right, green down, blue by square."""
    green, blue, red = np.mgrid[0:16, 0:16, 0:16] / 15
    color = np.stack([red, green, blue], axis=-1).reshape(16, 256, 3)
    color = color + contrast * (smooth(0, 1, color) - color)
    grey = color @ [0.3, 0.59, 0.11]
    color = grey[..., None] + (color - grey[..., None]) * saturation
    save(f"skies/grades/{name}.png", color + mix(np.array(shadows), lights, smooth(0.1, 0.85, grey)))


def make():
    for name in CLOUDS:
        paint_sky(CONTENT / f"skies/{name}.xml")
    grade("warm", 0.25, 1.06, (-0.012, 0.004, 0.035), (0.015, 0.002, -0.02))
    grade("crisp", 0.3, 1.1, (-0.01, 0, 0.02), (0, 0, 0))
    grade("dusk", 0.25, 1.05, (0.008, -0.004, 0.05), (0.02, 0.008, -0.02))
    grade("lush", 0.32, 1.12, (-0.015, 0.008, 0.018), (0.012, 0.006, -0.012))
    grade("night", 0.08, 1.12, (0, 0.012, 0.035), (0.04, 0.025, 0))


if __name__ == "__main__":
    make()
