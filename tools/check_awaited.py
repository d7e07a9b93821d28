"""Fails when a name that others wait for (main/tasks/awaited.h) is there, but isn't what they wait for.

The linker joins names alone. It passes over a function with other parameters and what only one file knows, such
as a constant table without its header, and it takes a list for a single record.

    check_awaited.py OBJECTS    a file with the program's objects, one a line
"""
import pathlib
import re
import subprocess
import sys

# What the compiler makes of a name in the global namespace, or in an unnamed one: _Z4walki, _ZL5table.
MANGLED = re.compile(r"_Z(?:N12_GLOBAL__N_1)?L?(\d+)(\w+)")
CONSTANT = re.compile(r"^[\w:<>*& ]*\bconst(?:expr)?\b[\w:<>*& ]*?(\w+)(?:\[[^\]]*\])* *[={]", re.M)
RAW_WEAK = re.compile(r"^\[\[gnu::weak\]\].*", re.M)
INCLUDE = re.compile(r'^#include "(.+)"', re.M)
ROOTS = [pathlib.Path("src"), pathlib.Path("tools")]


def plain(symbol):
    found = MANGLED.match(symbol)
    return found[2][: int(found[1])] if found else symbol


def text_of(path, known={}):
    if path not in known:
        known[path] = re.sub(r"//.*", "", path.read_text(encoding="utf-8"))
    return known[path]


def includes_of(path, known={}):
    """All of the game's headers that a file sees, itself among them."""
    if path not in known:
        known[path] = {path}
        for name in INCLUDE.findall(text_of(path)):
            for header in (root / name for root in ROOTS):
                if header.exists():
                    known[path] |= includes_of(header)
    return known[path]


def symbols_of(objects):
    """By symbol, the source that waits for it, and the one that defines it; by name, what one file alone knows."""
    awaited, defined, private = {}, {}, {}
    table = subprocess.run(["nm", "-A", "--no-sort", *objects], stdout=subprocess.PIPE, text=True, check=True)
    for line in table.stdout.splitlines():
        built, kind, symbol = re.match(r"(.+\.o):[ 0-9a-f]* (\w) (.+)", line).groups()
        source = pathlib.Path(re.sub(r".*\.dir/", "", built).removesuffix(".o"))
        if symbol.startswith("__"):
            continue  # the compiler's and the linker's own
        if kind in "wv":
            awaited.setdefault(symbol, source)
        elif kind.isupper() and kind != "U":
            defined.setdefault(symbol, source)
        elif kind.islower():
            private.setdefault(plain(symbol), source)
    return awaited, defined, private


def main(list_file):
    awaited, defined, private = symbols_of(pathlib.Path(list_file).read_text(encoding="utf-8").split())
    sources = sorted({path for path in defined.values() if ROOTS[0] in path.parents and path.exists()})
    same_name = private | {plain(symbol): path for symbol, path in defined.items()}
    # The compiler leaves out a constant that nobody in its own file needs.
    constants = {name: path for path in sources for name in CONSTANT.findall(text_of(path))}
    headers = [path for root in ROOTS for path in sorted(root.rglob("*.h"))]
    words = {path: set(re.findall(r"\w+", text_of(path))) for path in headers}

    errors = []
    for symbol, consumer in awaited.items():
        name = plain(symbol)
        if symbol in defined:
            definer = defined[symbol]
            declared = [path for path in headers if name in words[path]]
            # A function's symbol tells its parameters, too; a table's type only the compiler can compare.
            if name == symbol and declared and not includes_of(definer) & set(declared):
                errors.append((definer, f"include {declared[0]}, by which {consumer} knows {name}"))
        elif name in same_name:
            errors.append((same_name[name], f"this isn't the {name} for which {consumer} waits: it has other"
                           " parameters, or is known to this file alone"))
        elif name in constants:
            errors.append((constants[name], f"{consumer} waits for {name}: include the header that declares it"))
    for path in sources:
        errors += [(path, f"declare it in a header, and say AWAITED(name) here: {line}")
                   for line in RAW_WEAK.findall(text_of(path))]
    for path, what in errors:
        print(f"{path}: error: {what}")
    return 1 if errors else 0


if __name__ == "__main__":
    sys.exit(main(sys.argv[1]))
