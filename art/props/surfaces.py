"""Pictures for things people built: boards, sheet metal, paint, concrete, masonry, straw, and a page of signs."""
import math
import os
import sys
import cairo
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, '..', 'nature'))
from foliage import noise, write

OUT = os.path.join(HERE, '..', '..', 'content', 'Props')
N = 512


def solid(colour):
    return np.dstack([np.clip(colour, 0, 1), np.ones(colour.shape[:2])])


def grid():
    v, u = np.mgrid[0:N, 0:N] / N
    return u, v


def boards(rng):
    """Four weathered boards; the grain runs along u."""
    u, v = grid()
    board = (v * 4).astype(int)
    edge = np.minimum(v * 4 % 1, 1 - v * 4 % 1)
    grain = np.zeros((N, N))
    for b in range(4):
        g = noise(rng, 96, 3) * .45 + noise(rng, 200, 6) * .35 + noise(rng, 24, 5) * .2
        grain = np.where(board == b, g + rng.uniform(-.10, .10), grain)
    knot = np.zeros((N, N))
    for _ in range(7):
        x, y = rng.random(), (rng.integers(4) + rng.uniform(.3, .7)) / 4
        d = np.hypot(((u - x + .5) % 1 - .5) * 1.0, (v - y) * 2.6)
        knot += np.exp(-(d / .018) ** 2) + .35 * np.cos(d * 420) * np.exp(-(d / .05) ** 2)
    tone = np.clip(.30 + .9 * (grain - .5) * 1.5 + .35 - .35 * knot, 0, 1)[:, :, None]
    image = np.array((.27, .20, .14)) * (1 - tone) + np.array((.62, .52, .40)) * tone
    return solid(image * np.clip(edge * 34 + .18, 0, 1)[:, :, None])


def straw(rng):
    """Pressed stalks, thousands of them, most along u, with dark gaps between."""
    surface = cairo.ImageSurface(cairo.FORMAT_RGB24, N, N)
    c = cairo.Context(surface)
    c.set_source_rgb(.30, .22, .10)
    c.paint()
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    tones = ((.72, .57, .30), (.80, .67, .39), (.61, .46, .22), (.86, .75, .49), (.52, .38, .18), (.70, .60, .33))
    for k in range(5200):
        x, y, long, turn = rng.uniform(0, N), rng.uniform(0, N), rng.uniform(16, 62), rng.normal(0, .34) + (rng.random() < .12) * rng.uniform(-1.4, 1.4)
        tone = np.array(tones[rng.integers(6)]) * (.55 + .5 * k / 5200) * rng.uniform(.85, 1.1)
        dx, dy, bend = long * math.cos(turn), long * math.sin(turn), rng.normal(0, 4)
        for ox in (-N, 0, N):
            for oy in (-N, 0, N):
                if -70 < x + ox < N + 70 and -70 < y + oy < N + 70:
                    for shift, shade, wide in ((1.3, .45, 2.9), (0, 1, 2.1)):
                        c.set_source_rgb(*np.clip(tone * shade, 0, 1))
                        c.set_line_width(wide)
                        c.move_to(x + ox, y + oy + shift)
                        c.curve_to(x + ox + dx / 3, y + oy + dy / 3 + bend + shift, x + ox + dx * .67, y + oy + dy * .67 + bend + shift, x + ox + dx, y + oy + dy + shift)
                        c.stroke()
    surface.flush()
    return solid(np.frombuffer(surface.get_data(), np.uint8).reshape(N, N, 4)[:, :, [2, 1, 0]] / 255)


def sheet(rng):
    """Corrugated metal, ribs upright; grey, to be tinted."""
    u, v = grid()
    wave = np.sin(u * math.tau * 10)
    light = .74 + .20 * np.sin(u * math.tau * 10 + 1.1) + .03 * wave
    dirt = np.clip(cloudy(rng, 3, 90, .6, 7) * .4 - .25, 0, 1)
    seam = np.clip(1 - np.abs(v - .985) * 160, 0, 1)
    image = np.repeat((light * (1 - .25 * seam))[:, :, None], 3, 2)
    rust = np.array((.52, .33, .20))
    k = (dirt * .5)[:, :, None]
    return solid(image * (1 - k) + image * rust * 1.25 * k)


