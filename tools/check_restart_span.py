"""Checks in a program's linker map that the restart data is exactly that of the modules: check_restart_span.py MAP

A soft reset copies what lies between the marks of src/port/restart/restart_span.h back to its first state. Module data
outside them would survive the reset, and engine data inside them would be lost.
"""

import re
import sys

ENGINE = {"port", "main", "gameplay"}
MARKS = ("restart_first", "restart_last")

# A section's line, whose name stands on a line of its own when it is long.
SECTION = re.compile(r"^ (\.(?:data|bss|ldata|lbss)\S*|COMMON)\s+(0x[0-9a-f]+)\s+(0x[0-9a-f]+) (\S+)$", re.M)
OBJECT = re.compile(r"CMakeFiles/(\w+)\.dir/(?:src/(\w+)/)?")


def is_read_only(section: str) -> bool:
    return section.startswith(".data.rel.ro")


def kind(section: str) -> str:
    return ".data" if section.startswith((".data", ".ldata")) else ".bss"


def main(path: str) -> int:
    with open(path, encoding="utf-8", errors="replace") as file:
        text = re.sub(r"^( \S+)\n +", r"\1 ", file.read(), flags=re.M)

    marks = {}
    pieces = []
    for section, address, size, origin in SECTION.findall(text):
        found = OBJECT.match(origin)
        if int(size, 16) == 0 or is_read_only(section):
            continue
        target, folder = found.groups() if found else (None, None)
        start, end = int(address, 16), int(address, 16) + int(size, 16)
        if target in MARKS:
            marks[target, kind(section)] = start
        else:
            is_module = target is not None and target.endswith("_objects") and folder not in ENGINE | {None}
            pieces.append((kind(section), start, end, is_module, f"{section} of {origin}"))

    faults = []
    modules = 0
    for name in (".data", ".bss"):
        first, last = marks[MARKS[0], name], marks[MARKS[1], name]
        if first >= last:
            faults.append(f"the marks of {name} stand in the wrong order")
        for section, start, end, is_module, label in pieces:
            inside = section == name and first <= start and end <= last
            if section == name and inside != is_module:
                faults.append(f"{label} lies {'inside' if inside else 'outside'} the restart span")
            modules += inside
    print("\n".join(faults) or f"{modules} pieces of module data between the marks")
    return 1 if faults else 0


if __name__ == "__main__":
    sys.exit(main(sys.argv[1]))
