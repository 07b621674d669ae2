#!/usr/bin/python3 -IS
"""Sees that every source file includes only what its layer may know.

A header includes what stands above its own folder in LAYERS, and its own folder. A .cpp of the game may include any of the
game's headers, since a flow sometimes calls back up; the engine, the protocol and the server never see the game at all.
Mistakes come out as a compiler writes them.
"""
import pathlib
import re
import sys

root = pathlib.Path(__file__).resolve().parent.parent

WITHOUT_WINDOW = ["engine/base", "engine/record"]
FEATURES = ["ui", "board", "quests", "location", "story", "economy", "events", "services"]
# Each folder with what may be included there, besides libraries and the folder itself.
LAYERS = {
    **{folder: WITHOUT_WINDOW for folder in WITHOUT_WINDOW},
    "engine": [],
    "protocol": WITHOUT_WINDOW,
    "server": ["protocol", *WITHOUT_WINDOW],
    "core": ["engine"],
    "net": ["engine", "core", "protocol"],
    "data": ["engine", "core", "protocol", "net"],
    **{folder: ["engine", "core", "protocol", "net", "data", *FEATURES] for folder in FEATURES},
}
GAME = ["core", "net", "data", *FEATURES]
INCLUDE = re.compile(r'^#include "([a-z]+(?:/\w+)*)/\w+\.h"', re.MULTILINE)


def layer_of(folder):
    """The longest known layer that the folder lies in; none for a library's."""
    while folder and folder not in LAYERS:
        folder = folder.rpartition("/")[0]
    return folder


def is_within(folder, layers):
    return any((folder + "/").startswith(layer + "/") for layer in layers)


def mistakes():
    for base in (root / "src", root / "server"):
        for file in sorted([*base.rglob("*.h"), *base.rglob("*.cpp")]):
            folder = file.parent.relative_to(root / "src" if base.name == "src" else root).as_posix()
            layer = layer_of(folder)
            if not layer:
                yield f"{file}:1:1: error: tools/check_layers.py doesn't know the folder {folder}"
                continue
            allowed = [layer, *LAYERS[layer]]
            if layer in GAME and file.suffix == ".cpp":
                allowed += ["engine", "protocol", *GAME]
            text = file.read_text(encoding="utf-8")
            for include in INCLUDE.finditer(text):
                if layer_of(include[1]) and not is_within(include[1], allowed):
                    line = text.count("\n", 0, include.start(1)) + 1
                    column = include.start(1) - text.rfind("\n", 0, include.start(1))
                    yield f"{file}:{line}:{column}: error: {layer} may not include {include[1]}"


found = list(mistakes())
print("\n".join(found), file=sys.stderr, end="\n" if found else "")
sys.exit(bool(found))