def cloudy(rng, low, high, fall=1.0, long=1.0):
    """Seamless noise of mean 0 and deviation 1 without a grid in it, `long` times as long upright as it is wide."""
    x, y = np.fft.rfftfreq(N, 1 / N)[None, :], np.fft.fftfreq(N, 1 / N)[:, None] * long
    f = np.hypot(x, y)
    n = np.fft.irfft2(np.fft.rfft2(rng.standard_normal((N, N))) * np.where((f >= low) & (f <= high), np.maximum(f, 1) ** -(fall + 1), 0), (N, N))
    return n / n.std()


def paint(rng):
    """Paint that has seen some summers: chalky, a little dirty where rain runs down, chipped here and there; to be tinted."""
    def over(low, high, x):
        t = np.clip((x - low) / (high - low), 0, 1)
        return (t * t * (3 - 2 * t))[:, :, None]
    image = np.full((N, N, 3), .90) * (1 + .022 * cloudy(rng, 2, 14) + .012 * cloudy(rng, 40, 250, 0))[:, :, None]
    runs = over(.2, 2.6, cloudy(rng, 6, 120, .2, 14)) * over(-.6, 1.4, cloudy(rng, 2, 6))
    image = image * (1 - .16 * runs) + np.array((.52, .45, .38)) * .16 * runs
    worn = over(.2, 1.8, cloudy(rng, 2, 9, 1.2))
    chip = over(2.15, 2.35, cloudy(rng, 14, 160, .6)) * worn
    ring = over(1.9, 2.2, cloudy(np.random.default_rng(3), 14, 160, .6)) * .12 * worn
    return solid(image * (1 - ring) * (1 - .75 * chip) + np.array((.42, .33, .27)) * .75 * chip)


def rust(rng):
    """Plates of steel that have stood in the rain for decades: scale, bright fresh rust where it flaked off, runs below, a riveted seam."""
    u, v = grid()

    def over(low, high, x):
        t = np.clip((x - low) / (high - low), 0, 1)
        return (t * t * (3 - 2 * t))[:, :, None]
    image = np.array((.335, .185, .115)) * (1 + .16 * cloudy(rng, 2, 12, .4) + .09 * cloudy(rng, 20, 200, .2))[:, :, None]
    layers = cloudy(rng, 3, 60, .8)
    scale, fresh = over(.25, .65, layers), over(-1.15, -1.55, layers)
    image = image * (1 - .40 * scale) + np.array((.175, .125, .105)) * (1 + .10 * cloudy(rng, 60, 250, 0))[:, :, None] * .40 * scale
    image = image * (1 - .45 * fresh) + np.array((.56, .315, .15)) * .45 * fresh
    runs = over(.6, 2.2, cloudy(rng, 8, 130, .2, 16))
    image = image * (1 - .30 * runs) + np.array((.50, .29, .15)) * .30 * runs
    # Edges of scale throw a little shadow.
    image = image * (1 - .30 * np.clip(np.roll(scale, 2, 0) - scale, 0, 1))
    seam = np.clip(1 - np.abs(v - .5) * N / 1.6, 0, 1)[:, :, None]
    image = image * (1 - .55 * seam)
    for row in (.474, .526):
        d = np.hypot((u * 24 % 1 - .5) / 24, v - row) * N
        image = image * (1 + .45 * np.clip(1 - np.hypot((u * 24 % 1 - .5) / 24 * N + .8, (v - row) * N + 1.0) / 2.2, 0, 1) - .40 * np.clip(1 - np.abs(d - 3.4) / 1.4, 0, 1))[:, :, None]
    return solid(image)


def dented(rng):
    """Paint of a car that was rolled over: scraped to the primer and the steel in long strokes, cracked along folds; to be tinted."""
    surface = cairo.ImageSurface(cairo.FORMAT_RGB24, N, N)
    c = cairo.Context(surface)
    c.set_source_rgb(.93, .93, .93)
    c.paint()
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    # Bundles of scratches, most of them along the car.
    for _ in range(46):
        x, y, turn, wide = rng.uniform(0, N), rng.uniform(0, N), rng.normal(0, .22) + (rng.random() < .2) * 1.3, rng.uniform(3, 26)
        for _ in range(rng.integers(5, 26)):
            long, dx, dy = rng.exponential(46) + 8, rng.normal(0, 22), rng.normal(0, wide)
            tone = rng.choice((.30, .42, .55, 1.0, .75))
            for ox in (-N, 0, N):
                for oy in (-N, 0, N):
                    c.set_source_rgba(tone, tone * .98, tone * .95, rng.uniform(.35, .9))
                    c.set_line_width(rng.uniform(.5, 2.0))
                    c.move_to(x + dx + ox, y + dy + oy)
                    c.rel_line_to(long * math.cos(turn), long * math.sin(turn))
                    c.stroke()
    surface.flush()
    image = np.frombuffer(surface.get_data(), np.uint8).reshape(N, N, 4)[:, :, [2, 1, 0]] / 255
    flaked = np.clip((cloudy(rng, 5, 120, .7) - 1.55) * 6, 0, 1)[:, :, None]
    image = image * (1 - flaked) + np.array((.50, .34, .24)) * (1 + .2 * cloudy(rng, 30, 200, .3))[:, :, None] * flaked
    return solid(image * (1 + .05 * cloudy(rng, 2, 10, .5))[:, :, None])


