"""The pictures of timed events: events.py FOLDER, with what `eventpictures FOLDER` (in game/devtools/avatarview) has taken.

Each event has a logo, a splash of its landscape, the rider who flies through it, and its sponsors. Those that are promoted
also have a host for the side and a sticker.
"""
import math
import pathlib
import sys

import numpy as np
from PIL import Image, ImageChops, ImageDraw, ImageFilter, ImageFont

from painting import CONTENT, mix, noise, rgb, save, smooth

FONT = "/usr/share/fonts/truetype/roboto/unhinted/RobotoCondensed-BoldItalic.ttf"
PICTURES, EVENTS = CONTENT / "pictures", "server/storage/events/"
INK, CREAM = "#14171c", "#fff6e6"
FINER = 2

# name: light and dark colour, the logo's two lines, its emblem, and the sponsors with their colours
LOOKS = {
    "dust-cup": ("#ffb02e", "#f3560b", ("DUST", "CUP"), "sun", (("HALBREK", "#ff6a13"), ("SKARN", "#f6f3ec"))),
    "star-jam": ("#d9b8ff", "#7a3ff0", ("STAR", "JAM"), "stars", (("BRAKK", "#d7ff3c"), ("TARNWICK", "#f6f3ec"))),
    "kelvora-open": ("#b6f06a", "#1f9a4a", ("KELVORA", "OPEN"), "bubbles", (("KELVORA", "#7fd858"), ("TORVEK", "#ffc93c"))),
    "one-bike-dash": ("#ffe36b", "#f0a000", ("ONE BIKE", "DASH"), "speed", (("HALBREK", "#ff6a13"), ("TORVEK", "#ffc93c"))),
    "puddle-derby": ("#8df0dc", "#128f8a", ("PUDDLE", "DERBY"), "splash", (("TARNWICK", "#f6f3ec"), ("KELVORA", "#7fd858"))),
    "sunset-scramble": ("#ff9f7a", "#e0303f", ("SUNSET", "SCRAMBLE"), "stripes", (("SKARN", "#f6f3ec"), ("BRAKK", "#d7ff3c")))}


def picture(path):
    return Image.open(PICTURES / path).convert("RGBA")


def plain(size, color, alpha=255):
    return Image.new("RGBA", size, tuple(int(color[i:i + 2], 16) for i in (1, 3, 5)) + (alpha,))


def gradient(size, top, bottom):
    down = np.linspace(0, 1, size[1])[:, None] * np.ones(size[0])
    return Image.fromarray(np.uint8(mix(rgb(top) * np.ones((*down.shape, 3)), rgb(bottom), down) * 255)).convert("RGBA")


def stencil(size, draw):
    mask = Image.new("L", size)
    draw(ImageDraw.Draw(mask))
    return mask


def pour(ground, mask, paint):
    if isinstance(paint, str):
        paint = plain(ground.size, paint)
    ground.alpha_composite(Image.composite(paint, Image.new("RGBA", ground.size), mask))


def grown(mask, by):
    """The same shape with a round border."""
    far = mask.filter(ImageFilter.GaussianBlur(by * 0.62))
    return far.point(lambda value: min(255, max(0, (value - 18) * 9)))


def star(x, y, size, turn=0.0, points=5, waist=0.45):
    return [(x + (size if i % 2 == 0 else size * waist) * math.sin(turn + math.pi * i / points),
             y - (size if i % 2 == 0 else size * waist) * math.cos(turn + math.pi * i / points)) for i in range(2 * points)]


