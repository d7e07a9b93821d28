"""Fails when two files define a type of one name in one namespace.

The linker joins the template functions of both, and one of them then works on the other's fields: a crash
without a word. Types that only one file knows belong into its unnamed namespace.
"""
import pathlib
import re
import sys

OPENS = re.compile(r"^(?:inline )?namespace ([\w:]*) ?\{$")
CLOSES = re.compile(r"^\} +// namespace")
TYPE = re.compile(
    r"^(?:template <.*> )?(?:struct|class|union|enum(?: class| struct)?) (?:\[\[.*?\]\] )?"
    r"(\w+(?:::\w+)*)(?! ?<)[^;()]*\{"
)


def types_of(path):
    """Their full names. All code is formatted: what lies in namespaces begins its line."""
    spaces = []
    for line in path.read_text(encoding="utf-8").splitlines():
        if opened := OPENS.match(line):
            spaces.append(opened[1])
        elif CLOSES.match(line):
            spaces.pop()
        elif "" not in spaces and (found := TYPE.match(line)):
            yield "::".join([*spaces, found[1]])


def main(folders):
    first_file, is_clean = {}, True
    for folder in folders:
        for path in sorted(pathlib.Path(folder).rglob("*")):
            if path.suffix not in (".h", ".cpp"):
                continue
            for name in types_of(path):
                other = first_file.setdefault(name, path)
                if other != path:
                    print(f"{path}: error: {name} is defined in {other}, too. Put one of them into an unnamed namespace.")
                    is_clean = False
    return 0 if is_clean else 1


if __name__ == "__main__":
    sys.exit(main(sys.argv[1:]))
