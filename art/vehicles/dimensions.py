"""Where the bodies of the twelve vehicles end: what parts and wheels have to fit.

Metres in the game's space; the origin lies on the ground half-way between the axles. Heights are at rest on
stock tyres. `side(id, y, z)` is the half width of the body's skin at a height and place along it.

nose, tail      front and rear end of the sheet metal (bumpers go beyond)
half            half the width at the widest place, without flares
sill, belt      lower edge of the doors, lower edge of the side windows
hood            height of the bonnet at its front and at the windscreen
cowl, screen    foot of the windscreen and front edge of the roof along z
roof, back      height of the roof; rear edge of the roof, and of the cab at window height
top             half the width of the roof
doors           z of the door gaps from the front to the rear
arch            radius of the wheel openings, front and rear; they lie round the wheel's centre
rail            height and half distance of the frame rails
bed             front end, floor and top edge of the load bed, or None
seat            the driver's hip: x, y, z
"""
import numpy as np
from specs import VEHICLES


def body(**values):
    values.setdefault('bed', None)
    values.setdefault('square', 2.4)        # 2 is a round wheel opening, 4 nearly a square one
    values.setdefault('crown', .035)        # how far sides bulge between sill and window
    values.setdefault('taper', (.05, .03))  # how much the body narrows on each side at nose and tail
    return values


BODIES = {
    0: body(nose=1.70, tail=-1.62, half=.735, sill=.40, belt=1.03, hood=(.90, .99), cowl=.66, screen=.22, roof=1.665, back=(-1.50, -1.58), top=.60,
            doors=(.62, -.42), arch=(.43, .43), rail=(.42, .36), seat=(-.33, .72, -.28), taper=(.07, .05), square=2.8),
    1: body(nose=1.60, tail=-1.56, half=.735, sill=.52, belt=.96, hood=(.97, 1.01), cowl=.40, screen=.36, roof=1.66, back=(-1.50, -1.56), top=.66,
            doors=(.24, -.44), arch=(.45, .45), rail=(.50, .34), seat=(-.33, .80, -.42), taper=(.0, .0), crown=.0),
    5: body(nose=2.92, tail=-3.30, half=1.02, sill=1.02, belt=1.72, hood=(1.58, 1.66), cowl=1.20, screen=1.08, roof=2.46, back=(-.10, -.16), top=.90,
            doors=(1.02, .02), arch=(.74, .74), rail=(.95, .42), seat=(-.48, 1.45, .25), bed=(-.36, 1.26, 1.95), taper=(.0, .0), crown=.012),
    7: body(nose=2.28, tail=-2.32, half=1.08, sill=.62, belt=1.27, hood=(1.12, 1.26), cowl=1.02, screen=.62, roof=1.86, back=(-1.05, -2.20), top=.84,
            doors=(.92, -.10, -1.06), arch=(.58, .58), rail=(.62, .45), seat=(-.62, .98, .10), taper=(.03, .02), crown=.02, square=3.4),
    11: body(nose=2.52, tail=-2.94, half=.985, sill=.50, belt=1.17, hood=(1.10, 1.16), cowl=1.04, screen=.66, roof=1.83, back=(-.36, -.46), top=.76,
             doors=(.98, -.28), arch=(.48, .47), rail=(.52, .42), seat=(-.42, .90, .02), bed=(-.50, .78, 1.19), taper=(.03, .02), square=3.2),
    15: body(nose=1.82, tail=-1.72, half=.66, sill=.36, belt=.98, hood=(.62, .96), cowl=.78, screen=.40, roof=1.49, back=(-.62, -.92), top=.46,
             doors=(.66, -.34), arch=(.42, .47), rail=(.32, .30), seat=(-.30, .62, -.12), taper=(.30, .28), crown=.05, square=2.0),
    16: body(nose=2.70, tail=-2.92, half=1.01, sill=.58, belt=1.30, hood=(1.26, 1.35), cowl=1.34, screen=.66, roof=1.965, back=(-.88, -1.04), top=.74,
             doors=(1.24, .20, -.82), arch=(.55, .55), rail=(.58, .42), seat=(-.42, 1.00, .32), bed=(-1.09, .92, 1.42), taper=(.08, .03), square=2.8),
    17: body(nose=2.44, tail=-2.70, half=.86, sill=.52, belt=1.20, hood=(1.13, 1.24), cowl=.92, screen=.60, roof=1.86, back=(-.34, -.50), top=.66,
             doors=(.84, -.28), arch=(.47, .47), rail=(.52, .40), seat=(-.36, .92, .00), bed=(-.56, .80, 1.16), taper=(.16, .02), crown=.06, square=2.0),
    18: body(nose=1.60, tail=-1.56, half=.66, sill=.46, belt=.88, hood=(.72, 1.00), cowl=.70, screen=.30, roof=1.68, back=(-.55, -.80), top=.52,
             doors=(.62, -.42), arch=(.46, .46), rail=(.40, .28), seat=(-.30, .62, -.30), taper=(.22, .14), crown=.03),
    19: body(nose=1.60, tail=-1.70, half=.98, sill=1.62, belt=1.86, hood=(1.72, 1.84), cowl=1.10, screen=.94, roof=2.52, back=(-1.52, -1.62), top=.84,
             doors=(.60, -.30), arch=(.86, .86), rail=(.86, .40), seat=(-.34, 1.42, .32), taper=(.06, .02), crown=.01),
    24: body(nose=1.76, tail=-1.74, half=.62, sill=.66, belt=1.12, hood=(1.10, 1.22), cowl=.62, screen=.30, roof=1.92, back=(-.72, -.96), top=.56,
             doors=(.52, -.50), arch=(.62, .62), rail=(.62, .36), seat=(-.32, .92, -.28), taper=(.16, .12), crown=.015),
    25: body(nose=2.42, tail=-2.52, half=.96, sill=1.52, belt=2.16, hood=(2.10, 2.17), cowl=.96, screen=.54, roof=2.80, back=(-.42, -.56), top=.74,
             doors=(.90, -.32), arch=(.62, .62), rail=(1.20, .42), seat=(0, 1.86, -.02), bed=(-.60, 1.74, 2.19), taper=(.05, .04), square=2.6),
    30: body(nose=2.50, tail=-2.78, half=.965, sill=.48, belt=1.15, hood=(1.03, 1.13), cowl=1.14, screen=.52, roof=1.775, back=(-.72, -.88), top=.73,
             doors=(1.04, -.20), arch=(.47, .46), rail=(.50, .41), seat=(-.41, .87, .12), bed=(-.93, .74, 1.16), taper=(.09, .04), square=2.5),
}


