"""Pictures of the victory animations, each at its best moment: content/pictures/victories/. Needs a display."""
import os

import numpy as np

import lookbook
import standing
from kit.tailor import CONTENT
from skeleton import Skeleton

SIZE = 256
# id: clip, its key, outfit, gender, how much of the rider from the top is seen, turn
MOMENTS = {
    "fist-pump": ("emote-1", 2, "skarn", "male", 0.55, 18), "big-jump": ("emote-2", 2, "torvek", "female", 1.0, 24),
    "to-the-sky": ("emote-3", 3, "orbit", "male", 0.52, -22), "salute": ("emote-4", 1, "nightcrew", "female", 0.45, 16),
    "strong-arms": ("emote-5", 2, "brakk", "male", 0.42, 10), "victory-dance": ("emote-6", 2, "bengal", "female", 1.0, 22),
    "take-a-bow": ("emote-7", 1, "marrow", "male", 1.0, 48), "kelvora-can": ("can", 6, "skarn", "female", 0.50, 20)}


def make():
    folder = os.path.join(CONTENT, "../pictures/victories")
    os.makedirs(folder, exist_ok=True)
    for name, (clip, key, outfit, gender, part, turn) in MOMENTS.items():
        s = Skeleton(gender)
        pose = standing.clips(s)[clip][key][1]
        lookbook.empty_scene()
        lookbook.rider(s, pose, outfit=outfit, bare=True, more=["braid"] * (gender == "female"))
        if clip == "can":
            hand = lookbook.matrices(s, pose)["HandR"]
            grip = np.eye(4)
            grip[:3, 3] = (hand @ [*(s["Hand"] + [-0.006, 0.044, -0.074]), 1])[:3]
            lookbook.add("Props/can", attach=grip)
        picture = lookbook.shoot([turn], (0, 0, 1.1), 2.1, (3 * SIZE, 3 * SIZE), 4, cut_out=True)
        lookbook.framed(picture, SIZE, part).save(os.path.join(folder, name + ".png"), optimize=True)
        print("  pictures/victories/" + name, flush=True)
