"""A picture of all bikes in all paints:
blender -b -t 4 --factory-startup --python content/makers/bikes/lineup.py -- /tmp/bikes.png"""
import os
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
sys.dont_write_bytecode = True

from assembled import all_bikes  # noqa: E402
from kit import export, preview  # noqa: E402

export.clear()
preview.shots(sys.argv[-1], [(objects, (52, 9)) for _, objects in all_bikes()], 320, 8, 6)