def wheels(number):
    """Wheel centres at rest by name."""
    s = VEHICLES[number]
    x, z = s.track / 2, s.base / 2
    return {f'Wheel{end}{hand}': (sign * x, tyre[0], at) for end, at, tyre in (('F', z, s.tyre), ('R', -z, s.rear_tyre)) for hand, sign in (('L', -1), ('R', 1))}


def side(number, y, z):
    """Half the body's width at a height and place along it."""
    b = BODIES[number]
    y, z = np.asarray(y, float), np.asarray(z, float)
    front, rear = VEHICLES[number].base / 2 - .35, -VEHICLES[number].base / 2 + .1
    bend = b['taper'][0] * np.clip((z - front) / (b['nose'] - front), 0, 1.2) ** 2 + b['taper'][1] * np.clip((rear - z) / (rear - b['tail']), 0, 1.2) ** 2
    door = b['belt'] - b['sill']
    low = np.clip((b['belt'] - y) / door, 0, 1.4)
    above = y - b['belt']
    above = (above + np.sqrt(above * above + .0006)) / 2 - .012
    lean = (b['half'] - b['top'] - .03) / (b['roof'] - b['belt'])
    return b['half'] - bend - b['crown'] * ((low - .4) / .6) ** 2 - np.maximum(above, 0) * lean * (.85 + .15 * above / (b['roof'] - b['belt']))
