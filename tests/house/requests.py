#!/usr/bin/env python3
"""Screens ask the server with a ServerRequest, so that none can forget that it may refuse."""

import pathlib
import re
import sys

OWN_WAY = re.compile(r'->\s*ReqInfo(ChangeNick|GetAuthKey|NewLogIn)?\(|"success"')

sys.exit("\n".join(
    f"{file} asks the server in a way of its own; take ui/framework/ServerRequest"
    for folder in ("src/ui", "src/app") for file in sorted(pathlib.Path(folder).rglob("*.[ch]*"))
    if file.stem != "ServerRequest" and OWN_WAY.search(file.read_text())) or None)
