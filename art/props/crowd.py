"""Pictures for a show: people, in rows that close at their sides, and the banners of those who pay for it."""
import math
import os
import sys
import cairo
import numpy as np
from scipy import ndimage

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, '..', 'nature'))
from foliage import write

OUT = os.path.join(HERE, '..', '..', 'content', 'Props')
SKIN = ((.86, .66, .52), (.78, .57, .43), (.62, .42, .30), (.42, .28, .20), (.90, .72, .60), (.30, .20, .15))
HAIR = ((.12, .09, .07), (.24, .16, .10), (.42, .29, .16), (.62, .48, .28), (.50, .50, .50), (.07, .07, .08))
CLOTH = ((.62, .13, .10), (.15, .25, .43), (.76, .53, .18), (.82, .81, .77), (.13, .14, .16), (.21, .34, .24), (.70, .32, .14), (.38, .42, .48), (.46, .18, .25), (.30, .48, .56), (.63, .60, .52), (.24, .25, .28), (.50, .42, .33))
PANTS = ((.14, .18, .28), (.10, .10, .11), (.36, .31, .24), (.26, .30, .36))


class Page:
    def __init__(self, wide, tall):
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, wide, tall)
        self.c = cairo.Context(self.surface)

    def blob(self, points, wide, colour):
        c = self.c
        c.set_line_cap(cairo.LINE_CAP_ROUND)
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        c.set_line_width(wide)
        c.move_to(*points[0])
        for p in points[1:]:
            c.line_to(*p)
        c.set_source_rgb(*colour)
        c.stroke()

    def oval(self, x, y, rx, ry, colour):
        c = self.c
        c.save()
        c.translate(x, y)
        c.scale(rx, ry)
        c.arc(0, 0, 1, 0, 2 * math.pi)
        c.restore()
        c.set_source_rgb(*colour)
        c.fill()

    def picture(self):
        data = np.frombuffer(self.surface.get_data(), np.uint8).reshape(self.surface.get_height(), self.surface.get_width(), 4)[..., [2, 1, 0, 3]].astype(float) / 255
        alpha = data[..., 3:]
        # Below what is see-through lies the colour of cloth, so that edges don't turn black.
        return np.dstack([np.where(alpha > 0, data[..., :3] / np.maximum(alpha, 1e-3), .3), alpha])


def dark(colour, share=.75):
    return tuple(v * share for v in colour)


def person(p, rng, x, foot, tall, seated):
    """`tall` pixels from feet to crown; someone seated shows from the knees up."""
    m = tall / 1.75
    skin, hair, cloth, pants = (s[rng.integers(len(s))] for s in (SKIN, HAIR, CLOTH, PANTS))
    seat = foot if seated else foot - .86 * m
    neck = seat - .60 * m
    if seated:
        for side in (-1, 1):
            p.blob([(x + side * .09 * m, seat - .04 * m), (x + side * .13 * m, seat + .10 * m)], .17 * m, pants)
    else:
        for side in (-1, 1):
            p.blob([(x + side * .075 * m, seat), (x + side * (.08 + .04 * rng.random()) * m, foot - .05 * m)], .145 * m, dark(pants, .9 + .1 * side))
            p.oval(x + side * .10 * m, foot - .03 * m, .08 * m, .04 * m, (.08, .08, .08))
    mood = rng.random()
    arms = []
    for side in (-1, 1):
        if mood < .20:                       # cheers with both arms up
            arms.append([(x + side * .20 * m, neck + .08 * m), (x + side * .31 * m, neck - .16 * m), (x + side * (.22 + .1 * rng.random()) * m, neck - .46 * m)])
        elif mood < .34 and side > 0:        # points, waves
            arms.append([(x + side * .20 * m, neck + .08 * m), (x + side * .31 * m, neck + .04 * m), (x + side * .33 * m, neck - .26 * m)])
        else:
            arms.append([(x + side * .20 * m, neck + .08 * m), (x + side * .25 * m, neck + .34 * m), (x + side * .08 * m, neck + .46 * m)])
    p.blob([(x, neck + .14 * m), (x, seat - .10 * m)], .37 * m, cloth)
    p.blob([(x - .05 * m, neck + .20 * m), (x - .05 * m, seat - .12 * m)], .20 * m, dark(cloth, 1.08))
    if rng.random() < .3:
        p.blob([(x - .15 * m, neck + .27 * m), (x + .15 * m, neck + .27 * m)], .07 * m, CLOTH[rng.integers(len(CLOTH))])
    for arm in arms:
        p.blob(arm[:2], .115 * m, dark(cloth, .82))
        p.blob(arm[1:], .085 * m, skin if rng.random() < .6 else dark(cloth, .78))
        p.oval(*arm[2], .05 * m, .055 * m, skin)
    p.blob([(x, neck + .04 * m), (x, neck - .05 * m)], .11 * m, dark(skin, .8))
    p.oval(x, neck - .15 * m, .095 * m, .125 * m, skin)
    if rng.random() < .38:                   # a cap
        cap = CLOTH[rng.integers(len(CLOTH))]
        p.oval(x, neck - .20 * m, .108 * m, .085 * m, cap)
        p.blob([(x - .09 * m, neck - .175 * m), (x + .09 * m, neck - .175 * m)], .035 * m, dark(cap, .7))
    else:
        p.oval(x, neck - .215 * m, .105 * m, .075 * m, hair)
        if rng.random() < .4:
            for side in (-1, 1):
                p.blob([(x + side * .09 * m, neck - .19 * m), (x + side * .10 * m, neck + .0 * m)], .05 * m, hair)
    p.oval(x - .035 * m, neck - .155 * m, .013 * m, .016 * m, (.1, .08, .07))
    p.oval(x + .035 * m, neck - .155 * m, .013 * m, .016 * m, (.1, .08, .07))


