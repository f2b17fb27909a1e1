"""Pictures of what people build where there is more stone than wood: dry walls, cut blocks, roofs of slate."""
import os
import sys
import numpy as np
from scipy.spatial import cKDTree

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, '..', 'nature'))
from foliage import noise, write

OUT = os.path.join(HERE, '..', '..', 'content', 'Props')
N = 1024


def courses(rng, rows, count, swing, uneven):
    """Stones in rows, for each pixel: which one it belongs to, and how far it lies from that stone's edge (0..1)."""
    v, u = np.mgrid[0:N, 0:N] / N
    bend = (noise(rng, 3, 5, N) - .5) * uneven
    heights = rng.uniform(1 - swing, 1 + swing, rows)
    tops = np.concatenate([[0], np.cumsum(heights) / heights.sum()])
    y = (v + bend / rows) % 1
    row = np.clip(np.searchsorted(tops, y, 'right') - 1, 0, rows - 1)
    tall = (tops[1:] - tops[:-1])[row]
    up = np.minimum(y - tops[row], tops[row + 1] - y)
    owner, side = np.zeros((N, N), int), np.zeros((N, N))
    for r in range(rows):
        n = int(rng.integers(count[0], count[1] + 1))
        widths = rng.uniform(1 - swing, 1 + swing, n)
        edges = np.concatenate([[0], np.cumsum(widths) / widths.sum()])
        x = (u + rng.random() + (noise(rng, 7, 4, N) - .5) * uneven * .25 / n) % 1
        k = np.clip(np.searchsorted(edges, x, 'right') - 1, 0, n - 1)
        here = row == r
        owner[here] = r * 64 + k[here]
        side[here] = np.minimum(x - edges[k], edges[k + 1] - x)[here]
    return owner, np.minimum(up, side) * rows, tall * rows


def face(rng, owner, edge, gap, low, high, warm, mortar, moss=0.0, lean=.5):
    """Colours the stones: each of its own tone, lit from above, with joints between them."""
    count = owner.max() + 1
    solid = np.clip((edge + (noise(rng, 90, 90, N) - .5) * .035 - gap) * 13, 0, 1)
    tone = rng.uniform(low, high, count)[owner] + .16 * (noise(rng, 34, 34, N) - .5) + .15 * (noise(rng, 150, 150, N) - .5)
    hue = rng.uniform(-.012, warm, count)[owner]
    stone = np.dstack([tone + hue, tone, tone - hue * 1.3 - .012])
    round_ = np.clip(edge * 3.2, 0, 1) ** .5
    light = .62 + .42 * round_ + lean * (np.roll(round_, -5, 0) - np.roll(round_, 5, 0))
    lichen = np.clip((noise(rng, 30, 30, N) * .55 + noise(rng, 90, 90, N) * .45 - .60) * 7, 0, .6)[:, :, None]
    stone = stone * (1 - lichen) + np.array((.74, .74, .69)) * lichen
    green = np.clip((noise(rng, 8, 8, N) * .6 + noise(rng, 60, 60, N) * .4 - .62 + moss * .2) * 6, 0, moss)[:, :, None]
    stone = stone * (1 - green) + np.array((.31, .35, .15)) * (.7 + .6 * noise(rng, 200, 200, N)[:, :, None]) * green
    image = stone * np.clip(light, .35, 1.25)[:, :, None] * solid[:, :, None] + np.array(mortar) * (1 - solid[:, :, None])
    return np.dstack([np.clip(image, 0, 1), np.ones((N, N))])


def fieldstones(rng, rows, count, long):
    """Stones as they come from a field, in rough beds: which one each pixel belongs to, and how far it lies from that stone's edge (0..1)."""
    v, u = np.mgrid[0:N, 0:N] / N
    seeds = []
    for r in range(rows):
        n = int(rng.integers(count[0], count[1] + 1))
        at = np.cumsum(rng.uniform(.45, 1.7, n))
        seeds += [((x / at[-1] + r * .37) % 1 * long, (r + .5 + rng.uniform(-.27, .27)) / rows) for x in at]
    bend = [(noise(rng, 9, 9, N) - .5) * .05, (noise(rng, 14, 14, N) - .5) * .028]
    places = np.stack([((u + bend[0] / long) % 1) * long, (v + bend[1]) % 1], -1).reshape(-1, 2)
    d, k = cKDTree(np.array(seeds) % (long, 1), boxsize=(long, 1)).query(places, k=2, workers=4)
    return k[:, 0].reshape(N, N), (d[:, 1] - d[:, 0]).reshape(N, N) * rows


