"""Every kind of ground that levels use. Names of kinds on the command line make only those."""
import sys
import numpy as np
from scipy import ndimage
from relief import Ground, N, blur, cells, moved, smooth

GREYS = [(.52, .50, .47), (.60, .58, .54), (.44, .43, .42), (.50, .45, .39), (.66, .63, .58), (.38, .37, .37)]
TANS = [(.58, .50, .40), (.64, .57, .47), (.50, .42, .33), (.55, .52, .47), (.46, .40, .34)]


def cracks(g, count, wide, warp=18, chance=1.0):
    """Lines between warped cells, as a share per pixel; with a chance below 1 many cells stay joined."""
    w = (g.noise(4, 60, 1) * warp, g.noise(4, 60, 1) * warp)
    d, n, _ = cells(g.rng, count, w)
    open_ = ((n[..., 0] * 7919 + n[..., 1] * 7919) % 1000 < chance * 1000)
    return smooth(wide / g.mm, 0, (d[..., 1] - d[..., 0]) / 2) * open_


def asphalt(seed, metres):
    """Chips of many stones, cut flat and packed into black binder."""
    g = Ground(seed, metres, (.23, .23, .23))
    g.height += g.noise(3, 30) * .8
    for size, share, tall in ((15, .62, 1.0), (8, .9, .5)):
        d, k, _ = cells(g.rng, int((metres * 1000 / size) ** 2), None, 2)
        count = k.max() + 1
        tone = np.asarray([(.40, .395, .385), (.33, .33, .33), (.47, .455, .43), (.29, .295, .31), (.42, .385, .34), (.56, .55, .53)])[g.rng.integers(6, size=count)] * g.rng.uniform(.8, 1.15, (count, 1))
        chip = smooth(.4, 1.8, d[..., 1] - d[..., 0]) * (g.rng.random(count) < share)[k[..., 0]]
        face = tone[k[..., 0]].astype(np.float32)
        g.colour += (face - g.colour) * .62 * chip[..., None]
        g.height += chip * tall * g.rng.uniform(.5, 1.2, count).astype(np.float32)[k[..., 0]]
    g.shade(1 + .05 * g.noise(40, 400, -.2) + .02 * g.noise(2, 16))
    return g


def broken(g, wide, seams):
    """Fine cracks, and `seams` old ones that were sealed with tar."""
    thin = cracks(g, wide, 5, 40, .42) * smooth(-.9, .3, g.noise(2, 9))
    g.height -= 6 * thin
    g.tint((.10, .095, .09), .85 * thin)
    sealed = cracks(g, seams, 26, 60, .45) * smooth(-.5, .1, g.noise(2, 7))
    g.tint((.145, .145, .15), .85 * sealed)
    g.height += sealed * 1.2
    g.rough -= .3 * sealed


def tarmac():
    g = asphalt(1, 4)
    broken(g, 12, 4)
    g.finish('tarmac', .33, .35)


def highway():
    """A road of two lanes along x: its middle lies at three quarters of the picture, which covers 8 m."""
    g = asphalt(13, 8)
    y = np.mgrid[0:N, 0:N][0] / N * 8
    off = (y - 6 + 4) % 8 - 4 + .03 * g.noise(1, 8)
    lane = np.abs(np.abs(off) - 1.75)
    drips = np.exp(-(lane / .28) ** 2) * smooth(-1.5, 1.5, g.noise(3, 60))
    g.tint((.19, .185, .18), .5 * drips)                                    # oil between the wheels
    tracks = np.exp(-((lane - .78) / .24) ** 2)
    g.shade(1 + .13 * tracks)                                               # polished by them
    g.rough -= .12 * tracks
    low = smooth(.6, -.6, (g.height - blur(g.height, 8)) / g.height.std())
    g.tint((.47, .42, .35), (.25 + .5 * low) * smooth(2.75, 3.9, np.abs(off) + .16 * g.noise(5, 300, .5)))     # sand blown in from the sides
    broken(g, 34, 7)
    x = np.mgrid[0:N, 0:N][1] / N * 8
    worn = smooth(-1.5, -.2, g.noise(60, 700, .1) + .5 * g.noise(4, 40) + .5)
    edge = .010
    middle = smooth(.065 + edge, .065, np.abs(off)) * smooth(1.5 + edge, 1.5, np.abs(x - 4))
    sides = smooth(.055 + edge, .055, np.abs(np.abs(off) - 3.2))
    for paint, colour in ((middle, (.84, .60, .14)), (sides, (.80, .79, .74))):
        g.tint(colour, .88 * paint * worn)
        g.height += .8 * paint * worn
    g.finish('highway', .34, .35)


def concrete():
    g = Ground(2, 4, (.56, .545, .515))
    g.height += g.noise(2, 10) * .8 + g.noise(50, 900, .1) * .5
    g.shade(1 + .03 * g.noise(2, 14) + .045 * g.noise(8, 120, .5) + .055 * g.noise(150, 1000, -.4))
    # Worn skin lets the sand and the chips below show.
    worn = smooth(.1, 1.5, g.noise(3, 40, .9))
    g.stones(9000, 5, 15, GREYS + TANS[:2], sharp=.5, sunk=.6, flat=.3, where=.12 + .88 * worn)
    g.shade(1 - .06 * worn)
    pores = smooth(2.3, 3.0, g.noise(150, 500, 0))
    g.height -= 2.5 * pores
    g.tint((.34, .33, .31), .6 * pores)
    y, x = np.mgrid[0:N, 0:N] / N
    sweep = blur(g.rng.standard_normal((N, N)).astype(np.float32), (.8, 30))
    g.height += .9 * sweep / sweep.std() * .25
    joint = np.maximum(smooth(9, 4, np.abs((x + .5) % 1 - .5) * 4000), smooth(9, 4, np.abs((y + .5) % 1 - .5) * 4000))
    near = np.maximum(np.exp(-np.abs((x + .5) % 1 - .5) * 40), np.exp(-np.abs((y + .5) % 1 - .5) * 40))
    g.tint((.40, .37, .32), .35 * near * smooth(-1, 1.5, g.noise(5, 50)))
    # Tyres leave arcs where they turn on the spot.
    for _ in range(7):
        cx, cy, r = *g.rng.random(2), g.rng.uniform(.5, 1.1)
        dx, dy = (x - cx + .5) % 1 - .5, (y - cy + .5) % 1 - .5
        turn = np.arctan2(dy, dx) + g.rng.uniform(-np.pi, np.pi)
        long = smooth(.9, .3, np.abs((turn + np.pi) % (2 * np.pi) - np.pi)) * smooth(.5, .42, np.hypot(dx, dy))
        band = smooth(.030, .022, np.abs(np.hypot(dx, dy) - r * .36))
        g.tint((.27, .26, .25), (.30 * band * long * smooth(-1, 1.2, g.noise(30, 500, .2))).astype(np.float32))
    oil = smooth(2.0, 3.0, g.noise(3, 25, 1.4))
    g.tint((.24, .23, .22), .55 * oil)
    g.rough -= .25 * oil
    thin = cracks(g, 6, 4, 60, .4) * smooth(-.2, .6, g.noise(2, 7))
    g.height -= 4 * thin + 12 * joint
    g.tint((.22, .21, .19), np.maximum(.8 * joint, .7 * thin))
    g.finish('concrete', .56, .4)


