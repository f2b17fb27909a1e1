"""Ines, who looks for stones in the desert and keeps an old machine there. Writes Interface/StoryInes.webp.

    python3 art/interface/ines.py [OUT.png]
"""
import os
import sys
import numpy as np
from PIL import Image

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from guide import HERE, HIGH, INK, KEPT, WIDE, Drawing, both, ellipse, rgb

SKIN, HAIR, COAT, SCARF, STRAW = '#c98a63', '#a9a39b', '#6d6a45', '#2f8f8a', '#d9b877'


def draw():
    d = Drawing()
    # Hair behind the neck, the coat, and a scarf.
    d.form(both([(0, 20), (20, 24), (26, 40), (27, 60), (25, 78), (16, 86), (0, 88)]), HAIR, .5, .2, 4)
    body = d.form(both([(9, 79), (17, 85), (31, 91), (40, 99), (44, 112), (46, 130), (46, 130)]), COAT, .5, .3, 5)
    for s in (1, -1):
        d.line([(50 + s * x, y) for x, y in [(30, 97), (27, 108), (27, 121)]], '#3f3d26', .5, .7)
        d.form([(50 + s * x, y) for x, y in [(15, 104), (15, 104), (27, 104), (27, 104), (26, 115), (26, 115), (16, 115), (16, 115)]], '#7f7b52', .4, .25, 1.5)
    d.line([(50, 104), (50, 121)], '#3f3d26', .8, .8)
    neck = d.form(both([(10, 62), (9.5, 76), (11, 82), (0, 88)]), SKIN, .3, .1)
    d.on(neck, [(36, 60), (64, 60), (62, 75), (52, 82), (39, 78)], '#5b3320', .6, 1.5)
    d.form(both([(0, 82), (9, 79), (15, 78), (18, 84), (13, 93), (0, 99)]), SCARF, .5, .35, 2.5)
    d.form([(52, 92), (59, 91), (62, 103), (57, 113), (52, 108)], SCARF, .5, .3, 2)
    d.line([(40, 84), (46, 90), (53, 91)], '#1f6562', .6, .7)

    head = d.form(both([(0, 16), (12, 18), (19, 27), (20.3, 41), (19, 54), (14, 65), (6.5, 72.5), (0, 74)]), SKIN, .35, .15, 4)
    for s in (1, -1):
        d.on(head, ellipse(50 + s * 11.5, 54, 5, 3.5), '#c9603e', .30, 1.6)
        d.line([(50 + s * x, y) for x, y in [(8.5, 56.5), (10.2, 60), (9.6, 63.5)]], '#9a5f42', .5, .55)
        d.line([(50 + s * x, y) for x, y in [(15.2, 44), (17.8, 42.6)]], '#9a5f42', .4, .6)
        d.line([(50 + s * x, y) for x, y in [(15.3, 45.6), (18, 46)]], '#9a5f42', .4, .6)
    # Mouth and nose.
    smile = d.mask([(42, 61.5), (42, 61.5), (46, 62.6), (50, 62.9), (54, 62.6), (58, 61), (58, 61), (54.5, 66), (50, 67), (45.5, 66)])
    d.paint(smile, rgb('#8c2f2a'))
    d.on(smile, [(43.5, 61), (56.5, 60.5), (55, 64), (50, 65), (45, 64)], '#f6efe6')
    d.line([(41.4, 61.2), (46, 62.2), (50, 62.5), (54, 62.2), (58.6, 60.8)], '#a44a3c', .8, .9)
    d.line([(45, 66.6), (50, 67.9), (55, 66.4)], '#a44a3c', 1.0, .75)
    d.on(head, [(50.5, 44), (53.8, 54), (50, 56.4), (51.4, 51)], '#9a5f42', .5, .8)
    d.line([(46.8, 54.2), (48.3, 55.8), (50, 56.2), (51.7, 55.8), (53.2, 54.2)], '#8e5439', .7, .8)
    # Eyes behind round glasses.
    for s in (1, -1):
        x = 50 + s * 9
        d.on(head, ellipse(x, 44, 5, 3.6), '#8a5238', .3, 1)
        eye = d.mask([(x - 3.9, 44.4), (x - 2, 42.2), (x + 1.6, 42), (x + 3.9, 44.2), (x + 1.5, 46), (x - 2, 46)])
        d.paint(eye, rgb('#fbf6ef'))
        d.on(eye, ellipse(x + .2, 44, 2.1, 2.2), '#5a4632')
        d.on(eye, ellipse(x + .2, 44, 1.1, 1.15), '#15100e')
        d.on(eye, ellipse(x - .6, 43.1, .6, .6), '#ffffff')
        d.line([(x - 4.1, 44.1), (x - 2, 42), (x + 1.6, 41.8), (x + 4.1, 44)], INK, .7)
        d.line([(50 + s * 4.8, 37.6), (50 + s * 9.5, 36), (50 + s * 14, 38)], '#8b857c', 1.5)
        ring = ellipse(x, 44, 6.9, 6.2, 24)
        d.line(ring + ring[:1], '#2b2420', .75, .95)
    d.line([(48.0, 43.2), (50, 42.4), (52.0, 43.2)], '#2b2420', .75, .95)
    # Hair at the temples, and the straw hat with its band.
    for s in (1, -1):
        d.form([(50 + s * x, y) for x, y in [(12, 24), (19, 25), (23.5, 36), (24.5, 52), (22, 66), (19.5, 58), (20.4, 42), (17, 32)]], HAIR, .35, .35, 1.6)
    d.on(head, both([(0, 20), (22, 22), (21, 32), (12, 36.5), (0, 37.5)]), '#5b3320', .5, 1.4)
    d.form(both([(0, 3), (9, 3.4), (17, 8), (20, 18), (21, 29), (0, 29)]), STRAW, .45, .3, 4)
    d.form(both([(0, 20.5), (20, 20), (21.2, 28), (0, 29.5)]), SCARF, .4, .3, 1.6)
    d.form(both([(0, 26), (20, 25.5), (36, 27), (43, 31), (37, 34.6), (21, 34), (0, 33)]), STRAW, .45, .35, 2)
    for y in (28.2, 30.2, 32):
        d.line([(12, y + 1.2), (30, y), (50, y + .4), (70, y), (88, y + 1.2)], '#b18f4e', .3, .6)
    return d.picture.resize((WIDE * KEPT, HIGH * KEPT), Image.LANCZOS)


if __name__ == '__main__':
    picture = draw()
    if len(sys.argv) > 1:
        picture.save(sys.argv[1])
    else:
        picture.save(os.path.join(HERE, '../../content/Interface/StoryInes.webp'), quality=88, method=6)
