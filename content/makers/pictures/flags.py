#!/usr/bin/python3
"""Draws the flags that teams carry, in content/pictures/locales/: simple ones, to be told apart at the size of a thumbnail.

Another country is a line in FLAGS, and one in Data/ImageData/LocaleIconDatabase.csv."""
import math
import pathlib

import cairo

FOLDER = pathlib.Path(__file__).resolve().parents[3] / "content" / "pictures" / "locales"
WIDTH, HEIGHT, RADIUS = 96, 72, 9

RED, WHITE, BLUE, GREEN, YELLOW, BLACK = "#d32f37", "#f6f3ec", "#24478f", "#1f8a4c", "#ffc93c", "#20242b"


class Flag:
    """A cloth of 4 by 3, whose corners are 0,0 and 1,1, y down. Lengths are parts of its height."""

    def __init__(self):
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, WIDTH, HEIGHT)
        self.pen = cairo.Context(self.surface)

    def color(self, color):
        self.pen.set_source_rgb(*(int(color[i : i + 2], 16) / 255 for i in (1, 3, 5)))

    def box(self, color, x, y, width, height):
        self.color(color)
        self.pen.rectangle(x * WIDTH, y * HEIGHT, width * WIDTH, height * HEIGHT)
        self.pen.fill()
        return self

    def shape(self, color, points):
        self.color(color)
        for x, y in points:
            self.pen.line_to(x * WIDTH, y * HEIGHT)
        self.pen.close_path()
        self.pen.fill()
        return self

    def line(self, color, width, *points):
        self.color(color)
        self.pen.set_line_width(width * HEIGHT)
        for x, y in points:
            self.pen.line_to(x * WIDTH, y * HEIGHT)
        self.pen.stroke()
        return self

    def disc(self, color, x, y, radius, start=0.0, end=1.0):
        self.color(color)
        self.pen.arc(x * WIDTH, y * HEIGHT, radius * HEIGHT, start * math.tau, end * math.tau)
        self.pen.fill()
        return self

    def star(self, color, x, y, radius, points=5, inner=0.4, turn=0.0):
        corners = []
        for i in range(points * 2):
            angle = math.tau * (i / points / 2 + turn) - math.pi / 2
            reach = radius if i % 2 == 0 else radius * inner
            corners.append((x + reach * math.cos(angle) * HEIGHT / WIDTH, y + reach * math.sin(angle)))
        return self.shape(color, corners)

    def save(self, name):
        """With round corners and a hem, so that white cloth has an edge."""
        cut = cairo.ImageSurface(cairo.FORMAT_ARGB32, WIDTH, HEIGHT)
        pen = cairo.Context(cut)
        for x, y, quarter in ((WIDTH, 0, 3), (WIDTH, HEIGHT, 0), (0, HEIGHT, 1), (0, 0, 2)):
            pen.arc(abs(x - RADIUS), abs(y - RADIUS), RADIUS, quarter * math.pi / 2, (quarter + 1) * math.pi / 2)
        pen.close_path()
        pen.clip_preserve()
        pen.set_source_surface(self.surface)
        pen.paint()
        pen.set_source_rgba(0.05, 0.07, 0.1, 0.55)
        pen.set_line_width(5)
        pen.stroke()
        cut.write_to_png(str(FOLDER / f"{name}.png"))


def rows(*colors):
    flag = Flag()
    for i, color in enumerate(colors):
        flag.box(color, 0, i / len(colors), 1, 1 / len(colors) + 0.01)
    return flag


def columns(*colors):
    flag = Flag()
    for i, color in enumerate(colors):
        flag.box(color, i / len(colors), 0, 1 / len(colors) + 0.01, 1)
    return flag


def cross(ground, color, inner=None):
    flag = rows(ground)
    for shade, width in ((color, 0.2), (inner, 0.1)):
        if shade:
            flag.line(shade, width, (0.36, 0), (0.36, 1)).line(shade, width, (0, 0.5), (1, 0.5))
    return flag


def union(flag, width=1.0, height=1.0):
    """The British one, in the upper left corner."""
    flag.pen.save()
    flag.pen.rectangle(0, 0, width * WIDTH, height * HEIGHT)
    flag.pen.clip()
    flag.box(BLUE, 0, 0, 1, 1)
    for shade, thick in ((WHITE, 0.2), (RED, 0.08)):
        flag.line(shade, thick * height, (0, 0), (width, height)).line(shade, thick * height, (width, 0), (0, height))
    for shade, thick in ((WHITE, 0.34), (RED, 0.2)):
        flag.line(shade, thick * height, (width / 2, 0), (width / 2, height)).line(shade, thick * height, (0, height / 2), (width, height / 2))
    flag.pen.restore()
    return flag


def stars(flag, color, places, radius):
    for x, y in places:
        flag.star(color, x, y, radius)
    return flag


SOUTHERN_CROSS = [(0.74, 0.2), (0.62, 0.44), (0.86, 0.4), (0.74, 0.8)]


def united_states():
    flag = rows(*[RED, WHITE] * 4, RED).box(BLUE, 0, 0, 0.46, 5 / 9)
    return stars(flag, WHITE, [(0.08 + 0.1 * column, 0.09 + 0.125 * row) for row in range(4) for column in range(4)], 0.055)


