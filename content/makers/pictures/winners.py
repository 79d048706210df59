"""The lit wall behind the podium, in content/models/Props: dark, so that riders in every colour stand out from it."""
import numpy as np

from painting import rgb as color, save, smooth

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


save("models/Props/winners-wall.jpg", wall())
