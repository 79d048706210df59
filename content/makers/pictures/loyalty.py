"""The pictures above the calendars of daily presents: a bike and its landscape."""
from PIL import Image, ImageEnhance, ImageFilter

from painting import CONTENT

WIDE, TALL = 864, 380
PICTURES = CONTENT / "pictures"


def header(name, level, bike):
    land = Image.open(PICTURES / f"levels/{level}.png").convert("RGB")
    high = land.width * TALL // WIDE
    top = (land.height - high) // 2
    land = land.crop((0, top, land.width, top + high)).resize((WIDE, TALL), Image.LANCZOS).filter(ImageFilter.GaussianBlur(5))
    land = ImageEnhance.Color(ImageEnhance.Brightness(land).enhance(0.9)).enhance(1.25)
    picture = Image.open(PICTURES / f"bikes/rewards/{bike}.png").convert("RGBA")
    picture = picture.resize((WIDE * 55 // 100, WIDE * 55 // 100 * picture.height // picture.width), Image.LANCZOS)
    land.paste(picture, (WIDE - picture.width - 30, TALL - picture.height - 24), picture)
    file = CONTENT / f"server/storage/loyalty/{name}.jpg"
    file.parent.mkdir(parents=True, exist_ok=True)
    land.save(file, quality=88, optimize=True)


header("paddock", "TRACK_DESERT_MED_2", "hx450_ember")
header("dust", "TRACK_FOREST_MED_1", "torrent450_pine")
