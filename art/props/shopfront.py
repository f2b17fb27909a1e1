"""What a fuel station has painted on it: shop windows with what stands behind them, signs, worn walls, and plain colours. `Props/station.webp`."""
import os
import sys
import numpy as np
from PIL import Image, ImageDraw, ImageFilter, ImageFont

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, '..', 'nature'))
CONTENT = os.path.join(HERE, '..', '..', 'content')
SIDE, FINE = 1024, 2                # drawn at twice its size
# Where each picture lies: left, top, width, height.
PARTS = {
    'window': (0, 0, 768, 352), 'door': (768, 0, 168, 352), 'blade': (936, 0, 88, 352),
    'edge': (0, 352, 1024, 56), 'wall': (0, 408, 512, 296), 'mural': (512, 408, 512, 296),
    'shutter': (0, 704, 256, 240), 'pump': (256, 704, 128, 240), 'cooler': (384, 704, 128, 240), 'prices': (512, 704, 176, 240),
    'ice': (688, 704, 176, 120), 'notices': (688, 824, 176, 120), 'badge': (864, 704, 160, 160), 'bands': (864, 864, 160, 80), 'name': (0, 944, 512, 80),
}
COLOURS = {
    'white': (205, 200, 186), 'red': (166, 40, 30), 'dark': (44, 44, 46), 'steel': (128, 130, 132), 'cream': (212, 196, 158), 'teal': (52, 118, 116), 'yellow': (214, 156, 36), 'rubber': (28, 27, 27),
    'rust': (120, 68, 42), 'grey': (92, 92, 90), 'blue': (44, 78, 122), 'ceiling': (178, 172, 158), 'wood': (128, 96, 64), 'brass': (168, 132, 66), 'green': (62, 96, 62), 'lamp': (255, 240, 206),
}
CELL = (512, 944, 64, 40)           # the first of two rows of eight colours


def spot(name, u, v):
    """A place in one of the pictures; v runs down."""
    x, y, w, h = PARTS[name]
    return (x + .75 + u * (w - 1.5)) / SIDE, (y + .75 + v * (h - 1.5)) / SIDE


