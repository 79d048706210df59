"""The seasons' pictures, from the riders that season_pictures (in tests/ride) has photographed.

    python3 content/makers/pictures/seasons.py FOLDER
"""
import pathlib
import sys

from PIL import Image, ImageEnhance

from painting import CONTENT

WIDE, TALL = 920, 372
LIGHT = dict(dust=1.0, storm=1.5, stars=1.35)  # nights are for eyes that have grown used to them

for name, light in LIGHT.items():
    picture = Image.open(pathlib.Path(sys.argv[1]) / f"{name}.png").convert("RGB").resize((WIDE, TALL), Image.LANCZOS)
    picture = ImageEnhance.Color(ImageEnhance.Brightness(picture).enhance(light)).enhance(1.15)
    file = CONTENT / f"server/storage/seasons/{name}.jpg"
    file.parent.mkdir(parents=True, exist_ok=True)
    picture.save(file, quality=88, optimize=True)
