"""The lit wall behind the podium and the hall around it, in content/models/Props: dark, so that riders in every colour stand
out from them."""
import numpy as np
from PIL import Image, ImageDraw, ImageFont

from painting import mix, rgb as color, save, smooth

WIDE, HIGH = 768, 448
Y, X = np.mgrid[1:0:HIGH * 1j, -1:1:WIDE * 1j]


def wall():
    light = np.exp(-((X / 0.75) ** 2 + ((Y - 0.42) / 0.42) ** 2))[..., None]
    picture = color("#10161d") * (1 - light) + color("#3d6374") * light
    # Stripes that lean like the game's letters.
    lean = (X * WIDE / HIGH - Y * 0.35) * 5.2
    stripe = smooth(0.42, 0.46, np.abs(lean - np.round(lean)))[..., None]
    picture = picture * (1 + 0.10 * stripe)
    # Warm light from the floor, and a bright edge.
    picture += color("#ff7a26") * (0.42 * np.exp(-Y / 0.07) * (1 - 0.5 * np.abs(X)))[..., None]
    return np.clip(picture, 0, 1)


FONT = "/usr/share/fonts/truetype/roboto/unhinted/RobotoCondensed-BoldItalic.ttf"
METRE = 40  # pixels
HALL = 30, 16
# Left to right as the camera sees them: metres from the middle, colour, and who pays for it.
BANNERS = ((-11.6, "#2c6f8e", "SKARN"), (-8.9, "#c2410c", "HALBREK"), (-6.2, "#3f7d4a", "TARNWICK"),
           (6.2, "#c2410c", "ZELT"), (8.9, "#2c6f8e", "KELVORA"), (11.6, "#8a6a1c", "TORVEK"))


def cloth(paint, name, wide, tall):
    """A banner whose letters run upwards, lit from above."""
    picture = Image.new("RGB", (tall, wide), paint)
    draw = ImageDraw.Draw(picture)
    size = wide * 0.74
    size *= min(1, tall * 0.80 / ImageFont.truetype(FONT, int(size)).getlength(name))
    face = ImageFont.truetype(FONT, int(size))
    draw.text((tall / 2, wide * 0.52), name, "#fff6e6", face, anchor="mm")
    for end in (0.02, 0.965):
        draw.rectangle([tall * end, 0, tall * (end + 0.015), wide], "#fff6e6")
    lit = np.asarray(picture.rotate(90, expand=True)) / 255
    return lit * np.linspace(0.62, 0.20, tall)[:, None, None]


def hall():
    wide, high = (metres * METRE for metres in HALL)
    y, x = np.mgrid[HALL[1]:0:high * 1j, -HALL[0] / 2:HALL[0] / 2:wide * 1j]
    picture = np.ones((high, wide, 3)) * color("#10161d")
    for middle, paint, name in BANNERS:
        picture = mix(picture, color("#3d6374"), 0.5 * np.exp(-((x - middle) / 1.1) ** 2 - ((y - 4.4) / 2.4) ** 2))
        across, tall = int(1.5 * METRE), int(4.4 * METRE)
        left, top = int((middle + HALL[0] / 2) * METRE - across / 2), high - int(5.2 * METRE)
        picture[top:top + tall, left:left + across] = cloth(paint, name, across, tall)
    picture += color("#ff7a26") * (0.30 * np.exp(-y / 0.35) * smooth(15, 7, np.abs(x)))[..., None]
    return picture


save("models/Props/winners-wall.jpg", wall())
save("models/Props/winners-hall.jpg", hall())
