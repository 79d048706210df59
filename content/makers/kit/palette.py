"""The texture of a model: small cells of plain colour, and places for pictures such as decals.

A model has one material and one texture. Recolouring it means another texture with the same layout, so a paint job is a
small PNG. A second texture tells rough from shiny and metal from the rest.
"""
import os

import cairo

CELL = 32
FONT = "Roboto Condensed"


class Palette:
    def __init__(self, name, size=512, grid=16):
        """`grid` cells fit in a row; pictures go below the rows of cells."""
        self.name, self.size, self.grid = name, size, grid
        self.colors = {}
        self.pictures = {}

    def color(self, name, color, rough=0.5, metal=0.0):
        """`color` is "#rrggbb". The order in which colours are first named fixes their place."""
        self.colors[name] = (color, rough, metal)
        return self

    def picture(self, name, place, draw, rough=0.4):
        """`place` is (x, y, width, height) in pixels from the top left. `draw(context, width, height)` paints it."""
        self.pictures[name] = (place, draw, rough)
        return self

    def uv(self, paint, within=None):
        """Texture coordinates of a paint, v up. `within` are 0..1 places inside a picture, bottom left first."""
        if paint in self.pictures:
            x, y, width, height = self.pictures[paint][0]
            u, v = (0.5, 0.5) if within is None else within
            # Half a pixel of margin keeps the neighbours out.
            return ((x + 0.5 + u * (width - 1)) / self.size, 1 - (y + 0.5 + (1 - v) * (height - 1)) / self.size)
        if paint not in self.colors:
            raise KeyError(f"paint '{paint}' is not in the palette '{self.name}': {', '.join(self.colors)}")
        index = list(self.colors).index(paint)
        return (((index % self.grid) + 0.5) * CELL / self.size, 1 - (index // self.grid + 0.5) * CELL / self.size)

    def save(self, folder):
        """Writes NAME.png and returns its path."""
        return self._draw(os.path.join(folder, self.name + ".png"), lambda color, rough, metal: rgb(color), True, 1)

    def save_surface(self, folder, name):
        """Writes the second texture, a quarter as fine: green is rough, blue is metal."""
        return self._draw(os.path.join(folder, name + ".png"), lambda color, rough, metal: (1, rough, metal), False, 4)

    def _draw(self, path, pick, with_pictures, shrink):
        surface = cairo.ImageSurface(cairo.FORMAT_RGB24, self.size // shrink, self.size // shrink)
        context = cairo.Context(surface)
        context.scale(1 / shrink, 1 / shrink)
        for index, values in enumerate(self.colors.values()):
            context.set_source_rgb(*pick(*values))
            context.rectangle(index % self.grid * CELL, index // self.grid * CELL, CELL, CELL)
            context.fill()
        for (x, y, width, height), draw, rough in self.pictures.values():
            context.save()
            context.rectangle(x, y, width, height)
            context.clip()
            context.translate(x, y)
            if with_pictures:
                draw(context, width, height)
            else:
                context.set_source_rgb(1, rough, 0)
                context.paint()
            context.restore()
        os.makedirs(os.path.dirname(path), exist_ok=True)
        # In one go: makers that run at the same time share textures.
        temporary = f"{path}.{os.getpid()}"
        surface.write_to_png(temporary)
        os.replace(temporary, path)
        return path


def rgb(color):
    return tuple(int(color[i:i + 2], 16) / 255 for i in (1, 3, 5))


def fill(context, color):
    context.set_source_rgb(*rgb(color))
    context.paint()


def polygon(context, color, points):
    context.set_source_rgb(*rgb(color))
    context.move_to(*points[0])
    for point in points[1:]:
        context.line_to(*point)
    context.close_path()
    context.fill()


def lettering(context, text, color, x, y, height, slant=True, outline=None, width=None):
    """Bold condensed capitals, centred on (x, y), `height` tall, squeezed to `width` where one is given."""
    context.save()
    context.select_font_face(FONT, cairo.FONT_SLANT_ITALIC if slant else cairo.FONT_SLANT_NORMAL,
                             cairo.FONT_WEIGHT_BOLD)
    context.set_font_size(height / 0.711)
    box = context.text_extents(text)
    context.translate(x, y)
    if width and box.width > width:
        context.scale(width / box.width, 1)
    context.move_to(-box.x_bearing - box.width / 2, -box.y_bearing - box.height / 2)
    context.text_path(text)
    if outline:
        context.set_source_rgb(*rgb(outline))
        context.set_line_width(height * 0.16)
        context.set_line_join(cairo.LINE_JOIN_ROUND)
        context.stroke_preserve()
    context.set_source_rgb(*rgb(color))
    context.fill()
    context.restore()