def gravel():
    g = Ground(3, 3, (.49, .445, .38))
    g.height += g.noise(6, 40) * 3 + g.noise(40, 500, .3) * 1.0
    g.shade(1 + .07 * g.noise(60, 800, -.2))
    mix = GREYS + TANS
    g.stones(16000, 6, 18, mix, sunk=.12)
    g.stones(7000, 16, 42, mix, sharp=.8, sunk=.2, where=smooth(-2.0, .6, g.noise(3, 22)))
    g.stones(160, 36, 75, mix, sharp=.8, sunk=.55, flat=.6)
    dust = smooth(.2, -.9, (g.height - blur(g.height, 24)) / 5)
    g.tint((.55, .50, .425), .35 * dust)
    g.finish('gravel', .5, .55)


def dirt():
    g = Ground(4, 4, (.415, .345, .265))
    g.height += g.noise(2, 14, 1.2) * 4 + g.noise(20, 300, .8) * 4 + g.noise(150, 900, .2) * 1.3
    g.shade(1 + .03 * g.noise(6, 40) + .08 * g.noise(40, 400, .3))
    g.tint((.53, .455, .36), .4 * smooth(.0, 1.8, g.noise(6, 60) + g.height / 14))       # dry crust
    g.tint((.31, .25, .185), .3 * smooth(.2, 2, g.noise(6, 50) - g.height / 14))         # damp below
    clods = [(.45, .375, .29), (.39, .32, .245), (.51, .435, .345)]
    g.stones(22000, 5, 24, clods, sharp=.4, sunk=.1, grain=.08, where=smooth(-1.6, .8, g.noise(3, 40)))
    g.stones(1200, 24, 60, clods, sharp=.6, sunk=.35, grain=.1, where=smooth(-.3, 1.2, g.noise(3, 20)))
    g.stones(5200, 9, 34, TANS + GREYS[:4], sharp=.7, sunk=.3, where=smooth(-1.2, 1, g.noise(3, 14)))
    g.stones(130, 34, 75, TANS + GREYS[:4], sharp=.8, sunk=.5, flat=.6)
    thin = cracks(g, 260, 1.8, 22, .6) * smooth(.1, 1.2, g.noise(2, 9))
    g.height -= 5 * thin
    g.shade(1 - .4 * thin)
    g.blades(900, (20, 80), (2, 3.4), [(.62, .53, .37), (.52, .42, .28)], 3)
    g.finish('dirt', .41, .55)


def hardpan():
    """Desert floor: clay that dried into plates, with sand in the cracks and stones that the wind laid bare."""
    g = Ground(14, 5, (.665, .545, .405))
    g.height += g.noise(2, 12, 1.3) * 8 + g.noise(30, 400, .6) * 2
    g.shade(1 + .04 * g.noise(3, 30) + .06 * g.noise(60, 900, .1))
    g.tint((.60, .455, .33), .5 * smooth(.2, 1.8, g.noise(3, 40)))
    dry = smooth(-.5, .5, g.noise(2, 9, 1.2))
    plates = cracks(g, 700, 7, 16) * dry
    curl = blur(plates, 7)
    g.height += 8 * curl * (1 - plates) - 10 * plates
    g.tint((.74, .62, .475), .6 * smooth(.1, .5, curl) * (1 - plates))
    g.tint((.43, .335, .24), .75 * plates)
    reds = [(.62, .42, .31), (.70, .52, .40), (.52, .36, .27)]
    g.stones(15000, 5, 20, TANS + reds, sharp=.6, sunk=.2, where=.15 + .85 * (1 - dry))
    g.stones(2600, 14, 50, TANS + reds, sharp=.9, sunk=.3, where=.1 + .9 * (1 - dry))
    g.stones(90, 45, 95, reds, sharp=.9, sunk=.45, flat=.6)
    g.blades(700, (25, 110), (2, 3.5), [(.72, .62, .43), (.58, .48, .33)], 3)
    g.finish('hardpan', .56, .5)


def churned(name, seed, wet, dry, bright):
    """Mud that wheels and rain have kneaded: clods of all sizes, half melted, with fine silt between them and some stones. It has
    no puddles: the game lays those where the ground is low."""
    g = Ground(seed, 4, wet)
    wet, dry = np.asarray(wet), np.asarray(dry)
    g.height += g.noise(3, 14, 1.1) * 9 + g.noise(14, 90, 1.0) * 5 + g.noise(60, 500, .8) * 1.2
    g.rough[:] = .46
    tones = [tuple(wet * k) for k in (.92, 1.0, 1.1, 1.22)]
    heaped = smooth(-1.2, 1.1, g.noise(3, 22))
    g.stones(11000, 8, 40, tones, sharp=.25, sunk=.35, flat=.6, grain=.06, rough=.5, where=.15 + .85 * heaped)
    g.stones(900, 40, 130, tones, sharp=.2, sunk=.75, flat=.5, grain=.06, rough=.5, where=heaped)
    g.height = blur(g.height, 1.5) + g.noise(200, 900, .2) * .35
    g.stones(700, 8, 46, [tuple(dry * k) for k in (.85, 1.05, 1.25)], sharp=.7, sunk=.6, rough=.55)
    high = (g.height - blur(g.height, 60)) / g.height.std()
    g.tint(dry, .55 * smooth(.2, 1.7, high + .5 * g.noise(4, 40)))
    g.rough += .12 * smooth(.2, 1.7, high)
    silt = smooth(.1, -1.1, high + .3 * g.noise(5, 50))
    g.shade(1 - .22 * silt)
    g.rough -= .14 * silt
    g.blades(420, (30, 130), (2, 4), [tuple(dry * 1.2), tuple(dry * .9)], 4, dark=.8)
    g.finish(name, bright, .55)


def mud():
    churned('mud', 5, (.25, .208, .162), (.385, .33, .265), .245)


