"""Fails when a flag of the story is read that nobody sets, so that the story would stop there: check_flags.py

Reads the code, and our disc's texts.
"""
import pathlib
import re
import sys

READS, SETS = 1, 2
# What is done with a flag that is handed over: to a function, or in a record. A new one needs a row here.
USES = {
    "gameFlagGetNibble": READS,
    "gameFlagGetPackedByte": READS,
    "gameFlagSetNibble": SETS,
    "gameFlagSetNibbleIfPresent": SETS,
    "gameFlagSetPackedByte": SETS,
    "GameFlagValue": SETS,
    "talkGoOn": READS | SETS,
    "_sayOnce": READS | SETS,
    "_isNew": READS | SETS,
    "_follows": READS,
    "sceneFigureLeaves": READS,
    "ShutDoor": READS,
    "GatedDoor": READS | SETS,
    "_lockedDoor": READS | SETS,
    "StagedDoor": READS | SETS,
    "SceneDoor": READS | SETS,
    "RoomCaption": READS,
    "RoomTelephone": READS | SETS,
    "FlaggedRoom": READS,
    "Schedule": READS,
    "DirectionWarpEntry": SETS,  # the door's mark on the map, once it was found shut
    "Plant": READS | SETS,  # a generator's
    "_hasFallen": READS,
    "Support": READS,
    "flagLow": READS,  # by which a caption chooses its text
    "MachineSite": SETS,
    "ConsoleSwitch": READS | SETS,
    "COUNTS_IN_FLAG": READS | SETS,
    "AmbushPool": READS | SETS,
    "sayWithoutPower": SETS,  # a platform's mark on the map
}
# Nobody in the code or in our disc's texts sets these: only the game's own texts could.
SET_ELSEWHERE = {"GAME_FLAG_UNDERGROUND_PARKING_PATTERN_GUESSED", "GAME_FLAG_VERDANCE_LATER_TEXTS"}
FLAG = re.compile(r"\bGAME_FLAG_\w+")
NUMBER = re.compile(r"\bgameFlag[GS]et\w+\(\d.*|\.(?:flag|\w+Flag|flagLow|mapFlagId) = [1-9].*")
OPENS, CLOSES = "([{<", ")]}>"


def files():
    for folder in ("src", "tools/discmake/content"):
        for path in sorted(pathlib.Path(folder).rglob("*")):
            if path.suffix in (".h", ".cpp") and not re.search(r"_(test|fixture|chapter)\.", path.name):
                if path.name not in ("story_flags.h", "mcsave.cpp"):  # the latter sets one for developers
                    yield path


def use_of(text, at):
    """What is done with the flag at this place: looks outwards, from bracket to bracket. None when nobody knows."""
    depth, end = 0, at
    while at > 0:
        at -= 1
        if text[at] in CLOSES and text[at - 1 : at + 1] != "->":
            depth += 1
        elif text[at] in OPENS:
            depth -= 1
        elif text[at] == ";" and depth == 0:
            return None
        if depth >= 0:
            continue
        depth = 0
        if text[at] == "{" and "COUNTS_IN_FLAG" in text[at : text.find("}", end)]:
            return USES["COUNTS_IN_FLAG"]
        if text[at] == "{" and re.search(r"\.flagLow =\s*$", text[at:end]):
            return USES["flagLow"]
        # A function or a template; the type of a table
        before = re.search(r"(?:(\w+)(?:<[^<>;]*>)?|(\w+)[&* ]+\w+(?:\[\w*\])* = )$", text[max(0, at - 200) : at])
        name = before and (before[1] or before[2])
        if name in USES:
            return USES[name]
    return None


def main():
    read, written, errors = {}, set(), []
    for path in files():
        text = re.sub(r"//.*", "", path.read_text(encoding="utf-8"))
        line = lambda at: text.count("\n", 0, at) + 1
        errors += [f"{path}:{line(found.start())}: error: name the flag: {found[0]}" for found in NUMBER.finditer(text)]
        for found in FLAG.finditer(text):
            use = use_of(text, found.start())
            if use is None and path.parts[0] == "tools":
                continue  # a saved game of our own
            if use is None:
                errors.append(f"{path}:{line(found.start())}: error: is {found[0]} read or set here? Tell it in USES of tools/check_flags.py")
                continue
            if use & READS:
                read.setdefault(found[0], f"{path}:{line(found.start())}")
            if use & SETS:
                written.add(found[0])

    errors += [f"{where}: error: {name} is read here, and nobody sets it"
               for name, where in read.items() if name not in written | SET_ELSEWHERE]
    for error in errors:
        print(error)
    return 1 if errors else 0


if __name__ == "__main__":
    sys.exit(main())