def drystone(rng):
    """Flat stones laid without mortar: narrow shadows between them, and lichen on all that has stood for centuries."""
    owner, edge = fieldstones(rng, 17, (5, 9), .31)
    count = owner.max() + 1
    rough = .5 * noise(rng, 40, 40, N) + .5 * noise(rng, 160, 160, N) - .5
    solid = np.clip((edge + rough * .30 - .02) * 7, 0, 1)
    round_ = np.clip(edge * 2.6 + rough * .35, 0, 1) ** .5
    tone = rng.uniform(.40, .66, count)[owner] + .20 * (noise(rng, 30, 30, N) - .5) + .26 * (noise(rng, 190, 190, N) - .5)
    hue = rng.uniform(-.012, .03, count)[owner]
    stone = np.dstack([tone + hue, tone, tone - hue * 1.3 - .012])
    light = .70 + .32 * round_ + .8 * (np.roll(round_, -3, 0) - np.roll(round_, 3, 0))
    lichen = np.clip((noise(rng, 26, 26, N) * .5 + noise(rng, 110, 110, N) * .5 - .60) * 6, 0, .55)[:, :, None]
    stone = stone * (1 - lichen) + np.array((.70, .70, .63)) * lichen
    moss = np.clip((noise(rng, 7, 7, N) * .6 + noise(rng, 80, 80, N) * .4 - .61) * 5, 0, .5)[:, :, None]
    stone = stone * (1 - moss) + np.array((.33, .36, .18)) * (.7 + .6 * noise(rng, 200, 200, N)[:, :, None]) * moss
    gaps = np.array((.17, .155, .125)) * (.6 + .8 * noise(rng, 60, 60, N)[:, :, None])
    image = stone * np.clip(light, .4, 1.2)[:, :, None] * solid[:, :, None] + gaps * (1 - solid[:, :, None])
    return np.dstack([np.clip(image, 0, 1), np.ones((N, N))])


def ashlar(rng):
    """Cut blocks of a railway's engineers, black from smoke, washed by rain."""
    owner, edge, _ = courses(rng, 6, (3, 4), .16, .03)
    image = face(rng, owner, edge, .022, .40, .52, .05, (.24, .23, .21), .35, .35)
    soot = np.clip((noise(rng, 4, 12, N) * .6 + noise(rng, 9, 60, N) * .4 - .45) * 2, 0, .42)[:, :, None]
    image[:, :, :3] = image[:, :, :3] * (1 - soot) + np.array((.17, .165, .155)) * soot
    return image


def rubble(rng):
    """Walls of houses: stones of all sizes in pale mortar."""
    owner, edge, _ = courses(rng, 9, (4, 7), .45, .35)
    return face(rng, owner, edge, .055, .44, .66, .05, (.56, .54, .48), .12)


def slates(rng):
    """Rows of slates that grow smaller towards the ridge, each over the joint of two below it."""
    v, u = np.mgrid[0:N, 0:N] / N
    rows, wide = 10, 9
    row = (v * rows).astype(int)
    x = (u * wide + .5 * (row % 2)) % wide
    k = x.astype(int)
    part, down = x % 1, v * rows % 1
    tone = rng.uniform(.27, .42, (rows, wide))[row, k] + .10 * (noise(rng, 60, 20, N) - .5) + .06 * (noise(rng, 200, 200, N) - .5)
    blue = rng.uniform(-.02, .03, (rows, wide))[row, k]
    image = np.dstack([tone - blue * .4, tone, tone + blue + .012])
    seam = np.clip(np.minimum(part, 1 - part) * 26, .35, 1)
    step = np.clip(.50 + down * 6, 0, 1) * (1 + .16 * np.clip((down - .9) * 10, 0, 1))
    image *= (seam * step)[:, :, None]
    moss = np.clip((noise(rng, 9, 9, N) * .5 + noise(rng, 70, 70, N) * .5 - .60) * 6, 0, .7)[:, :, None]
    return np.dstack([np.clip(image * (1 - moss) + np.array((.40, .42, .22)) * moss, 0, 1), np.ones((N, N))])