def grass():
    g = Ground(6, 4, (.245, .215, .14))
    g.height += g.noise(2, 24) * 10 + g.noise(30, 400, .6) * 3
    g.shade(1 + .12 * g.noise(20, 300, .4))
    thick = .25 + .75 * smooth(-2.4, -.6, g.noise(6, 60))
    dry = smooth(.1, 2.0, g.noise(2, 12, .8))
    straw = [(.56, .50, .29), (.49, .42, .25), (.62, .56, .36)]
    green = [(.33, .40, .20), (.285, .35, .17), (.385, .44, .24), (.36, .40, .22), (.435, .47, .29)]
    g.blades(40000, (30, 100), (1.8, 3.4), straw + green[3:], 12, curl=.2, where=thick)
    g.blades(90000, (35, 120), (1.9, 4), green, 34, curl=.2, where=thick * (1 - .55 * dry))
    g.blades(22000, (40, 130), (1.8, 3.6), straw + [(.45, .46, .22)], 38, curl=.2, where=dry)
    clover = smooth(1.2, 1.9, g.noise(4, 30))
    g.leaves(5200, 14, 26, [(.24, .40, .13), (.29, .45, .17), (.22, .36, .14)], 34, where=clover)
    g.shade(1 + .07 * g.noise(2, 16))
    g.finish('grass', .28, .45, .7)


def forest():
    g = Ground(7, 4, (.215, .185, .125))
    g.height += g.noise(2, 24) * 12 + g.noise(30, 500, .7) * 3
    g.shade(1 + .16 * g.noise(30, 500, .4))
    brown = [(.375, .305, .205), (.32, .255, .17), (.44, .365, .25), (.28, .23, .155), (.47, .40, .29)]
    g.blades(70000, (18, 60), (1.6, 2.6), brown, 5, curl=.25, dark=.8)
    g.leaves(520, 35, 75, [(.43, .335, .20), (.50, .405, .25), (.36, .27, .165), (.46, .42, .25)], 7, where=smooth(-.6, 1.4, g.noise(3, 18)))
    moss = smooth(-.1, 1.1, g.noise(4, 40) + .3 * g.noise(30, 140))
    g.height += moss * 14
    g.tint((.20, .235, .075), moss)
    g.blades(52000, (8, 24), (2.5, 5), [(.28, .36, .10), (.34, .41, .14), (.23, .30, .09)], 12, where=moss)
    g.blades(260, (110, 420), (5, 12), [(.36, .30, .24), (.28, .225, .175), (.44, .39, .33)], 10, curl=.3, dark=.85)
    g.stones(50, 40, 120, GREYS[:4], sharp=.5, sunk=.8)
    g.blades(9000, (20, 60), (1.6, 2.4), brown[2:], 12, curl=.25, dark=.85)
    g.blades(9000, (40, 110), (2.5, 4.5), [(.30, .37, .14), (.36, .42, .18), (.27, .33, .13)], 26, where=smooth(-.4, 1, g.noise(4, 24)))
    g.finish('forest', .265, .5, .8)


def combed(g, waves, spread=.15, band=.13):
    """Wind ripples that run along x, `waves` of them across the picture: like real ones they fork, end, and fade out in places. 0 in a trough, 1 on a crest."""
    fy, fx = np.fft.fftfreq(N, 1 / N)[:, None], np.fft.rfftfreq(N, 1 / N)[None, :]
    gain = np.exp(-((np.hypot(fx, fy) / waves - 1) / band) ** 2 / 2 - (np.arctan2(fx, np.abs(fy) + 1e-6) / spread) ** 2 / 2)
    wave = np.fft.irfft2(np.fft.rfft2(g.rng.standard_normal((N, N)).astype(np.float32)) * gain, (N, N)).astype(np.float32)
    return smooth(-1.7, 1.9, wave / wave.std())


def sand():
    """Wind has combed it into fine ripples, which fade out on smooth ground; coarse dark grains gather between them."""
    g = Ground(8, 6, (.76, .64, .475))
    wave = combed(g, 52)
    strong = smooth(-1.5, 1.0, g.noise(2, 9))
    g.height += wave * strong * 9 + g.noise(2, 12) * 7 + g.noise(14, 70) * 1.5 + g.noise(200, 900, 0) * .7
    g.shade(1 + .02 * g.noise(2, 20) + .02 * g.noise(20, 160, .5) + .07 * g.noise(300, 1000, -.6))
    g.tint((.64, .51, .37), .16 * (1 - wave) * strong)
    g.stones(2200, 3, 14, TANS + [(.45, .34, .26)], sharp=.7, sunk=.4, where=.08 + .92 * smooth(.4, 1.9, g.noise(3, 14)))
    g.finish('sand', .63, .3)


def blocks(g, count, warp, tilt):
    """A broken rock face: each cell is a plane of its own, met at sharp edges."""
    w = (g.noise(3, 40, 1) * warp, g.noise(3, 40, 1) * warp)
    d, n, seeds = cells(g.rng, count, w, 3)
    lean = g.rng.normal(0, tilt, (count, 2))
    lift = g.rng.normal(0, 1, count)
    y, x = np.mgrid[0:N, 0:N].astype(np.float32)
    k = n[..., 0]
    dy, dx = (y + w[0] - seeds[k, 0] + N / 2) % N - N / 2, (x + w[1] - seeds[k, 1] + N / 2) % N - N / 2
    return (lean[k, 0] * dy + lean[k, 1] * dx).astype(np.float32), lift[k].astype(np.float32), (d[..., 1] - d[..., 0]) / 2, k


def rock():
    """Hard grey rock that frost has split: large faces that meet at edges, smaller ones where pieces came off, lichen on what lies open."""
    g = Ground(9, 6, (.455, .44, .415))
    for count, warp, tilt, tall, tone in ((10, 20, .05, 9, .07), (64, 12, .10, 5, .05), (800, 6, .13, 1.5, .025)):
        slope, lift, edge, _ = blocks(g, count, warp, tilt)
        bare = smooth(-1.0, .8, g.noise(2, 12, 1.2)) if count > 20 else 1
        g.height += (slope * g.mm + lift * tall) * bare
        g.shade(1 + tone * lift * bare)
    g.height = blur(g.height, 2.0) + g.noise(6, 90, 1.1) * 9 + g.noise(60, 900, .6) * 1.7
    g.shade(1 + .07 * g.noise(3, 40) + .07 * g.noise(60, 900, .0))
    g.tint((.53, .455, .36), .42 * smooth(.3, 2, g.noise(2, 20)))           # iron stains
    g.tint((.30, .295, .285), .42 * smooth(.5, 2, g.noise(3, 30)))
    lichen = smooth(.95, 1.5, g.noise(8, 120, .8)) * smooth(-.4, .8, g.noise(2, 10))
    g.tint((.60, .61, .50), .5 * lichen)
    g.tint((.58, .47, .22), .45 * smooth(1.75, 2.2, g.noise(10, 110, .7)))
    low = smooth(-.2, -1.5, (g.height - blur(g.height, 50)) / 16)
    g.tint((.36, .34, .22), .45 * low * smooth(-.6, 1, g.noise(3, 20)))     # moss and earth in the hollows
    g.tint((.40, .35, .27), .35 * low)
    g.stones(900, 8, 50, GREYS, sunk=.4, where=low)
    g.finish('rock', .40, .30)


