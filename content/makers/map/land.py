"""The landscape of the world map: a painted ground with things on it, in tiles, so that only those in view are drawn.

The map is dragged sideways by turning it about an axis high above it, so it is bent along a wide trough: `AXIS` is that
height, and the map's scene hangs the land there."""
import pathlib
import sys

import numpy as np
from PIL import Image

HERE = pathlib.Path(__file__).resolve().parent
sys.path[:0] = [str(HERE), str(HERE.parent)]
from country import COURSES, FAR, LEFT, NEAR, RIGHT, ROADS, SUN, Country, course, curve  # noqa: E402
from kit.glb import Glb, to_gltf  # noqa: E402
from paint import SKYLIGHT, SUNLIGHT, picture, shade  # noqa: E402
from things import balloon, everything, rider, truck  # noqa: E402

AXIS = 480
FOLDER = HERE.parents[1] / "models" / "Map"
ROWS, COLUMNS = 7, 8  # tiles
CELL = 1.6            # units, of the ground's net
PIXELS = 10           # a unit
MARGIN = 4            # pixels of its neighbours around each tile's picture


def bent(points):
    x, y, z = points[:, 0], points[:, 1], points[:, 2]
    return np.stack([(AXIS - z) * np.sin(x / AXIS), y, AXIS - (AXIS - z) * np.cos(x / AXIS)], 1)


def add(out, name, material, points, triangles, colors=None, uvs=None):
    attributes = {"POSITION": out.accessor(to_gltf(bent(points)).astype("f"), "VEC3", 34962, True)}
    if uvs is not None:
        attributes["TEXCOORD_0"] = out.accessor(uvs.astype("f"), "VEC2", 34962)
    if colors is not None:
        packed = np.hstack([np.clip(colors, 0, 1) * 255 + 0.5, np.full((len(colors), 1), 255)]).astype("B")
        attributes["COLOR_0"] = out.accessor(packed, "VEC4", 34962)
        out.doc["accessors"][-1]["normalized"] = True
    indices = out.accessor(np.asarray(triangles).astype("H").ravel(), "SCALAR", 34963)
    out.doc.setdefault("meshes", []).append(
        {"name": name, "primitives": [{"attributes": attributes, "indices": indices, "material": material}]})
    out.node(name, mesh=len(out.doc["meshes"]) - 1)


def corner(row, column):
    return LEFT + column * (RIGHT - LEFT) / COLUMNS, NEAR + row * (FAR - NEAR) / ROWS


def tiles():
    for row in range(ROWS):
        for column in range(COLUMNS):
            yield row, column, *corner(row, column), *corner(row + 1, column + 1)


def ground(land, out):
    for number, (row, column, x0, y0, x1, y1) in enumerate(tiles()):
        nx, ny = round((x1 - x0) / CELL), round((y1 - y0) / CELL)
        x, y = np.meshgrid(np.linspace(x0, x1, nx + 1), np.linspace(y0, y1, ny + 1))
        x, y = x.ravel(), y.ravel()
        a = (np.arange(ny)[:, None] * (nx + 1) + np.arange(nx)).ravel()
        triangles = np.stack([a, a + 1, a + nx + 2, a, a + nx + 2, a + nx + 1], 1).reshape(-1, 3)
        # Where the margin is left out.
        u, v = ((MARGIN + (place - low) * PIXELS) / ((high - low) * PIXELS + 2 * MARGIN)
                for place, low, high in ((x, x0, x1), (y, y0, y1)))
        out.doc["images"].append({"uri": f"ground/{row}{column}.jpg"})
        out.doc["textures"].append({"source": number})
        out.doc["materials"].append({"name": "MapGround", "pbrMetallicRoughness": {"baseColorTexture": {"index": number}}})
        add(out, f"Ground{row}{column}", len(out.doc["materials"]) - 1, np.stack([x, y, land.at(land.height, x, y)], 1),
            triangles, uvs=np.stack([u, 1 - v], 1))