def tone(name, u=.5, v=.5):
    """A place in a colour's field, which is a little worn."""
    i, (x, y, w, h) = list(COLOURS).index(name), CELL
    return (x + i % 8 * w + 8 + u * (w - 16)) / SIDE, (y + i // 8 * h + 8 + v * (h - 16)) / SIDE


def font(face, size):
    return ImageFont.truetype(os.path.join(CONTENT, 'Fonts', face + '.ttf'), int(size))


class Sheet:
    """One of the pictures; all measures are shares of its size."""

    def __init__(self, name, ground):
        self.size = tuple(FINE * n for n in PARTS[name][2:])
        self.name, self.image = name, Image.new('RGB', self.size, ground)
        self.pen = ImageDraw.Draw(self.image)

    def box(self, x, y, w, h, colour, round_=0, edge=None):
        W, H = self.size
        self.pen.rounded_rectangle((x * W, y * H, (x + w) * W - 1, (y + h) * H - 1), round_ * H, colour, edge, 3 if edge else 0)

    def words(self, text, x, y, tall, colour, face='Oswald', wide=None, turn=False):
        """Centred at x, y."""
        W, H = self.size
        f = font(face, tall * H)
        left, top, right, bottom = f.getbbox(text)
        ink = Image.new('L', (right - left + 8, bottom - top + 8))
        ImageDraw.Draw(ink).text((4 - left, 4 - top), text, 255, f, stroke_width=1 if face == 'Oswald' else 0)
        if turn:
            ink = ink.rotate(90, expand=True)
        if wide:
            ink = ink.resize((int(wide * W), ink.height))
        self.image.paste(Image.new('RGB', ink.size, colour), (int(x * W - ink.width / 2), int(y * H - ink.height / 2)), ink)

    def light(self, x, y, reach, strength=1.0, colour=(1, .86, .62)):
        """Brightens a round place softly."""
        W, H = self.size
        v, u = np.mgrid[0:H, 0:W]
        d = np.hypot(u - x * W, v - y * H) / (reach * H)
        self.rise(1 + strength * np.exp(-d * d * 2)[..., None] * np.array(colour))

    def rise(self, by):
        self.image = Image.fromarray(np.clip(np.asarray(self.image) * by, 0, 255).astype(np.uint8))
        self.pen = ImageDraw.Draw(self.image)

    def wear(self, rng, dirt=.25, chips=0.0, runs=.12):
        """Sun, dust that splashes up from the ground, rain that runs down, and chips."""
        W, H = self.size
        field = lambda w, h, wide, tall: np.asarray(Image.fromarray(rng.standard_normal((max(h, 2), max(w, 2))).astype(np.float32)).resize((wide, tall), Image.BICUBIC))  # noqa: E731
        v = np.linspace(0, 1, H)[:, None]
        cloud, fine, run = field(W // 90, H // 90, W, H), field(W // 5, H // 5, W, H), field(W // 9, 3, W, H)
        low = np.clip((v - .72 + .07 * cloud + .03 * fine) / .28, 0, 1) ** 1.4
        a = np.asarray(self.image).astype(float)
        a *= (1 + .045 * cloud + .03 * fine - runs * np.clip(run - .5, 0, 1.5) * (1 - v * .6))[..., None]
        k = (dirt * low)[..., None]
        a = a * (1 - k) + np.array((176, 140, 100)) * k
        if chips:
            gone = np.clip((field(W // 7, H // 7, W, H) + .8 * cloud - 3 + chips) * 5, 0, 1)[..., None]
            a = a * (1 - gone) + np.array((150, 118, 92)) * gone * (.9 + .1 * fine[..., None])
        self.image = Image.fromarray(np.clip(a, 0, 255).astype(np.uint8))
        self.pen = ImageDraw.Draw(self.image)


def shelves(s, rng, x, y, w, h, rows):
    """Goods on shelves, with their shadows."""
    s.box(x, y, w, h, (70, 56, 42))
    tones = ((178, 50, 36), (214, 170, 60), (60, 110, 120), (206, 196, 170), (70, 110, 66), (190, 104, 40), (96, 70, 110), (230, 224, 206))
    for row in range(rows):
        low, at = y + h * (row + 1) / rows, x + .006
        while at < x + w - .012:
            wide, tall, kind = rng.uniform(.009, .024), h / rows * rng.uniform(.42, .80), tones[rng.integers(len(tones))]
            many = rng.integers(1, 5)
            for _ in range(many):
                if at + wide > x + w - .004:
                    break
                tint = rng.uniform(.72, 1.0)
                s.box(at, low - .014 - tall, wide * .92, tall, tuple(int(c * tint) for c in kind), .006)
                s.box(at, low - .014 - tall * .66, wide * .92, tall * .28, (222, 214, 192) if rng.random() < .5 else tuple(int(c * .5) for c in kind))
                at += wide
            at += rng.uniform(.002, .012)
        s.box(x - .003, low - .016, w + .006, .016, (150, 128, 98))


def window(rng):
    s = Sheet('window', (78, 64, 50))
    s.box(0, 0, 1, .16, (112, 98, 78))                                     # ceiling
    s.box(0, .80, 1, .20, (58, 46, 36))
    shelves(s, rng, .03, .24, .27, .60, 4)
    shelves(s, rng, .335, .30, .20, .54, 4)
    for k in range(2):                                                      # coolers with doors of glass
        x = .72 + k * .135
        s.box(x, .20, .128, .66, (196, 200, 200))
        shelves(s, rng, x + .010, .25, .106, .56, 5)
        s.box(x + .108, .44, .006, .16, (60, 62, 64))
    s.box(.56, .62, .15, .26, (120, 56, 34))                                # the counter, and who stands behind it
    s.box(.555, .60, .16, .03, (186, 160, 118))
    s.box(.652, .50, .045, .10, (54, 56, 58), .01)
    s.box(.585, .40, .052, .20, (52, 84, 110), .05)
    s.pen.ellipse([n * m for n, m in zip((.596, .27, .628, .39), s.size * 2)], (172, 122, 92))
    s.box(.592, .265, .040, .045, (150, 40, 30), .02)
    s.image = s.image.filter(ImageFilter.GaussianBlur(1.6))
    s.pen = ImageDraw.Draw(s.image)
    for x in (.17, .44, .64, .85):
        s.box(x - .055, .085, .11, .022, (255, 250, 232))
        s.light(x, .10, .62, .62)
    s.rise(np.linspace(1.05, .55, s.size[1])[:, None, None])
    # What sticks to the glass, in the light from outside.
    s.box(.015, .66, .10, .27, (218, 206, 170))
    s.words('COLD', .065, .735, .075, (166, 40, 30))
    s.words('SODA', .065, .855, .075, (44, 78, 122))
    s.box(.30, .70, .085, .22, (214, 156, 36))
    s.words('MAPS', .3425, .76, .062, (44, 44, 46))
    s.words('& BAIT', .3425, .86, .050, (44, 44, 46))
    s.words('OPEN', .48, .15, .13, (255, 92, 60), 'Pacifico')
    s.light(.48, .16, .20, .55, (1, .35, .2))
    s.box(.925, .62, .06, .30, (222, 216, 198))
    for k in range(5):
        s.box(.932, .66 + k * .05, .046 * rng.uniform(.6, 1), .018, (90, 84, 76))
    return s


def door(rng):
    s = Sheet('door', (150, 38, 28))
    s.box(.10, .05, .80, .62, (92, 74, 56))
    shelves(s, rng, .16, .20, .68, .40, 4)
    s.image = s.image.filter(ImageFilter.GaussianBlur(1.2))
    s.pen = ImageDraw.Draw(s.image)
    s.light(.5, .12, .30, .5)
    s.box(.26, .36, .48, .11, (222, 214, 192), 0, (44, 44, 46))
    s.words('PUSH', .5, .415, .065, (166, 40, 30))
    s.box(.06, .60, .88, .035, (176, 178, 180))
    s.box(.10, .74, .80, .20, (128, 30, 22), .01)
    s.wear(rng, .3, .15)
    return s


def blade(rng):
    s = Sheet('blade', (52, 118, 116))
    s.box(.05, .012, .90, .976, (52, 118, 116), .03, (222, 208, 170))
    s.words('COLD DRINKS', .5, .50, .16, (232, 220, 186), turn=True)
    s.wear(rng, .1, .35)
    return s


def edge(rng):
    """The roof's edge: bands of colour, and the name twice."""
    s = Sheet('edge', (208, 198, 170))
    s.box(0, 0, 1, .62, (168, 40, 30))
    s.box(0, .74, 1, .10, (52, 118, 116))
    for x in (.25, .75):
        s.words('MESA FUEL', x, .31, .50, (236, 226, 200), 'RussoOne')
    s.wear(rng, .05, .35, .22)
    return s


def stucco(rng, s):
    """Old plaster: patched, cracked, bleached above and dusty below."""
    W, H = s.size
    for _ in range(5):
        x, y, w, h = rng.uniform(0, .9), rng.uniform(.1, .8), rng.uniform(.04, .16), rng.uniform(.05, .18)
        patch = Image.new('L', s.size)
        ImageDraw.Draw(patch).rounded_rectangle((x * W, y * H, (x + w) * W, (y + h) * H), 20, 46)
        s.image.paste(Image.new('RGB', s.size, (232, 218, 186) if rng.random() < .5 else (160, 146, 122)), (0, 0), patch.filter(ImageFilter.GaussianBlur(7)))
    s.pen = ImageDraw.Draw(s.image)
    for _ in range(6):
        x, y, a = rng.uniform(.05, .95) * W, rng.choice([.02, .98]) * H, rng.uniform(.9, 2.2)
        a = a if y < H / 2 else -a
        for _ in range(rng.integers(8, 20)):
            a += rng.normal(0, .5)
            to = x + 11 * np.cos(a), y + 11 * np.sin(a)
            s.pen.line((x, y, *to), (132, 116, 94), 2)
            x, y = to
    s.wear(rng, .46, .25, .07)


def wall(rng):
    s = Sheet('wall', (206, 192, 160))
    s.box(0, .78, 1, .22, (72, 116, 112))
    s.box(0, .765, 1, .015, (168, 40, 30))
    stucco(rng, s)
    return s


def mural(rng):
    s = Sheet('mural', (206, 192, 160))
    s.box(0, .78, 1, .22, (72, 116, 112))
    s.box(0, .765, 1, .015, (168, 40, 30))
    s.box(.05, .08, .90, .62, (176, 58, 40), .03)
    s.pen.ellipse([n * m for n, m in zip((.10, .14, .42, .70), s.size * 2)], (224, 166, 62))
    W, H = s.size
    s.pen.polygon([(x * W, y * H) for x, y in ((.05, .70), (.05, .56), (.12, .54), (.14, .42), (.25, .41), (.27, .55), (.34, .57), (.36, .48), (.43, .47), (.46, .60), (.95, .62), (.95, .70))], (112, 52, 44))
    s.words('LAST FUEL', .70, .23, .15, (236, 222, 184), 'RussoOne')
    s.words('60 MILES', .70, .42, .15, (236, 222, 184), 'RussoOne')
    # The sun has taken most of it.
    s.image = Image.blend(s.image, Image.new('RGB', s.size, (206, 190, 158)), .26)
    s.pen = ImageDraw.Draw(s.image)
    stucco(rng, s)
    return s


def shutter(rng):
    s = Sheet('shutter', (198, 188, 164))
    v = np.linspace(0, 1, s.size[1])[:, None, None] * 15 % 1
    s.rise(np.where(v < .12, .52, np.where(v < .24, 1.10, .94 + .10 * (1 - v))))
    s.words('WORKSHOP', .5, .30, .14, (168, 40, 30), 'RussoOne')
    s.words('TYRES  OIL  WELDING', .5, .46, .07, (60, 62, 64))
    s.wear(rng, .5, .45, .2)
    return s


def pump(rng):
    s = Sheet('pump', (168, 40, 30))
    s.box(.07, .03, .86, .34, (216, 208, 188), .02)
    for k, (y, digits) in enumerate(((.07, '048.60'), (.165, '22.4'))):
        s.box(.16, y, .68, .075, (28, 28, 30), .008)
        s.words(digits, .5, y + .037, .062, (236, 230, 210))
    s.words('PAY INSIDE', .5, .315, .042, (60, 60, 62))
    s.box(.07, .41, .86, .05, (232, 222, 190))
    s.words('MESA', .5, .585, .12, (236, 226, 200), 'Pacifico')
    s.words('REGULAR', .5, .72, .060, (236, 226, 200))
    s.box(.07, .80, .86, .012, (120, 26, 20))
    s.wear(rng, .5, .30)
    return s


def cooler(rng):
    s = Sheet('cooler', (44, 78, 122))
    s.box(.08, .05, .84, .17, (232, 226, 210), .02)
    s.words('ICE COLD', .5, .135, .085, (168, 40, 30), 'RussoOne')
    s.box(.08, .26, .60, .56, (38, 40, 44), .01)
    tones = ((178, 50, 36), (214, 170, 60), (90, 150, 90), (226, 220, 200))
    for row in range(4):
        for k in range(5):
            s.box(.12 + k * .108, .29 + row * .13, .078, .10, tones[(row + k // 2) % 4], .02)
            s.box(.12 + k * .108, .325 + row * .13, .078, .03, (236, 232, 220))
    s.box(.74, .30, .16, .22, (188, 190, 192), .01)
    s.box(.77, .34, .10, .02, (30, 30, 32))
    s.box(.14, .86, .50, .07, (24, 26, 30), .01)
    s.wear(rng, .3, .1)
    return s


def prices(rng):
    s = Sheet('prices', (222, 212, 184))
    s.box(.02, .015, .96, .97, (222, 212, 184), .02, (60, 60, 62))
    s.box(.02, .015, .96, .22, (168, 40, 30), .02)
    s.words('FUEL', .5, .125, .15, (236, 226, 200), 'RussoOne')
    for k, (kind, price) in enumerate((('REGULAR', '2.17'), ('SUPER', '2.39'), ('DIESEL', '2.25'))):
        y = .34 + k * .215
        s.words(kind, .5, y - .045, .055, (60, 60, 62))
        s.words(price, .5, y + .065, .125, (30, 30, 32), 'RussoOne')
    s.wear(rng, .08, .2)
    return s


def ice(rng):
    s = Sheet('ice', (214, 216, 212))
    s.box(.02, .04, .465, .92, (214, 216, 212), .03, (120, 124, 126))
    s.box(.515, .04, .465, .92, (214, 216, 212), .03, (120, 124, 126))
    s.words('ICE', .5, .42, .50, (44, 104, 160), 'RussoOne')
    s.wear(rng, .45, .2, .2)
    return s


def notices(rng):
    s = Sheet('notices', (116, 84, 56))
    for x, y, w, h, c in ((.04, .08, .20, .50, (226, 220, 200)), (.27, .06, .24, .36, (214, 170, 60)), (.55, .10, .17, .44, (228, 224, 212)), (.76, .06, .20, .60, (178, 60, 44)), (.06, .64, .26, .28, (220, 212, 190)), (.36, .50, .16, .40, (150, 176, 176)), (.56, .60, .18, .30, (226, 220, 200))):
        s.box(x, y, w, h, c)
        for k in range(4):
            s.box(x + .02, y + h * (.2 + k * .19), (w - .04) * rng.uniform(.5, 1), h * .06, tuple(int(n * .5) for n in c))
    s.wear(rng, .1)
    return s


def bands(rng):
    """Yellow and black, as on posts that trucks have met."""
    s = Sheet('bands', (212, 158, 40))
    W, H = s.size
    for k in range(-2, 6):
        s.pen.polygon([(0, H * k / 5), (W, H * (k - 1) / 5), (W, H * (k - .5) / 5), (0, H * (k + .5) / 5)], (38, 38, 40))
    s.wear(rng, .3, .8)
    return s


def badge(rng):
    s = Sheet('badge', (168, 40, 30))
    at = lambda x, y, r: [n * m for n, m in zip((x - r, y - r, x + r, y + r), s.size * 2)]  # noqa: E731
    s.pen.ellipse(at(.5, .5, .46), (236, 222, 184))
    s.pen.ellipse(at(.5, .5, .43), (52, 118, 116))
    s.pen.ellipse(at(.5, .42, .25), (226, 166, 58))
    W, H = s.size
    s.pen.polygon([(x * W, y * H) for x, y in ((.10, .62), (.20, .60), (.25, .42), (.45, .41), (.50, .56), (.58, .55), (.62, .47), (.74, .47), (.79, .60), (.90, .62), (.84, .74), (.16, .74))], (150, 52, 36))
    s.box(0, .61, 1, .23, (168, 40, 30))
    s.box(0, .60, 1, .014, (236, 222, 184))
    s.box(0, .835, 1, .014, (236, 222, 184))
    s.words('MESA', .5, .725, .19, (240, 230, 204), 'RussoOne')
    s.wear(rng, .03, .2)
    return s


def name(rng):
    s = Sheet('name', (168, 40, 30))
    s.box(.008, .05, .984, .90, (168, 40, 30), .4, (236, 226, 200))
    s.words('Mesa Fuel & Supply', .5, .50, .62, (240, 230, 204), 'Pacifico')
    s.wear(rng, .03, .25)
    return s


def page():
    whole = Image.new('RGB', (SIDE, SIDE))
    for k, draw in enumerate((window, door, blade, edge, wall, mural, shutter, pump, cooler, prices, ice, notices, badge, bands, name)):
        s = draw(np.random.default_rng(30 + k))
        x, y, w, h = PARTS[s.name]
        whole.paste(s.image.resize((w, h), Image.LANCZOS), (x, y))
    rng, (x, y, w, h) = np.random.default_rng(4), CELL
    for i, colour in enumerate(COLOURS.values()):
        soft = np.asarray(Image.fromarray(rng.standard_normal((5, 8)).astype(np.float32)).resize((w, h), Image.BICUBIC))
        field = np.array(colour) * (1 + .07 * soft)[..., None]
        whole.paste(Image.fromarray(np.clip(field, 0, 255).astype(np.uint8)), (x + i % 8 * w, y + i // 8 * h))
    return np.dstack([np.asarray(whole) / 255, np.ones((SIDE, SIDE))])


if __name__ == '__main__':
    from foliage import write
    write(os.path.join(CONTENT, 'Props', 'station.webp'), page(), 86)
