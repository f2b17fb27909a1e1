"""The banners of those who pay for a show."""
import os
import sys
import cairo
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, '..', 'nature'))
from foliage import write

OUT = os.path.join(HERE, '..', '..', 'content', 'Props')


BANNERS = (('MUDHOOK', (.72, .07, .05), (.95, .94, .90)), ('ANVIL TYRES', (.07, .07, .08), (.95, .68, .10)), ('DEEP RUT', (.93, .66, .08), (.08, .07, .06)), ('OVERLAND 98.6', (.08, .22, .44), (.94, .94, .92)),
           ('GREASE & SONS', (.92, .91, .87), (.12, .30, .18)), ('ARENA', (.07, .075, .085), (.96, .93, .86)), ('KETTLE OIL', (.90, .38, .07), (.98, .96, .92)), ('', (.93, .93, .90), (.07, .07, .07)))


def banners():
    """Eight strips, five times as long as tall; the last is a chequered one."""
    page = cairo.ImageSurface(cairo.FORMAT_ARGB32, 1024, 1024)
    c = cairo.Context(page)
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
    write(f'{OUT}/banners.webp', np.frombuffer(page.get_data(), np.uint8).reshape(1024, 1024, 4)[..., [2, 1, 0, 3]] / 255, 86)


if __name__ == '__main__':
    banners()
