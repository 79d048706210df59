"""Icons of the tricks, each the rider's own pose at its height: content/pictures/tricks/. Needs a display.

They are white, so that they take the colour of their image; the bike is paler than the rider."""
import os

import numpy as np
from PIL import Image, ImageFilter

import lookbook
import riding
from kit.tailor import CONTENT
from skeleton import Skeleton

SIZE = 128
BIKE = 0.55  # how much of it is seen
# From where the figure is told from all others, how far the nose rises, and how much is seen from the top.
VIEWS = {"hands_free": (32, 6, 0.9), "side_step": (0, -12, 0.9), "heel_tap": (100, 14, 1), "back_kick": (-52, -14, 0.92), "flyer": (128, 8, 1),
         "easy_chair": (112, 8, 1), "toe_hang": (32, 6, 0.74)}


def outline(turn):
    """What the scene covers."""
    picture = lookbook.shoot([turn], (0, -0.2, 1.35), 4.6, (6 * SIZE, 6 * SIZE), 6, cut_out=True)
    return Image.fromarray((np.clip(picture[..., 3], 0, 1) * 255).astype(np.uint8))


def make():
    folder = os.path.join(CONTENT, "../pictures/tricks")
    os.makedirs(folder, exist_ok=True)
    s = Skeleton("male")
    for move in riding.TRICKS:
        turn, lean, part = VIEWS[move.__name__]
        lookbook.empty_scene()
        lookbook.rider(s, move(s)[2][1])
        rider = outline(turn)
        lookbook.empty_scene()
        lookbook.machine()
        bike = np.asarray(outline(turn), float)
        around = np.asarray(rider.filter(ImageFilter.MaxFilter(27)).filter(ImageFilter.GaussianBlur(2)), float) / 255
        covered = np.maximum(np.asarray(rider.filter(ImageFilter.MaxFilter(9)), float), bike * BIKE * (1 - around))
        alpha = np.asarray(Image.fromarray(covered.astype(np.uint8)).rotate(lean, Image.BICUBIC), float) / 255
        icon = lookbook.framed(np.dstack([np.ones_like(alpha)] * 3 + [alpha]), 4 * SIZE, part)
        icon.resize((SIZE, SIZE), Image.LANCZOS).save(os.path.join(folder, move.__name__ + ".png"), optimize=True)
        print("  pictures/tricks/" + move.__name__, flush=True)
