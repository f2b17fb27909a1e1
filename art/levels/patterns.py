"""Paints the pictures by which players' areas grow: red for trees, green for undergrowth, blue for stones, 0..1 each."""
import os
import numpy as np
from PIL import Image
from scipy import ndimage

OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content', 'SplatsForEditor')
SIDE = 256


def waves(rng, width, rough=.35):
    """Soft patches about `width` pixels wide, 0..1 with as much dark as light."""
    a = ndimage.gaussian_filter(rng.standard_normal((SIDE, SIDE)), width / 2.5, mode='wrap')
    b = ndimage.gaussian_filter(rng.standard_normal((SIDE, SIDE)), width / 8, mode='wrap')
    a = a / a.std() + rough * b / b.std()
    order = a.ravel().argsort().argsort()
    return (order / order.max()).reshape(a.shape)


def save(name, red, green, blue):
    picture = np.clip(np.dstack([red, green, blue]), 0, 1) * 255
    Image.fromarray(picture.round().astype(np.uint8)).save(os.path.join(OUT, name + '.png'), optimize=True)


os.makedirs(OUT, exist_ok=True)
rng = np.random.default_rng(120)
y, x = np.mgrid[0:SIDE, 0:SIDE] / (SIDE - 1) * 2 - 1
away = np.maximum(abs(x), abs(y))
round_ = np.hypot(x, y)
full = np.ones((SIDE, SIDE))
groves = waves(rng, 26)
save('even', full, full, full)
save('groves', groves ** 1.4, waves(rng, 18) * .6 + .4 * (1 - groves), waves(rng, 14))
wood = waves(rng, 34)
save('wood', np.clip(wood * 1.5, 0, 1), waves(rng, 16), waves(rng, 16))
save('scattered', waves(rng, 6, 1), waves(rng, 20), waves(rng, 12))
save('clearing', np.clip((round_ - .45 + .3 * (waves(rng, 20) - .5)) * 4, 0, 1), full, waves(rng, 12))
save('belt', np.clip(1.2 - 4 * abs(y + .25 * (waves(rng, 40) - .5)), 0, 1), waves(rng, 14), waves(rng, 14))
save('copse', np.clip(1.6 - 2 * round_ - .5 * (waves(rng, 16) - .5), 0, 1), np.clip(1.4 - 1.4 * away, 0, 1), waves(rng, 12))
