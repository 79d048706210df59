"""The texture that all props share."""
from kit.palette import Palette, fill, lettering, polygon

GRAPHITE, ORANGE, CREAM = "#272d37", "#f3661b", "#f6f3ec"


def palette():
    p = Palette("props", 512, 16)
    p.color("Graphite", GRAPHITE, 0.6).color("GraphiteLight", "#3b4452", 0.6).color("GraphiteDark", "#171b21", 0.7)
    p.color("Orange", ORANGE, 0.45).color("OrangeDark", "#a93703", 0.5).color("Cream", CREAM, 0.6)
    p.color("Concrete", "#7d766c", 0.9).color("ConcreteDark", "#5f5a54", 0.9).color("Steel", "#9aa1a8", 0.4, 0.7)
    p.color("SteelDark", "#565c63", 0.45, 0.7).color("Rubber", "#1c1c1e", 0.95).color("Wood", "#a9713f", 0.8)
    p.color("WoodDark", "#6f4526", 0.8).color("Red", "#c9302c", 0.45).color("Blue", "#2466b8", 0.45).color("Green", "#2e9a55", 0.5)
    p.color("Yellow", "#e0a92e", 0.45).color("Light", "#fff3d6", 0.3).color("Sand", "#b87a4a", 1.0).color("SandDark", "#8f5a36", 1.0)
    p.color("RockRed", "#a65a38", 1.0).color("RockFar", "#c98d66", 1.0).color("SkyLow", "#ffcb87", 1.0).color("White", "#ffffff", 0.4)
    p.color("Black", "#101114", 0.6).color("Canvas", "#8d8064", 0.95).color("CanvasDark", "#71664f", 0.95)
    p.picture("Sky", (0, 96, 64, 256), _sky, 1.0)
    p.picture("Banner", (72, 96, 280, 96), lambda c, w, h: _banner(c, w, h, "HALBREK", ORANGE, CREAM))
    p.picture("BannerGreen", (72, 200, 280, 96), lambda c, w, h: _banner(c, w, h, "TARNWICK", "#1f8a4c", "#f6f0dc"))
    p.picture("Can", (360, 96, 144, 160), _can, 0.3)
    p.picture("Chequers", (72, 304, 128, 64), _chequers)
    p.picture("One", (208, 304, 64, 64), lambda c, w, h: _number(c, w, h, "1"))
    p.picture("Two", (280, 304, 64, 64), lambda c, w, h: _number(c, w, h, "2"))
    p.picture("Three", (352, 304, 64, 64), lambda c, w, h: _number(c, w, h, "3"))
    p.picture("Four", (424, 304, 64, 64), lambda c, w, h: _number(c, w, h, "4"))
    p.picture("Dirt", (72, 380, 200, 100), lambda c, w, h: _banner(c, w, h, "DUSTLINE", GRAPHITE, ORANGE))
    return p


def _sky(c, w, h):
    import cairo
    colors = cairo.LinearGradient(0, 0, 0, h)
    for at, (r, g, b) in ((0, (0x3f, 0x7f, 0xb0)), (0.45, (0x9d, 0xbf, 0xc4)), (0.8, (0xff, 0xdc, 0xa0)),
                          (1, (0xff, 0xb8, 0x69))):
        colors.add_color_stop_rgb(at, r / 255, g / 255, b / 255)
    c.set_source(colors)
    c.paint()


def _banner(c, w, h, text, ground, ink):
    fill(c, ground)
    polygon(c, ink, [(0, h * 0.90), (w, h * 0.80), (w, h * 0.88), (0, h * 0.98)])
    lettering(c, text, ink, w / 2, h * 0.46, h * 0.46, width=w * 0.86)


def _can(c, w, h):
    fill(c, "#12161d")
    polygon(c, ORANGE, [(0, h * 0.66), (w, h * 0.40), (w, h * 0.78), (0, h)])
    polygon(c, "#ffb02e", [(0, h * 0.60), (w, h * 0.34), (w, h * 0.40), (0, h * 0.66)])
    c.save()
    c.translate(w * 0.5, h * 0.36)
    c.rotate(-1.5708)
    lettering(c, "VOLTA", CREAM, 0, 0, w * 0.26)
    c.restore()


def _chequers(c, w, h):
    fill(c, CREAM)
    for row in range(4):
        for column in range(8):
            if (row + column) % 2:
                polygon(c, "#16181c", [(column * w / 8, row * h / 4), ((column + 1) * w / 8, row * h / 4),
                                       ((column + 1) * w / 8, (row + 1) * h / 4),
                                       (column * w / 8, (row + 1) * h / 4)])


def _number(c, w, h, text):
    fill(c, GRAPHITE)
    lettering(c, text, CREAM, w / 2, h / 2, h * 0.72)