def emblem(draw, kind, wide, tall):
    """What stands behind the letters, white on black."""
    x, y = wide / 2, tall / 2
    if kind == "sun":
        for i in range(18):
            draw.polygon([(x + r * math.cos(a), y * 0.92 + r * math.sin(a)) for r, a in
                          ((tall * 0.30, i * math.tau / 18 - 0.13), (tall * 0.45, i * math.tau / 18), (tall * 0.30, i * math.tau / 18 + 0.11))], 255)
        draw.ellipse([x - tall * 0.34, y * 0.92 - tall * 0.34, x + tall * 0.34, y * 0.92 + tall * 0.34], 255)
    elif kind == "stars":
        draw.polygon(star(x, y * 1.02, tall * 0.48, -0.1), 255)
        for i, (dx, dy, size) in enumerate(((-0.36, -0.26, 0.11), (0.38, -0.28, 0.14), (0.42, 0.22, 0.08), (-0.42, 0.24, 0.09))):
            draw.polygon(star(x + dx * wide, y + dy * tall, size * tall, 0.3 * i), 255)
    elif kind == "bubbles":
        for dx, dy, size in ((-0.02, -0.02, 0.44), (-0.30, -0.27, 0.12), (0.30, -0.30, 0.15), (0.40, -0.10, 0.07), (-0.41, -0.02, 0.07)):
            draw.ellipse([x + dx * wide - size * tall, y + dy * tall - size * tall, x + dx * wide + size * tall, y + dy * tall + size * tall], 255)
    elif kind == "speed":
        for i in range(7):
            left, top = wide * (0.03 + 0.045 * (i * 3 % 5)), tall * (0.14 + 0.105 * i)
            draw.polygon([(left, top + tall * 0.05), (left + wide * 0.5, top), (left + wide * 0.5, top + tall * 0.075), (left + wide * 0.02, top + tall * 0.075)], 255)
    elif kind == "splash":
        for i in range(13):
            angle, far = math.pi * (1.04 + 0.92 * i / 12), tall * (0.36 + 0.14 * (i * 5 % 4) / 3)
            for step in range(9):
                r = tall * (0.085 - 0.006 * step)
                px, py = x + math.cos(angle) * far * step / 8 * 1.9, y * 1.12 + math.sin(angle) * far * step / 8
                draw.ellipse([px - r, py - r, px + r, py + r], 255)
    elif kind == "stripes":
        draw.ellipse([x - tall * 0.46, y - tall * 0.48, x + tall * 0.46, y + tall * 0.44], 255)
        for i in range(5):
            top = y + tall * (0.02 + 0.085 * i)
            draw.rectangle([0, top, wide, top + tall * (0.014 + 0.007 * i)], 0)


def letters(size, lines):
    """Two lines that lean uphill, each as wide as there is room for."""
    wide, tall = size
    mask = Image.new("L", size)
    room, top = [0.46, 0.46], tall * 0.09
    if len(lines[1]) <= 4:
        room = [0.42, 0.50]
    for line, share in zip(lines, room):
        face = ImageFont.truetype(FONT, 400)
        left, up, right, down = face.getbbox(line)
        ink = Image.new("L", (right - left, down - up))
        ImageDraw.Draw(ink).text((-left, -up), line, 255, face)
        high = tall * share * 0.86
        across = min(wide * 0.80, ink.width * high / ink.height * 1.12)
        ink = ink.resize((int(across), int(high)), Image.LANCZOS)
        mask.paste(255, (int((wide - across) / 2), int(top)), ink)
        top += tall * share * 0.95
    return mask.rotate(4, Image.BICUBIC)


def logo(name):
    light, dark, lines, kind, _ = LOOKS[name]
    size = 640 * FINER, 320 * FINER
    back = stencil(size, lambda draw: emblem(draw, kind, *size))
    text = letters(size, lines)
    ground = Image.new("RGBA", size)
    border = 7 * FINER
    pour(ground, grown(ImageChops.lighter(back, grown(text, border)), border), INK)
    pour(ground, back, gradient(size, light, dark))
    pour(ground, grown(text, border * 1.5), INK)
    low = ImageChops.offset(text, 0, 5 * FINER)
    pour(ground, low, dark)
    pour(ground, text, gradient(size, "#ffffff", light))
    upper = ImageChops.multiply(text, ImageChops.offset(text, 0, 3 * FINER))
    pour(ground, ImageChops.subtract(text, upper), "#ffffff")
    return ground.resize((640, 320), Image.LANCZOS)


def splash(name, level):
    """The landscape, brighter where the rider is and dark at the foot, where words stand."""
    light, dark, *_ = LOOKS[name]
    land = np.asarray(level.convert("RGB")) / 255
    tall, wide = land.shape[:2]
    down, across = np.mgrid[0:tall, 0:wide] / np.array([tall, wide])[:, None, None]
    grey = land.mean(axis=2, keepdims=True)
    land = grey + (land - grey) * 1.25
    far = np.hypot((across - 0.5) * 1.2, down - 0.42)
    land += 0.34 * np.exp(-(far / 0.30) ** 2)[..., None] * rgb(light)
    angle = np.arctan2(down - 0.42, (across - 0.5) * 1.3)
    beams = smooth(0.2, 0.9, np.cos(angle * 13 + 0.4)) * smooth(0.1, 0.6, far)
    land += 0.10 * beams[..., None] * rgb(light)
    land = mix(land, rgb(dark) * 0.35, 0.55 * smooth(0.45, 1.0, far))
    land = mix(land, rgb("#1b2027"), 0.85 * smooth(0.72, 1.0, down))
    return land


