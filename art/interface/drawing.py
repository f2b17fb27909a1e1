"""Portraits drawn from curves: what `ines.py`, `marta.py` and `bruno.py` share."""
import os
import sys
import numpy as np
from PIL import Image, ImageChops, ImageDraw, ImageFilter

HERE = os.path.dirname(os.path.abspath(__file__))
# The drawing is 100 wide and 120 high; it is drawn four times as large as it is kept, so that edges are smooth.
WIDE, HIGH, KEPT, FINER = 100, 120, 5, 4
SCALE = KEPT * FINER
INK = '#2a1d18'


def curve(points, closed=True):
    """A smooth line through points; one given twice is a corner."""
    p = np.array(points, float)
    n = len(p)
    line = []
    for i in range(n if closed else n - 1):
        a, b, c, d = (p[(i + k) % n] if closed else p[min(max(i + k, 0), n - 1)] for k in (-1, 0, 1, 2))
        if (b == c).all():
            continue
        t = np.linspace(0, 1, 17)[:-1, None]
        line.append(.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t ** 2 + (3 * b - a - 3 * c + d) * t ** 3))
    return [tuple(q) for q in np.vstack(line + ([] if closed else [p[-1:]])) * SCALE]


def both(points):
    """The half that is given (x to the right of the middle, from top to bottom) and its mirror image."""
    return [(50 + x, y) for x, y in points] + [(50 - x, y) for x, y in reversed(points) if x]


def rgb(colour, light=1.0):
    return tuple(min(255, int(int(colour[i:i + 2], 16) * light)) for i in (1, 3, 5))


class Drawing:
    def __init__(self):
        self.picture = Image.new('RGBA', (WIDE * SCALE, HIGH * SCALE))

    def mask(self, points, blur=0.0):
        m = Image.new('L', self.picture.size)
        ImageDraw.Draw(m).polygon(curve(points), fill=255)
        return m.filter(ImageFilter.GaussianBlur(blur * SCALE)) if blur else m

    def paint(self, mask, colour, strength=1.0):
        layer = Image.new('RGBA', self.picture.size, colour)
        layer.putalpha(mask.point(lambda v: int(v * strength)) if strength < 1 else mask)
        self.picture.alpha_composite(layer)

    def form(self, points, colour, shade=.35, light=.25, depth=4.0):
        """A rounded form lit from the upper left; the answer is its outline, to clip what lies on it."""
        m = self.mask(points)
        self.paint(m, rgb(colour))
        for dx, dy, tone, strength in ((-depth, -depth * .7, .45, shade), (depth, depth, 1.5, light)):
            moved = ImageChops.offset(m, int(dx * SCALE), int(dy * SCALE)).filter(ImageFilter.GaussianBlur(depth * .6 * SCALE))
            self.paint(ImageChops.multiply(m, ImageChops.invert(moved)), rgb(colour, tone), strength)
        return m

    def on(self, clip, points, colour, strength=1.0, blur=0.0):
        self.paint(ImageChops.multiply(clip, self.mask(points, blur)), rgb(colour), strength)

    def line(self, points, colour, width, strength=1.0):
        m = Image.new('L', self.picture.size)
        pen, r = ImageDraw.Draw(m), width * SCALE / 2
        for x, y in curve(points, False):
            pen.ellipse((x - r, y - r, x + r, y + r), fill=255)
        self.paint(m, rgb(colour), strength)

    def iris(self, eye, x, y, colour):
        self.on(eye, ellipse(x, y, 2.1, 2.2), colour)
        self.on(eye, ellipse(x, y, 1.1, 1.15), '#15100e')
        self.on(eye, ellipse(x - .8, y - .9, .6, .6), '#ffffff')


def ellipse(x, y, wide, high, n=12):
    return [(x + wide * np.cos(a), y + high * np.sin(a)) for a in np.linspace(0, 2 * np.pi, n + 1)[:-1]]


def save(picture, name):
    """Into the file that the command names, or to its place in the game."""
    picture = picture.resize((WIDE * KEPT, HIGH * KEPT), Image.LANCZOS)
    if len(sys.argv) > 1:
        picture.save(sys.argv[1])
    else:
        picture.save(os.path.join(HERE, '..', '..', 'content', 'Interface', name + '.webp'), quality=88, method=6)
