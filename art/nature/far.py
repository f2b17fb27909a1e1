"""Paints the pictures that stand for plants in the distance: a cloud of single leaves, each as dark as its place in the crown is, without any other light.

    /usr/bin/python3 art/nature/far.py
"""
import math
import os
import sys
import cairo
import numpy as np
from PIL import Image

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
import foliage
import plants

SIDE = 256
FINER = 3               # times as many pixels each way while it is painted
LEAVES = 60_000


def scattered(shape, faces, sheet, count, rng):
    """Points on faces, each as likely as another, with the colour of the sheet there; holes of the sheet have none."""
    a, b, c = (shape.p[faces[:, i]] for i in range(3))
    area = np.linalg.norm(np.cross(b - a, c - a), axis=1)
    which = faces[rng.choice(len(faces), count, p=area / area.sum())]
    part = np.sort(rng.random((count, 2)), 1)
    part = np.stack([part[:, 0], part[:, 1] - part[:, 0], 1 - part[:, 1]], 1)
    mix = lambda values: (values[which] * part[..., None]).sum(1)  # noqa: E731
    uv = (mix(shape.uv) % 1 * (sheet.shape[1], sheet.shape[0])).astype(int)
    texel = sheet[uv[:, 1].clip(0, len(sheet) - 1), uv[:, 0].clip(0, sheet.shape[1] - 1)]
    some = texel[:, 3] > .5
    return mix(shape.p)[some], texel[some, :3], mix(shape.c)[some, 0], np.nan_to_num(mix(shape.n)[some])


def paint(shape, sheet, side, leaf, needles=False):
    """A picture of one plant; `leaf` is a leaf's length as a share of it."""
    rng = np.random.default_rng(3)
    wide, tall = np.abs(shape.p[:, [0, 2]]).max(), shape.p[:, 1].max()
    size = max(2 * wide, tall)
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, side * FINER, side * FINER)
    pen = cairo.Context(surface)
    pen.scale(side * FINER, side * FINER)
    on = lambda p: np.stack([.5 + p[..., 0] / size * .98, .99 - p[..., 1] / size * .98], -1)  # noqa: E731
    wood = shape.c[shape.f[:, 0], 1] > .275
    marks = []
    if wood.any():
        # Wood is closed: its faces first, then its bark in short upright strokes.
        faces = shape.f[wood]
        uv = (shape.uv[faces].mean(1) % 1 * (sheet.shape[1], sheet.shape[0])).astype(int)
        tone = sheet[uv[:, 1], uv[:, 0], :3] * .2 + sheet[uv[:, 1], uv[:, 0], :3].mean(0) * .7
        normal = np.nan_to_num(shape.n[faces].mean(1))
        sky = shape.c[faces, 0].mean(1)
        lit = (.45 + .55 * sky) * (.80 + .25 * normal[:, 0])
        for triangle, depth, colour in zip(on(shape.p[faces]), shape.p[faces][..., 2].mean(1), tone * lit[:, None]):
            marks.append((-depth, triangle, colour))
        p, colour, sky, normal = scattered(shape, faces, sheet, LEAVES // 4, rng)
        lit = (.45 + .55 * sky) * (.80 + .25 * normal[:, 0])
        for (x, y), depth, tone in zip(on(p), p[:, 2], colour * lit[:, None]):
            marks.append((-depth + .02, np.array([(x - .0007, y - .002), (x + .0007, y - .002), (x + .0007, y + .002), (x - .0007, y + .002)]), tone))
    if not wood.all():
        p, colour, sky, _ = scattered(shape, shape.f[~wood], sheet, LEAVES, rng)
        p = p + rng.normal(0, (.15 if needles else .35) * leaf * size, p.shape)
        n = len(p)
        turn, long = rng.uniform(0, 2 * math.pi, n), leaf * rng.uniform(.65, 1.2, n) / 2
        # Seen from aside a leaf is narrow.
        slim = long * (.20 if needles else rng.uniform(.25, .75, n))
        way = np.stack([np.cos(turn), np.sin(turn)], -1)
        aside = way[:, ::-1] * (-1, 1) * slim[:, None]
        way = way * long[:, None]
        middle = on(p)
        outline = np.stack([middle - way, middle - way * .2 + aside, middle + way, middle - way * .2 - aside], 1)
        light = np.sqrt(.17 + .83 * sky.clip(0, 1) ** 1.7) * rng.uniform(.84, 1.16, n)
        marks += zip(-p[:, 2], outline, (colour * light[:, None]).clip(0, 1))
    for _, outline, tone in sorted(marks, key=lambda mark: mark[0]):
        pen.set_source_rgb(*tone)
        pen.move_to(*outline[0])
        for corner in outline[1:]:
            pen.line_to(*corner)
        pen.fill()
    surface.flush()
    image = np.frombuffer(surface.get_data(), np.uint8).reshape(side, FINER, side, FINER, 4).mean((1, 3))[..., [2, 1, 0, 3]] / 255
    return np.dstack([image[..., :3] / np.maximum(image[..., 3:], 1 / 255), (image[..., 3] * 1.25).clip(0, 1)])     # thin twigs would vanish under the cut


def take(trees, columns, rows, file, side=SIDE, needled=None, leaf=.011):
    """Pictures of plants, `columns` in a row. `trees` says how each was built; their leaves stand on the sheet whose name `file` has without "far". `needled` says how long the needles or twigs of some are, as a share of a leaf."""
    needled = needled or {}
    sheet = file.removesuffix('.webp').removesuffix('far') or 'foliage'
    sheet = np.asarray(Image.open(os.path.join(foliage.OUT, sheet + '.webp')).convert('RGBA')) / 255
    out = np.zeros((side * rows, side * columns, 4))
    for i, (name, build) in enumerate(trees.items()):
        picture = paint(build(True).shape, sheet, side, leaf * needled.get(name, 1), name in needled)
        out[i // columns * side:(i // columns + 1) * side, i % columns * side:(i % columns + 1) * side] = foliage.spread(picture)
    foliage.write(os.path.join(foliage.OUT, file), out, 84)


if __name__ == '__main__':
    take({name: build for name, (build, _) in plants.PLANTS.items()}, plants.FAR, plants.FAR_ROWS, 'far.webp', SIDE,
         {'Spruce': 1.5, 'SpruceYoung': 1.5, 'SpruceOld': 1.5, 'Pine': 1.5, 'PineBroad': 1.5, 'DeadTree': .8, 'Palm': 1.5, 'PalmYoung': 1.5, 'Yucca': .8})
