"""The guide: the mechanic who explains the game to newcomers, drawn from curves. Writes Interface/Guide.webp.

    python3 art/interface/guide.py [OUT.png]
"""
import os
import sys
import numpy as np
from PIL import Image, ImageChops, ImageDraw, ImageFilter

HERE = os.path.dirname(os.path.abspath(__file__))
# The drawing is 100 wide and 120 high; it is drawn four times as large as it is kept, so that edges are smooth.
WIDE, HIGH, KEPT, FINER = 100, 120, 5, 4
SCALE = KEPT * FINER
SKIN, HAIR, JACKET, SHIRT, ACCENT, INK = '#d69a72', '#3b2a21', '#3d4a57', '#22262b', '#f28c28', '#2a1d18'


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


def draw():
    d = Drawing()
    # Jacket, with an orange lining that shows at the collar, over a dark shirt.
    body = d.form(both([(9, 77), (17, 83), (33, 88), (43, 96), (47, 110), (49, 130), (49, 130)]), JACKET, .5, .3, 5)
    d.on(body, both([(10, 74), (10, 88), (0, 108), (0, 108)]), SHIRT)
    neck = d.form(both([(11, 60), (10.5, 74), (12, 80), (6, 87), (0, 89)]), SKIN, .3, .1)
    d.on(neck, [(34, 58), (66, 58), (64, 74), (52, 81), (38, 77)], '#5b3320', .6, 1.5)
    for s in (1, -1):
        def at(points):
            return [(50 + s * x, y) for x, y in points]
        d.form(at([(11, 73), (11, 73), (17, 79), (18, 88), (9, 101), (9, 101), (1, 106), (1, 106), (4, 96), (10, 84)]), ACCENT, .45, .2, 2)
        d.form(at([(13, 74), (13, 74), (22, 81), (23, 92), (12, 108), (12, 108), (9, 101), (14, 90), (14, 82)]), '#4a5967', .5, .3, 2)
        d.line(at([(37, 96), (34, 108), (34, 121)]), '#1d242b', .5, .7)
    d.line([(50, 106), (50, 121)], '#1d242b', .8, .8)
    d.form([(65, 104), (65, 104), (80, 104), (80, 104), (80, 111), (80, 111), (65, 111), (65, 111)], ACCENT, .3, .2, 1.5)
    d.line([(68, 107.5), (77, 107.5)], '#7a3f0c', .9)

    for s in (1, -1):
        ear = d.form([(50 + s * x, y) for x, y in [(20, 41), (24.5, 40), (25, 46), (22.5, 52), (19, 52)]], SKIN, .3, .1, 1.5)
        d.on(ear, [(50 + s * x, y) for x, y in [(21, 43), (23.5, 43), (23, 48), (21, 50)]], '#9a5f42', .6, .4)
    head = d.form(both([(0, 14), (12, 16), (20, 26), (21.5, 40), (20.5, 53), (16, 64), (8, 71), (0, 72.5)]), SKIN, .35, .15, 4)
    for s in (1, -1):
        d.on(head, ellipse(50 + s * 12.5, 52, 5, 3.5), '#c9603e', .28, 1.6)
    # Beard and smile.
    d.form(both([(0, 55.5), (7, 56.5), (14, 56), (18.6, 50), (20.8, 43), (20.8, 43), (21.3, 53), (17.5, 66), (9, 74.5), (0, 77)]), HAIR, .4, .35, 2.5)
    for x in np.linspace(-15, 15, 11):
        d.line([(50 + x, 63 - abs(x) * .25), (50 + x * .93, 67 - abs(x) * .3), (50 + x * .82, 71.5 - abs(x) * .42)], '#6b4d3b', .35, .45)
    smile = d.mask([(42.5, 61), (42.5, 61), (50, 62.2), (57.5, 60.6), (57.5, 60.6), (55, 65), (50, 66.4), (45, 65)])
    d.paint(smile, rgb('#5a1f1a'))
    d.on(smile, [(43, 60), (57, 60), (56.5, 62.8), (50, 64), (43.5, 62.8)], '#f6efe6')
    # Nose, eyes and brows.
    d.on(head, [(50.5, 43), (54.5, 53), (50, 55.8), (51.5, 50)], '#9a5f42', .5, .8)
    d.line([(46.3, 53.4), (48, 55), (50, 55.4), (52, 55), (53.7, 53.4)], '#8e5439', .7, .8)
    d.on(head, ellipse(49.2, 52, 1.6, 1.3), '#ffe0c4', .5, .6)
    for s in (1, -1):
        x = 50 + s * 9
        d.on(head, ellipse(x, 43, 5, 3.6), '#8a5238', .3, 1)
        eye = d.mask([(x - 4, 43.4), (x - 2, 41.2), (x + 1.5, 41), (x + 4, 43.2), (x + 1.5, 45), (x - 2, 45)])
        d.paint(eye, rgb('#fbf6ef'))
        d.iris(eye, x + .3, 43, '#4f6b52')
        d.line([(x - 4.1, 43.1), (x - 2, 41), (x + 1.5, 40.8), (x + 4.1, 43)], INK, .75)
        d.line([(50 + s * 4.6, 38.3), (50 + s * 9.5, 36.2), (50 + s * 14.4, 38.2)], HAIR, 1.9)
    # Hair below the cap.
    for s in (1, -1):
        d.form([(50 + s * x, y) for x, y in [(18, 27), (22, 28), (22.6, 38), (21, 45), (19.6, 44), (19.8, 36)]], HAIR, .3, .3, 1.2)
    # The cap: its shade on the forehead, crown, badge and peak.
    d.on(head, both([(0, 20), (22, 22), (22, 33), (12, 36), (0, 37)]), '#5b3320', .55, 1.4)
    d.form(both([(0, 3.5), (11, 5), (20, 12), (24, 24), (23.5, 30), (12, 27.5), (0, 27)]), ACCENT, .5, .3, 4)
    for s in (1, -1):
        d.line([(50 + s * 1.5, 4), (50 + s * 9, 12), (50 + s * 12, 27)], '#9a4f10', .35, .7)
    d.form(both([(0, 2.6), (2.2, 3.2), (2.4, 4.6), (0, 5)]), '#c96a14', .3, .3, .6)
    d.form(both([(0, 11.5), (6.5, 12.5), (7, 18), (0, 24)]), SHIRT, .2, .3, 1)
    d.line([(46.3, 15), (50, 20.6), (53.7, 15)], '#f4f1ea', 1.3)
    d.form(both([(0, 25), (13, 26), (24.5, 29.6), (27, 33), (22, 34.2), (12, 32.4), (0, 31.8)]), '#d8761a', .45, .35, 1.6)
    return d.picture


if __name__ == '__main__':
    save(draw(), 'Guide')
