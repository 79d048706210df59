"""The box that rewards come in. The lid is an object of its own and turns about its hinge; each kind of box has its own
texture with the same layout."""
import os

from kit import export
from kit.palette import Palette, fill, lettering, polygon
from kit.shape import box, join, lathe, plate, rod, rounded

KINDS = {"small": ("#a9713f", "#5b3d26", "#9aa1a8", "#f3661b"),
         "medium": ("#3b4452", "#20262f", "#9aa1a8", "#ffb02e"),
         "large": ("#f3661b", "#a93703", "#272d37", "#ffe9c9"), "gold": ("#ffc93c", "#b97a12", "#fff3d6", "#272d37")}


def colors(kind):
    main, shade, metal, mark = KINDS[kind]
    p = Palette("crate_" + kind, 256, 8)
    p.color("Main", main, 0.5).color("Shade", shade, 0.6).color("Metal", metal, 0.35, 0.8).color("Mark", mark, 0.4)
    p.color("Dark", "#15171b", 0.8).color("Inside", "#ffe9a8", 0.9)

    def sign(c, w, h):
        fill(c, main)
        polygon(c, shade, [(0, h * 0.8), (w, h * 0.62), (w, h * 0.84), (0, h)])
        lettering(c, "DUSTLINE", mark, w / 2, h * 0.44, h * 0.34, width=w * 0.84)

    return p.picture("Sign", (0, 48, 256, 112), sign)


def make():
    wide, deep, tall = 1.0, 0.66, 0.52
    body = box(wide, deep, tall, 0.02).moved(z=tall / 2 + 0.04).painted("Main")
    body = body.printed("Sign", (wide / 2, 0.10, -wide / 2, 0.10 + wide * 112 / 256), "xz", facing=(0, 1, 0))
    body += plate([(-wide / 2 + 0.04, -deep / 2 + 0.04), (wide / 2 - 0.04, -deep / 2 + 0.04),
                   (wide / 2 - 0.04, deep / 2 - 0.04), (-wide / 2 + 0.04, deep / 2 - 0.04)], 0.01, 0,
                   "z").moved(z=tall + 0.042).painted("Inside")
    lid = box(wide + 0.03, deep + 0.03, 0.15, 0.025).moved(z=0.075).painted("Main")
    lid += box(wide * 0.5, deep * 0.5, 0.03, 0.01).moved(z=0.155).painted("Shade")
    corners = join()
    for x in (-wide / 2, wide / 2):
        for y in (-deep / 2, deep / 2):
            corners += (box(0.09, 0.09, tall * 0.96, 0.012).moved(x * 0.97, y * 0.955, tall / 2 + 0.04)
                        .painted("Metal"))
            body += lathe([(0, 0.045), (0.05, 0.04)], 8, "z").moved(x * 0.85, y * 0.8, 0).painted("Dark")
            lid += box(0.11, 0.11, 0.16, 0.015).moved(x * 0.98, y * 0.97, 0.078).painted("Metal")
    for x in (-0.28, 0.28):
        lid += box(0.09, deep + 0.05, 0.17, 0.008).moved(x, 0, 0.078).painted("Shade")
        lid += box(0.07, 0.03, 0.12, 0.01).moved(x, deep / 2 + 0.035, 0.01).painted("Metal")
        body += box(0.09, 0.02, tall * 0.9, 0.005).moved(x, -deep / 2 - 0.005, tall / 2 + 0.04).painted("Shade")
    for side in (-1, 1):
        handle = rod((side * (wide / 2 + 0.04), -0.12, 0.36), (side * (wide / 2 + 0.04), 0.12, 0.36), 0.016, 8)
        body += (handle + plate(rounded([(-0.15, 0.32), (0.15, 0.32), (0.15, 0.40), (-0.15, 0.40)], 0.02), 0.03,
                                0.004)
                 .moved(x=side * wide / 2)).painted("Metal")
    for kind in list(KINDS)[1:]:
        colors(kind).save(os.path.join(export.MODELS, "Props"))
    hinge = (0, -deep / 2, tall + 0.045)
    shapes = {"Box": body + corners, "Lid": lid.moved(0, 0, tall + 0.045)}
    made = list(export.assemble(shapes, colors("small"), export.material(colors("small"), "Props"),
                                {"Lid": hinge}, strength=0.2).values())
    export.save("Props/crate", made, keep_places=True)
    return made
