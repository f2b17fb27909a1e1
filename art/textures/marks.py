"""What lies on the ground and what was pressed into it: strips that run on along their length in the left half, patches in the right half. `Props/marks.webp`."""
import os
import sys
import cairo
import numpy as np
from scipy import ndimage

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, HERE)
sys.path.insert(0, os.path.join(HERE, '..', 'nature'))
from foliage import write
from sprites import smooth

OUT = os.path.join(HERE, '..', '..', 'content', 'Props')
SIDE, STRIP, CELL = 1024, 128, 256
rng = np.random.default_rng(11)
page = np.zeros((SIDE, SIDE, 4))


def noise(tall, wide, low, high, fall=1.0):
    """Closes at all its borders."""
    f = np.hypot(np.fft.fftfreq(tall, 1 / tall)[:, None], np.fft.rfftfreq(wide, 1 / wide)[None, :] * tall / wide)
    gain = np.where((f >= low) & (f <= high), np.maximum(f, 1) ** -(fall + 1.0), 0)
    a = np.fft.irfft2(np.fft.rfft2(rng.standard_normal((tall, wide))) * gain, (tall, wide))
    return a / a.std()


def lay(x, y, light, alpha, tone):
    """`light` is a share of the tone's light; pictures hold its root."""
    tall, wide = alpha.shape
    rgb = np.sqrt(np.clip(light[..., None] * np.asarray(tone), 0, 1)) if light.ndim == 2 else np.sqrt(np.clip(light, 0, 1))
    page[y:y + tall, x:x + wide] = np.dstack([rgb, np.clip(alpha, 0, 1)])


# ---- strips: across is -1..1, along closes ------------------------------------------------------
across = np.broadcast_to(np.linspace(-1, 1, STRIP)[None], (SIDE, STRIP))
along = np.broadcast_to(np.arange(SIDE)[:, None] / SIDE, (SIDE, STRIP))
fine, rough, large = noise(SIDE, STRIP, 60, 400, .3), noise(SIDE, STRIP, 16, 90, .8), noise(SIDE, STRIP, 3, 14, 1)

# A mud tyre: blocks to both sides of a zigzag, deep and dark between their prints.
blocks = 26
phase = (along * blocks + .28 * np.abs(across) + .5 * (across > 0)) % 1
lug = smooth(.08, .16, phase) * smooth(.62, .54, phase) * smooth(.04, .10, np.abs(across)) * smooth(.86, .78, np.abs(across))
middle = smooth(.20, .14, np.abs(across + .06 * np.sign(np.sin(along * blocks * 2 * np.pi)))) * smooth(.2, .3, (along * blocks) % 1)
print_ = ndimage.gaussian_filter(np.clip(lug + middle, 0, 1), .8)
edge = smooth(1, .82, np.abs(across) + .05 * rough)
gone = smooth(-1.6, .1, large + .5 * rough)
lay(0, 0, .62 + .85 * (1 - print_) * .6 + .12 * fine + .5 * smooth(.80, .92, np.abs(across)), edge * (.20 + .62 * print_ * gone), (.085, .060, .040))

# Where many have driven: a soft trough, ribs of some last tyres in it, crumbs thrown to its sides.
ribs = np.sin(along * 2 * np.pi * 84 + 2.4 * np.sin(across * 5)) * smooth(.55, .35, np.abs(np.abs(across) - .28))
trough = smooth(.98, .35, np.abs(across) + .10 * large + .06 * rough)
crumbs = smooth(1.7, 2.3, fine + .6 * rough) * smooth(.35, .75, np.abs(across)) * smooth(1, .9, np.abs(across))
lay(STRIP, 0, .85 + .22 * ribs + .16 * rough + .10 * fine + 1.1 * crumbs, np.maximum(trough * (.55 + .14 * ribs + .08 * rough), .8 * crumbs), (.085, .060, .040))

# Rubber on tarmac.
lanes = smooth(.16, .04, np.abs(((across * 2.4) % 1) - .5) - .22)
lay(2 * STRIP, 0, .9 + .2 * fine, smooth(1, .82, np.abs(across)) * (.36 + .34 * lanes) * np.clip(.75 + .22 * large + .2 * fine, 0, 1), (.012, .012, .013))

# What wind and wheels leave along a wall: clods, gravel, straw.
heap = smooth(1.0, -.4, across + .3 * large + .12 * rough)
grit = smooth(.9, 1.6, fine + .9 * rough + 1.1 * (heap - .55))
lay(3 * STRIP, 0, .75 + .35 * rough + .25 * fine, np.maximum(.50 * heap * smooth(-1, 1, rough + large), .9 * grit) * smooth(1, .9, np.abs(across)), (.16, .115, .075))

# ---- patches -------------------------------------------------------------------------------------
v, u = (np.mgrid[0:CELL, 0:CELL] + .5) / CELL * 2 - 1
fine, rough, large = noise(CELL, CELL, 40, 120, .3), noise(CELL, CELL, 8, 40, 1), noise(CELL, CELL, 2, 7, 1.2)


def cell(i, j):
    return SIDE // 2 + i * CELL, j * CELL


# Puddles: wet earth around, and from half their opacity on water.
for i, (stretch, seed) in enumerate(((1.0, .0), (1.65, 2.0))):
    wave = noise(CELL, CELL, 1, 6, 1.0)
    r = np.hypot(u, v * stretch) + .16 * wave + .012 * rough
    depth = smooth(.80, .56, r)
    wet = smooth(.98, .66, r)
    lay(*cell(i, 0), .8 + .12 * rough * (1 - depth), .42 * wet + .50 * depth, (.060, .042, .027))

