"""Pictures of the clothes for the wardrobe: content/models/Streamable/Rider/Icons/clothing_*.png."""
import os

import numpy as np
from PIL import Image

import lookbook
import standing
from headgear import SKULL
from kit.tailor import CONTENT
from skeleton import Skeleton

SIZE = 160


def save(name, centre, height, turn, tilt=6):
    picture = lookbook.shoot([turn], centre, height, (2 * SIZE, 2 * SIZE), tilt, cut_out=True)
    picture = np.clip(picture, 0, 1)
    folder = os.path.join(CONTENT, "Streamable/Rider/Icons")
    os.makedirs(folder, exist_ok=True)
    flat = Image.fromarray((picture * 255 + 0.5).astype(np.uint8), "RGBA").resize((SIZE, SIZE), Image.LANCZOS)
    flat.save(os.path.join(folder, f"clothing_{name}.png"), optimize=True)


def make():
    for outfit, (helmet, goggles) in lookbook.OUTFITS.items():
        for gender, ending in (("male", ""), ("female", "_female")):
            s = Skeleton(gender)
            lookbook.empty_scene()
            lookbook.rider(s, standing.on_hips(standing.Stage(s)), outfit=outfit, bare=True)
            save(f"outfit_{outfit}{ending}", (0, 0, 1.06), 1.72, 24)
        for kind, name in (("Helmet", helmet), ("Goggles", goggles)):
            lookbook.empty_scene()
            lookbook.add(f"Streamable/Rider/{kind}/{name}")
            save(f"{kind.lower()}_{name}", SKULL + [0, 0.04 if kind == "Helmet" else -0.02, 0.01], 0.42, 38)
    for gender, ending in (("male", ""), ("female", "_female")):
        s = Skeleton(gender)
        lookbook.empty_scene()
        pose = lookbook.matrices(s, standing.relaxed(s))
        for part in ("tee-canyon",):
            lookbook.add(f"Streamable/Rider/{gender}/{part}", pose)
        save(f"top_canyon{ending}", (0, 0, standing.Stage(s).shoulder[2] - 0.25), 0.80, 20)
