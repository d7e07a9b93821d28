"""Tells what our own discs come from: disc_inputs.py OBJECTS FILE

OBJECTS lists the object files of the disc maker, which is linked with the game and reads its tables. FILE gets a line
for each of them, and stays as it was when nothing changed that can change a disc: data count everywhere, code only
where the disc maker calls it. So a changed line of a creature writes no disc anew. What the objects hold is kept in
FILE.objects, so that only those are read that are new.
"""

import hashlib
import mmap
import os
import pickle
import struct
import sys

ALLOC, EXECUTE = 2, 4
NO_BITS, RELOCATIONS, SYMBOLS = 8, 4, 2
FUNCTION = b"function"


def text(table: bytes, start: int) -> bytes:
    return table[start : table.index(b"\0", start)]


class Object:
    def __init__(self, path: str):
        with open(path, "rb") as file:
            self.bytes = mmap.mmap(file.fileno(), 0, access=mmap.ACCESS_READ)
        (start,) = struct.unpack_from("<Q", self.bytes, 0x28)
        size, count, names = struct.unpack_from("<HHH", self.bytes, 0x3A)
        fields = struct.Struct("<IIQQQQIIQQ")
        # name, type, flags, address, offset, size, link, info, alignment, entry size
        self.sections = [fields.unpack_from(self.bytes, start + i * size) for i in range(count)]
        self.section_names = self.content(self.sections[names])
        symbols = next(section for section in self.sections if section[1] == SYMBOLS)
        strings = self.content(self.sections[symbols[6]])
        self.symbols = [
            (text(strings, name), info & 15, section, value)
            for name, info, _, section, value, _ in struct.iter_unpack("<IBBHQQ", self.content(symbols))
        ]

    def content(self, section: tuple) -> bytes:
        return self.bytes[section[4] : section[4] + section[5]]

    def is_code(self, section: int) -> bool:
        return section < len(self.sections) and bool(self.sections[section][2] & EXECUTE)

    def functions(self) -> list[bytes]:
        return [name for name, _, section, _ in self.symbols if name and section and self.is_code(section)]

    def called(self) -> set[bytes]:
        """What its code names and others define."""
        names = set()
        for section in self.sections:
            if section[1] == RELOCATIONS and self.is_code(section[7]):
                for _, info, _ in struct.iter_unpack("<QQq", self.content(section)):
                    name, _, where, _ = self.symbols[info >> 32]
                    if where == 0:
                        names.add(name)
        return names

    def digest(self, with_code: bool) -> str:
        """Of what is loaded. Where a function lies doesn't count, only that a table names one."""
        result = hashlib.sha256()
        counted = set()
        for number, section in enumerate(self.sections):
            name = text(self.section_names, section[0])
            if section[2] & ALLOC and not name.startswith((b".eh_frame", b".gcc_except")):
                if with_code or not section[2] & EXECUTE:
                    counted.add(number)
                    result.update(name + b"%d" % section[5])
                    if section[1] != NO_BITS:
                        result.update(self.content(section))
        for section in self.sections:
            if section[1] == RELOCATIONS and section[7] in counted:
                for offset, info, addend in struct.iter_unpack("<QQq", self.content(section)):
                    name, _, where, value = self.symbols[info >> 32]
                    place = FUNCTION if where and self.is_code(where) else b"%d %d %d" % (where, value, addend)
                    result.update(b"%d " % offset + name + place)
        return result.hexdigest()


class Summary:
    """What counts of an object."""

    def __init__(self, path: str, stamp: tuple):
        each = Object(path)
        self.stamp = stamp
        self.functions = each.functions()
        self.called = each.called()
        self.digests = each.digest(False), each.digest(True)


def summaries(paths: list[str], kept: str) -> dict[str, Summary]:
    try:
        with open(kept, "rb") as file:
            known = pickle.load(file)
    except (OSError, EOFError, AttributeError, pickle.UnpicklingError):
        known = {}
    result = {}
    own_time = os.stat(__file__).st_mtime_ns
    for path in paths:
        status = os.stat(path)
        stamp = status.st_mtime_ns, status.st_size, own_time
        each = known.get(path)
        result[path] = each if each and each.stamp == stamp else Summary(path, stamp)
    with open(kept, "wb") as file:
        pickle.dump(result, file, pickle.HIGHEST_PROTOCOL)
    return result


def main(objects: str, out: str) -> int:
    with open(objects, encoding="utf-8") as file:
        paths = file.read().split()
    known = summaries(paths, out + ".objects")
    homes = {name: path for path, each in known.items() for name in each.functions}
    with_code = set()
    waiting = [path for path in paths if "/tools/discmake/" in path]
    while waiting:
        path = waiting.pop()
        if path not in with_code:
            with_code.add(path)
            waiting += [homes[name] for name in known[path].called if name in homes]
    lines = "".join(f"{each.digests[path in with_code]} {path}\n" for path, each in known.items())
    try:
        with open(out, encoding="utf-8") as file:
            if file.read() == lines:
                return 0
    except FileNotFoundError:
        pass
    with open(out, "w", encoding="utf-8") as file:
        file.write(lines)
    return 0


if __name__ == "__main__":
    sys.exit(main(*sys.argv[1:]))