def concrete(rng):
    base = noise(rng, 5, 5) * .3 + noise(rng, 20, 20) * .25 + noise(rng, 90, 90) * .25 + noise(rng, 256, 256) * .2
    pore = np.clip((noise(rng, 150, 150) - .83) * 9, 0, 1)
    image = (.42 + .34 * base - .2 * pore)[:, :, None] * np.array((1, .985, .95))
    return solid(image)


def masonry(rng):
    """Field stones of different size in mortar."""
    u, v = grid()
    rows, best, second, owner = 6, np.full((N, N), 9.0), np.full((N, N), 9.0), np.zeros((N, N), int)
    k = 0
    for r in range(rows):
        count = rng.integers(4, 7)
        for c in range(count):
            x, y = (c + rng.uniform(.3, .7) + .5 * (r % 2)) / count % 1, (r + rng.uniform(.38, .62)) / rows
            d = np.maximum(np.abs((u - x + .5) % 1 - .5) * count * 1.02, np.abs((v - y + .5) % 1 - .5) * rows) + .25 * np.hypot(((u - x + .5) % 1 - .5) * count, ((v - y + .5) % 1 - .5) * rows)
            near = d < best
            second = np.where(near, best, np.minimum(second, d))
            best, owner = np.where(near, d, best), np.where(near, k, owner)
            k += 1
    joint = np.clip((second - best) * 7 + (noise(rng, 60, 60) - .5) * .5, 0, 1)
    tone = rng.uniform(.34, .66, k)[owner] + .22 * (noise(rng, 40, 40) - .5) + .14 * (noise(rng, 140, 140) - .5)
    warm = rng.uniform(-.008, .045, k)[owner]
    stone = np.dstack([tone + warm, tone, tone - warm * 1.2 - .03])
    light = np.clip(.6 + .6 * joint + .5 * (np.roll(joint, 3, 0) - np.roll(joint, -3, 0)), .4, 1.2)
    return solid(stone * light[:, :, None] * joint[:, :, None] + np.array((.36, .34, .31)) * (1 - joint[:, :, None]))


def panes(rng):
    """Rooms behind windows as they look by night, 1.6 m across: open curtains, drawn ones in folds, and dark corners."""
    u, v = grid()
    edges = (0, .17, .36, .47, .70, .83)
    k = np.searchsorted(edges, u, 'right') - 1
    open_ = np.array((1, .42, .10, .95, .50, .22))[k]
    folds = np.where(np.array((0, 1, 0, 0, 1, 1))[k] > 0, .82 + .18 * np.sin(u * math.tau * 34 + 2 * noise(rng, 4, 4)), 1)
    shade = .62 + .38 * np.cos((v - .3) * math.tau) + .25 * (noise(rng, 6, 5) - .5)
    light = np.clip(open_ * folds * shade, 0, 1)
    return solid(np.dstack([light ** .5, (light * .80) ** .5, (light * (.42 + .16 * open_)) ** .5]))


class Board:
    """A page of signs in 4 x 4 fields; each draws on 0..1 with y downwards."""

    def __init__(self, side=1024):
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, side, side)
        self.c = cairo.Context(self.surface)
        self.c.scale(side / 4, side / 4)

    def rect(self, x, y, w, h, colour, r=0.0):
        c = self.c
        c.new_sub_path()
        for cx, cy, a in ((x + w - r, y + r, -90), (x + w - r, y + h - r, 0), (x + r, y + h - r, 90), (x + r, y + r, 180)):
            c.arc(cx, cy, max(r, 1e-4), math.radians(a), math.radians(a + 90))
        c.close_path()
        c.set_source_rgb(*colour)
        c.fill()

    def poly(self, points, colour):
        self.c.move_to(*points[0])
        for p in points[1:]:
            self.c.line_to(*p)
        self.c.close_path()
        self.c.set_source_rgb(*colour)
        self.c.fill()

    def text(self, words, y, size, colour, x=.5):
        c = self.c
        c.select_font_face('DejaVu Sans', cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_BOLD)
        c.set_font_size(size)
        e = c.text_extents(words)
        if e.width > .88:
            c.set_font_size(size * .88 / e.width)
            e = c.text_extents(words)
        c.move_to(x - e.width / 2 - e.x_bearing, y)
        c.set_source_rgb(*colour)
        c.show_text(words)

    def line(self, points, wide, colour):
        c = self.c
        c.set_line_width(wide)
        c.set_line_cap(cairo.LINE_CAP_ROUND)
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        c.move_to(*points[0])
        for p in points[1:]:
            c.line_to(*p)
        c.set_source_rgb(*colour)
        c.stroke()


