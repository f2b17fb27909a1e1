"""What a vehicle's file in models/ needs: all pieces that bodies and parts are put together from."""
import math  # noqa: F401
import numpy as np  # noqa: F401
from cars import *  # noqa: F401,F403
from cars import Car, bed, lining, nose, place_lamps, smooth, strip, tailgate  # noqa: F401
from details import *  # noqa: F401,F403
from details import aerial, badge, bars, drip, fuel_flap, hook, lamp_box, louvre, marker, oblong, quarter_post, shackle, side_lamps, stud, swage, tail_ring, tail_rounds, tape, vents, whole_wheel  # noqa: F401
from dimensions import body  # noqa: F401
from kit import *  # noqa: F401,F403
from kit import (block, cluster, door_mirror, driveline, exhaust, frame_rail, handle, inward, only, outward, plate, round_lamp, seat, soft, square_lamp,  # noqa: F401
                 steering_wheel, tail_lamp, wiper)
from panels import Detail, arch, both, by_level, clean, inset, mirror, panel, ring, rounded, turning  # noqa: F401
from parts import *  # noqa: F401,F403
from parts import (BLACK, DARK, PAINT, STEEL, bag, beam, bed_load, bracket, can, cap, carrier, case, crate, flap, flare, front_bumper, fuel, guard, inner_wing, rack, rear_bumper, roll, roof_load, shell,  # noqa: F401
                   steps, strap, tailpipe, toolbox, visor, wing)
from shape import Shape, ball, bar, box, fan, grid, lathe, loft, rod, spread, tube, unit  # noqa: F401
from specs import FIVE, spec  # noqa: F401
from vehicles import (closed, corner_lamp, cross_plate, flank, flat_plate, flatbed, jeep_hood, pipe, rear_door, rear_lamps, vehicle)  # noqa: F401