def plates(g, field, steps, worn, edge):
    """Beds of rock seen from above: where rain has cut through one, the next shows below its broken rim. `field` is how deep
    it has cut. Gives the relief (1 a bed), how near a rim is, and the number of the bed."""
    deep = field * steps
    bed = np.floor(deep).astype(int)
    part = (deep - bed).astype(np.float32)
    rim = smooth(0, edge, part)
    return (bed + rim * (1 - worn) + part * worn).astype(np.float32), 1 - smooth(0, edge * 2.2, np.minimum(part, 1 - part)), bed


def redrock():
    """Sandstone worn by wind: thin beds scale off one by one, each with a hard rim, the fine lines of old dunes in between, sand and chips in all that lies low."""
    g = Ground(10, 5, (.66, .445, .325))
    y = np.mgrid[0:N, 0:N][0] / N
    sweep = g.noise(1, 5, 1.5)
    soft = smooth(-.5, 1.2, g.noise(2, 7, 1.2))
    rims = np.zeros((N, N), np.float32)
    for waves, beds, tall, edge in (((2, 6), .9, 34, .035), ((3, 12), .9, 20, .05), ((6, 26), .8, 9, .07)):
        ragged = moved(g.noise(*waves, 1.4), sweep * 60, sweep * 24) + g.noise(12, 70, 1.0) * .10 + g.noise(60, 300, .7) * .028
        relief, rim, bed = plates(g, ragged, beds, .3, edge)
        whole = smooth(-.9, .5, g.noise(2, 10, 1.2))            # elsewhere the rim is worn away
        g.height += (relief * whole + ragged * beds * (1 - whole)) * tall
        g.shade(1 + .075 * whole * g.rng.normal(0, 1, 64).astype(np.float32)[bed % 64])
        rims = np.maximum(rims, rim * whole)
    lines = np.sin((y * 46 + sweep * 4.2 + .25 * g.noise(8, 60, 1)) * 2 * np.pi) + .6 * np.sin((y * 113 + sweep * 10.3 + .3 * g.noise(20, 90, 1)) * 2 * np.pi)
    g.height += lines * 1.8 * (1 - soft)
    g.shade(1 + .055 * lines * (1 - soft))
    g.height += g.noise(2, 10, 1.3) * 14 + g.noise(50, 800, .4) * 1.6
    # Coarse grains, light quartz and dark iron.
    g.shade(1 + .085 * g.noise(160, 1000, -.4) + .05 * g.noise(30, 160, .4) + .05 * g.noise(2, 9, 1.2))
    g.tint((.80, .60, .45), .35 * smooth(.3, 1.8, g.noise(3, 24)))
    g.tint((.42, .26, .205), .38 * smooth(.5, 1.9, g.noise(3, 40, .9)))           # varnish
    g.tint((.40, .25, .19), .10 * rims)
    pits = smooth(1.7, 2.3, g.noise(50, 240, .4)) * smooth(-.2, 1.0, g.noise(3, 20))
    g.height -= 8 * pits
    g.tint((.38, .235, .17), .3 * pits)
    joint = cracks(g, 7, 6, 46, .5)
    g.height -= 9 * joint
    g.tint((.33, .20, .145), .4 * joint)
    # Sand and rubble lie below the rims, and in drifts that the wind has left.
    low = np.maximum(smooth(-.1, -1.4, (g.height - blur(g.height, 44)) / 11), smooth(.3, 1.8, g.noise(3, 14, 1.1) + .4 * g.noise(20, 160, .8)))
    g.height += (blur(g.height, 26) + 3 * g.noise(12, 60, 1) - g.height) * (.8 * low)
    g.tint((.755, .55, .40), .62 * low)
    rubble = [(.66, .42, .29), (.76, .53, .38), (.50, .31, .215), (.70, .49, .37), (.82, .64, .49)]
    g.stones(15000, 6, 26, rubble, sharp=.9, sunk=.25, where=.03 + .97 * low * smooth(-.9, .8, g.noise(4, 30)))
    g.stones(1500, 24, 90, rubble, sharp=.95, sunk=.35, where=.06 + .94 * low)
    g.finish('redrock', .5, .42, quality=72)


def snow():
    g = Ground(11, 5, (.88, .905, .935))
    g.height += g.noise(2, 16, 1.3) * 20 + g.noise(20, 120, 1.3) * 3 + g.noise(200, 1000, 0) * .9
    g.height += combed(g, 17, .3, .3) * smooth(-.2, 1.4, g.noise(2, 8)) * 9
    g.tint((.95, .96, .97), .6 * smooth(-.5, 1.5, g.height / 22))
    g.tint((.82, .87, .925), .35 * smooth(.3, 2, -g.height / 22))
    g.shade(1 + .012 * g.noise(200, 1000, -.6))
    g.rough[:] = .62
    g.finish('snow', .91, .25)


def ice():
    g = Ground(12, 6, (.60, .735, .80))
    deep = g.noise(2, 20, 1.2)
    g.tint((.38, .56, .66), .55 * smooth(-.3, 1.8, deep))
    g.tint((.80, .88, .91), .6 * smooth(.4, 2, g.noise(3, 60, .9)))
    for count, wide, share in ((7, 9, .75), (40, 3.5, .5)):
        line = cracks(g, count, wide, 40, .65)
        haze = blur(line, 12)
        g.tint((.90, .95, .97), np.maximum(share * line, .8 * haze))
        g.height -= line * 1.5
    bubble = smooth(2.5, 3, g.noise(60, 260, .2))
    g.tint((.93, .97, .98), .6 * bubble)
    drift = smooth(.9, 1.7, g.noise(2, 30, 1))
    g.tint((.92, .94, .96), .9 * drift)
    g.height += drift * 8 + g.noise(2, 12) * 2
    g.rough[:] = .12 + .10 * smooth(-1, 2, g.noise(10, 200, .5))
    g.rough += (.65 - g.rough) * drift
    g.finish('ice', .73, .3)


