"""Draws sculpted figures as a comic does: flat light, coloured shadows, a warm rim and lines of ink.

The fields of `sculpt.py` are looked at directly, pixel by pixel, so there is no mesh and paints stay sharp."""
import os
from dataclasses import dataclass
from typing import Callable

import numpy as np
from PIL import Image

from kit.canvas import Canvas, rgb
from kit.sculpt import gradient, smooth, turn, unit, vec

CONTENT = os.path.dirname(os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
INK = "#1a1420"
SUN = unit(vec(-0.50, 0.70, 0.52))  # right, towards the viewer, up
RIM = unit(vec(0.90, -0.30, 0.32))
NEAR, FAR = 0.34, -0.26  # metres towards the viewer
BLOCK = 8  # pixels that find their way to a surface together


@dataclass
class Part:
    field: Callable
    paint: object  # a colour, or a function that paints a Canvas
    gloss: float = 0.0
    shadow: tuple = (0.60, 0.56, 0.72)  # what is left of each colour where the sun doesn't reach
    pose: np.ndarray = None  # a rotation about the origin
    drop: float = 0.0  # metres by which it is lowered


def _march(field, across, up, depth, reach, steps):
    """Moves rays away from the viewer until they are within `reach` of the surface; FAR for those that miss."""
    depth = depth.copy()
    going = np.flatnonzero(depth > FAR)
    for _ in range(steps):
        if not len(going):
            break
        distance = field(np.stack([across[going], depth[going], up[going]], axis=1))
        free = distance > reach
        going = going[free]
        depth[going] -= np.maximum(distance[free] * 0.9 - reach, 0.0005)
        going = going[depth[going] > FAR]
    depth[going] = FAR
    return np.maximum(depth, FAR)


def _depth(field, across, up, pixel, nearest):
    """Of a part, where it isn't hidden behind what is `nearest` already."""
    middles = np.s_[BLOCK // 2::BLOCK, BLOCK // 2::BLOCK]
    shape = across[middles].shape
    coarse = _march(field, across[middles].ravel(), up[middles].ravel(), np.full(shape, NEAR).ravel(), pixel * BLOCK, 200)
    start = np.kron(coarse.reshape(shape), np.ones((BLOCK, BLOCK)))
    start[start < nearest] = FAR
    return _march(field, across.ravel(), up.ravel(), start.ravel(), 0.0002, 110).reshape(across.shape)


def _moved(picture, right, down):
    places = np.arange(len(picture))
    return picture.take(places - down, 0, mode="clip").take(places - right, 1, mode="clip")


def blurred(mask, radius):
    """Three boxes in a row, which is close to a bell."""
    radius = max(int(radius), 1)
    for axis in (0, 1) * 3:
        padded = np.pad(mask, [(radius + 1, radius) if a == axis else (0, 0) for a in (0, 1)], mode="edge")
        sums = np.moveaxis(np.cumsum(padded, axis), axis, 0)
        mask = np.moveaxis(sums[2 * radius + 1:] - sums[:-2 * radius - 1], 0, axis) / (2 * radius + 1)
    return mask


def _sunlit(depth, pixel):
    """0 where something close by stands between a pixel and the sun."""
    hidden = np.zeros(depth.shape)
    for metres in np.arange(0.004, 0.05, 0.003):
        right, towards, up = SUN * metres
        above = _moved(depth, -round(right / pixel), round(up / pixel)) - depth - towards * 1.25
        hidden = np.maximum(hidden, smooth(0.002, 0.005, above))
    return 1 - blurred(hidden, 1)


def _lines(depth, owner, normals, width):
    """Where one part ends on another, a surface steps back, or it folds sharply."""
    lines = np.zeros(depth.shape)
    for right, down in ((width, 0), (0, width), (-width, 0), (0, -width)):
        step = smooth(0.006, 0.011, _moved(depth, right, down) - depth)
        fold = smooth(0.88, 0.62, (_moved(normals, right, down) * normals).sum(-1)) * 0.55
        lines = np.maximum.reduce([lines, step, fold, (_moved(owner, right, down) > owner) * 0.8])
    return blurred(lines, 1) * 1.25


def draw(parts, centre, span, turned, size=1024):
    """A square picture `span` metres wide around `centre` (right, up). `turned`: degrees to the viewer's right."""
    pixel = span / size
    steps = (np.arange(size) + 0.5 - size / 2) * pixel
    across, up = np.meshgrid(centre[0] + steps, centre[1] - steps)
    depth, owner = np.full((size, size), FAR), np.full((size, size), -1)
    to_own = [turn(z=-turned) @ (np.eye(3) if part.pose is None else part.pose) for part in parts]
    fields = [lambda p, part=part, own=own: part.field((p + vec(0, 0, part.drop)) @ own) for part, own in zip(parts, to_own)]
    for i, field in enumerate(fields):
        found = _depth(field, across, up, pixel, depth)
        owner[found > depth] = i
        depth = np.maximum(depth, found)

    sunlit = _sunlit(depth, pixel)
    clear_behind = smooth(0.02, 0.06, depth - _moved(depth, -round(0.016 / pixel), round(0.006 / pixel)))
    color, normals = np.zeros((size, size, 3)), np.zeros((size, size, 3))
    for i, part in enumerate(parts):
        mine = owner == i
        points = np.stack([across[mine], depth[mine], up[mine]], axis=1)
        normals[mine] = normal = gradient(fields[i], points, 0.0008)
        canvas = Canvas((points + vec(0, 0, part.drop)) @ to_own[i], normal @ to_own[i], pixel)
        canvas.fill(part.paint) if isinstance(part.paint, str) else part.paint(canvas)
        facing = normal @ SUN
        light = (smooth(0.16, 0.36, facing) * (0.2 + 0.8 * sunlit[mine]))[:, None]
        lit = canvas.color * (vec(part.shadow) * (1 - light) + light * (0.88 + 0.17 * facing[:, None]))
        shine = smooth(0.955, 0.975, normal @ unit(SUN + vec(0, 0.7, 0.25))) * part.gloss * sunlit[mine]
        lit += (np.minimum(canvas.color * 1.3 + 0.45, 1) - lit) * shine[:, None]
        rim = smooth(0.56, 0.70, normal @ RIM) * clear_behind[mine] * 0.5
        color[mine] = lit + (rgb("#ffc58a") * np.minimum(canvas.color * 1.2 + 0.35, 1) - lit) * rim[:, None]

    ink = np.clip(_lines(depth, owner, normals, size // 500), 0, 1)[..., None]
    color += (color * 0.16 + rgb(INK) * 0.8 - color) * ink
    figure = owner >= 0
    color[~figure] = rgb(INK)
    outlined = smooth(0.04, 0.16, blurred(figure.astype(float), size // 250))
    return picture(color, outlined)


def picture(color, alpha):
    return Image.fromarray((np.clip(np.dstack([color, alpha]), 0, 1) * 255 + 0.5).astype(np.uint8), "RGBA")


def keep(image, size, path):
    """Writes content/PATH.png in 256 colours, which flat light doesn't miss; in all of them when the palette has gone wrong."""
    file = os.path.join(CONTENT, path + ".png")
    os.makedirs(os.path.dirname(file), exist_ok=True)
    image = image.resize((size, size), Image.LANCZOS)
    few = image.quantize(256, Image.LIBIMAGEQUANT)
    error = np.abs(np.asarray(few.convert("RGBA").convert("RGBa"), int) - np.asarray(image.convert("RGBa"), int))
    (few if (error > 80).mean() < 0.0005 else image).save(file, optimize=True)
