"""The ground of special offers: a landscape, out of focus, that darkens towards the words on its left."""
import numpy as np
from PIL import Image, ImageEnhance, ImageFilter

from painting import CONTENT, mix, rgb, smooth

WIDE, TALL = 900, 388


def ground(name, level, tint):
    land = Image.open(CONTENT / f"pictures/levels/{level}.png").convert("RGB")
    high = land.width * TALL // WIDE
    top = (land.height - high) // 2
    land = land.crop((0, top, land.width, top + high)).resize((WIDE, TALL), Image.LANCZOS).filter(ImageFilter.GaussianBlur(7))
    land = np.asarray(ImageEnhance.Color(land).enhance(1.2)) / 255
    down, across = np.mgrid[0:TALL, 0:WIDE] / np.array([TALL, WIDE])[:, None, None]
    dark = rgb(tint) * 0.30
    land = mix(land, rgb(tint), 0.30 * np.ones_like(across))
    land = mix(land, dark, np.clip(0.86 * smooth(0.85, 0.15, across) + 0.62 * smooth(0.45, 0.95, down), 0, 0.93))
    # Stripes like those of a team's trailer.
    band = np.abs((across * WIDE / TALL + down * 0.45) % 0.62 - 0.31)
    land += 0.035 * smooth(0.10, 0.105, band)[..., None]
    file = CONTENT / f"server/storage/offers/{name}.jpg"
    file.parent.mkdir(parents=True, exist_ok=True)
    Image.fromarray(np.uint8(np.clip(land, 0, 1) * 255 + 0.5)).save(file, quality=88, optimize=True)


ground("starter", "TRACK_DESERT_MED_2", "#ff7a1a")
ground("workshop", "TRACK_CITY_MED_3", "#4ca832")
ground("weekend", "TRACK_FOREST_MED_1", "#1f9fd0")
ground("bikes", "TRACK_DESERT_HIGH_3", "#c9302c")
ground("mentors", "TRACK_SWAMP_MED_1", "#7a4fd6")