def clay():
    """A road of packed earth: hard and smooth where it was rolled, with the stones that rain has washed free."""
    g = Ground(15, 6, (.385, .31, .235))
    g.height += g.noise(2, 12, 1.3) * 5 + g.noise(20, 200, .8) * 2.4 + g.noise(150, 900, .2) * .7
    g.shade(1 + .04 * g.noise(5, 40) + .06 * g.noise(60, 900, .1))
    packed = smooth(-.3, .8, g.noise(2, 10, 1.1))
    g.tint((.45, .375, .295), .45 * packed)
    g.tint((.30, .24, .18), .35 * smooth(.2, 1.8, g.noise(5, 24)))
    clods = [(.39, .31, .23), (.34, .27, .20), (.46, .375, .285)]
    g.stones(20000, 5, 26, clods, sharp=.4, sunk=.15, grain=.07, where=1 - .8 * packed)
    g.stones(9000, 6, 26, TANS + GREYS[:4], sharp=.6, sunk=.45, flat=.5, where=.12 + .88 * (1 - packed))
    g.stones(420, 26, 70, TANS + GREYS[:4], sharp=.7, sunk=.7, flat=.5, where=.2 + .8 * (1 - packed))
    thin = cracks(g, 150, 1.6, 24, .5) * smooth(.2, .9, packed) * smooth(.2, 1.2, g.noise(2, 9))
    g.height -= 4 * thin
    g.shade(1 - .35 * thin)
    g.finish('clay', .345, .5)


def stubble():
    """A field after the harvest: rows of cut straw, chaff and bare soil between them."""
    g = Ground(16, 4, (.40, .325, .225))
    g.height += g.noise(2, 14, 1.2) * 6 + g.noise(30, 400, .6) * 3
    g.shade(1 + .07 * g.noise(20, 300, .3))
    g.stones(7000, 6, 28, [(.43, .35, .25), (.37, .30, .21)], sharp=.4, sunk=.2)
    y = np.mgrid[0:N, 0:N][0] / N
    row = np.abs((y * 26 + .10 * g.noise(2, 9)) % 1 - .5)
    rows = smooth(.30, .06, row)
    gold = [(.74, .60, .33), (.66, .52, .27), (.80, .68, .42), (.60, .47, .25), (.70, .59, .36)]
    g.blades(30000, (30, 130), (2.4, 4.4), gold, 8, curl=.2, dark=.75)
    g.blades(60000, (18, 46), (3.2, 5.5), gold, 46, curl=.12, where=rows, dark=.55)
    g.blades(5200, (20, 70), (2.5, 4.5), [(.40, .47, .20), (.46, .50, .24)], 26, where=smooth(.4, 1.6, g.noise(3, 16)))
    g.finish('stubble', .47, .5, .75)


RUSTS = [(.62, .36, .25), (.70, .44, .31), (.53, .29, .20), (.74, .53, .40), (.47, .27, .21)]


def lit_from_above(g, steep, soft):
    """How much of the sun reaches each point of a wall from above, past the ledges that stand out over it; `steep` is how far they stand out to throw a shadow as long, `soft` how many mm deep its edge is."""
    step, over = steep * g.mm, np.full(N, -1e6, np.float32)
    lit = np.empty((N, N), np.float32)
    for row in list(range(N - 1, -1, -1)) * 2:              # twice, as the picture goes on above its upper edge
        over = over - step
        lit[row] = smooth(soft, 0, over - g.height[row])
        over = np.maximum(over, g.height[row])
    return lit


def strata():
    """A cliff, 12 m high and wide, for walls only: thick beds that joints have split into blocks, and thin soft ones between them, worn back, so that the hard ones stand out and throw shadows. Here and there a block has fallen out."""
    g = Ground(21, 12, (.66, .40, .275))
    rng = g.rng
    y, x = (a.astype(np.float32) for a in np.mgrid[0:N, 0:N])          # rows grow upwards on the wall
    beds = np.array([(1.9, .95), (.22, .4), (.34, .75), (.16, .1), (.42, .85), (.45, .0), (1.35, .9), (.28, .15), (.24, .65), (.18, .2), (2.35, 1.0), (.5, .05), (.36, .7), (.2, .25), (.95, .85), (.26, .05), (.3, .75), (.2, .15), (1.15, 1.0), (.48, .0)])
    edges = np.concatenate([[0], np.cumsum(beds[:, 0])]) / beds[:, 0].sum()
    layer = (y / N + .0085 * g.noise(1, 5, 1.6) + .0018 * g.noise(6, 40, 1.2) + .0006 * g.noise(50, 300, .6)) % 1
    bed = np.clip(np.searchsorted(edges, layer, 'right') - 1, 0, len(beds) - 1)
    thick, hard = (beds[:, i].astype(np.float32)[bed] for i in (0, 1))
    hard = (hard + .20 * g.noise(2, 14, 1.2) * (1.1 - hard)).clip(0, 1)          # the soft ones are worn back here more and there less
    low, top = (layer - edges[bed]).astype(np.float32) * 12000, (edges[bed + 1] - layer).astype(np.float32) * 12000      # mm to its lower and upper edge

    def worn(away, reach):
        """Rounded edges: 0 at an edge, 1 from `reach` mm on."""
        return np.sqrt(1 - (1 - np.clip(away / reach, 0, 1)) ** 2)

    # Joints cut each bed into blocks of its own; most are shut, and only some blocks stand out from their neighbours or are gone.
    bent = x + 20 * g.noise(2, 16, 1.3) + 5 * g.noise(16, 140, .9)
    block, joint = np.zeros((N, N), np.float32), np.full((N, N), 1e4, np.float32)
    tone, gone = np.zeros((N, N), np.float32), np.zeros((N, N), bool)
    for i, (high, strong) in enumerate(beds):
        here = bed == i
        if strong < .6:
            continue
        count = max(int(12 / (high * rng.uniform(.9, 1.7) + .35)), 3)
        cuts = np.sort((np.arange(count) + rng.uniform(-.42, .42, count)) / count * N)
        at = bent[here] % N
        k = np.searchsorted(cuts, at) % count
        left, right = (at - cuts[k - 1]) % N, (cuts[k] - at) % N
        open_ = rng.random(count) ** 2.2
        fallen = rng.random(count) < (.16 if high < 1.6 else .07)
        out = rng.normal(0, 34, count) - fallen * rng.uniform(150, 260, count)
        lean = rng.normal(0, .05, count)
        block[here] = out[k] + lean[k] * (left - right) / 2 * g.mm
        away = np.minimum(left * g.mm + 260 * (1 - open_[k - 1]), right * g.mm + 260 * (1 - open_[k]))
        joint[here] = away
        tone[here] = rng.normal(0, 1, count)[k]
        gone[here] = fallen[k]
    rounded = worn(low, 90) * worn(top, 70 + 190 * thick.clip(0, 1.6)) ** .8
    g.height += 330 * hard * rounded + block * rounded - 75 * (1 - worn(joint, 110)) * hard
    # Faces that split off: flat, each looking its own way, with sharp steps between them.
    for count, warp, tilt, tall in ((120, 40, .09, 26), (900, 12, .11, 8)):
        slope, lift, edge, _ = blocks(g, count, warp, tilt)
        bare = smooth(-.3, .9, g.noise(2, 14, 1.2)) * smooth(.3, .7, hard)
        g.height += (slope * g.mm + lift * tall) * bare
        g.shade(1 + .03 * lift * bare)
    # Old dunes: fine ribs that run at a slant through the thick beds.
    ribs = np.sin(((y * 46 + x * (bed * 5 % 13 - 6)) / N + .9 * g.noise(1, 7, 1.5)) * 2 * np.pi) * smooth(.7, 1.2, thick)
    g.height += 7 * ribs * smooth(-.5, .8, g.noise(2, 12))
    crumbs = 1 - smooth(.2, .6, hard)
    g.height += g.noise(2, 12, 1.4) * 46 + g.noise(14, 120, 1.0) * (7 + 16 * crumbs) + g.noise(100, 1000, .5) * (2.0 + 2.5 * crumbs)
    g.stones(2600, 25, 150, RUSTS, sharp=1, sunk=.45, flat=.5, where=.9 * crumbs)
    # Each bed has a colour of its own, near to that of the next.
    tones = np.array([(.70, .43, .295), (.60, .345, .245), (.73, .49, .355), (.66, .39, .265), (.55, .30, .22), (.74, .53, .40), (.63, .365, .25), (.79, .61, .48)])
    pick = tones[rng.integers(8, size=len(beds))].astype(np.float32)[bed]
    g.colour += (np.dstack([blur(pick[..., i], 2.5) for i in range(3)]) - g.colour) * .75
    g.shade(1 + .06 * tone * hard + .05 * g.noise(2, 30, 1.1) + .06 * g.noise(60, 900, .1) + .035 * ribs)
    g.tint((.78, .50, .35), .45 * gone)                                   # fresh stone
    stripes = ndimage.gaussian_filter(rng.standard_normal((N, N)).astype(np.float32), (170, 9), mode='wrap')
    stripes = smooth(.5, 2.6, stripes / stripes.std()) * smooth(-.5, 1, g.noise(1, 6)) * (1 - gone) * smooth(.5, .8, hard)
    g.tint((.30, .19, .165), .5 * stripes)
    # Sand lies on what looks up.
    rise = (np.roll(g.height, 1, 0) - np.roll(g.height, -1, 0)) / (2 * g.mm)
    g.tint((.80, .60, .45), .5 * smooth(.5, 1.6, blur(rise, 2)))
    sun = blur(.5 * lit_from_above(g, .55, 70) + .5 * lit_from_above(g, 1.1, 70), 2)
    hollow = smooth(0, 1, (blur(g.height, 60) - g.height) / 170)
    g.shade((.60 + .40 * sun) * (1 - .26 * hollow))
    g.finish('strata', .45, .30, 1.0, quality=78)


