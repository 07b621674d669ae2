#!/usr/bin/python3 -IS
"""Sees that every source file includes only what its place in the house may know.

A file includes what stands above its own folder in LAYERS, and its own folder. The rules of a feature (FEATURE/rules/) run
in a test alone: they know neither `ui` nor a `screen/`. Mistakes come out as a compiler writes them.
"""
import pathlib
import re
import sys

root = pathlib.Path(__file__).resolve().parent.parent

WITHOUT_WINDOW = ["engine/base", "engine/record"]
BELOW_FEATURES = ["engine", "protocol", "core", "notices", "net", "data"]
FEATURES = ["ui", "board", "quests", "location", "story", "economy", "events", "services"]
# Each folder with what may be included there, besides libraries and the folder itself.
LAYERS = {
    **{folder: WITHOUT_WINDOW for folder in WITHOUT_WINDOW},
    "engine": [],
    "protocol": WITHOUT_WINDOW,
    "server/core": ["protocol", *WITHOUT_WINDOW],
    "server/requests": ["server/core", "protocol", *WITHOUT_WINDOW],
    "server": ["protocol", *WITHOUT_WINDOW],
    **{folder: BELOW_FEATURES[:place] for place, folder in enumerate(BELOW_FEATURES) if folder not in ("engine", "protocol")},
    **{folder: [*BELOW_FEATURES, *FEATURES] for folder in FEATURES},
}
# Rules that don't lie in a folder of that name, with what they may not include besides every screen.
RULES = {"location/paths": ["location", "engine/scene", "engine/ui", "engine/draw", "engine/world"]}
SCREENS = ["ui", "quests/scene"]
INCLUDE = re.compile(r'^#include "([a-z]+(?:/\w+)*)/(\w+\.h)"', re.MULTILINE)


def is_within(folder, layers):
    return any((folder + "/").startswith(layer + "/") for layer in layers)


def layer_of(folder):
    """The longest known layer that the folder lies in; none for a library's."""
    while folder and folder not in LAYERS:
        folder = folder.rpartition("/")[0]
    return folder


def is_screen(folder):
    return is_within(folder, SCREENS) or (layer_of(folder) in FEATURES and "screen" in folder.split("/"))


def is_allowed(folder, included):
    layer = layer_of(folder)
    if not is_within(included, [layer, *LAYERS[layer]]):
        return False
    for rules, unknown in RULES.items():
        if is_within(folder, [rules]):
            return not is_screen(included) and (is_within(included, [rules]) or not is_within(included, unknown))
    return not ("rules" in folder.split("/") and is_screen(included))


def mistakes():
    for base in (root / "src", root / "server"):
        for file in sorted([*base.rglob("*.h"), *base.rglob("*.cpp")]):
            name = file.relative_to(root / "src" if base.name == "src" else root)
            folder = name.parent.as_posix()
            if not layer_of(folder):
                yield f"{file}:1:1: error: tools/check_layers.py doesn't know the folder {folder}"
                continue
            text = file.read_text(encoding="utf-8")
            for include in INCLUDE.finditer(text):
                if not layer_of(include[1]) or is_allowed(folder, include[1]):
                    continue
                line = text.count("\n", 0, include.start(1)) + 1
                column = include.start(1) - text.rfind("\n", 0, include.start(1))
                yield f"{file}:{line}:{column}: error: {folder} may not include {include[1]}/{include[2]}"


found = list(mistakes())
print("\n".join(found), file=sys.stderr, end="\n" if found else "")
sys.exit(bool(found))
