"""The side of a fishing boat that has seen many winters: plates, welds, and rust below her scuppers. Her stern is to the left."""
import os
import sys
import cairo
import numpy as np
from scipy import ndimage

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'nature')]
from foliage import write
from lines import HIGH, LONG, LOW, STERN, rail

OUT = os.path.join(HERE, '..', '..', 'content', 'Props')
W, H = 2560, 640
rng = np.random.default_rng(70)


def smooth(low, high, x):
    t = np.clip((x - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def cloud(across, down):
    """Noise of deviation 1, soft over so many metres."""
    a = ndimage.gaussian_filter(rng.standard_normal((H, W)), (down * H / HIGH, across * W / LONG), mode='wrap')
    return a / a.std()


def side():
    v, u = np.mgrid[0:H, 0:W]
    z, y = STERN + (u + .5) / W * LONG, LOW + HIGH * (1 - (v + .5) / H)
    top = rail(z)
    below = top - y
    image = np.empty((H, W, 3))
    image[:] = (.155, .285, .385)

    def tint(colour, share):
        image[:] += (np.asarray(colour) - image) * np.clip(share, 0, 1)[..., None]
    tint((.80, .79, .75), (below < 1.1) * 1.0)
    wave = .02 * cloud(.5, .5)
    tint((.80, .79, .75), ((y > .98) & (y < 1.12)) * (below > 1.1) * 1.0)
    tint((.56, .17, .13), (y + wave < .98) * 1.0)
    image *= (1 + .05 * cloud(1.6, .5) + .035 * cloud(.1, .5) + .02 * cloud(.03, .03))[..., None]
    # Plates sink in between her frames, and each has been painted at another time.
    image *= (1 + .045 * np.cos((z - STERN) / .76 * 2 * np.pi) * smooth(-1, 1, cloud(2, .8)))[..., None]
    row = np.floor((below - 1.1) / .95)
    plate = np.floor((z + row * 1.9) / 4.6)
    image *= (1 + .07 * np.sin(plate * 12.9898 + row * 78.233))[..., None]
    lap, butt = np.abs((below - 1.1) / .95 - np.round((below - 1.1) / .95)) * .95, np.abs((z + row * 1.9) / 4.6 - np.round((z + row * 1.9) / 4.6)) * 4.6
    seam = np.maximum(smooth(.030, .010, lap), smooth(.028, .010, butt) * (below > 1.1))
    image *= (1 - .38 * seam)[..., None]
    under = (below - 1.1) / .95 % 1 * .95
    image *= (1 + .14 * smooth(.02, .04, under) * smooth(.11, .05, under))[..., None]
    rust, dark, pale = np.array((.44, .215, .105)), np.array((.24, .125, .075)), np.array((.60, .36, .20))
    # Ice has scraped her along the water line, and paint flakes from the seams.
    scraped = smooth(1.9, 2.6, cloud(.5, .035) + .8 * cloud(1.5, .3) + .8 * smooth(1.5, .7, y))
    tint(rust, .7 * scraped)
    flaked = smooth(2.75, 3.0, cloud(.035, .025) + .55 * cloud(1.2, .5) + .8 * smooth(.10, .0, np.minimum(lap, butt)))
    tint(pale, .5 * ndimage.gaussian_filter(flaked, 4))
    tint(dark, .75 * flaked)
    # Each scupper has a beard of rust.
    fine = cloud(.022, .9)
    for at in np.arange(STERN + 1.6, STERN + LONG - 3, 2.28):
        at += rng.uniform(-.1, .1)
        start, long = rail(at) - .98, rng.uniform(.9, 2.5)
        down = start - y
        wide = .20 + .05 * down
        share = smooth(wide, .03, np.abs(z - at + .03 * np.sin(3 * y + at))) * smooth(-.03, .03, down) * smooth(long, .1, down)
        tint(rust, .95 * share * smooth(-1.6, 1.1, fine + 1.2 * share))
        tint(dark, .5 * share ** 2 * smooth(-.5, 1.5, fine))
        tint((.04, .04, .045), smooth(.25, .235, np.abs(z - at)) * smooth(.07, .055, np.abs(y - start)))
    for at, depth, long in ((14.0, 1.7, 2.6), (-13.4, 1.5, 1.2)):
        down = rail(at) - depth - y
        share = smooth(.30 + .05 * down, .04, np.abs(z - at)) * smooth(-.05, .1, down) * smooth(long, .1, down)
        tint(rust, share * smooth(-1.6, 1, fine + 1.2 * share))
    # Spray has frozen on her.
    rime = smooth(1.2, 2.6, .8 * cloud(.5, .14) + .5 * cloud(.03, .10) + 1.3 * smooth(1.3, .3, y))
    tint((.86, .90, .93), .6 * rime)
    return image


def named(image, words):
    """Her name stands in the empty corner above her stern, for a board on either bow."""
    page = cairo.ImageSurface(cairo.FORMAT_RGB24, 512, 72)
    c = cairo.Context(page)
    c.set_source_rgb(.10, .18, .24)
    c.paint()
    c.set_source_rgb(.90, .88, .80)
    c.set_line_width(5)
    c.rectangle(6, 6, 500, 60)
    c.stroke()
    c.select_font_face('DejaVu Sans', cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_BOLD)
    c.set_font_size(44)
    e = c.text_extents(words)
    c.move_to(256 - e.width / 2 - e.x_bearing, 52)
    c.show_text(words)
    page.flush()
    image[:72, 512:1024] = np.frombuffer(page.get_data(), np.uint8).reshape(72, 512, 4)[:, :, 2::-1] / 255
    return image


if __name__ == '__main__':
    picture = np.clip(named(side(), 'NORDLYS'), 0, 1)
    write(f'{OUT}/shipside.webp', np.dstack([picture, np.ones((H, W))]), 78)