def ledge():
    """Bare sandstone that one drives on: worn smooth, cut by joints; chips lie about, and sand and dry straw in its pockets."""
    g = Ground(22, 5, (.72, .47, .345))
    bend = g.noise(1, 5, 1.6)
    lines = np.sin((np.mgrid[0:N, 0:N][1] / N * 26 + bend * 3.1) * 2 * np.pi)
    sweep = smooth(-.5, .8, g.noise(2, 7))
    g.height += lines * 1.5 * sweep + g.noise(2, 10, 1.4) * 18 + g.noise(80, 700, .5) * 1.8
    g.shade(1 + .03 * lines * sweep + .05 * g.noise(2, 14) + .085 * g.noise(40, 420, .2))
    g.tint((.80, .60, .47), .5 * smooth(.2, 1.7, g.noise(2, 12)))
    g.tint((.47, .28, .215), .5 * smooth(.5, 1.9, g.noise(3, 26)))                  # varnish
    slope, lift, edge, k = blocks(g, 34, 40, .006)
    g.height += slope * g.mm + 4 * lift
    for waves, beds, tall in (((2, 7), .9, 22), ((3, 14), 1.1, 9)):
        ragged = moved(g.noise(*waves, 1.5), bend * 80, bend * 30) + g.noise(12, 70, 1.2) * .11 + g.noise(60, 300, .8) * .02
        relief, rim, bed = plates(g, ragged, beds, .45, .05)
        whole = smooth(-.4, .8, g.noise(2, 10, 1.2))
        g.height += (relief * whole + ragged * beds * (1 - whole)) * tall
        g.shade(1 + whole * (.06 * g.rng.normal(0, 1, 64).astype(np.float32)[bed % 64] - .10 * rim))
    pocket = smooth(.5, 1.1, g.noise(4, 24, 1.1))
    g.height -= 10 * pocket
    g.tint((.80, .555, .40), .75 * pocket)
    lichen = smooth(1.5, 1.8, g.noise(14, 130, .6)) * smooth(0, .9, g.noise(2, 10))
    g.tint((.42, .37, .31), .6 * lichen)
    g.stones(11000, 7, 80, RUSTS, sharp=.95, sunk=.4, where=np.maximum(.22 * smooth(-.6, 1.2, g.noise(3, 16)), .9 * pocket))
    g.blades(900, (30, 110), (2, 3.4), [(.74, .63, .43), (.60, .48, .32)], 4, where=pocket)
    g.finish('ledge', .51, .45, quality=54)


def bed(name, seed, colour, light, dark, bright):
    """Soft beds of old ash and mud: a crust like popcorn, cut by rills."""
    g = Ground(seed, 5, colour)
    g.height += g.noise(2, 14, 1.3) * 16
    for count, tall in ((5200, 15), (30000, 6)):
        w = (g.noise(6, 60, 1) * 8, g.noise(6, 60, 1) * 8)
        d, k, _ = cells(g.rng, count, w)
        round_ = smooth(0, 11 if tall > 9 else 5, d[..., 1] - d[..., 0])
        tone = g.rng.normal(0, 1, k.max() + 1).astype(np.float32)[k[..., 0]]
        g.height += tall * round_ * (1 + .3 * tone)
        g.shade(1 + .03 * tone - .07 * (1 - round_))
    rill = smooth(.22, .02, np.abs(moved(g.noise(3, 22, 1.3), g.noise(4, 30) * 16, g.noise(4, 30) * 16)))
    g.height -= 22 * rill
    g.tint(dark, .45 * rill)
    y = np.mgrid[0:N, 0:N][0] / N
    seam = np.sin((y * 9 + .5 * g.noise(1, 8, 1.4)) * 2 * np.pi)
    g.tint(light, .16 * smooth(.2, 1, seam) + .3 * smooth(.4, 2, g.noise(3, 30)))
    g.tint(dark, .12 * smooth(.5, 1, -seam))
    g.shade(1 + .05 * g.noise(100, 1000, -.2))
    strewn = smooth(-.9, .9, g.noise(2, 12))
    g.stones(12000, 5, 20, [light, dark, (.62, .45, .36)], sharp=.9, sunk=.25, where=strewn)
    g.stones(3600, 14, 56, [light, dark, (.62, .45, .36)], sharp=.9, sunk=.3, where=strewn)
    g.finish(name, bright, .38)


