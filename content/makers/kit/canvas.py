"""Paints a part in space: each texel knows its point and normal, so colours, stripes and prints follow the body."""
import os
from functools import lru_cache

import numpy as np
from PIL import Image, ImageDraw, ImageFont

FONTS = "/usr/share/fonts/truetype/roboto/unhinted/"
HEAVY, PLAIN = "RobotoCondensed-BoldItalic.ttf", "RobotoCondensed-Bold.ttf"


def rgb(color):
    """#rrggbb to three numbers 0..1 (still in sRGB, like the texture)."""
    return np.array([int(color[i:i + 2], 16) for i in (1, 3, 5)]) / 255 if isinstance(color, str) else np.asarray(color, float)


@lru_cache(None)
def lettering(text, font):
    """Coverage of a text, cropped to its ink, 120 pixels high capitals."""
    face = ImageFont.truetype(os.path.join(FONTS, font), 160)
    left, top, right, bottom = face.getbbox(text)
    picture = Image.new("L", (right - left + 8, bottom - top + 8))
    ImageDraw.Draw(picture).text((4 - left, 4 - top), text, 255, face)
    return np.asarray(picture, float) / 255


class Canvas:
    def __init__(self, points, normals, texel):
        self.points, self.normals, self.texel = points, normals, texel
        self.x, self.y, self.z = points.T
        self.color = np.full((len(points), 3), 0.5)

    def inside(self, distance, soft=1.0):
        """Mask of the texels with a negative distance, with a clean edge."""
        return np.clip(0.5 - distance / (self.texel * soft), 0, 1)

    def fill(self, color, mask=1.0):
        mask = np.broadcast_to(np.asarray(mask, float), len(self.points))[:, None]
        self.color += (rgb(color) - self.color) * mask
        return self

    def shade(self, factor):
        self.color *= np.asarray(factor)[:, None]
        return self

    def print(self, picture, centre, right, up, height, color, facing=None, slant=0.0, depth=0.10):
        """Prints a coverage picture onto the surface that faces along right x up, at most `depth` from the centre."""
        right, up = (np.asarray(v, float) / np.linalg.norm(v) for v in (right, up))
        off = self.points - np.asarray(centre, float)
        v = off @ up / height
        u = (off @ right - slant * (off @ up)) / height * picture.shape[0] / picture.shape[1]
        px, py = (u + 0.5) * (picture.shape[1] - 1), (0.5 - v) * (picture.shape[0] - 1)
        ok = (px > 0) & (px < picture.shape[1] - 1) & (py > 0) & (py < picture.shape[0] - 1)
        out = np.cross(right, up) if facing is None else np.asarray(facing, float)
        ok &= (self.normals @ out > 0.15) & (np.abs(off @ out) < depth)
        ix, iy = px[ok].astype(int), py[ok].astype(int)
        fx, fy = px[ok] - ix, py[ok] - iy
        mask = np.zeros(len(self.points))
        mask[ok] = ((picture[iy, ix] * (1 - fx) + picture[iy, ix + 1] * fx) * (1 - fy)
                    + (picture[iy + 1, ix] * (1 - fx) + picture[iy + 1, ix + 1] * fx) * fy)
        return self.fill(color, mask)

    def text(self, words, centre, right, up, height, color, font=HEAVY, **more):
        return self.print(lettering(words, font), centre, right, up, height, color, **more)
