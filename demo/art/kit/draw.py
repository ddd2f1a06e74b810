"""Shapes and colours that all pictures of the demo are made of, and atlases that hold them."""

import math
import pickle
import struct

import cairo
from PIL import Image

NIGHT = "#121827"
PANEL_TOP, PANEL_BOTTOM = "#2c3a5c", "#1a2340"
GOLD, GOLD_LIGHT, GOLD_DARK = "#c9a25a", "#f3dc9c", "#6f4f1f"
INK = "#0a0e18"

# The seven qualities of items and heroes, from 1.
QUALITY = ["#e8e8ee", "#5fcf62", "#4a9df0", "#b765f0", "#f5913a", "#f6d343", "#ff6f91"]


def rgb(colour, alpha=1.0):
    value = colour.lstrip("#")
    return tuple(int(value[i:i + 2], 16) / 255 for i in (0, 2, 4)) + (alpha,)


def mix(a, b, part):
    mixed = (x + (y - x) * part for x, y in zip(rgb(a), rgb(b)))
    return "#%02x%02x%02x" % tuple(round(c * 255) for c in list(mixed)[:3])


def canvas(width, height):
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, width, height)
    return surface, cairo.Context(surface)


def rounded(context, x, y, width, height, radius):
    context.new_sub_path()
    for centre_x, centre_y, quarter in ((x + width - radius, y + radius, 3),
                                        (x + width - radius, y + height - radius, 0),
                                        (x + radius, y + height - radius, 1),
                                        (x + radius, y + radius, 2)):
        context.arc(centre_x, centre_y, radius, quarter * math.pi / 2, (quarter + 1) * math.pi / 2)
    context.close_path()


def vertical(top, bottom, height, alpha=1.0):
    gradient = cairo.LinearGradient(0, 0, 0, height)
    gradient.add_color_stop_rgba(0, *rgb(top, alpha))
    gradient.add_color_stop_rgba(1, *rgb(bottom, alpha))
    return gradient


def plate(width, height, top, bottom, edge, radius=10, line=2, gloss=0.0, alpha=1.0):
    """A rounded plate with a bright edge inside a dark one, for panels and buttons."""
    surface, context = canvas(width, height)
    rounded(context, 0.5, 0.5, width - 1, height - 1, radius)
    context.set_source_rgba(*rgb(INK, 0.9 * alpha))
    context.fill()
    rounded(context, 1.5, 1.5, width - 3, height - 3, radius - 1)
    context.set_source(vertical(mix(edge, "#ffffff", 0.25), edge, height, alpha))
    context.fill()
    inset = 1.5 + line
    rounded(context, inset, inset, width - 2 * inset, height - 2 * inset, max(radius - line - 1, 1))
    context.set_source(vertical(top, bottom, height, alpha))
    context.fill_preserve()
    if gloss:
        context.clip()
        context.rectangle(0, 0, width, height * 0.48)
        context.set_source(vertical("#ffffff", "#ffffff", height, gloss))
        context.fill()
    return surface


def label(surface, text, size, colour="#ffffff", x=None, y=None, bold=True):
    """Text in the middle of a picture, or around a point, with a dark edge."""
    context = cairo.Context(surface)
    context.select_font_face("Open Sans", cairo.FONT_SLANT_NORMAL,
                             cairo.FONT_WEIGHT_BOLD if bold else cairo.FONT_WEIGHT_NORMAL)
    context.set_font_size(size)
    extents = context.text_extents(text)
    x = surface.get_width() / 2 if x is None else x
    y = surface.get_height() / 2 if y is None else y
    context.move_to(x - extents.width / 2 - extents.x_bearing,
                    y - extents.height / 2 - extents.y_bearing)
    context.text_path(text)
    context.set_source_rgba(*rgb(INK, 0.85))
    context.set_line_width(max(size / 8, 2))
    context.set_line_join(cairo.LINE_JOIN_ROUND)
    context.stroke_preserve()
    context.set_source_rgba(*rgb(colour))
    context.fill()
    return surface


