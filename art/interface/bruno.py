"""Bruno, who has told the stands of the Arena for thirty years what they see. Writes Interface/StoryBruno.webp.

    python3 art/interface/bruno.py [OUT.png]
"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from drawing import INK, Drawing, both, ellipse, rgb, save

SKIN, BEARD, SHIRT, JACKET, TRIM, CAN, STEEL = '#d9a27c', '#8c5a36', '#efe9dc', '#8e1f1a', '#e8b23a', '#1d2025', '#8d949c'


def draw():
    d = Drawing()
    # A bomber jacket that was new when the stands were, and an open collar.
    body = d.form(both([(11, 80), (20, 84), (36, 89), (46, 98), (50, 112), (51, 130), (51, 130)]), JACKET, .5, .3, 5)
    d.on(body, [(42, 84), (58, 84), (56, 130), (44, 130)], SHIRT)
    for s in (1, -1):
        d.form([(50 + s * x, y) for x, y in [(5, 88), (12, 80), (21, 85), (17, 99), (9, 112), (6, 130), (4, 130)]], '#7a1915', .45, .3, 1.5)
        d.line([(50 + s * x, y) for x, y in [(12, 81), (21, 86), (17, 99), (9, 112), (6, 129)]], TRIM, .9, .9)
        d.line([(50 + s * x, y) for x, y in [(34, 97), (31, 110), (31, 126)]], '#4e0f0c', .6, .7)
    d.line([(50, 97), (50, 129)], '#cfc6b4', .6, .8)
    neck = d.form(both([(11.5, 62), (11.5, 77), (12, 83), (0, 92)]), SKIN, .3, .1)
    d.on(neck, [(36, 60), (64, 60), (63, 77), (52, 84), (38, 79)], '#7d4a30', .6, 1.5)

    head = d.form(both([(0, 15), (14, 17), (22, 27), (23, 42), (22, 55), (18, 67), (9, 74.5), (0, 76)]), SKIN, .35, .15, 4)
    for s in (1, -1):
        d.on(head, ellipse(50 + s * 13, 53, 5.4, 4), '#c8573c', .38, 1.6)
        d.line([(50 + s * x, y) for x, y in [(16, 44), (19.6, 42)]], '#8d5a3c', .5, .6)
        d.line([(50 + s * x, y) for x, y in [(16, 46), (19.8, 46.6)]], '#8d5a3c', .5, .6)
    # Hair that has gone to the sides and the beard.
    d.form(both([(0, 11), (13, 12.5), (21, 20), (23.6, 31), (20.6, 31), (17, 22.5), (9, 19.5), (0, 19)]), BEARD, .5, .35, 2.4)
    d.form(both([(0, 64.5), (8, 62), (14, 58), (20, 50), (23, 46), (23, 60), (18.5, 73), (9, 81), (0, 83)]), BEARD, .5, .35, 3)
    laugh = d.mask([(40, 62), (44, 61.6), (50, 62.2), (56, 61.6), (60, 62), (57.6, 69), (50, 72), (42.4, 69)])
    d.paint(laugh, rgb('#74221f'))
    d.on(laugh, [(41, 61), (59, 61), (57.6, 65), (50, 66), (42.4, 65)], '#f8f2e6')
    d.on(laugh, ellipse(50, 71, 5, 2.4), '#c8564a')
    d.form(both([(0, 57.4), (6, 56.6), (13, 59.6), (16.5, 64), (10, 63.2), (0, 62.4)]), '#9b6741', .5, .35, 1.2)
    nose = d.form(ellipse(50, 53, 5.2, 4.4), '#d9946f', .5, .3, 1.4)
    d.on(nose, ellipse(48.6, 51.6, 1.6, 1.2), '#f2c3a2', .6, .6)
    for s in (1, -1):
        x = 50 + s * 9.2
        eye = d.mask([(x - 4, 43.6), (x - 2, 41.2), (x + 1.8, 41), (x + 4.2, 43.4), (x + 1.6, 45), (x - 2, 45)])
        d.paint(eye, rgb('#fbf6ef'))
        d.iris(eye, x + .2, 43, '#5b4326')
        d.line([(x - 4.2, 43.4), (x - 2, 41), (x + 1.8, 40.8), (x + 4.3, 43.2)], INK, .75)
        d.line([(50 + s * 4.4, 36.8), (50 + s * 9.6, 34), (50 + s * 15, 36.8)], '#7a4c2c', 2.3)
    # Headphones, and the microphone that he has worn out four of.
    d.line([(25.6, 44), (26, 28), (34, 13), (50, 7.4), (66, 13), (74, 28), (74.4, 44)], CAN, 4.2)
    d.line([(27.6, 30), (35, 15.4), (50, 9.6), (65, 15.4), (72.4, 30)], STEEL, .9, .8)
    for s in (1, -1):
        d.form(ellipse(50 + s * 24.6, 47, 6.2, 9.4, 28), CAN, .6, .4, 2)
        d.form(ellipse(50 + s * 26.4, 47, 3.2, 6, 24), '#b02a22', .6, .4, 1)
    d.line([(74, 55), (73, 65), (66, 71.4), (62, 71.4)], CAN, 1.6)
    d.form(ellipse(60.6, 71, 3.8, 3, 20), '#2b2f36', .6, .4, 1.2)
    return d.picture


if __name__ == '__main__':
    save(draw(), 'StoryBruno')
