"""The cast's pictures, in content/pictures/Streamable/CharacterPortraits/NAME/. CAST=kelune,dog makes only those."""
import os
from dataclasses import replace

import numpy as np
from PIL import Image

from kit import comic
from kit.canvas import rgb
from kit.sculpt import smooth, turn
from people import EVERYBODY

CENTRE, SPAN = (0, -0.034), 0.46  # metres
TURN = 20  # degrees


def bust(person, turned, mood=None):
    face = replace(person.face, mood=mood) if mood else person.face
    nod = turn(x=person.tilt[0], y=person.tilt[1])
    head = [replace(part, pose=nod, drop=0.012) for part in [face.part(gaze=-0.00016 * turned), *person.on_head]]
    return comic.draw(head + person.below, CENTRE, SPAN, turned)


def closer(picture, lowest):
    """The square from that height to just above the hair, or higher for a wide hat."""
    scale = picture.width / SPAN
    top = max(picture.getchannel("A").getbbox()[1] - 0.012 * scale, 0)
    bottom = picture.height / 2 - (lowest - CENTRE[1]) * scale
    head = picture.getchannel("A").crop((0, 0, picture.width, picture.height // 2)).getbbox()
    top = max(min(top, bottom - picture.width + 2 * min(head[0], picture.width - head[2])), 0)
    left = (picture.width - (bottom - top)) / 2
    return picture.resize((512, 512), Image.LANCZOS, (left, top, picture.width - left, bottom))


def on_disc(picture, color, rays):
    """In a ring, before rays of their colour. What is high enough stands out over the ring."""
    size = picture.width
    x, y = np.meshgrid(*[np.linspace(-1, 1, size)] * 2)
    r, angle = np.hypot(x, y), np.arctan2(y, x)

    def within(radius):
        return smooth(radius + 2 / size, radius - 2 / size, r)
    light = 1.2 - 0.62 * r + 0.09 * smooth(-0.1, 0.1, np.sin(angle * rays))
    disc = comic.picture(rgb(color) * light[..., None], within(0.9))
    shown = np.array(picture)
    shown[..., 3] = shown[..., 3] * np.maximum(within(0.9), y < -0.2)
    metal = (rgb(color) * 0.45 + 0.55) * (0.82 - 0.22 * np.sin(angle + 0.6))[..., None]
    metal += (rgb(comic.INK) - metal) * (1 - within(0.955) + within(0.875))[..., None]
    ring = comic.picture(metal, within(0.985) * (1 - within(0.855)))
    upper = shown.copy()
    upper[y >= -0.2, 3] = 0
    shown[y < -0.2, 3] = 0
    for layer in (Image.fromarray(shown), ring, Image.fromarray(upper)):
        disc.alpha_composite(layer)
    return disc


def make():
    wanted = os.environ.get("CAST")
    for who in EVERYBODY:
        if wanted and who.__name__ not in wanted.split(","):
            continue
        person, folder = who(), f"pictures/Streamable/CharacterPortraits/{who.__name__}/"
        right, cheering = bust(person, TURN), bust(person, -8, person.cheer)
        comic.keep(bust(person, -TURN), 640, folder + "large_left")
        comic.keep(right, 640, folder + "large_right")
        comic.keep(closer(right, -0.19), 256, folder + "small")
        comic.keep(on_disc(closer(right, -0.19), person.color, 0), 192, folder + "token")
        comic.keep(on_disc(closer(cheering, -0.235), person.color, 14), 384, folder + "special")