BLACK, WHITE, AMBER, RED, BROWN, CREAM, ORANGE, GREEN = (.06, .06, .06), (.93, .93, .90), (.93, .66, .08), (.72, .07, .05), (.30, .19, .11), (.90, .84, .68), (.90, .38, .07), (.10, .30, .17)


def warning(b):
    b.rect(0, 0, 1, 1, AMBER)
    b.rect(.03, .03, .94, .94, BLACK, .05)
    b.rect(.055, .055, .89, .89, AMBER, .04)


def ford(b):
    warning(b)
    for y in (.62, .72, .82):
        b.line([(.2 + .075 * k, y + (.022 if k % 2 else -.022)) for k in range(9)], .035, BLACK)
    b.rect(.28, .40, .44, .12, BLACK, .03)
    b.poly([(.36, .42), (.42, .28), (.60, .28), (.66, .42)], BLACK)


def rocks(b):
    warning(b)
    b.poly([(.15, .85), (.15, .20), (.30, .30), (.38, .52), (.50, .62), (.56, .85)], BLACK)
    for x, y, s in ((.52, .40, .07), (.66, .58, .06), (.76, .78, .08)):
        b.poly([(x - s, y), (x - s * .3, y - s), (x + s * .8, y - s * .6), (x + s, y + s * .5), (x, y + s)], BLACK)


def steep(b):
    warning(b)
    b.poly([(.15, .80), (.85, .80), (.85, .40)], BLACK)
    b.text('28%', .36, .22, BLACK, .42)


def bend(b):
    warning(b)
    b.line([(.36, .84), (.36, .58), (.62, .44), (.62, .24)], .075, BLACK)
    b.poly([(.62, .12), (.50, .30), (.74, .30)], BLACK)


def mud(b):
    warning(b)
    b.text('MUD', .44, .30, BLACK)
    b.text('DEEP', .74, .26, BLACK)


def animal(b):
    warning(b)
    b.poly([(.22, .52), (.58, .48), (.66, .34), (.76, .32), (.82, .40), (.74, .44), (.68, .58), (.64, .82), (.59, .82), (.58, .64), (.36, .66), (.30, .84), (.25, .84), (.27, .64)], BLACK)
    b.line([(.68, .34), (.62, .20), (.56, .16)], .02, BLACK)
    b.line([(.72, .33), (.74, .18), (.82, .14)], .02, BLACK)
    b.line([(.64, .24), (.68, .15)], .02, BLACK)


def chevron(b):
    b.rect(0, 0, 1, 1, WHITE)
    for x in (.02, .50):
        b.poly([(x, .04), (x + .20, .04), (x + .44, .5), (x + .20, .96), (x, .96), (x + .24, .5)], RED)


def stripes(b):
    b.rect(0, 0, 1, 1, WHITE)
    for k in range(-2, 5):
        b.poly([(k * .25, 1), (k * .25 + .125, 1), (k * .25 + .625, 0), (k * .25 + .5, 0)], RED)


def trail(b):
    b.rect(0, 0, 1, 1, BROWN)
    b.rect(.03, .03, .94, .94, CREAM, .04)
    b.rect(.05, .05, .90, .90, BROWN, .035)
    b.poly([(.12, .62), (.32, .24), (.44, .46), (.58, .18), (.88, .62)], CREAM)
    b.text('TRAIL 7', .84, .18, CREAM)


def camp(b):
    b.rect(0, 0, 1, 1, BROWN)
    b.rect(.05, .05, .90, .90, BROWN, .035)
    b.poly([(.5, .18), (.16, .70), (.84, .70)], CREAM)
    b.poly([(.5, .40), (.38, .70), (.62, .70)], BROWN)
    b.text('CAMP', .90, .17, CREAM)


