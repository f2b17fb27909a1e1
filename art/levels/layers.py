"""What every kind of ground is, wherever a level uses it."""
GROUNDS = {
    'tarmac': dict(tile=4, surface='track', dust='#8a8680'),
    'gravel': dict(tile=3, surface='offroad', deform=10, rut=.03, dust='#a09684'),
    'dirt': dict(tile=4, surface='offroad', deform=40, rut=.05, dust='#9a7c58'),
    'mud': dict(tile=4, surface='mud', deform=160, rut=.2, dust='#4a3826'),
    'grass': dict(tile=4, surface='grass', deform=25, rut=.04, dust='#8a7a58', grass=.95, grassHeight=.52, grassColour='#5b6a34'),
    'forest': dict(tile=4, surface='grass', deform=30, rut=.05, dust='#6e5a40', grass=.28, grassHeight=.4, grassColour='#566332'),
    'sand': dict(tile=6, surface='sand', deform=90, rut=.1, dust='#d2b184'),
    'rock': dict(tile=6, surface='stone', dust='#9c9488'),
    'redrock': dict(tile=6, surface='stone', dust='#b98a66'),
    'redmud': dict(tile=4, surface='mud', deform=500, rut=.24, dust='#5a3222'),
    'redearth': dict(tile=5, surface='offroad', deform=40, rut=.08, dust='#b0704c'),
    'redsand': dict(tile=6, surface='sand', deform=110, rut=.16, dust='#cf9468'),
    'ledge': dict(tile=5, surface='stone', dust='#bd8460'),
    'strata': dict(tile=12, surface='stone', dust='#a8643f'),
    'palebed': dict(tile=5, surface='offroad', deform=30, rut=.06, dust='#cdb8a2'),
    'darkbed': dict(tile=5, surface='offroad', deform=30, rut=.06, dust='#8a5044'),
    'scree': dict(tile=4, surface='offroad', deform=14, rut=.04, dust='#a56a4c'),
    'snow': dict(tile=5, surface='snow', deform=100, rut=.08, dust='#eef2f6'),
    'drift': dict(tile=8, surface='snow', deform=180, rut=.24, dust='#f2f6fa'),
    'piste': dict(tile=4, surface='offroad', deform=50, rut=.05, dust='#e6ecf2'),
    'glacier': dict(tile=12, surface='ice', dust='#e6eef4'),
    'heath': dict(tile=5, surface='grass', deform=40, rut=.06, dust='#c9c4b8', grass=.18, grassHeight=.24, grassColour='#6d5c48'),
    'peat': dict(tile=4, texture='Ground/mud', surface='mud', deform=160, rut=.3, dust='#4a3826'),
    'ice': dict(tile=6, surface='ice', dust='#e6eef4'),
    'clay': dict(tile=6, surface='offroad', deform=60, rut=.08, dust='#8c6a4c'),
    'stubble': dict(tile=4, surface='offroad', deform=30, rut=.05, dust='#a98a58', grass=.8, grassHeight=.17, grassColour='#b8964a'),
    'mire': dict(texture='Ground/mud', tile=4, surface='mud', deform=170, rut=.32, dust='#4a3826'),
    'wallow': dict(texture='Ground/peat', tile=4, surface='mud', deform=500, rut=.24, dust='#4a3826'),
    'bog': dict(tile=4, surface='mud', deform=110, rut=.38, dust='#2e241a'),
    'peat': dict(tile=4, surface='offroad', deform=90, rut=.13, dust='#4a382a'),
    'needles': dict(tile=4, surface='grass', deform=60, rut=.10, dust='#6a4a30', grass=.16, grassHeight=.34, grassColour='#6e6234'),
    'sphagnum': dict(tile=4, surface='grass', deform=160, rut=.22, dust='#6a6238', grass=.55, grassHeight=.42, grassColour='#7c7440'),
    'turf': dict(tile=5, surface='grass', deform=45, rut=.10, dust='#86804e', grass=.9, grassHeight=.46, grassColour='#54582e'),
    'moor': dict(tile=4, surface='grass', deform=70, rut=.18, dust='#6a5638', grass=.34, grassHeight=.26, grassColour='#79703f'),
    'limestone': dict(tile=8, surface='stone', dust='#c4c1b6'),
    'basalt': dict(tile=12, surface='stone', dust='#6e6a64'),
    'cobble': dict(tile=4, surface='offroad', dust='#a8a398'),
    'litter': dict(tile=4, surface='grass', deform=40, rut=.07, dust='#7a5c38', grass=.3, grassHeight=.36, grassColour='#86702f'),
    'meadow': dict(tile=4, surface='grass', deform=35, rut=.07, dust='#8f7a50', grass=.95, grassHeight=.5, grassColour='#8c7d3c'),
    'concrete': dict(tile=4, surface='track', dust='#a8a49c'),
}


def sections(names, **changes):
    out = ''
    for name in names:
        out += f'[layer {name}]\n' + ''.join(f'{k} = {v}\n' for k, v in {**GROUNDS[name], **changes.get(name, {})}.items()) + '\n'
    return out
