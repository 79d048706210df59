"""A test card, for developers who try the pictures that come from the server."""
import pathlib
import struct
import zlib

SIZE = 128
BARS = [0xF6F3EC, 0xFFC93C, 0xFF8A2B, 0xFF4D4D, 0xB58CFF, 0x35C3F3, 0x7FD858, 0x1B2027]
RING = 0x14171C


def color(x, y):
    distance = ((x - SIZE / 2) ** 2 + (y - SIZE / 2) ** 2) ** 0.5
    return RING if 36 < distance < 42 else BARS[x * len(BARS) // SIZE]


def chunk(name, data):
    return struct.pack(">I", len(data)) + name + data + struct.pack(">I", zlib.crc32(name + data))


rows = b"".join(b"\0" + b"".join(color(x, y).to_bytes(3, "big") for x in range(SIZE)) for y in range(SIZE))
content = pathlib.Path(__file__).resolve().parents[2]
(content / "server/storage/developer/picture.png").write_bytes(
    b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">IIBBBBB", SIZE, SIZE, 8, 2, 0, 0, 0)) +
    chunk(b"IDAT", zlib.compress(rows, 9)) + chunk(b"IEND", b""))