def palebed():
    bed('palebed', 23, (.75, .545, .41), (.82, .65, .52), (.62, .41, .30), .53)


def darkbed():
    bed('darkbed', 24, (.545, .325, .245), (.67, .44, .34), (.42, .25, .195), .40)


def redearth():
    """Red desert floor: gravel and chips of harder beds on gritty earth, and hollows where a crust has dried into plates."""
    g = Ground(25, 5, (.62, .405, .295))
    g.height += g.noise(2, 14, 1.2) * 9 + g.noise(20, 300, .7) * 4 + g.noise(150, 900, .1) * 1.6
    g.shade(1 + .05 * g.noise(3, 30) + .08 * g.noise(40, 500, .1) + .04 * g.noise(300, 1000, -.5))
    crust = smooth(.75, 1.5, g.noise(2, 10, 1.1))
    thin = cracks(g, 700, 5, 22) * smooth(.2, .7, crust)
    curl = blur(thin, 7)
    g.height += 6 * curl * (1 - thin) - 8 * thin
    g.tint((.71, .485, .36), .55 * crust)
    g.tint((.42, .25, .18), .6 * thin)
    g.tint((.53, .325, .23), .4 * smooth(-.2, 1.6, g.noise(4, 50)) * (1 - crust))
    dark = [(.36, .235, .19), (.44, .28, .22), (.30, .21, .185)]
    pale = [(.80, .62, .50), (.74, .52, .40)]
    strewn = (1 - .9 * crust) * (.3 + .7 * smooth(-.9, .8, g.noise(3, 26)))
    g.stones(24000, 4, 18, RUSTS + dark + pale, sharp=.9, sunk=.2, where=strewn)
    g.stones(5200, 14, 48, RUSTS + dark + pale, sharp=.95, sunk=.25, where=strewn * smooth(-.6, 1.1, g.noise(3, 18)))
    g.stones(150, 45, 110, RUSTS + dark + pale, sharp=1, sunk=.3, flat=.65, where=strewn)
    g.blades(700, (25, 90), (2, 3.2), [(.72, .60, .42), (.57, .45, .31)], 3)
    g.finish('redearth', .47, .5, quality=74)


def scree():
    """What falls from the walls: sharp pieces of all sizes."""
    g = Ground(26, 4, (.57, .355, .26))
    g.height += g.noise(4, 30) * 7 + g.noise(40, 500, .3) * 1.5
    mix = RUSTS + [(.80, .66, .55), (.58, .38, .31), (.44, .30, .26)]
    g.stones(17000, 8, 26, mix, sharp=1, sunk=.15)
    g.stones(6500, 22, 70, mix, sharp=1, sunk=.2, where=smooth(-1.6, .8, g.noise(3, 20)))
    g.stones(360, 60, 170, mix, sharp=1, sunk=.4, flat=.6)
    dust = smooth(.2, -.9, (g.height - blur(g.height, 24)) / 7)
    g.tint((.68, .44, .31), .45 * dust)
    g.finish('scree', .44, .6)


def redsand():
    """Sand of a wash: combed by the wind, flat and strewn with the last flood's gravel in between."""
    g = Ground(27, 6, (.81, .57, .415))
    wave = combed(g, 46)
    strong = smooth(-.7, 1.1, g.noise(2, 8))
    g.height += wave * strong * 10 + g.noise(2, 12) * 8 + g.noise(14, 70) * 2 + g.noise(200, 900, 0) * .7
    g.shade(1 + .03 * g.noise(2, 20) + .07 * g.noise(200, 1000, -.6))
    g.tint((.66, .42, .30), .16 * (1 - wave) * strong)
    flat = smooth(.6, .1, strong)
    g.tint((.74, .49, .355), .4 * flat * smooth(-1, 1.2, g.noise(8, 90, .8)))
    g.stones(14000, 4, 26, RUSTS + TANS, sharp=.8, sunk=.3, where=np.maximum(.8 * flat * smooth(-.8, .8, g.noise(5, 40)), .25 * smooth(.2, 1.8, g.noise(2, 10))))
    g.stones(420, 24, 70, RUSTS + TANS, sharp=.9, sunk=.3, where=flat * smooth(-.5, .8, g.noise(5, 40)))
    g.finish('redsand', .61, .45)


def redmud():
    """Wet clay of the red beds."""
    churned('redmud', 28, (.345, .215, .155), (.53, .35, .26), .275)


def bog():
    """Black mud that never dries: soft lumps, pools, and what fell into it."""
    g = Ground(31, 4, (.150, .120, .092))
    lump = g.noise(3, 60, .9)
    g.height += lump * 15 + g.noise(1, 5, 1.2) * 15 + g.noise(60, 500, .8) * 1.4
    g.stones(1300, 24, 110, [(.155, .123, .095), (.185, .147, .112), (.125, .10, .078)], sharp=.15, sunk=.75, flat=.5, grain=.05, rough=.5, where=smooth(-.5, 1, g.noise(3, 20)))
    g.height = blur(g.height, 1.6)
    g.blades(2600, (25, 130), (2, 4), [(.30, .23, .155), (.23, .18, .13), (.36, .27, .17)], 4, dark=.8, where=smooth(-1, 1, g.noise(3, 18)))
    g.leaves(420, 16, 44, [(.33, .20, .10), (.27, .18, .10), (.40, .27, .13)], 3, where=smooth(-.5, 1.2, g.noise(3, 12)))
    level = np.percentile(g.height, 17)
    g.rough[:] = .50 + .09 * g.noise(8, 80, .6)
    g.shade(1 + .09 * g.noise(3, 30) + .05 * g.noise(60, 500, .3))
    wet = smooth(level + 14, level - 1, g.height)
    g.shade(1 - .30 * wet)
    pool = smooth(level + .8, level - .8, g.height)
    g.height = np.maximum(g.height, level + .12 * g.noise(6, 30))
    g.tint((.075, .068, .055), .85 * pool)
    g.rough += (.10 - g.rough) * np.maximum(pool, wet * .45)
    g.finish('bog', .145, .5)


