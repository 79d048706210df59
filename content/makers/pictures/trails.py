"""The pictures of the trail effects that the wardrobe shows: each trail's own particles, swept into a curve."""
import xml.etree.ElementTree as xml

import numpy as np
from PIL import Image, ImageDraw

from painting import CONTENT, mix, rgb, save

FINE, SIZE = 512, 192
LOOKS = {look.get("name"): look for look in xml.parse(CONTENT / "materials.xml").getroot()}
# Trails that are one unbroken line in a race.
LINES = ("beam-red", "swirly-magenta", "comet-orange")


def sprite(system, number, age):
    look = LOOKS[system.get("materials").replace("Dot", "Orb")]
    pixels = np.asarray(Image.open(CONTENT / (look.get("_Diffuse") + ".png"))) / 255
    colors = system.get("palette", "#ffffff").split(", ")
    keys = [key.split() for key in system.get("colorOverLife", "0 #ffffff").split(", ")]
    aged = [np.interp(age * 0.7, [float(place) for place, _ in keys], [rgb(color)[i] for _, color in keys]) for i in range(3)]
    tint = rgb(colors[number % len(colors)]) * aged
    colored = mix(tint, np.ones(3), pixels[..., 0]) if look.get("look") == "GlowingSprite" else pixels[..., :3] * tint
    return Image.fromarray(np.uint8(np.dstack([colored, pixels[..., 3]]) * 255))


def stamp(picture, what, x, y, size, turn):
    what = what.resize((int(size * FINE),) * 2, Image.BICUBIC).rotate(turn, Image.BICUBIC, True)
    layer = Image.new("RGBA", picture.size)
    layer.paste(what, (int(x * FINE - what.width / 2), int(y * FINE - what.height / 2)))
    picture.alpha_composite(layer)


def path(age):
    """From the upper right, where it is young and large, down to the left."""
    return 0.7 - 0.56 * age, 0.3 + 0.8 * age - 0.26 * age * age


def paint(file):
    main, *others = [system for system in xml.parse(file).iter("ParticleSystem") if system.get("materials") in LOOKS]
    random, picture = np.random.default_rng(len(file.stem)), Image.new("RGBA", (FINE, FINE))
    for number, age in enumerate(np.linspace(0.9, 0.05, 7) if others and file.stem not in LINES[:2] else []):
        x, y = np.array(path(age)) + (-1) ** number * random.uniform(0.12, 0.19)
        stamp(picture, sprite(others[-1], number, age), np.clip(x, 0.1, 0.9), np.clip(y, 0.1, 0.9), random.uniform(0.1, 0.17), 0)
    if file.stem in LINES:
        for age in np.linspace(1, 0, 90):
            x, y = path(age)
            apart = {"beam-red": 0.08, "swirly-magenta": 0.11 * np.cos(age * 9), "comet-orange": 0}[file.stem]
            for number, side in enumerate((-apart, apart)):
                system = others[0] if number and apart else main
                stamp(picture, sprite(system, 0, age), x + side, y + side, (0.15 if apart else 0.5) * (1 - 0.7 * age), 0)
    else:
        for number, age in reversed(list(enumerate((0.04, 0.5, 0.8, 0.98)))):
            stamp(picture, sprite(main, number, age), *path(age), 0.58 - 0.4 * age, random.uniform(-22, 22))
    return picture


def crossed_out():
    picture = Image.new("RGBA", (FINE, FINE))
    pen = ImageDraw.Draw(picture)
    pen.ellipse([96, 96, 416, 416], outline="#a7afbb", width=36)
    pen.line([150, 362, 362, 150], "#a7afbb", 36)
    return picture


def make():
    pictures = {file.stem: paint(file) for file in sorted((CONTENT / "trails").glob("*.xml"))}
    for name, picture in {**pictures, "disabled": crossed_out()}.items():
        save(f"pictures/trails/{name}.png", picture.resize((SIZE, SIZE), Image.LANCZOS))


if __name__ == "__main__":
    make()