# Oil and what else drips from old trucks.
r = np.hypot(u, v) + .16 * large + .05 * rough
spots = smooth(1.5, 2.1, noise(CELL, CELL, 12, 40, .4))
lay(*cell(0, 1), np.ones_like(u), np.clip(smooth(.72, .25, r) * .62 + spots * smooth(.95, .6, np.hypot(u, v)) * .6, 0, .8), (.016, .015, .015))


def drawn(place, paint):
    """Small things, drawn with soft shadows below them."""
    big = CELL * 3
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, big, big)
    c = cairo.Context(surface)
    c.scale(big / 2, big / 2)
    c.translate(1, 1)
    paint(c)
    a = np.frombuffer(surface.get_data(), np.uint8).reshape(big, big, 4)[..., [2, 1, 0, 3]].astype(float) / 255
    a = a.reshape(CELL, 3, CELL, 3, 4).mean((1, 3))
    cover = a[..., 3]
    rgb = np.where(cover[..., None] > .01, a[..., :3] / np.maximum(cover[..., None], .01), 0)
    shadow = ndimage.shift(ndimage.gaussian_filter(cover, 1.6), (1, 1)) * .55
    alpha = cover + shadow * (1 - cover)
    light = (rgb * cover[..., None]) / np.maximum(alpha, .01)[..., None] + .02
    lay(*place, light, alpha, (1, 1, 1))


def scattered(c, count, one, spread=.5):
    for _ in range(count):
        far, turn = min(abs(rng.normal(0, spread)), .93), rng.uniform(0, 2 * np.pi)
        c.save()
        c.translate(far * np.cos(turn), far * np.sin(turn))
        c.rotate(rng.uniform(0, 2 * np.pi))
        one(c)
        c.restore()


def straw(c):
    long, tone = rng.uniform(.05, .15), rng.uniform(.55, 1.1)
    c.set_source_rgb(.40 * tone, .28 * tone, .10 * tone)
    c.set_line_width(rng.uniform(.008, .014))
    c.move_to(-long / 2, 0)
    c.curve_to(-long / 6, rng.uniform(-.02, .02), long / 6, rng.uniform(-.02, .02), long / 2, 0)
    c.stroke()


def litter(c):
    kind = rng.integers(5)
    tone = ((.62, .60, .56), (.55, .06, .04), (.60, .34, .05), (.07, .14, .30), (.50, .48, .44))[int(rng.integers(5))]
    c.set_source_rgb(*tone)
    if kind < 2:                                             # handbills
        w, h = rng.uniform(.05, .08), rng.uniform(.07, .11)
        c.rectangle(-w / 2, -h / 2, w, h)
        c.fill()
        c.set_source_rgb(*(v * .45 for v in tone))
        for k in range(3):
            c.rectangle(-w * .35, -h * .3 + k * h * .2, w * rng.uniform(.4, .7), h * .06)
        c.fill()
    elif kind == 2:                                          # cups
        c.move_to(-.022, -.05)
        c.line_to(.022, -.05)
        c.line_to(.032, .045)
        c.line_to(-.032, .045)
        c.fill()
        c.set_source_rgb(.45, .43, .40)
        c.rectangle(-.034, .038, .068, .014)
        c.fill()
    else:                                                    # streamers and scraps
        c.set_line_width(rng.uniform(.010, .02))
        c.move_to(0, 0)
        c.rel_curve_to(.03, .04, .06, -.04, .09, .01)
        c.stroke()


def clod(c):
    r, tone = .012 + .03 * rng.random() ** 3, rng.uniform(.6, 1.25)
    for shade, shift, size in ((.5, 0, 1), (1, -.25, .75)):
        c.set_source_rgb(.17 * tone * shade, .12 * tone * shade, .08 * tone * shade)
        c.move_to(r * size + shift * r, shift * r)
        for k in range(1, 7):
            t = k / 7 * 2 * np.pi
            c.line_to(r * size * np.cos(t) * rng.uniform(.8, 1.1) + shift * r, r * size * np.sin(t) * rng.uniform(.8, 1.1) + shift * r)
        c.close_path()
        c.fill()


drawn(cell(1, 1), lambda c: scattered(c, 420, straw, .42))
drawn(cell(0, 2), lambda c: scattered(c, 34, litter, .55))
drawn(cell(1, 2), lambda c: scattered(c, 330, clod, .40))

# Trampled by many feet.
steps = np.zeros_like(u)
for _ in range(90):
    x, y, t = rng.uniform(-.85, .85), rng.uniform(-.85, .85), rng.normal(0, .5)
    a, b = (u - x) * np.cos(t) + (v - y) * np.sin(t), (v - y) * np.cos(t) - (u - x) * np.sin(t)
    steps = np.maximum(steps, smooth(1.1, .7, np.hypot(a / .035, (b - .02) / .065)) * (.6 + .4 * (np.sin(b * 190) > 0)) + smooth(1.1, .7, np.hypot(a / .030, (b + .085) / .032)))
lay(*cell(0, 3), .8 + .2 * rough, smooth(1, .45, np.hypot(u, v) + .12 * large) * (.22 + .5 * np.clip(steps, 0, 1)), (.085, .060, .040))

# The dark below what stands on its wheels.
far = np.hypot(np.clip(np.abs(u) - .42, 0, None), np.clip(np.abs(v) - .62, 0, None))
lay(*cell(1, 3), np.ones_like(u), .78 * smooth(.36, .02, far), (.010, .009, .008))

if __name__ == '__main__':
    write(f'{OUT}/marks.webp', page, 84)
    print(f'Props/marks: {os.path.getsize(f"{OUT}/marks.webp") // 1024 + 1} KB')
