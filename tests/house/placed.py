#!/usr/bin/env python3
"""Every component class of a screen stands in a scene, in the gallery, or in a template that those
or the code use. The framework is a toolbox, and not every tool is needed."""

import fnmatch
import pathlib
import re
import sys
from xml.etree import ElementTree

code = {file: file.read_text() for file in pathlib.Path("src").rglob("*.[ch]*")}
all_code = "".join(code.values())

templates = {}
for file in pathlib.Path("assets/templates").rglob("*.xml"):
    name = file.relative_to("assets/templates").with_suffix("").as_posix()
    root = ElementTree.parse(file).getroot()
    for part in root if root.tag == "templates" else [root]:
        whole = part is root or part.get("name") == file.stem
        templates[name if whole else f"{name}/{part.get('name')}"] = part

placed = set(re.findall(r"AddComponent<(\w+)>", all_code))


def use(pattern):
    for name in fnmatch.filter(list(templates), re.sub(r"\{.*?\}", "*", pattern)):
        if name in templates:
            walk(templates.pop(name))


def walk(tree):
    for element in tree.iter():
        placed.add(element.tag)
        for attribute, value in element.items():
            for name in [value] if attribute == "template" else re.findall(r"@([^,\s]+)", value):
                use(name)


for folder in "assets/scenes", "assets/screens":
    for file in pathlib.Path(folder).glob("*.xml"):
        walk(ElementTree.parse(file).getroot())
use("gallery/screens/*")
for name in set(re.findall(r'"(\w+/[\w/]+)"', all_code)):
    use(name)

classes = {name: (base, file) for file, text in code.items()
           for name, base in re.findall(r"\bCOMPONENT\((\w+),\s*(\w+)", text)}
for name in list(placed):
    while name in classes:
        name = classes[name][0]
        placed.add(name)
sys.exit("\n".join(sorted(
    f"{file}: {name} stands in no scene and in no template that is used"
    for name, (_, file) in classes.items()
    if name not in placed and file.is_relative_to("src/ui")
    and not file.is_relative_to("src/ui/framework"))) or None)
