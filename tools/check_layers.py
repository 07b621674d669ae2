#!/usr/bin/python3 -IS
"""Sees that every source file includes only what comes before its own folder in the order of the house.

Mistakes come out as a compiler writes them.
"""
import pathlib
import re
import sys

root = pathlib.Path(__file__).resolve().parent.parent

# A file includes what comes before its own folder here, and its own folder; of folders within each other the inner one
# counts. Where both lists name a folder, both hold.
GAME = [
    "engine/base", "engine/record", "engine",
    "protocol",
    "core", "notices", "net", "data",
    # Rules run in a test alone: they know no window.
    "location/paths", "services/rules", "economy/rules", "board/rules", "story/dialog/rules", "quests/rules",
    "story/diary/rules", "story/tutorial/rules", "events/rules",
    # What windows are made of, and then the windows.
    "ui",
    "services", "board", "location", "story/dialog", "story/screenplay", "quests", "story/diary", "story/tutorial",
    "economy", "events",
    # What concerns them all.
    "hub",
]
SERVER = ["engine/base", "engine/record", "protocol", "server/core", "server/requests", "server"]
# These are plain classes: of the engine they know only what needs no window.
WITHOUT_ENGINE = ["location/paths"]
INCLUDE = re.compile(r'^[ \t]*#[ \t]*include[ \t]*([<"])([^>"\n]+)', re.MULTILINE)


def place_of(folder, order):
    """The innermost folder of the order that this one lies in; none when it names none."""
    return max((place for place in order if (folder + "/").startswith(place + "/")), key=len, default=None)


def reason_against(folder, included):
    """Why a file of the folder may not include this one; none when it may."""
    parts = included.split("/")
    if len(parts) == 1 or {"", ".", ".."}.intersection(parts):
        return "write its whole path, such as engine/base/Text.h"
    for order in (GAME, SERVER):
        own, other = place_of(folder, order), place_of(included, order)
        if own is None:
            continue
        if other is None or (own in WITHOUT_ENGINE and other == "engine"):
            return f"{own} knows nothing of {'/'.join(parts[:-1])}"
        if order.index(other) > order.index(own):
            return f"{other} comes later than {own}"
    return None


def is_ours(bracket, included):
    return bracket == '"' or (root / "src" / included).is_file() or (root / included).is_file()


def mistakes():
    for base in (root / "src", root / "server"):
        for file in sorted([*base.rglob("*.h"), *base.rglob("*.cpp")]):
            folder = file.parent.relative_to(root / "src" if base.name == "src" else root).as_posix()
            if not place_of(folder, GAME + SERVER):
                yield f"{file}:1:1: error: tools/check_layers.py doesn't know the folder {folder}"
                continue
            text = file.read_text(encoding="utf-8")
            for include in INCLUDE.finditer(text):
                bracket, included = include.groups()
                if is_ours(bracket, included) and (reason := reason_against(folder, included)):
                    line = text.count("\n", 0, include.start(2)) + 1
                    column = include.start(2) - text.rfind("\n", 0, include.start(2))
                    yield f"{file}:{line}:{column}: error: {included} can't be included here: {reason}"


found = list(mistakes())
print("\n".join(found), file=sys.stderr, end="\n" if found else "")
sys.exit(bool(found))