def facets(rng, count, tilt):
    """Small planes that stone broke along, closed at all sides: how much light each takes, and how far a pixel lies from the next one (0..1)."""
    v, u = np.mgrid[0:N, 0:N] / N
    u, v = u + .03 * (noise(rng, 13, 13, N) - .5), v + .03 * (noise(rng, 13, 13, N) - .5)
    spots = rng.random((count, 2))
    tiled = (spots[None] + np.array([(i, j) for i in (-1, 0, 1) for j in (-1, 0, 1)])[:, None]).reshape(-1, 2)
    far, who = cKDTree(tiled).query(np.stack([u.ravel(), v.ravel()], -1), k=2)
    who = who[:, 0].reshape(N, N)
    x, y = u - tiled[who, 0], v - tiled[who, 1]
    lean = rng.normal(0, 1, (count, 2))[who % count]
    # Each is lit from above by how it lies, and bulges a little.
    light = tilt * (lean[..., 1] - .5 * lean[..., 0]) - 1.6 * tilt * y * count ** .5
    return light, np.clip((far[:, 1] - far[:, 0]).reshape(N, N) * count ** .5, 0, 1)


def quarried(rng):
    """A quarry's face, thirteen metres of it: beds of pale limestone that came off in blocks, rough where it broke; some show the halves of holes that were drilled to split them."""
    v, u = np.mgrid[0:N, 0:N] / N
    owner, edge, _ = courses(rng, 5, (1, 3), .55, .22)
    count, grain = owner.max() + 1, noise(rng, 190, 190, N) - .5
    coarse, coarse_edge = facets(rng, 70, .11)
    small, small_edge = facets(rng, 900, .075)
    # Smooth where a saw or a single crack ran through it.
    rough = .35 + .65 * np.clip((noise(rng, 5, 6, N) - .40) * 5, 0, 1)
    light = 1 + rough * (coarse + small) + .10 * grain
    light *= 1 - .16 * rough * (np.clip(1 - coarse_edge * 9, 0, 1) + .5 * np.clip(1 - small_edge * 5, 0, 1))
    # Drilled blocks: thin grooves, a foot apart, that end where the hole did.
    drilled, shift, deep = rng.random(count) < .3, rng.random(count), rng.uniform(.25, .8, count)
    x = (u * 38 + shift[owner]) % 1 - .5
    from_top = np.clip(v * 5 % 1 + .10 * (noise(rng, 3, 20, N) - .5), 0, 1)
    groove = (drilled[owner] & (from_top < deep[owner])) * np.clip(1 - np.abs(x) / .08, 0, 1) ** .5 * np.clip(edge * 8 - .5, 0, 1) * np.clip((deep[owner] - from_top) * 9, 0, 1)
    light *= 1 - .24 * groove
    tone = rng.uniform(.57, .69, count)[owner] + .06 * (noise(rng, 5, 9, N) - .5)
    warm = rng.uniform(-.02, .035, count)[owner]
    # Joints are open here and tight there; blocks are worn at their edges.
    open_ = np.clip((noise(rng, 9, 9, N) - .38) * 4, .06, 1)
    joint = 1 - .62 * open_ * np.clip(1 - edge * 46, 0, 1) - .14 * np.clip(1 - edge * 8, 0, 1)
    image = np.dstack([tone * (1.02 + warm), tone * .985, tone * (.90 - warm)]) * np.clip(light * joint, .2, 1.3)[:, :, None]
    # Water seeps out of the beds and leaves rust and soot below them.
    seep = np.clip((noise(rng, 6, 22, N) * .6 + noise(rng, 15, 60, N) * .4 - .60) * 4, 0, .30)[:, :, None] * np.clip(1.1 - from_top, 0, 1)[:, :, None]
    image = image * (1 - seep) + np.array((.40, .33, .23)) * seep
    dark = np.clip((noise(rng, 4, 4, N) * .6 + noise(rng, 14, 17, N) * .4 - .56) * 3, 0, .32)[:, :, None]
    return np.dstack([np.clip(image * (1 - dark) + np.array((.30, .30, .28)) * dark, 0, 1), np.ones((N, N))])


if __name__ == '__main__':
    for i, draw in enumerate((drystone, ashlar, rubble, slates, quarried)):
        if len(sys.argv) > 1 and draw.__name__ not in sys.argv[1:]:
            continue
        write(os.path.join(OUT, draw.__name__ + '.webp'), draw(np.random.default_rng(60 + i)), 80)