def rider(name, flying):
    """With a glow of the event's colour around him, and earth that flies off the wheels."""
    light, dark, *_ = LOOKS[name]
    mask = flying.getchannel("A")
    ground = Image.new("RGBA", flying.size)
    glow = mask.filter(ImageFilter.GaussianBlur(16)).point(lambda value: int(value * 0.55))
    pour(ground, glow, light)
    box = mask.getbbox()
    dice = np.random.default_rng(len(name))
    draw = ImageDraw.Draw(ground)
    for _ in range(90):
        share = dice.random() ** 1.6
        x = box[0] + (box[2] - box[0]) * (0.16 - 0.30 * share + 0.06 * dice.normal())
        y = box[3] - (box[3] - box[1]) * (0.12 - 0.16 * share + 0.10 * dice.normal() * (0.3 + share))
        r = 2 + 8 * dice.random() * (1 - 0.6 * share)
        shade = mix(rgb("#5a3a22"), rgb("#c98a4b"), dice.random())
        draw.polygon([(x + r * (0.7 + 0.5 * dice.random()) * math.cos(a), y + r * (0.7 + 0.5 * dice.random()) * math.sin(a))
                      for a in np.arange(0, math.tau, 1.05)], tuple(int(v * 255) for v in np.ravel(shade)) + (255,))
    ground.alpha_composite(flying)
    return ground


