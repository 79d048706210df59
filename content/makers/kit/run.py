"""Runs one maker inside Blender. Called by `make`.

A maker's `make()` writes its files and returns the objects worth looking at, or a dictionary of such lists when it
makes several things."""
import importlib.util
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
sys.dont_write_bytecode = True

import bpy  # noqa: E402

from kit import export  # noqa: E402

script, folder = sys.argv[sys.argv.index("--") + 1:]
sys.path.insert(0, os.path.dirname(script))
name = os.path.splitext(os.path.basename(script))[0]
export.clear()
spec = importlib.util.spec_from_file_location(name, script)
module = importlib.util.module_from_spec(spec)
spec.loader.exec_module(module)
results = module.make()
if folder and results:
    groups = results if isinstance(results, dict) else {name: results}
    for title, objects in groups.items():
        group = bpy.data.collections.new(title)
        for thing in objects:
            group.objects.link(thing)
        group.use_fake_user = True
    bpy.ops.wm.save_as_mainfile(filepath=folder, relative_remap=False)