def crowd():
    """Four rows of fourteen who sit, each a metre high, then two of ten who stand, two metres high; a row is eight metres long."""
    side, rng = 1024, np.random.default_rng(4)
    p = Page(side, side)
    for row in range(4):
        p.c.save()
        p.c.rectangle(0, row * 128 + 2, side, 122)
        p.c.clip()
        for k in range(14):
            if rng.random() < .88:
                person(p, rng, (k + .5 + rng.uniform(-.06, .06)) * side / 14, row * 128 + 112, 116 * rng.uniform(1.5, 1.76), True)
        p.c.restore()
    for row in range(2):
        for k in range(10):
            person(p, rng, (k + .5) * side / 10, 512 + row * 256 + 250, 128 * (1.60 + .24 * rng.random()), False)
    picture = p.picture()
    grain = rng.normal(1, .035, picture.shape[:2])
    low = np.concatenate([np.tile(np.linspace(.98, .50, 128), 4), np.tile(np.linspace(.98, .55, 256), 2)])      # the light comes from above
    # Bodies are round: they turn away from the light at their edges, and cloth lies in folds.
    inside = ndimage.distance_transform_edt(picture[..., 3] > .5)
    bulge = ndimage.gaussian_filter(np.sqrt(np.minimum(inside, 16) / 16), 1.5)
    folds = ndimage.gaussian_filter(rng.normal(0, 1, bulge.shape), (5, 2))
    lit = .52 + .55 * bulge - 2.2 * np.gradient(bulge, axis=1) + 1.1 * folds
    picture[..., :3] *= (low[:, None] * grain * np.clip(lit, .35, 1.25))[..., None]
    write(f'{OUT}/crowd.webp', picture, 88)


BANNERS = (('MUDHOOK', (.72, .07, .05), (.95, .94, .90)), ('ANVIL TYRES', (.07, .07, .08), (.95, .68, .10)), ('DEEP RUT', (.93, .66, .08), (.08, .07, .06)), ('OVERLAND 98.6', (.08, .22, .44), (.94, .94, .92)),
           ('GREASE & SONS', (.92, .91, .87), (.12, .30, .18)), ('ARENA', (.07, .075, .085), (.96, .93, .86)), ('KETTLE OIL', (.90, .38, .07), (.98, .96, .92)), ('', (.93, .93, .90), (.07, .07, .07)))


def banners():
    """Eight strips, five times as long as tall; the last is a chequered one."""
    p = Page(1024, 1024)
    c = p.c
    for i, (words, ground, ink) in enumerate(BANNERS):
        y = i * 128
        c.rectangle(0, y, 1024, 128)
        c.set_source_rgb(*ground)
        c.fill()
        c.set_source_rgb(*ink)
        if not words:
            for k in range(32):
                for row in range(4):
                    if (k + row) % 2:
                        c.rectangle(k * 32, y + row * 32, 32, 32)
            c.fill()
            continue
        c.rectangle(0, y + 5, 1024, 5)
        c.rectangle(0, y + 118, 1024, 5)
        c.fill()
        c.select_font_face('DejaVu Sans', cairo.FONT_SLANT_OBLIQUE if i % 2 else cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_BOLD)
        c.set_font_size(78)
        e = c.text_extents(words)
        for centre in ((512,) if e.width > 470 else (256, 768)):
            c.move_to(centre - e.width / 2 - e.x_bearing, y + 92)
            c.show_text(words)
    write(f'{OUT}/banners.webp', p.picture(), 86)


if __name__ == '__main__':
    crowd()
    banners()
