"""Unpacks a WOFF 1.0 font with TrueType outlines into a plain TTF file: woff_to_ttf.py IN.woff OUT.ttf"""

import struct
import sys
import zlib


def unpack(woff: bytes) -> bytes:
    signature, flavor, _, count = struct.unpack(">4sIIH", woff[:14])
    if signature != b"wOFF":
        raise ValueError("not a WOFF file")

    search = 1 << (count.bit_length() - 1)
    header = struct.pack(
        ">IHHHH", flavor, count, search * 16, search.bit_length() - 1, (count - search) * 16
    )
    directory = b""
    body = b""
    start = len(header) + 16 * count
    for row in range(count):
        tag, offset, packed, size, checksum = struct.unpack_from(">4sIIII", woff, 44 + 20 * row)
        table = woff[offset : offset + packed]
        if packed < size:
            table = zlib.decompress(table)
        if len(table) != size:
            raise ValueError(f"table {tag!r} has {len(table)} bytes instead of {size}")
        directory += struct.pack(">4sIII", tag, checksum, start + len(body), size)
        body += table + bytes(-size % 4)
    return header + directory + body


if __name__ == "__main__":
    with open(sys.argv[1], "rb") as source:
        font = unpack(source.read())
    with open(sys.argv[2], "wb") as target:
        target.write(font)
