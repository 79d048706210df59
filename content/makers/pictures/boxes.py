"""The wall behind a box that is opened: grey, because the game colours it like the box."""
import numpy as np

from painting import fractal, save, smooth

SIZE = 512
DOWN, ACROSS = np.mgrid[0:SIZE, 0:SIZE] / SIZE


def wall():
    far = np.hypot((ACROSS - 0.5) * 1.25, DOWN - 0.47)
    light = 0.05 + 0.42 * np.exp(-(far / 0.2) ** 2)
    stripes = smooth(0.42, 0.5, np.abs((ACROSS + DOWN * 0.3) * 14 % 1 - 0.5))
    light *= 1 - 0.16 * stripes
    light *= 1 + 0.05 * fractal((SIZE, SIZE), 70, 4)
    return np.repeat(light[..., None], 3, 2)


save("pictures/stages/boxes.jpg", wall())