def save_pictures(painted):
    (FOLDER / "ground").mkdir(parents=True, exist_ok=True)
    pixels = np.uint8(np.clip(painted, 0, 1) * 255 + 0.5)
    pixels = np.pad(pixels, ((MARGIN, MARGIN), (MARGIN, MARGIN), (0, 0)), "edge")
    for row, column, x0, y0, x1, y1 in tiles():
        left, top = round((x0 - LEFT) * PIXELS), round((FAR - y1) * PIXELS)
        width, height = round((x1 - x0) * PIXELS) + 2 * MARGIN, round((y1 - y0) * PIXELS) + 2 * MARGIN
        tile = Image.fromarray(pixels[top:top + height, left:left + width])
        if row > 4 or column in (0, COLUMNS - 1):  # nobody gets close to it
            tile = tile.resize((width // 2, height // 2), Image.LANCZOS)
        tile.save(
            FOLDER / "ground" / f"{row}{column}.jpg", quality=86, subsampling=0, optimize=True)


def stamped(land, placed):
    """The ground's height with all that stands on it, for its shadows."""
    top, scale = land.height.copy(), land.scale
    for thing, x, y, z, turn in placed:
        points = thing.at(x, y, z, turn=turn).points
        low, high = points.min(0), points.max(0)
        middle, reach = (low + high) / 2, np.maximum(high - low, 0.1) / 2
        rows = slice(max(int((FAR - high[1]) * scale), 0), int((FAR - low[1]) * scale) + 1)
        columns = slice(max(int((low[0] - LEFT) * scale), 0), int((high[0] - LEFT) * scale) + 1)
        away = np.hypot((land.x[rows, columns] - middle[0]) / reach[0], (land.y[rows, columns] - middle[1]) / reach[1])
        top[rows, columns] = np.maximum(top[rows, columns], np.where(away < 1, z + (high[2] - z) * (1 - 0.8 * away), -9))
    return top


def stand(land, placed, lit, out):
    groups = {}
    for thing, x, y, z, turn in placed:
        set_up = thing.at(x, y, z, turn=turn)
        facing = np.clip(set_up.normals() @ SUN, 0, 1)
        sun = 0.35 + 0.65 * float(land.at(lit, x - 0.9 * SUN[0], y - 0.9 * SUN[1]))
        rise = np.clip((set_up.points[:, 2] - z) / 1.2, 0, 1)
        light = SKYLIGHT * (0.75 + 0.35 * rise)[:, None] + SUNLIGHT * (0.85 * facing * np.maximum(sun, rise * 0.8))[:, None]
        set_up.colors = set_up.colors * light
        tile = int((y - NEAR) / (FAR - NEAR) * ROWS), int((x - LEFT) / (RIGHT - LEFT) * COLUMNS)
        groups.setdefault(tile, []).append(set_up)
    for (row, column), things in sorted(groups.items()):
        first = np.cumsum([0] + [len(thing.points) for thing in things])
        add(out, f"Things{row}{column}", 0, np.vstack([thing.points for thing in things]),
            np.vstack([thing.triangles + start for thing, start in zip(things, first)]),
            colors=np.vstack([thing.colors for thing in things]))


def save_alone(name, thing):
    """One that moves about on the land."""
    out = Glb()
    out.doc["materials"] = [{"name": "MapThings"}]
    light = SKYLIGHT + SUNLIGHT * (0.85 * np.clip(thing.normals() @ SUN, 0, 1))[:, None]
    add(out, name, 0, thing.points, thing.triangles, colors=thing.colors * light)
    out.save(FOLDER / f"{name}.glb")


def save_traffic(land):
    """Who rides and drives where, as a template for the scene."""
    lines = ["<!-- Riders on their laps and trucks on the roads. Written by makers/map/land.py. -->", "<template>",
             '  <object name="Traffic">']

    def add_one(model, line, speed, closed="true"):
        line = np.column_stack([line, land.at(land.height, *line.T) + 0.1])
        places = ", ".join(f"{x:.1f} {z:.1f} {y:.1f}" for x, y, z in bent(line))
        lines.append(f'    <object><RunsAlong speed="{speed}" closed="{closed}" points="{places}"/><ModelInstance model="models/Map/{model}"/></object>')

    for number, lap in enumerate(COURSES):
        path = course(*lap)[::2]
        for i in range(2):
            add_one(("rider_orange", "rider_blue")[i], np.roll(path[:-1], 9 * i + number, 0), 5.2 + 0.35 * i + 0.1 * number)
    for i, road in enumerate((ROADS[0], ROADS[1], ROADS[3])):
        path = curve(road, 5)
        add_one("truck", path if i % 2 else path[::-1], 4, "false")
    (HERE.parents[1] / "map" / "traffic.xml").write_text("\n".join(lines + ["  </object>", "</template>", ""]))


def make():
    FOLDER.mkdir(parents=True, exist_ok=True)
    coarse = Country(4)
    placed = everything(coarse)
    top = stamped(coarse, placed)
    lit = shade(top, coarse.height, coarse.scale)
    out = Glb()
    out.doc.update(materials=[{"name": "MapThings"}], images=[], textures=[])
    ground(coarse, out)
    stand(coarse, placed, lit, out)
    out.save(FOLDER / "land.glb")
    save_alone("balloon", balloon("#ff6a13", "#f4efe4"))
    save_alone("balloon_blue", balloon("#2f8fb8", "#ffd25c"))
    save_alone("rider_orange", rider("#ff6a13").at(turn=90))
    save_alone("rider_blue", rider("#2f8fd8").at(turn=90))
    save_alone("truck", truck("#c9432e").at(turn=90))
    save_traffic(coarse)
    save_pictures(picture(Country(PIXELS), lit))
    faces = sum(len(thing.triangles) for thing, *_ in placed)
    print(f"  Map/land.glb  {(FOLDER / 'land.glb').stat().st_size // 1024} KB, {len(placed)} things, {faces} triangles")


if __name__ == "__main__":
    make()
