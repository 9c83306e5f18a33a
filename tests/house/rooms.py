#!/usr/bin/env python3
"""No include points to a higher room. Takes the rooms from the lowest up, as "a" or "a+b"."""

import pathlib
import re
import sys

height = {folder: i for i, room in enumerate(sys.argv[1:]) for folder in room.split("+")}
faults = []


def check(folder, highest):
    for file in sorted(folder.rglob("*.[ch]*")):
        for included in re.findall(r'^#include "(\w+)/', file.read_text(), flags=re.M):
            if height.get(included, 0) > highest:
                faults.append(f"{file} includes from {included}, which stands above it")


for folder in filter(pathlib.Path.is_dir, pathlib.Path("src").iterdir()):
    if folder.name in height:
        check(folder, height[folder.name])
    else:
        faults.append(f"{folder} is no room of CMakeLists.txt")
check(pathlib.Path("server"), height["data"])
sys.exit("\n".join(faults) or None)