def canada():
    leaf = [(0, -1), (0.2, -0.6), (0.42, -0.72), (0.34, -0.2), (0.62, -0.45), (0.7, -0.25), (1, -0.3), (0.86, 0.05), (1, 0.15), (0.5, 0.5), (0.55, 0.68), (0.07, 0.6), (0.07, 1)]
    outline = leaf + [(-x, y) for x, y in reversed(leaf)]
    flag = rows(WHITE).box(RED, 0, 0, 0.25, 1).box(RED, 0.75, 0, 0.25, 1)
    return flag.shape(RED, [(0.5 + x * 0.2, 0.5 + y * 0.32) for x, y in outline])


def south_korea():
    flag = rows(WHITE).disc(RED, 0.5, 0.5, 0.25, 0.5, 1).disc(BLUE, 0.5, 0.5, 0.25, 0, 0.5)
    flag.disc(RED, 0.5 - 0.125 * 0.75, 0.5, 0.125).disc(BLUE, 0.5 + 0.125 * 0.75, 0.5, 0.125)
    for x, y in ((-0.6, -0.45), (0.6, -0.45), (-0.6, 0.45), (0.6, 0.45)):  # from the middle, in heights
        outward = (x / math.hypot(x, y), y / math.hypot(x, y))
        for step in (-0.08, 0, 0.08):
            ends = [(x * 0.72 + outward[0] * step - outward[1] * side, y * 0.72 + outward[1] * step + outward[0] * side) for side in (-0.1, 0.1)]
            flag.line(BLACK, 0.05, *[(0.5 + end[0] * 0.75, 0.5 + end[1]) for end in ends])
    return flag


def south_africa():
    flag = rows(RED, BLUE)
    for color, width in ((WHITE, 0.42), (GREEN, 0.26)):
        flag.line(color, width, (-0.1, -0.1), (0.42, 0.5), (1.1, 0.5)).line(color, width, (-0.1, 1.1), (0.42, 0.5))
    return flag.shape(YELLOW, [(0, 0.2), (0.27, 0.5), (0, 0.8)]).shape(BLACK, [(0, 0.29), (0.19, 0.5), (0, 0.71)])


def world():
    flag = rows("#2b7fc2").disc(WHITE, 0.5, 0.5, 0.36).disc("#2b7fc2", 0.5, 0.5, 0.31)
    for squeeze in (0.0, 0.5):
        flag.pen.save()
        flag.pen.translate(WIDTH / 2, HEIGHT / 2)
        flag.pen.scale(max(squeeze, 0.001), 1)
        flag.pen.arc(0, 0, 0.33 * HEIGHT, 0, math.tau)
        flag.pen.restore()
        flag.color(WHITE)
        flag.pen.set_line_width(3.5)
        flag.pen.stroke()
    return flag.line(WHITE, 0.05, (0.26, 0.5), (0.74, 0.5))


FLAGS = {
    "ZZ": world,
    "AU": lambda: stars(union(rows(BLUE), 0.5, 0.5), WHITE, [(0.25, 0.77), *SOUTHERN_CROSS], 0.1),
    "BR": lambda: rows(GREEN).shape(YELLOW, [(0.5, 0.1), (0.92, 0.5), (0.5, 0.9), (0.08, 0.5)]).disc(BLUE, 0.5, 0.5, 0.23).line(WHITE, 0.05, (0.34, 0.44), (0.66, 0.56)),
    "CA": canada,
    "CN": lambda: stars(rows(RED).star(YELLOW, 0.22, 0.3, 0.2), YELLOW, [(0.42, 0.12), (0.5, 0.26), (0.5, 0.42), (0.42, 0.56)], 0.07),
    "DE": lambda: rows(BLACK, RED, YELLOW),
    "ES": lambda: rows(RED, YELLOW, YELLOW, RED).box(RED, 0.24, 0.4, 0.11, 0.2),
    "FI": lambda: cross(WHITE, BLUE),
    "FR": lambda: columns(BLUE, WHITE, RED),
    "GB": lambda: union(Flag()),
    "IT": lambda: columns(GREEN, WHITE, RED),
    "JP": lambda: rows(WHITE).disc(RED, 0.5, 0.5, 0.28),
    "KR": south_korea,
    "MA": lambda: rows(RED).star(GREEN, 0.5, 0.52, 0.3).star(RED, 0.5, 0.52, 0.15),
    "MX": lambda: columns(GREEN, WHITE, RED).disc("#8a5a2b", 0.5, 0.48, 0.11).disc(GREEN, 0.5, 0.52, 0.13, 0.05, 0.45),
    "NL": lambda: rows(RED, WHITE, BLUE),
    "NZ": lambda: stars(stars(union(rows(BLUE), 0.5, 0.5), WHITE, SOUTHERN_CROSS, 0.11), RED, SOUTHERN_CROSS, 0.075),
    "PL": lambda: rows(WHITE, RED),
    "PT": lambda: rows(RED).box(GREEN, 0, 0, 0.4, 1).disc(YELLOW, 0.4, 0.5, 0.18).disc(RED, 0.4, 0.5, 0.1),
    "RU": lambda: rows(WHITE, BLUE, RED),
    "SE": lambda: cross(BLUE, YELLOW),
    "TW": lambda: rows(RED).box(BLUE, 0, 0, 0.5, 0.5).star(WHITE, 0.25, 0.25, 0.19, 12, 0.6).disc(WHITE, 0.25, 0.25, 0.09),
    "US": united_states,
    "ZA": south_africa,
}


def make():
    FOLDER.mkdir(parents=True, exist_ok=True)
    for name, draw in FLAGS.items():
        draw().save(name)


if __name__ == "__main__":
    make()
