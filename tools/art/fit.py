"""Fits the viewBox of each given sprite tightly around its drawing, and sets its pivot to the drawing's origin.

Parts of a figure are drawn with their joint at 0 0. Run this after each change of a drawing, so that nobody has to
calculate its size and pivot. Usage: fit.py FOLDER-OR-SPRITE... (names below content/art)
"""
import ctypes
import ctypes.util
import math
import re
import sys
from svg import ART

rsvg = ctypes.CDLL(ctypes.util.find_library("rsvg-2"))
gobject = ctypes.CDLL(ctypes.util.find_library("gobject-2.0"))


class Rectangle(ctypes.Structure):
    _fields_ = [(name, ctypes.c_double) for name in ("x", "y", "width", "height")]


rsvg.rsvg_handle_new_from_data.restype = ctypes.c_void_p
rsvg.rsvg_handle_new_from_data.argtypes = [ctypes.c_char_p, ctypes.c_size_t, ctypes.c_void_p]
rsvg.rsvg_handle_get_geometry_for_layer.argtypes = [ctypes.c_void_p, ctypes.c_char_p] + 3 * [ctypes.POINTER(Rectangle)] + [ctypes.c_void_p]
gobject.g_object_unref.argtypes = [ctypes.c_void_p]


FIELD = 1000  # drawings are measured up to this distance from the origin on each side


def ink_box(text):
    """Returns the box around everything that the drawing paints, in the drawing's units."""
    data = text.replace("<svg ", f'<svg viewBox="{-FIELD} {-FIELD} {2 * FIELD} {2 * FIELD}" ', 1).encode()
    handle = rsvg.rsvg_handle_new_from_data(data, len(data), None)
    if not handle:
        raise ValueError("not an SVG")
    field = Rectangle(0, 0, 2 * FIELD, 2 * FIELD)
    ink, logical = Rectangle(), Rectangle()
    rsvg.rsvg_handle_get_geometry_for_layer(handle, None, ctypes.byref(field), ctypes.byref(ink), ctypes.byref(logical), None)
    gobject.g_object_unref(handle)
    return Rectangle(ink.x - FIELD, ink.y - FIELD, ink.width, ink.height)


def fit(file):
    text = file.read_text()
    plain = re.sub(r' (viewBox|data-pivot)="[^"]*"', "", text)
    ink = ink_box(plain)
    left, top = math.floor(ink.x - 1), math.floor(ink.y - 1)
    width, height = math.ceil(ink.x + ink.width + 1) - left, math.ceil(ink.y + ink.height + 1) - top
    pivot = f"{-left / width:.4f} {1 + top / height:.4f}"
    head = f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{left} {top} {width} {height}" data-pivot="{pivot}"'
    file.write_text(plain.replace('<svg xmlns="http://www.w3.org/2000/svg"', head, 1))


if __name__ == "__main__":
    for name in sys.argv[1:]:
        files = sorted((ART / name).rglob("*.svg")) if (ART / name).is_dir() else [ART / f"{name}.svg"]
        for file in files:
            try:
                fit(file)
            except ValueError as error:
                sys.exit(f"{file}: {error}")
