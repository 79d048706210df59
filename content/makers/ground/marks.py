"""What is painted on the road where a move is due: white on clear ground, coloured by the game."""
import math
import os

import cairo

FOLDER = os.path.join(os.path.dirname(__file__), "../../Materials")
SIZE = 256  # as wide as the mark; pictures repeat along the road


def picture(name, draw):
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, SIZE, SIZE)
    context = cairo.Context(surface)
    context.scale(SIZE, SIZE)
    context.set_source_rgba(1, 1, 1, 1)
    draw(context)
    os.makedirs(FOLDER, exist_ok=True)
    surface.write_to_png(os.path.join(FOLDER, name + ".png"))


def rails(context, strength=0.8):
    """Thin lines along both edges."""
    context.set_source_rgba(1, 1, 1, strength)
    for x in (0.02, 0.94):
        context.rectangle(x, 0, 0.04, 1)
    context.fill()


def chevron(context, top, height, thick, strength):
    """Points ahead, which is towards the picture's lower edge."""
    context.set_source_rgba(1, 1, 1, strength)
    context.move_to(0.12, top)
    for x, y in ((0.5, height), (0.88, 0), (0.88, thick), (0.5, height + thick), (0.12, thick)):
        context.line_to(x, top + y)
    context.fill()


def landing(context):
    for i in range(3):
        chevron(context, 0.04 + i / 3, 0.12, 0.11, 0.75)


def scrub(context):
    """Slanted bars: lay it flat."""
    context.set_source_rgba(1, 1, 1, 0.7)
    for i in range(-2, 4):
        x = i / 3
        context.move_to(x, 1)
        for u, v in ((x + 0.14, 1), (x + 0.14 + 0.66, 0), (x + 0.66, 0)):
            context.line_to(u, v)
    context.save()
    context.clip()
    context.rectangle(0.12, 0, 0.76, 1)
    context.fill()
    context.restore()


def trick(context):
    context.set_source_rgba(1, 1, 1, 0.85)
    for corner in range(10):
        angle, radius = math.pi * corner / 5 + math.pi / 2, 0.34 if corner % 2 == 0 else 0.15
        context.line_to(0.5 + radius * math.cos(angle), 0.5 + radius * math.sin(angle))
    context.fill()


def corner(context):
    """The line to hold, strong at its outer edge. It lies at the inside of the bend; a slide stretches it outwards."""
    for i in range(24):
        x = 0.06 + 0.15 * i / 24
        context.set_source_rgba(1, 1, 1, min(0.35 + 0.65 * (i / 18) ** 1.5, (24 - i) / 4))
        context.rectangle(x, 0, 0.15 / 24 + 0.002, 0.62)
        context.fill()


def corner_edge(context):
    """The outside of the bend, where a slide has gone too far."""
    context.set_source_rgba(1, 1, 1, 0.8)
    context.rectangle(0.95, 0, 0.03, 1)
    context.fill()


def engaged(context):
    """Arrows that shoot ahead, each with a fading tail."""
    pixel, tail, point = 1 / SIZE, 0.42, 0.16
    for column in range(10, SIZE - 10):
        head = point * (1 - abs(2 * column * pixel - 1))
        for tip in (0.25 + head, 0.75 + head, 1.25 + head):  # the picture repeats
            glow = cairo.LinearGradient(0, tip - tail, 0, tip)
            glow.add_color_stop_rgba(0, 1, 1, 1, 0.1)
            glow.add_color_stop_rgba(1, 1, 1, 1, 0.95)
            context.set_source(glow)
            context.rectangle(column * pixel, tip - tail, pixel, tail)
            context.fill()


def penalty(context):
    context.set_source_rgba(1, 1, 1, 0.9)
    for i in (0, 0.5):
        context.rectangle(0.04, i, 0.92, 0.3)
    context.fill()


def make():
    picture("feedback-texture-landing", landing)
    picture("feedback-texture-scrub", scrub)
    picture("feedback-texture-trick", trick)
    picture("feedback-texture-corner", corner)
    picture("feedback-texture-outline", rails)
    picture("feedback-texture-corner-edge", corner_edge)
    picture("feedback-texture-engaged", engaged)
    picture("feedback-texture-corner-line-penalty", penalty)
