"""Marta, who brought the post to the Badlands as long as there was any. Writes Interface/StoryMarta.webp.

    python3 art/interface/marta.py [OUT.png]
"""
import os
import sys
from PIL import Image

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from guide import HERE, HIGH, INK, KEPT, WIDE, Drawing, both, ellipse, rgb

SKIN, HAIR, COAT, PIPING, CAP, BRASS, STRAP = '#a9714d', '#e4dfd6', '#2c4a63', '#c9472c', '#26405a', '#d8a63f', '#7a4a2a'


def draw():
    d = Drawing()
    # White hair in a knot behind the neck, the uniform, the strap of the bag.
    d.form(both([(0, 22), (18, 25), (23.5, 38), (24, 54), (20, 66), (10, 72), (0, 74)]), HAIR, .5, .25, 3)
    d.form(ellipse(71, 63, 8.5, 8, 24), HAIR, .5, .35, 3)
    body = d.form(both([(9, 79), (18, 85), (32, 90), (41, 98), (45, 112), (47, 130), (47, 130)]), COAT, .5, .3, 5)
    for s in (1, -1):
        d.form([(50 + s * x, y) for x, y in [(4, 86), (11, 80), (19, 85), (16, 97), (3, 112), (1, 104)]], '#34576f', .45, .3, 1.5)
        d.line([(50 + s * x, y) for x, y in [(11, 80.5), (19, 85.5), (16, 97), (3, 112)]], PIPING, .9, .95)
        d.line([(50 + s * x, y) for x, y in [(31, 97), (28, 108), (28, 121)]], '#1d3347', .5, .7)
    for y in (112, 120):
        d.form(ellipse(50, y, 1.7, 1.7, 16), BRASS, .6, .3, .8)
    d.on(body, [(21, 86), (29, 86), (77, 130), (66, 130)], STRAP)
    d.line([(22.5, 87), (67.5, 130)], '#a46e42', .5, .8)
    d.line([(28, 87), (75.5, 130)], '#a46e42', .5, .8)
    neck = d.form(both([(9.5, 62), (9, 76), (10, 82), (0, 90)]), SKIN, .3, .1)
    d.on(neck, [(36, 60), (64, 60), (62, 75), (52, 82), (39, 78)], '#4d2a19', .6, 1.5)
    d.form(both([(0, 84), (7, 80), (10, 84), (4, 92), (0, 94)]), '#f1ece2', .4, .2, 1)
    d.form([(48, 88), (52, 88), (53.5, 100), (50, 104), (46.5, 100)], PIPING, .5, .3, 1.2)

    head = d.form(both([(0, 18), (12, 20), (19.4, 29), (20.6, 42), (19, 54), (14.5, 65), (7, 72), (0, 73.5)]), SKIN, .35, .15, 4)
    for s in (1, -1):
        d.on(head, ellipse(50 + s * 12, 54.5, 5.2, 3.6), '#b6532f', .34, 1.6)
        # Seventy years of sun leave lines.
        for points, strong in (([(8.4, 56), (11, 60.5), (10, 64.5)], .55), ([(15.6, 43.4), (18.6, 41.6)], .65), ([(15.8, 45.2), (19, 45.6)], .65), ([(15.5, 47), (18.2, 49)], .5), ([(12.8, 61), (13.4, 65)], .35)):
            d.line([(50 + s * x, y) for x, y in points], '#744327', .5, strong)
    d.line([(41, 35), (46, 34.2), (54, 34.4), (59, 35.2)], '#744327', .45, .4)
    # A wide smile with a gap in it.
    smile = d.mask([(40.5, 61), (40.5, 61), (45, 62.4), (50, 62.8), (55, 62.4), (59.8, 60.4), (59.8, 60.4), (56, 67), (50, 68.4), (44.5, 67)])
    d.paint(smile, rgb('#7d2a25'))
    d.on(smile, [(42, 60.6), (58.4, 60), (57, 64.2), (50, 65.2), (43.6, 64.2)], '#f5eee2')
    d.on(smile, [(51.2, 61), (53.2, 61), (53, 65.4), (51.4, 65.4)], '#7d2a25')
    d.line([(39.8, 60.8), (45, 62.2), (50, 62.6), (55, 62.2), (60.6, 60)], '#8e3d30', .8, .9)
    d.line([(45, 69.2), (50, 70.3), (55, 69)], '#744327', .9, .6)
    d.on(head, [(50.5, 44), (54.6, 54), (50, 57), (51.2, 51)], '#744327', .5, .8)
    d.line([(46, 54.4), (47.8, 56.3), (50, 56.8), (52.2, 56.3), (54, 54.4)], '#6b3c22', .8, .8)
    for s in (1, -1):
        x = 50 + s * 9
        d.on(head, ellipse(x, 44.4, 5.2, 3.8), '#744327', .3, 1)
        eye = d.mask([(x - 4, 45), (x - 2, 42.8), (x + 1.6, 42.6), (x + 4, 44.8), (x + 1.5, 46.2), (x - 2, 46.2)])
        d.paint(eye, rgb('#fbf6ef'))
        d.on(eye, ellipse(x + .2, 44.4, 2.1, 2.2), '#3f6f7a')
        d.on(eye, ellipse(x + .2, 44.4, 1.1, 1.15), '#15100e')
        d.on(eye, ellipse(x - .6, 43.5, .6, .6), '#ffffff')
        d.line([(x - 4.2, 44.8), (x - 2, 42.6), (x + 1.6, 42.4), (x + 4.1, 44.6)], INK, .75)
        d.line([(50 + s * 4.6, 39), (50 + s * 9.4, 36.8), (50 + s * 14.4, 38.8)], '#f0ebe2', 1.7)
        d.form([(50 + s * x, y) for x, y in [(14, 27), (19.6, 29), (22.6, 38), (23.2, 50), (20.8, 57), (19.8, 46), (19.2, 36)]], HAIR, .35, .3, 1.4)
    # The cap: crown, band with piping, peak, and a horn of brass.
    d.on(head, both([(0, 22), (22, 24), (21, 33), (10, 36), (0, 36.6)]), '#3c2114', .5, 1.4)
    d.form(both([(0, 1.5), (14, 3), (25, 8), (27, 14), (21.5, 21), (0, 21)]), CAP, .5, .35, 3.5)
    d.form(both([(0, 17.6), (21.6, 17.2), (22, 27), (0, 28.4)]), '#1f3448', .4, .3, 1.4)
    d.line([(28.6, 18), (40, 18.9), (50, 19.1), (60, 18.9), (71.4, 18)], PIPING, 1, .95)
    d.form(both([(0, 26), (21.6, 25), (23, 28.6), (14, 33.4), (0, 35)]), '#161d26', .6, .45, 1.6)
    d.line([(31, 28.4), (40, 31.2), (50, 32), (60, 31.2), (69, 28.4)], '#4a5b6c', .6, .6)
    d.form(ellipse(50, 13, 4.6, 4.2, 24), BRASS, .6, .35, 1)
    d.on(d.mask(ellipse(50, 13, 4.6, 4.2, 24)), ellipse(50, 13.2, 2.3, 2, 18), '#8a5f1c')
    d.form([(52.5, 14.5), (58.5, 11), (59.6, 14.6), (53.4, 16.6)], BRASS, .6, .35, .6)
    return d.picture.resize((WIDE * KEPT, HIGH * KEPT), Image.LANCZOS)


if __name__ == '__main__':
    picture = draw()
    if len(sys.argv) > 1:
        picture.save(sys.argv[1])
    else:
        picture.save(os.path.join(HERE, '../../content/Interface/StoryMarta.webp'), quality=88, method=6)
