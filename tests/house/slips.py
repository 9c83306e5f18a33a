#!/usr/bin/env python3
"""A slip in one of the game's files, or in the command, ends the run with one line that names it.
Three tables may be missing."""

import pathlib
import re
import shutil
import subprocess
import sys
import tempfile

GAME = pathlib.Path(sys.argv[1])
FIGHT = ["--scene", "battle", "--seconds", "3"]
RECORD = "records/tutorial-done.json"

# File, a text in it and what it becomes (none: the file is gone), options, and what must be said.
SLIPS = [
    ("templates/ui/battle/skillPick.xml", 'dim="."', "", FIGHT, "skillPick.xml.*dim"),
    ("templates/units/monster.xml", "units/unit", "units/unti", FIGHT, "monster.xml:1.*unti"),
    ("scenes/GameScene.xml", "<CanvasScaler/>", "", FIGHT, "GameScene.xml.*CanvasScaler"),
    ("shaders/frame.glsl", "layout(std140)", '#include "frame.glsl"\nlayout(std140)',
     FIGHT + ["--picture", "1:picture.png"], "frame.glsl:2.*itself"),
    ("tables/Chapter.csv", "", None, FIGHT, "Chapter"),
    (RECORD, '"currentChapterNum": 1', '"currentChapterNum": 991', FIGHT, "done.json.*stage 991"),
    (RECORD, '"uniqueId": "PriestR"', '"uniqueId": "Pirate"', FIGHT, "done.json.*Pirate"),
    (RECORD, '"characterIdx": 3,', '"characterIdx": 3, "grade": 77,', FIGHT, "done.json.*grade 77"),
    (None, "", "", ["--seconds", "nan"], "--seconds.*nan"),
    (None, "", "", ["--speed", "nan"], "--speed.*nan"),
    (None, "", "", ["--seconds", "1", "--picture", "2:late.png"], "late.png"),
    ("steps.txt", "STEPS", "repeat 0\nend", ["--play", "assets/steps.txt"], "steps.txt:1.*above 0"),
    ("steps.txt", "STEPS", "repeat 2", ["--play", "assets/steps.txt"], "steps.txt:1.*without"),
    ("steps.txt", "STEPS", "# Player ann rich\nwait 1\nas ann", ["--play", "assets/steps.txt"],
     "steps.txt:2.*whose"),
    ("steps.txt", "STEPS", "# Player ann rich\nas anna\nwait 1", ["--play", "assets/steps.txt"],
     "steps.txt:2.*name"),
]


def said(folder, options):
    run = subprocess.run([folder / "build/game" / GAME.name, "--headless", "--speed", "max", *options],
                         cwd=folder, capture_output=True, text=True, timeout=120)
    return run.returncode, run.stderr.splitlines()


faults = []
with tempfile.TemporaryDirectory() as name:
    folder = pathlib.Path(name)
    shutil.copytree("assets", folder / "assets")
    (folder / "assets/steps.txt").write_text("STEPS")
    (folder / "build/game").mkdir(parents=True)
    (folder / "build/assets").symlink_to(pathlib.Path("build/assets").resolve())
    for program in GAME, GAME.with_name("brannic-server"):
        shutil.copy(program, folder / "build/game")
    for file, text, slip, options, wanted in SLIPS:
        path = folder / "assets" / (file or "steps.txt")
        sound = path.read_text()
        assert text in sound, f"{file} has no {text}"
        path.unlink() if slip is None else path.write_text(sound.replace(text, slip, 1))
        code, lines = said(folder, options)
        # What the server reads as well, it tells first, and the game adds that it did not start.
        told = 2 if lines and lines[0].startswith("brannic-server") else 1
        if code not in (1, 2) or len(lines) != told or not re.search(wanted, lines[0]):
            faults.append(f"{file or options}: ends with {code}, and says {lines[:5]}")
        path.write_text(sound)
    for table in "Guide", "Change", "Mission":
        (folder / f"assets/tables/{table}.csv").unlink()
    (folder / "assets/steps.txt").write_text("patience 120\nexpect stage.stage = chapter1_2")
    newcomer = said(folder, ["--scene", "battle/new-player", "--play", "assets/steps.txt"])
    if newcomer != (0, []):
        faults.append(f"a newcomer without guide, exchanges and mission pass: {newcomer}")
sys.exit("\n".join(faults) or None)
