"""The wall behind a box that is opened, and the light on it: grey, because the game colours them like the box."""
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


def rays():
    """Beams from the middle, each with its own width and length."""
    across, down = ACROSS - 0.5, DOWN - 0.5
    far, angle = np.hypot(across, down) * 2, np.arctan2(down, across)
    beams = 0
    for count, turn, share in ((12, 0.0, 0.6), (7, 0.7, 0.4), (19, 1.9, 0.25)):
        beams = beams + share * smooth(0.1, 0.95, np.cos(angle * count + turn))
    light = 0.6 * np.clip(beams, 0, 1) * smooth(1, 0.25, far) * smooth(0.02, 0.3, far)
    return np.repeat(light[..., None], 3, 2)


save("pictures/stages/boxes.jpg", wall())
save("pictures/stages/rays.jpg", rays())
