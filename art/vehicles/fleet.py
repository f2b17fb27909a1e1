"""Enters the vehicles that have a file of their own in models/ into the tables that all scripts here share.

Scripts that make or show whole vehicles import this. A file in models/ says:

NUMBER          the model's number
SPEC            its figures, from specs.spec
BODY            its measures, from dimensions.body
VARIANTS        further bodies by number: what differs from BODY; `base` is a wheelbase of their own
STYLE           how its sheet is rounded (cars.STYLES); DASHBOARD the kind of its dashboard (dashboards.KINDS)
build(number)   the body; `number` is the model's, or (model, variant)
parts(number)   its bolt-on parts by category and number
NAMES           what players read for each part; SPARE which of them are not fitted in stock, BESIDE which of these replace nothing
PRICES          prices that differ from those of stock.PRICES
spares(car)     where spare wheels hang: {part: (place, tip)}
loads(car)      what parts carry: {'<part>.Gear': shape}
"""
import importlib
import os
import pkgutil
import cars
import dashboards
import dimensions
import families
import specs
import stock
import vehicles


def enter(m):
    n = m.NUMBER
    specs.VEHICLES[n] = m.SPEC
    for variant, changes in {0: {}, **getattr(m, 'VARIANTS', {})}.items():
        key = (n, variant) if variant else n
        dimensions.BODIES[key] = {**m.BODY, **changes}
        dimensions.SPECS[key] = specs.Spec(**{**vars(m.SPEC), 'base': changes.get('base', m.SPEC.base)})
    cars.STYLES[n] = getattr(m, 'STYLE', {})
    if hasattr(m, 'DASHBOARD'):
        dashboards.KINDS[n] = m.DASHBOARD
    # Without a number they are asked for the model itself.
    vehicles.BUILDERS[n] = lambda number=n: m.build(number)
    stock.BUILDERS[n] = lambda number=n: m.parts(number)
    stock.NAMES[n], stock.SPARES[n], stock.BESIDE[n] = m.NAMES, getattr(m, 'SPARE', ()), getattr(m, 'BESIDE', ())
    stock.OWN[n] = m


for _found in pkgutil.iter_modules([os.path.join(os.path.dirname(os.path.abspath(__file__)), 'models')]):
    enter(importlib.import_module('models.' + _found.name))

families.enter()
for _number, _kit in families.KITS.items():
    stock.NAMES[_number] = stock.NAMES[_number] | {name: families.FAMILIES[name].name for name in _kit}
    stock.SPARES[_number] = (*stock.SPARES.get(_number, ()), *_kit)
