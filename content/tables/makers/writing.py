"""What all makers write with."""
import csv
import json
import pathlib

CONTENT = pathlib.Path(__file__).parents[2]
names = {}


def text(key, name=""):
    """The key of a text. A new name stands as it is in every language until somebody translates it there."""
    names[key] = name
    return key


def add_names():
    for table in (CONTENT / "Data/Localization").glob("*/tables.csv"):
        with open(table, "r+", newline="", encoding="utf-8") as file:
            known = {row[0] for row in csv.reader(file)}
            new = [(key, name) for key, name in names.items() if key not in known]
            if missing := [key for key, name in new if not name]:
                raise SystemExit(f"{table} lacks {', '.join(missing)}")
            csv.writer(file, lineterminator="\n").writerows(new)


def write(name, table):
    (CONTENT / f"{name}.json").write_text(lines(table) + "\n", encoding="utf-8")


def lines(value, indent=0, width=110):
    """JSON with one record a line as far as lines go."""
    flat = json.dumps(value, ensure_ascii=False)
    if len(flat) + indent <= width or not isinstance(value, (dict, list)):
        return flat
    pad = " " * (indent + 1)
    if isinstance(value, dict):
        inner = [f"{json.dumps(key)}: {lines(entry, indent + 1, width)}" for key, entry in value.items()]
    else:
        inner = [lines(entry, indent + 1, width) for entry in value]
    first, last = "{}" if isinstance(value, dict) else "[]"
    return f"{first}\n{pad}" + f",\n{pad}".join(inner) + "\n" + " " * indent + last


def write_database(name, columns, rows):
    """A table of the game's own below content/Data: the row DEFAULTS fills blank cells."""
    with open(CONTENT / f"Data/{name}.csv", "w", newline="", encoding="utf-8") as file:
        csv.writer(file, lineterminator="\n").writerows([columns, ["DEFAULTS"] + [""] * (len(columns) - 1), *rows])