def peat():
    """Dark crumbs of old plants, pressed where people drive; roots and rusty needles on it."""
    g = Ground(32, 4, (.235, .175, .125))
    g.height += g.noise(2, 14, 1.2) * 7 + g.noise(20, 300, .8) * 6 + g.noise(150, 900, .2) * 1.5
    g.shade(1 + .05 * g.noise(4, 40) + .10 * g.noise(40, 500, .2))
    clods = [(.245, .18, .13), (.20, .15, .11), (.295, .22, .155), (.17, .13, .10)]
    g.stones(21000, 6, 30, clods, sharp=.3, sunk=.15, grain=.09, where=smooth(-1.5, .8, g.noise(3, 40)))
    g.stones(900, 30, 80, clods, sharp=.4, sunk=.4, grain=.1, where=smooth(-.3, 1.2, g.noise(3, 20)))
    g.tint((.155, .12, .092), .5 * smooth(.2, 1.6, g.noise(4, 40) - g.height / 16))
    g.rough -= .25 * smooth(.2, 1.6, g.noise(4, 40) - g.height / 16)
    g.blades(340, (120, 460), (5, 13), [(.33, .25, .18), (.26, .20, .15), (.40, .32, .235)], 8, curl=.5, dark=.85)
    needles = [(.52, .30, .145), (.44, .26, .13), (.60, .40, .20), (.37, .25, .15)]
    g.blades(20000, (14, 46), (1.8, 3), needles, 5, curl=.25, dark=.8, where=smooth(-.3, 1.6, g.noise(3, 26)))
    g.finish('peat', .215, .55)


def needles():
    """The floor below cypresses: a rusty carpet, here and there a wet hollow."""
    g = Ground(33, 4, (.25, .165, .105))
    g.height += g.noise(2, 24) * 13 + g.noise(30, 500, .7) * 3
    g.shade(1 + .15 * g.noise(30, 500, .4))
    rust = [(.46, .30, .17), (.40, .255, .15), (.53, .37, .20), (.34, .235, .145), (.58, .45, .265), (.40, .34, .19)]
    g.blades(82000, (20, 62), (2, 3.4), rust, 7, curl=.3, dark=.72)
    hollow = smooth(.7, 1.7, g.noise(3, 18))
    g.tint((.16, .115, .08), .6 * hollow)
    g.rough -= .3 * hollow
    moss = smooth(.5, 1.4, g.noise(4, 40) + .3 * g.noise(30, 140)) * (1 - hollow)
    g.height += moss * 15
    g.tint((.25, .245, .11), .8 * moss)
    g.blades(26000, (8, 24), (2.5, 5), [(.335, .34, .15), (.39, .385, .18), (.29, .29, .13)], 12, where=moss)
    g.blades(300, (110, 420), (5, 12), [(.37, .31, .25), (.29, .235, .19), (.46, .42, .36)], 10, curl=.3, dark=.85)
    g.blades(16000, (20, 60), (2, 3), rust[2:5], 12, curl=.3, dark=.85, where=smooth(-1, 1, g.noise(4, 30)))
    g.finish('needles', .265, .5, .8)


def sphagnum():
    """Cushions of bog moss, olive to wine red, grown through with straw."""
    g = Ground(34, 4, (.245, .225, .105))
    d, _, _ = cells(g.rng, 420, (g.noise(4, 60, 1) * 26, g.noise(4, 60, 1) * 26))
    dome = blur(np.sqrt(np.clip((d[..., 1] - d[..., 0]) / 90, 0, 1)), 3)
    g.height += dome * 30 + g.noise(2, 12) * 14 + g.noise(30, 300, .6) * 6
    g.shade(1 + .12 * g.noise(20, 300, .4))
    red = smooth(.7, 1.5, g.noise(5, 50, .9))
    gold = smooth(.2, 1.5, g.noise(4, 40, .9)) * (1 - red)
    g.tint((.335, .32, .135), .8 * dome)
    g.tint((.435, .385, .17), .7 * gold * dome)
    g.tint((.36, .215, .135), .7 * red * dome)
    g.blades(100000, (7, 20), (2.6, 5), [(.40, .39, .17), (.47, .43, .20), (.345, .35, .145), (.31, .32, .13)], 9, dark=.6, where=.25 + .75 * (1 - red))
    g.blades(24000, (7, 20), (2.6, 5), [(.44, .27, .165), (.38, .22, .14), (.50, .35, .20)], 9, dark=.6, where=red)
    g.tint((.14, .115, .08), .45 * smooth(.28, .05, dome))
    g.blades(30000, (40, 140), (2, 4), [(.58, .49, .30), (.50, .41, .25), (.44, .42, .21), (.64, .56, .37)], 24, where=smooth(-1.2, 1.2, g.noise(3, 22)))
    g.finish('sphagnum', .285, .4, .7)


def stones():
    """Stones and crumbs alone, some deep in the earth and some loose on it. Graphics cards strew them on every loose ground, in its
    own colour, and bury them up to any height: crumbs lie everywhere up to a third of it, and stones reach out of them."""
    g = Ground(41, 2.6, (.5, .5, .5))
    greys = [(.50, .50, .50), (.58, .57, .55), (.43, .43, .44), (.53, .50, .47), (.38, .38, .39), (.66, .65, .63)]
    soil = [(.50, .50, .50), (.55, .55, .55), (.45, .45, .45), (.52, .51, .50)]
    g.height += g.noise(5, 60, .9) * .8 + g.noise(60, 500, .4) * .5
    g.shade(1 + .06 * g.noise(60, 700, .0))
    heaped = smooth(-1.6, .7, g.noise(4, 40))
    g.stones(30000, 6, 22, soil, sharp=.7, sunk=.25, flat=.55, grain=.12, where=heaped)
    g.stones(1500, 20, 44, soil, sharp=.7, sunk=.5, flat=.55, grain=.14, where=heaped)
    for flat, count in ((.45, 1500), (.7, 1000), (1.0, 560)):
        g.stones(count, 11, 50, greys, sharp=.8, sunk=.1, flat=flat, grain=.12, skew=2.2)
    g.finish('stones', .5, .55)


KINDS = (tarmac, highway, concrete, gravel, dirt, hardpan, mud, grass, forest, sand, rock, redrock, snow, ice, strata, ledge, palebed, darkbed, redearth, scree, redsand, redmud, clay, stubble, bog, peat, needles, sphagnum, stones)
if __name__ == '__main__':
    for kind in KINDS:
        if len(sys.argv) < 2 or kind.__name__ in sys.argv[1:]:
            kind()