def word(text, color, high):
    """A sponsor's name on its plate."""
    face = ImageFont.truetype(FONT, int(high * 0.62) * FINER)
    left, up, right, down = face.getbbox(text)
    high *= FINER
    lean = high * 0.22
    size = int(right - left + high * 0.7 + lean), int(high)
    ground = Image.new("RGBA", size)
    draw = ImageDraw.Draw(ground)
    draw.polygon([(lean, 0), (size[0], 0), (size[0] - lean, size[1]), (0, size[1])], color)
    bright = rgb(color).mean() > 0.45
    draw.text(((size[0] - right - left) / 2, (size[1] - down - up) / 2), text, INK if bright else CREAM, face)
    return ground.resize((size[0] // FINER, size[1] // FINER), Image.LANCZOS)


def sponsors(name):
    plates = [word(text, color, 84) for text, color in LOOKS[name][4]]
    ground = Image.new("RGBA", (960, 160))
    gap = 40
    x = (960 - sum(plate.width for plate in plates) - gap * (len(plates) - 1)) // 2
    for plate in plates:
        ground.alpha_composite(plate, (x, 38))
        x += plate.width + gap
    return ground


def rays(size, light, dark, middle=(0.5, 0.5), count=16):
    """A round burst for things to stand before."""
    down, across = np.mgrid[0:size[1], 0:size[0]]
    dx, dy = across - size[0] * middle[0], down - size[1] * middle[1]
    beams = smooth(-0.15, 0.15, np.cos(np.arctan2(dy, dx) * count))
    far = np.hypot(dx, dy) / max(size)
    return mix(mix(rgb(dark) * np.ones((*far.shape, 3)), rgb(light), 0.25 + 0.45 * beams), rgb(light), smooth(0.4, 0, far) * 0.7)


def fit(image, wide, tall):
    image = image.crop(image.getchannel("A").getbbox())
    share = min(wide / image.width, tall / image.height)
    return image.resize((int(image.width * share), int(image.height * share)), Image.LANCZOS)


def put(ground, thing, x, y):
    """Centred there, with a shadow below."""
    left, top = int(x - thing.width / 2), int(y - thing.height / 2)
    shadow = Image.new("L", ground.size)
    shadow.paste(thing.getchannel("A"), (left + 4, top + 10))
    pour(ground, shadow.filter(ImageFilter.GaussianBlur(8)).point(lambda value: int(value * 0.5)), INK)
    ground.alpha_composite(thing, (max(left, 0), max(top, 0)))


def sticker(name, thing, size=384):
    """A round one: a thing before a burst, in a thick border."""
    light, dark, *_ = LOOKS[name]
    fine = size * FINER
    ground = Image.new("RGBA", (fine, fine))
    disc = lambda inset: stencil((fine, fine), lambda draw: draw.ellipse([inset, inset, fine - inset, fine - inset], 255))
    teeth = stencil((fine, fine), lambda draw: draw.polygon(star(fine / 2, fine / 2, fine * 0.495, points=24, waist=0.92), 255))
    pour(ground, teeth, INK)
    pour(ground, disc(fine * 0.055), CREAM)
    burst = Image.fromarray(np.uint8(np.clip(rays((fine, fine), light, dark), 0, 1) * 255)).convert("RGBA")
    pour(ground, disc(fine * 0.085), burst)
    put(ground, fit(thing, fine * 0.62, fine * 0.62), fine / 2, fine / 2)
    return ground.resize((size, size), Image.LANCZOS)


def side(name, person):
    """Who invites: cut off below, in the event's light."""
    light, dark, *_ = LOOKS[name]
    figure = picture(f"Streamable/CharacterPortraits/{person}/large_left.png")
    ground = Image.new("RGBA", figure.size)
    glow = figure.getchannel("A").filter(ImageFilter.GaussianBlur(14)).point(lambda value: int(value * 0.7))
    pour(ground, glow, light)
    ground.alpha_composite(figure)
    return ground


def prizes(name):
    light, dark, *_ = LOOKS[name]
    size = 960, 480
    ground = Image.fromarray(np.uint8(np.clip(rays(size, light, dark, (0.5, 0.55), 20), 0, 1) * 255)).convert("RGBA")
    for file, x, y, wide in (("crate_gold", 0.20, 0.60, 270), ("crate_gold", 0.80, 0.60, 270), ("gold_bag", 0.36, 0.76, 170),
                             ("crate_gold", 0.50, 0.48, 380), ("gold_handful", 0.66, 0.80, 170)):
        put(ground, fit(picture(f"rewards/{file}.png"), wide, wide), x * size[0], y * size[1])
    return ground.convert("RGB")


def codes(name):
    """A can, and a code that is nearly complete."""
    light, dark, *_ = LOOKS[name]
    size = 960, 320
    ground = Image.fromarray(np.uint8(np.clip(rays(size, light, dark, (0.16, 0.5), 18), 0, 1) * 255)).convert("RGBA")
    friend = fit(picture("victories/kelvora-can.png"), 320, 300)
    put(ground, friend, 170, 320 - friend.height / 2)
    face = ImageFont.truetype(FONT, 84)
    draw = ImageDraw.Draw(ground)
    for i, letter in enumerate("K??V?R?"):
        x = 352 + i * 82
        draw.rounded_rectangle([x, 106, x + 72, 214], 12, INK)
        draw.rounded_rectangle([x + 4, 110, x + 68, 210], 9, CREAM if letter != "?" else light)
        draw.text((x + 35, 158), letter, INK, face, anchor="mm")
    corners = stencil(size, lambda pen: pen.rounded_rectangle([0, 0, size[0] - 1, size[1] - 1], 28, 255))
    ground.putalpha(corners)
    return ground


def glyph(kind):
    """Things that have no picture yet, in the colours of paper and ink."""
    size = 512
    ground = Image.new("RGBA", (size, size))
    draw = ImageDraw.Draw(ground)
    if kind == "ticket":
        draw.rounded_rectangle([24, 136, 488, 376], 28, INK)
        draw.rounded_rectangle([40, 152, 472, 360], 18, "#ffb02e")
        draw.rectangle([340, 152, 350, 360], INK)
        for y in (152, 360):
            draw.ellipse([321, y - 24, 369, y + 24], INK)
        draw.polygon(star(190, 260, 84), INK)
        draw.polygon(star(190, 258, 62), CREAM)
        ground = ground.rotate(14, Image.BICUBIC)
    elif kind == "clock":
        draw.rounded_rectangle([212, 12, 300, 90], 14, INK)
        draw.rounded_rectangle([226, 24, 286, 90], 8, "#ff8a2b")
        draw.ellipse([56, 72, 456, 472], INK)
        draw.ellipse([76, 92, 436, 452], "#ff8a2b")
        draw.ellipse([108, 124, 404, 420], CREAM)
        for i in range(12):
            a = i * math.tau / 12
            draw.line([256 + 118 * math.cos(a), 272 + 118 * math.sin(a), 256 + 138 * math.cos(a), 272 + 138 * math.sin(a)], INK, 9)
        draw.line([256, 272, 330, 190], "#f3560b", 20)
        draw.line([256, 272, 256, 172], INK, 16)
        draw.ellipse([234, 250, 278, 294], INK)
    elif kind == "star":
        draw.polygon(star(256, 270, 240), INK)
        draw.polygon(star(256, 268, 204), "#ffc93c")
        draw.polygon(star(256, 262, 120), "#ffe9a8")
    elif kind == "places":
        face = ImageFont.truetype(FONT, 120)
        for x, top, color, number in ((28, 250, "#c3ccd6", "2"), (332, 300, "#c98a5a", "3"), (180, 150, "#ffc93c", "1")):
            draw.rounded_rectangle([x, top, x + 152, 470], 16, INK)
            draw.rounded_rectangle([x + 12, top + 12, x + 140, 458], 8, color)
            draw.text((x + 74, top + 86), number, INK, face, anchor="mm")
        draw.polygon(star(256, 80, 66), INK)
        draw.polygon(star(256, 79, 48), "#ffc93c")
    elif kind == "code":
        face = ImageFont.truetype(FONT, 150)
        draw.rounded_rectangle([20, 150, 492, 362], 30, INK)
        for i, letter in enumerate("K?V"):
            draw.rounded_rectangle([40 + 148 * i, 170, 176 + 148 * i, 342], 16, CREAM if letter != "?" else "#7fd858")
            draw.text((106 + 148 * i, 258), letter, INK, face, anchor="mm")
    elif kind == "flag":
        draw.rounded_rectangle([74, 30, 102, 486], 12, INK)
        draw.rectangle([96, 46, 464, 306], INK)
        for i in range(24):
            if (i % 6 + i // 6) % 2 == 0:
                draw.rectangle([104 + i % 6 * 59, 54 + i // 6 * 61, 162 + i % 6 * 59, 114 + i // 6 * 61], CREAM)
    return ground


def instruction(thing, light, dark, wide=0.80):
    """A picture for the pages of rules."""
    size = 256 * FINER
    ground = Image.new("RGBA", (size, size))
    shape = lambda inset, corner: stencil((size, size), lambda draw: draw.rounded_rectangle([inset, inset, size - inset, size - inset], corner, 255))
    pour(ground, shape(4, 90), INK)
    burst = Image.fromarray(np.uint8(np.clip(rays((size, size), light, dark), 0, 1) * 255)).convert("RGBA")
    pour(ground, shape(18, 78), burst)
    put(ground, fit(thing, size * wide, size * wide * 0.92), size / 2, size / 2)
    return ground.resize((256, 256), Image.LANCZOS)


def make(folder):
    for name in LOOKS:
        save(f"{EVENTS}{name}-logo.png", logo(name))
        save(f"{EVENTS}{name}-splash.jpg", splash(name, Image.open(folder / f"{name}-level.png")))
        save(f"{EVENTS}{name}-rider.png", rider(name, Image.open(folder / f"{name}-rider.png").convert("RGBA")))
        save(f"{EVENTS}{name}-sponsor.png", sponsors(name))
    for name, person, thing in (("dust-cup", "kelune", picture("rewards/crate_gold.png")), ("star-jam", "mirsol", glyph("star")),
                                ("kelvora-open", "zaviro", picture("victories/kelvora-can.png"))):
        save(f"{EVENTS}{name}-side.png", side(name, person))
        save(f"{EVENTS}{name}-decal.png", sticker(name, thing))
    save(f"{EVENTS}kelvora-open-prizes.jpg", prizes("kelvora-open"))
    save(f"{EVENTS}kelvora-open-codes.png", codes("kelvora-open"))

    orange, violet, blue, green = ("#ffb02e", "#f3560b"), ("#b58cff", "#5a2fc0"), ("#7fd6f5", "#1b6f9a"), ("#a6e07a", "#2a7a3a")
    bike = lambda paint: picture(f"bikes/specials/{paint}.png")
    for name, thing, colors in (
            ("tier-1", bike("hx125_ember"), orange), ("tier-2", bike("rill250_pine"), blue), ("lent-bike", bike("hx85_ember"), violet),
            ("own-hx125", bike("hx125_ember"), green), ("own-puddle110", bike("puddle110_pine"), green),
            ("tickets", glyph("ticket"), blue), ("free", glyph("flag"), green), ("times", glyph("clock"), blue), ("stars", glyph("star"), violet),
            ("track", picture("rewards/gold_bag.png"), green), ("star-track", picture("rewards/gold_bag.png"), violet),
            ("crates", picture("rewards/crate_gold.png"), orange), ("thanks", picture("rewards/crate_medium.png"), orange),
            ("places", glyph("places"), blue), ("draw", picture("rewards/crate_gold.png"), green), ("code", glyph("code"), green)):
        save(f"{EVENTS}info-{name}.png", instruction(thing, *colors))


if __name__ == "__main__":
    make(pathlib.Path(sys.argv[1]))
