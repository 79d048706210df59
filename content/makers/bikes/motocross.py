"""Puts a bike together and writes its parts, each with a coarse version for far away, and its paint jobs."""
import json
import os
from dataclasses import dataclass, field, replace

import chassis
import engines
import plastics
import tubular
import wheels
from kit import export
from paint import paint_job
from stance import FRONT_AXLE, HEAD, ORIGIN, REAR_AXLE, SWINGARM

FOLDER = "Streamable/Bikeparts"


@dataclass
class Bike:
    name: str  # of its folder and paints
    maker: str  # on the shrouds
    model: str  # on the silencer
    number: str
    body: str  # its engine: 2stroke_85 ... 4stroke_450, electric
    size: float = 1.0  # of the engine; 1 is a 450
    front_rim: int = 21  # inches
    rear_rim: int = 19
    front_tyre: float = 0.084  # width in metres
    rear_tyre: float = 0.116
    tread: str = "knobs"  # or "street", or "paddles" on the rear wheel
    cut: str = "sharp"  # of the shrouds, or "round"
    shroud: tuple = (0.0, 0.0, 0.0)  # wider, longer, deeper in front, in metres
    tail: float = 0.0  # how much higher the rear fender ends
    fenders: tuple = (1.0, 1.0)  # how long they are, front and rear
    guards: bool = False  # shields before the hands
    lamp: bool = False  # a headlight in the front plate
    gaiters: bool = False  # rubber bellows on the fork
    forms: dict = field(default_factory=dict)  # parts that it builds in its own way: {"body": function(spec)}
    shares: tuple = ()  # parts that others use as well, written by this bike
    far: bool = False  # build it for far away

    @property
    def tyres_of_its_own(self):
        return self.tread != "knobs" or self.front_tyre > 0.084 or self.rear_tyre > 0.116

    @property
    def engine(self):
        return {"2": "two", "4": "four"}.get(self.body[0], "electric")


# The part's own origin is the joint it turns about.
JOINTS = {"frame": ORIGIN, "engine": ORIGIN, "body": ORIGIN, "rear_coilspring": ORIGIN, "cockpit": HEAD,
          "fork": FRONT_AXLE, "front_wheel": FRONT_AXLE, "rear_wheel": REAR_AXLE, "swingarm": SWINGARM}
FAR_TRIANGLES = {"frame": 200, "engine": 300, "body": 560, "rear_coilspring": 30, "cockpit": 330, "fork": 90,
                 "swingarm": 130}


# Shapes that several bikes of that kind have in common.
SHARED = {tubular.frame: "common/tube_frame", tubular.swingarm: "common/tube_swingarm", tubular.shocks: "common/twin_shocks"}
FORMS = {"frame": chassis.frame, "engine": engines.engine, "body": plastics.body,
         "cockpit": plastics.cockpit, "fork": chassis.fork,
         "swingarm": chassis.swingarm, "rear_coilspring": chassis.coilspring, "front_wheel": wheels.front,
         "rear_wheel": wheels.rear}


def build(spec):
    forms = FORMS | spec.forms
    parts = {name: forms[name](spec) for name in JOINTS}
    if spec.far:
        parts = {name: part.coarse(FAR_TRIANGLES[name]) if name in FAR_TRIANGLES else part for name, part in parts.items()}
    for name in ("front_wheel", "rear_wheel"):
        parts[name] = parts[name].moved(*JOINTS[name])
    return parts


def place(spec, part):
    """Where a part lies: in the bike's own folder, or with those that several bikes share."""
    form = spec.forms.get(part)
    if form in SHARED:
        return SHARED[form]
    if form or part in ("body", "cockpit") or part.endswith("wheel") and spec.tyres_of_its_own:
        return f"{spec.name}/{part}"
    if part == "engine":
        return "engines/" + spec.body
    small = "_small" if part.endswith("wheel") and spec.front_rim < 21 else ""
    return f"common/{part}{small}"


def write(spec, **paints):
    """`paints` are colours by the paint job's name; the first one is the bike's own."""
    jobs = [paint_job(spec, name, colors) for name, colors in paints.items()]
    for job in jobs[1:]:
        job.save(os.path.join(export.MODELS, FOLDER, "paints"))
    look = export.material(jobs[0], FOLDER + "/paints", "surface")
    shown = {}
    for far in (False, True):
        parts = build(replace(spec, far=far))
        print(f"  {spec.name}{' far' * far}: {sum(part.triangles for part in parts.values())} triangles",
              {name: part.triangles for name, part in parts.items()})
        shown[far] = export.assemble(parts, jobs[0], look, JOINTS, "-far" if far else "")
    places = {part: place(spec, part) for part in JOINTS}
    for part, path in places.items():
        if part in spec.shares or path.startswith(spec.name + "/"):
            export.save(f"{FOLDER}/{path}", [shown[False][part], shown[True][part]])
    with open(os.path.join(export.MODELS, FOLDER, spec.name, "parts.json"), "w") as file:
        json.dump(places, file, indent=1)
        file.write("\n")
    return {spec.name: list(shown[False].values())}