def fuel(b):
    b.rect(0, 0, 1, 1, GREEN)
    b.rect(.04, .04, .92, .92, WHITE, .04)
    b.rect(.06, .06, .88, .88, GREEN, .035)
    b.rect(.28, .20, .30, .46, WHITE, .03)
    b.rect(.33, .26, .20, .13, GREEN)
    b.line([(.58, .34), (.70, .42), (.70, .60), (.64, .62)], .035, WHITE)
    b.text('FUEL', .88, .19, WHITE)


def start(b):
    b.rect(0, 0, 1, 1, ORANGE)
    b.text('START', .66, .34, WHITE)


def finish(b):
    b.rect(0, 0, 1, 1, WHITE)
    for i in range(8):
        for k in (0, 1, 6, 7):
            if (i + k) % 2:
                b.rect(i / 8, k / 8, .125, .125, BLACK)
    b.text('FINISH', .62, .34, BLACK)


def garage(b):
    b.rect(0, 0, 1, 1, (.12, .13, .14))
    b.rect(0, .10, 1, .03, ORANGE)
    b.rect(0, .87, 1, .03, ORANGE)
    b.text('VOSTRANE', .52, .26, CREAM)
    b.text('OFF-ROAD GARAGE', .74, .12, ORANGE)


def poster(b):
    b.rect(0, 0, 1, 1, CREAM)
    b.rect(.05, .05, .90, .62, (.32, .50, .58))
    b.poly([(.05, .67), (.05, .50), (.30, .30), (.52, .50), (.70, .36), (.95, .54), (.95, .67)], (.55, .33, .20))
    b.rect(.34, .50, .34, .10, RED, .02)
    b.poly([(.40, .51), (.45, .42), (.58, .42), (.62, .51)], RED)
    for x in (.42, .60):
        b.c.arc(x, .61, .045, 0, 7)
        b.c.set_source_rgb(*BLACK)
        b.c.fill()
    b.text('DRIVE OUT', .84, .15, BLACK)
    b.text('come back muddy', .93, .07, BROWN)


def tools(b):
    """A pegboard with tools."""
    b.rect(0, 0, 1, 1, (.45, .36, .25))
    for i in range(20):
        for k in range(20):
            b.rect(i / 20 + .022, k / 20 + .022, .006, .006, (.2, .15, .1))
    for k in range(7):
        x, h = .08 + k * .085, .42 - k * .035
        b.rect(x, .10, .028, h, (.62, .63, .65), .012)
        b.rect(x - .012, .08, .052, .06, (.62, .63, .65), .02)
        b.rect(x - .010, .06 + h, .048, .05, (.62, .63, .65), .02)
    for k in range(5):
        b.rect(.10 + k * .10, .62, .035, .14, (RED, AMBER, ORANGE, RED, BLACK)[k], .012)
        b.rect(.112 + k * .10, .76, .011, .14, (.7, .7, .72))
    b.line([(.74, .15), (.74, .50)], .03, (.55, .35, .2))
    b.rect(.66, .10, .16, .07, (.35, .35, .37), .01)
    b.c.arc(.80, .72, .11, 0, 7)
    b.c.set_source_rgb(.3, .3, .32)
    b.c.set_line_width(.04)
    b.c.stroke()


SIGNS = (ford, rocks, steep, bend, mud, animal, chevron, stripes, trail, camp, fuel, start, finish, garage, poster, tools)


if __name__ == '__main__':
    os.makedirs(OUT, exist_ok=True)
    for i, (name, draw) in enumerate({'boards': boards, 'sheet': sheet, 'paint': paint, 'concrete': concrete, 'masonry': masonry, 'panes': panes, 'straw': straw, 'rust': rust, 'dented': dented}.items()):
        write(os.path.join(OUT, name + '.webp'), draw(np.random.default_rng(i)), 80)
    b = Board()
    for i, draw in enumerate(SIGNS):
        b.c.save()
        b.c.translate(i % 4, i // 4)
        b.c.rectangle(0, 0, 1, 1)
        b.c.clip()
        draw(b)
        b.c.restore()
    b.surface.flush()
    image = np.frombuffer(b.surface.get_data(), np.uint8).reshape(1024, 1024, 4)[:, :, [2, 1, 0, 3]] / 255
    wear = np.random.default_rng(9)
    old = noise(wear, 20, 20, 1024) * .5 + noise(wear, 120, 120, 1024) * .5
    image[:, :, :3] *= (.86 + .18 * old)[:, :, None]
    write(os.path.join(OUT, 'signs.webp'), image, 84)
