"""Pictures of the clothes for the wardrobe: content/models/Streamable/Rider/Icons/, one for each icon of the clothing table.

Those of the names in ICONS, separated by commas, or all."""
import json
import os

import numpy as np
from PIL import Image, ImageDraw

import lookbook
import standing
from headgear import SKULL
from kit.sculpt import turn
from kit.tailor import CONTENT
from skeleton import Skeleton

SIZE = 256


def over_the_shoulder(s, pose):
    """For her braid, which hangs where a picture from the front wouldn't show it."""
    around = np.eye(4)
    around[:3, :3] = turn(x=-12, z=130)
    around[:3, 3] = s.at["Head"] - around[:3, :3] @ s.at["Head"]
    return {**pose, "Head": pose["Head"] @ around}


def shoot(group, gender, parts):
    """Each kind of clothing from the side that shows it best."""
    s = Skeleton(gender)
    lookbook.empty_scene()
    pose = lookbook.matrices(s, standing.on_hips(standing.Stage(s)) if group == "Outfit" else standing.relaxed(s))
    for part in parts:
        if group != "Top" or not part.endswith("/arms"):
            lookbook.add("Streamable/Rider/" + part, over_the_shoulder(s, pose) if part.endswith("/braid") else pose)
    side = {"Outfit": 24, "Top": 200 if parts[0].endswith("vest-outlaw") else 20, "Helmet": 38, "Goggles": 38, "Accessory": 152}[group]
    centre, height = (SKULL, 0.62) if group in ("Helmet", "Goggles") else ((0, 0, 1.0), 2.3)
    picture = lookbook.shoot([side], centre, height, (5 * SIZE, 5 * SIZE), 6, cut_out=True)
    return lookbook.framed(picture, SIZE, 0.64 if group == "Outfit" else 1)


def without(picture):
    """For wearing nothing of a kind: a pale example, struck out."""
    colors = np.asarray(picture) / 255
    grey = np.repeat(colors[..., :3].mean(2, keepdims=True), 3, 2)
    pale = Image.fromarray((np.concatenate([0.45 + 0.3 * grey, colors[..., 3:] * 0.45], 2) * 255).astype(np.uint8), "RGBA")
    pen = ImageDraw.Draw(pale)
    pen.line([0.22 * SIZE, 0.78 * SIZE, 0.78 * SIZE, 0.22 * SIZE], fill="#ff8a2b", width=SIZE // 22)
    return pale


def make():
    with open(os.path.join(CONTENT, "../tables/clothing_1_1_0.json")) as file:
        clothing = json.load(file)["clothing"]
    folder = os.path.join(CONTENT, "Streamable/Rider/Icons/")
    os.makedirs(folder, exist_ok=True)
    wanted, done = os.environ.get("ICONS", "").split(","), set()
    for item in clothing:
        for gender in ("male", "female"):
            icon, parts = item[gender]["icon"], [part for point in item[gender]["assembly"]["assemblyPoints"] for part in point["prefabsList"]]
            if icon in done or (wanted != [""] and not any(name in icon for name in wanted)):
                continue
            done.add(icon)
            if parts:
                picture = shoot(item["group"], gender, parts)
            else:
                example = next(other for other in clothing if other["group"] == item["group"] and other["unlockGroup"] != "START")
                picture = without(shoot(item["group"], gender, [part for point in example[gender]["assembly"]["assemblyPoints"] for part in point["prefabsList"]]))
            picture.save(folder + icon + ".png", optimize=True)
