"""What the makers of flat pictures share. Pictures are arrays of rows with values from 0 to 1."""
import pathlib

import numpy as np
from PIL import Image

CONTENT = pathlib.Path(__file__).resolve().parents[2]


def rgb(text):
    return np.array([int(text[i:i + 2], 16) for i in (1, 3, 5)]) / 255


def smooth(low, high, value):
    share = np.clip((value - low) / (high - low), 0, 1)
    return share * share * (3 - 2 * share)


def mix(a, b, share):
    return a + (np.asarray(b) - a) * np.asarray(share)[..., None]


def noise(shape, size, seed, wide=1.0):
    """About -1..1, and repeating at the edges. `size` is the height of a lump in pixels, `wide` stretches it sideways."""
    grid = np.random.default_rng(seed).normal(size=shape)
    distance = np.hypot(np.fft.fftfreq(shape[0])[:, None], np.fft.rfftfreq(shape[1])[None, :] * wide)
    field = np.fft.irfft2(np.fft.rfft2(grid) * np.exp(-(distance * size) ** 2), shape)
    return field / (2.2 * field.std())


def fractal(shape, size, seed, wide=1.0, octaves=4):
    return sum(0.58 ** i * noise(shape, size / 2.2 ** i, seed + i, wide) for i in range(octaves)) / 1.2


def save(path, picture):
    if not isinstance(picture, Image.Image):
        picture = Image.fromarray(np.uint8(np.clip(picture, 0, 1) * 255 + 0.5))
    file = CONTENT / path
    file.parent.mkdir(parents=True, exist_ok=True)
    picture.save(file, **({"quality": 92, "subsampling": 0} if file.suffix == ".jpg" else {}), optimize=True)
