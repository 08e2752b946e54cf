#!/usr/bin/python3
"""Makes the pictures and sounds of content/: all families, or those that are named.

Sounds need numpy, oggenc and sox, and take two minutes.
"""

import importlib
import sys

FAMILIES = ("signs", "flags", "pieces", "maps", "cards", "scenes", "challenges", "news", "sounds")

if __name__ == "__main__":
    sys.dont_write_bytecode = True
    for family in sys.argv[1:] or FAMILIES:
        importlib.import_module(family).make()