def write_tga(surface, path):
    """32 bits a pixel with straight alpha, the top row first."""
    surface.flush()
    width, height = surface.get_width(), surface.get_height()
    picture = Image.frombuffer("RGBA", (width, height), bytes(surface.get_data()), "raw", "BGRa", 0, 1)
    pixels = picture.tobytes("raw", "BGRA")
    header = struct.pack("<BBBHHBHHHHBB", 0, 0, 2, 0, 0, 0, 0, 0, width, height, 32, 0x28)
    with open(path, "wb") as file:
        file.write(header + pixels)


def power_of_two(least):
    return 1 << (least - 1).bit_length()


class Atlas:
    """One texture with named pictures: an imageset."""

    PADDING = 2

    def __init__(self, name):
        self.name = name
        self.pictures = []  # (surface, [(name, x, y, width, height)])

    def save(self, file):
        """Saves the pictures as a part of the imageset. load() joins the parts of all modules."""
        file.write_bytes(pickle.dumps([(bytes(surface.get_data()), surface.get_width(), surface.get_height(), parts)
                                       for surface, parts in self.pictures]))

    @staticmethod
    def load(files):
        atlas, makers = Atlas(files[0].stem), {}
        for file in files:
            for pixels, width, height, parts in pickle.loads(file.read_bytes()):
                for name, *_ in parts:
                    if name in makers:
                        raise SystemExit(f"set:{atlas.name} image:{name} is made by both {makers[name]} "
                                         f"and {file.parent.name}")
                    makers[name] = file.parent.name
                surface = cairo.ImageSurface.create_for_data(bytearray(pixels), cairo.FORMAT_ARGB32, width, height)
                atlas.pictures.append((surface, parts))
        return atlas

    def add(self, name, surface):
        self.pictures.append((surface, [(name, 0, 0, surface.get_width(), surface.get_height())]))

    def add_plain(self, name, surface):
        """One colour that stretches to any size; without its edge, which would mix with its neighbours."""
        self.pictures.append((surface, [(name, 1, 1, surface.get_width() - 2, surface.get_height() - 2)]))

    def add_frame(self, name, surface, margin):
        """Nine pictures that stretch to any size; their names end in the part of the frame."""
        width, height = surface.get_width(), surface.get_height()
        columns = (("Left", 0, margin), ("", margin, width - 2 * margin), ("Right", width - margin, margin))
        rows = (("Top", 0, margin), ("", margin, height - 2 * margin), ("Bottom", height - margin, margin))
        parts = [(name + vertical_part + horizontal_part or name, x, y, w, h)
                 for vertical_part, y, h in rows for horizontal_part, x, w in columns]
        self.pictures.append((surface, parts))

    def arrange(self, side):
        """Puts the pictures on shelves, the highest first. Returns the height of all shelves, and the places."""
        x = y = shelf = 0
        places = []
        for surface, parts in sorted(self.pictures, key=lambda entry: -entry[0].get_height()):
            width, height = surface.get_width() + self.PADDING, surface.get_height() + self.PADDING
            if x + width > side:
                x, y, shelf = 0, y + shelf, 0
            places.append((surface, parts, x, y))
            x, shelf = x + width, max(shelf, height)
        return y + shelf, places

    def write(self, folder):
        """<name>.tga and <name>.imageset. The texture has no empty margin: a screen waits for all of it."""
        side = power_of_two(max(surface.get_width() for surface, _ in self.pictures) + self.PADDING)
        while self.arrange(side)[0] > 2 * side:
            side *= 2
        height, places = self.arrange(side)
        width = max(left + surface.get_width() for surface, _, left, _ in places) + self.PADDING
        texture, context = canvas(width, height)
        lines = []
        for surface, parts, left, top in places:
            context.set_source_surface(surface, left, top)
            context.paint()
            for name, part_x, part_y, part_width, part_height in parts:
                lines.append('    <Image Name="%s" XPos="%d" YPos="%d" Width="%d" Height="%d"/>'
                             % (name, left + part_x, top + part_y, part_width, part_height))
        file_name = self.name.lower()
        write_tga(texture, folder / (file_name + ".tga"))
        with open(folder / (file_name + ".imageset"), "w", encoding="utf-8") as file:
            file.write('<?xml version="1.0" encoding="UTF-8"?>\n'
                       '<Imageset Name="%s" Imagefile="%s.tga" NativeHorzRes="640" NativeVertRes="960" '
                       'AutoScaled="false">\n%s\n</Imageset>\n'
                       % (self.name, file_name, "\n".join(sorted(lines))))
