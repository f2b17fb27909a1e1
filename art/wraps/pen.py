"""Draws pictures for wraps from curves. Their longer side is 1 unit, y runs down; most are white, so that players can give them any colour."""
import math
import os
import cairo
import numpy as np
from PIL import Image

OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content', 'Wraps')
INK = '#15181c'


def rgb(colour):
    return [int(colour[i:i + 2], 16) / 255 for i in range(1, len(colour), 2)]


class Pen:
    def __init__(self, wide=1.0, high=1.0, pixels=512):
        self.wide, self.high = wide, high
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, round(wide * pixels), round(high * pixels))
        self.c = cairo.Context(self.surface)
        self.c.scale(pixels, pixels)
        self.c.set_line_join(cairo.LINE_JOIN_ROUND)
        self.c.set_line_cap(cairo.LINE_CAP_ROUND)

    def path(self, points, closed=True):
        """Straight from point to point."""
        for i, p in enumerate(points):
            (self.c.line_to if i else self.c.move_to)(*p)
        if closed:
            self.c.close_path()
        return self

    def curve(self, points, closed=True):
        """Smooth through all points; one given twice in a row is a corner."""
        p = np.array(points, float)
        n = len(p)
        self.c.move_to(*p[0])
        for i in range(n if closed else n - 1):
            a, b, c, d = (p[(i + k) % n] if closed else p[min(max(i + k, 0), n - 1)] for k in (-1, 0, 1, 2))
            if not (b == c).all():
                self.c.curve_to(*(b + (c - a) / 6), *(c - (d - b) / 6), *c)
        if closed:
            self.c.close_path()
        return self

    def blade(self, line, widths):
        """A stroke that swells and tapers along a smooth line."""
        p = np.array(line, float)
        n = len(p)
        dense, w = [], []
        for i in range(n - 1):
            a, b, c, d = (p[min(max(i + k, 0), n - 1)] for k in (-1, 0, 1, 2))
            for t in np.linspace(0, 1, 13)[:-1]:
                dense.append(.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t ** 2 + (3 * b - a - 3 * c + d) * t ** 3))
                w.append(widths[i] + (widths[i + 1] - widths[i]) * t)
        dense, w = np.array(dense + [p[-1]]), np.array(w + [widths[-1]])[:, None] / 2
        way = np.gradient(dense, axis=0)
        side = np.column_stack([-way[:, 1], way[:, 0]]) / np.maximum(np.hypot(*way.T), 1e-9)[:, None]
        return self.path([*(dense + side * w), *(dense - side * w)[::-1]])

    def disc(self, x, y, r, flat=1.0, turn=0.0):
        self.c.save()
        self.c.translate(x, y)
        self.c.rotate(math.radians(turn))
        self.c.scale(1, flat)
        self.c.new_sub_path()
        self.c.arc(0, 0, r, 0, 2 * math.pi)
        self.c.restore()
        return self

    def box(self, x, y, w, h, r=0.0):
        c = self.c
        c.new_sub_path()
        for cx, cy, a in ((x + w - r, y + r, -90), (x + w - r, y + h - r, 0), (x + r, y + h - r, 90), (x + r, y + r, 180)):
            c.arc(cx, cy, max(r, 1e-6), math.radians(a), math.radians(a + 90))
        c.close_path()
        return self

    def paint(self, colour):
        """A colour, or a list of (place, colour) that runs from one corner to another: ((x, y), (x, y), stops)."""
        if isinstance(colour, str):
            self.c.set_source_rgba(*(rgb(colour) + [1])[:4])
        else:
            (a, b, stops) = colour
            run = cairo.LinearGradient(*a, *b)
            for at, tone in stops:
                run.add_color_stop_rgba(at, *(rgb(tone) + [1])[:4])
            self.c.set_source(run)

    def fill(self, colour='#ffffff', holes=False):
        self.c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD if holes else cairo.FILL_RULE_WINDING)
        self.paint(colour)
        self.c.fill()
        return self

    def line(self, width, colour='#ffffff', keep=False):
        self.paint(colour)
        self.c.set_line_width(width)
        (self.c.stroke_preserve if keep else self.c.stroke)()
        return self

    def cut(self):
        """Takes away what the path covers."""
        self.c.set_operator(cairo.OPERATOR_CLEAR)
        self.c.set_fill_rule(cairo.FILL_RULE_WINDING)
        self.c.fill()
        self.c.set_operator(cairo.OPERATOR_OVER)
        return self

    def text(self, words, x, y, size, lean=0.0, wide=1.0):
        """The outline of words around a middle."""
        self.c.select_font_face('DejaVu Sans', cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_BOLD)
        self.c.set_font_size(size)
        e = self.c.text_extents(words)
        self.c.save()
        self.c.transform(cairo.Matrix(wide, 0, -lean, 1, x, y))
        self.c.move_to(-e.x_bearing - e.width / 2, -e.y_bearing - e.height / 2)
        self.c.text_path(words)
        self.c.restore()
        return self

    def picture(self):
        self.surface.flush()
        b = np.ndarray((self.surface.get_height(), self.surface.get_stride() // 4, 4), np.uint8, self.surface.get_data())
        b = b[:, :self.surface.get_width()].astype(float)
        alpha = b[..., 3:]
        colour = np.where(alpha > 0, b[..., :3] * 255 / np.maximum(alpha, 1), 0)[..., ::-1]
        return np.concatenate([colour, alpha], -1).clip(0, 255)


def save(name, picture):
    """Colours run on beyond the edge, or it would have a dark rim from afar."""
    if isinstance(picture, Pen):
        picture = picture.picture()
    colour, alpha = picture[..., :3].copy(), picture[..., 3:] / 255
    weight = alpha.copy()
    spread = colour * alpha
    for _ in range(6):
        for axis in (0, 1):
            spread = spread + np.roll(spread, 1, axis) + np.roll(spread, -1, axis)
            weight = weight + np.roll(weight, 1, axis) + np.roll(weight, -1, axis)
        spread, weight = spread / 9, weight / 9
        bare = (alpha == 0) & (weight > 0)
        colour = np.where(bare & (colour.sum(-1, keepdims=True) == 0), spread / np.maximum(weight, 1e-9), colour)
    out = np.concatenate([colour, picture[..., 3:]], -1).clip(0, 255).astype(np.uint8)
    Image.fromarray(out, 'RGBA').save(os.path.join(OUT, name + '.webp'), quality=82, method=6, exact=True)
