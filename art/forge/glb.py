"""Writes the game's models from Blender, or from plain arrays, in the game's space.

    from glb import export
    export('content/Rims/0.glb', root)          a Blender object and all below it
    export('content/Trees/Pine.glb', objects)   several top objects

What is written follows from the scene:
- An object's name is its custom property `name` if it has one, else its Blender name without a
  `.001` ending: the game needs equal names below different parents, Blender does not allow them.
- Children stand in the order they were linked to the scene, or by their number property `order`.
- Modifiers are applied. Shape keys become morph targets; modifiers must not change the number of
  vertices between keys.
- The active colour attribute becomes COLOR_0 (float colours, taken as they are), the active UV map
  TEXCOORD_0. What a mesh lacks is left out.
- A material's Principled node gives colour, metal, roughness, glow and see-through; its custom
  property `doubleSided` draws both sides.
- Objects with the custom property `skip` are left out, with all below them.

`python3 art/forge/glb.py FILE...` lists what files hold: objects, triangles, materials, shape keys.
"""
import gzip
import json
import re
import struct
import sys
import numpy as np

FLOAT, SHORT, USHORT, UINT, UBYTE = 5126, 5122, 5123, 5125, 5121
KIND = {1: 'SCALAR', 2: 'VEC2', 3: 'VEC3', 4: 'VEC4'}
TYPES = {FLOAT: np.float32, SHORT: np.int16, USHORT: np.uint16, UINT: np.uint32, UBYTE: np.uint8}


class Part:
    """Triangles of one material. Arrays are per vertex, in game space; `faces` are clockwise."""

    def __init__(self, material, faces, position, normal=None, uv=None, colour=None, morphs=None):
        self.material, self.faces, self.position = material, faces, position
        self.normal, self.uv, self.colour = normal, uv, colour
        self.morphs = morphs or {}          # name -> (moved positions, normals or None), as absolute values


class Node:
    """An object of the model: local pose, triangles and children."""

    def __init__(self, name, parts=(), children=(), position=(0, 0, 0), rotation=(0, 0, 0, 1), scale=(1, 1, 1)):
        self.name, self.parts, self.children = name, list(parts), list(children)
        self.position, self.rotation, self.scale = position, rotation, scale


def material(name, colour=(.8, .8, .8, 1), metal=0.0, rough=.5, glow=(0, 0, 0), double=False):
    """A material as the file stores it; equal names in one file are one material."""
    m = {'name': name, 'pbrMetallicRoughness': {
        'baseColorFactor': [round(float(c), 4) for c in colour],
        'metallicFactor': round(float(metal), 3), 'roughnessFactor': round(float(rough), 3)}}
    if max(glow) > 0:
        m['emissiveFactor'] = [round(min(1.0, float(c)), 4) for c in glow]
    if colour[3] < 1:
        m['alphaMode'] = 'BLEND'
    if double:
        m['doubleSided'] = True
    return m


def whole(values):
    """Rounds. Halves go up even where a sum ends a hair below them: otherwise two runs would not give the same file."""
    return np.floor(np.asarray(values, float) + .50001)


def grid(positions):
    """Positions to an eighth of a millimetre: the last bits of such numbers are nothing, which packs well."""
    return whole(np.asarray(positions, float) * 8192) / 8192


def write(path, roots):
    """Writes Node trees. Vertices that agree in all values are shared."""
    blob, views, accessors, meshes, nodes, materials = bytearray(), [], [], [], [], []
    names, written, shared = {}, {}, {}

    def store(array, ctype, normalised=False, bounds=False, target=34962):
        data = np.ascontiguousarray(array, TYPES[ctype])
        width = 1 if data.ndim == 1 else data.shape[1]
        if ctype == SHORT:
            # Vertices begin at multiples of four bytes.
            data = np.hstack([data, np.zeros((len(data), width % 2), np.int16)])
        key = (data.tobytes(), ctype, data.shape)
        if key in written:
            return written[key]
        while len(blob) % 4:
            blob.append(0)
        views.append({'buffer': 0, 'byteOffset': len(blob), 'byteLength': data.nbytes, 'target': target})
        if ctype == SHORT:
            views[-1]['byteStride'] = data.shape[1] * 2
        blob.extend(data.tobytes())
        a = {'bufferView': len(views) - 1, 'componentType': ctype, 'count': len(data), 'type': KIND[width]}
        if normalised:
            a['normalized'] = True
        if bounds:
            a['min'], a['max'] = data.min(0).tolist(), data.max(0).tolist()
        accessors.append(a)
        written[key] = len(accessors) - 1
        return len(accessors) - 1

    def primitive(part):
        if part.material['name'] not in names:
            names[part.material['name']] = len(materials)
            materials.append(part.material)
        columns = [grid(part.position)]
        for extra in (part.normal, part.uv, part.colour):
            if extra is not None:
                columns.append(whole(extra * (1023 if extra is part.normal else 255 if extra is part.colour else 65535)))
        for moved, turned in part.morphs.values():
            columns.append(grid(moved))
            if turned is not None:
                columns.append(whole(turned * 1000))
        _, first, place = np.unique(np.hstack(columns).astype(np.float32), axis=0, return_index=True, return_inverse=True)
        # Vertices in the order faces use them: kinder to the card's cache and to compression.
        faces = place.reshape(-1)[np.asarray(part.faces).reshape(-1)].reshape(-1, 3)
        faces = faces[(faces[:, 0] != faces[:, 1]) & (faces[:, 1] != faces[:, 2]) & (faces[:, 0] != faces[:, 2])]
        if not len(faces):
            return None
        used, start = np.unique(faces, return_index=True)
        order = used[np.argsort(start)]
        renumber = np.zeros(len(first), np.int64)
        renumber[order] = np.arange(len(order))
        faces, pick = renumber[faces], first[order]

        def unit(vectors):
            length = np.linalg.norm(vectors, axis=1, keepdims=True)
            return np.where(length > 1e-6, vectors / np.maximum(length, 1e-6), (0, 1, 0))

        base = grid(part.position[pick])
        attributes = {'POSITION': store(base, FLOAT, bounds=True)}
        if part.normal is not None:
            attributes['NORMAL'] = store(whole(unit(part.normal[pick]) * 1023) * 32, SHORT, True)
        if part.uv is not None:
            uv = part.uv[pick]
            if uv.min() >= 0 and uv.max() <= 1:
                attributes['TEXCOORD_0'] = store(whole(uv * 65535), USHORT, True)
            else:
                attributes['TEXCOORD_0'] = store(uv, FLOAT)
        if part.colour is not None:
            colour = np.clip(part.colour[pick], 0, 1)
            if colour.shape[1] == 3:
                colour = np.hstack([colour, np.ones((len(colour), 1))])
            attributes['COLOR_0'] = store(whole(colour * 255), UBYTE, True)
        p = {'attributes': attributes, 'material': names[part.material['name']],
             'indices': store(faces.reshape(-1), USHORT if len(pick) < 65535 else UINT, target=34963)}
        targets = []
        for moved, turned in part.morphs.values():
            t = {'POSITION': store(grid(moved[pick]) - base, FLOAT, bounds=True)}
            if turned is not None and part.normal is not None:
                t['NORMAL'] = store(whole((turned[pick] - part.normal[pick]) * 1000) / 1000, FLOAT)
            targets.append(t)
        if targets:
            p['targets'] = targets
        return p

    def visit(node):
        index = len(nodes)
        n = {'name': node.name}
        nodes.append(n)
        for key, value, rest in (('translation', node.position, (0, 0, 0)), ('rotation', node.rotation, (0, 0, 0, 1)),
                                 ('scale', node.scale, (1, 1, 1))):
            value = [round(float(v), 6) for v in value]
            if any(abs(a - b) > 1e-6 for a, b in zip(value, rest)):
                n[key] = value
        primitives = [p for p in map(primitive, node.parts) if p]
        if primitives:
            mesh = {'name': node.name, 'primitives': primitives}
            keys = list(node.parts[0].morphs)
            if keys:
                mesh['extras'] = {'targetNames': keys}
                mesh['weights'] = [0] * len(keys)
            # Equal parts share one mesh, so that they can be drawn together.
            key = json.dumps([primitives, keys])
            if key not in shared:
                shared[key] = len(meshes)
                meshes.append(mesh)
            n['mesh'] = shared[key]
        if node.children:
            n['children'] = [visit(c) for c in node.children]
        return index

    top = [visit(r) for r in roots]
    doc = {'asset': {'version': '2.0'}, 'scene': 0, 'scenes': [{'nodes': top}], 'nodes': nodes}
    if meshes:
        while len(blob) % 4:
            blob.append(0)
        doc.update(meshes=meshes, materials=materials, accessors=accessors, bufferViews=views,
                   buffers=[{'byteLength': len(blob)}])
        if any(a['componentType'] == SHORT for a in accessors):
            doc.update(extensionsUsed=['KHR_mesh_quantization'], extensionsRequired=['KHR_mesh_quantization'])
    text = json.dumps(doc, separators=(',', ':')).encode()
    text += b' ' * (-len(text) % 4)
    chunks = struct.pack('<II', len(text), 0x4E4F534A) + text
    if blob:
        chunks += struct.pack('<II', len(blob), 0x004E4942) + bytes(blob)
    # Compressed without a time or name, so that equal models are equal files.
    with open(path, 'wb') as f, gzip.GzipFile('', 'wb', 9, f, mtime=0) as packed:
        packed.write(struct.pack('<4sII', b'glTF', 2, 12 + len(chunks)) + chunks)


def export(path, roots):
    """Writes Blender objects with all below them."""
    import bpy
    roots = list(roots) if isinstance(roots, (list, tuple)) else [roots]
    linked = {o.name: i for i, o in enumerate(bpy.context.scene.collection.all_objects)}
    below = {}
    for o in linked:
        o = bpy.data.objects[o]
        if o.parent:
            below.setdefault(o.parent.name, []).append(o)

    def convert(o):
        children = sorted(below.get(o.name, []), key=lambda c: (c.get('order', 0), linked[c.name]))
        local = o.matrix_local if o.parent else o.matrix_world
        place, turn, scale = local.decompose()
        return Node(o.get('name') or re.sub(r'\.\d{3,}$', '', o.name),
                    _parts(o) if o.type == 'MESH' else (), [convert(c) for c in children if not c.get('skip')],
                    # Swapping two axes mirrors: the turn's axis swaps too and its angle changes sign.
                    (place.x, place.z, place.y), (-turn.x, -turn.z, -turn.y, turn.w), (scale.x, scale.z, scale.y))

    write(path, [convert(r) for r in roots if not r.get('skip')])


def _parts(o):
    """A Blender object's triangles by material, modifiers applied."""
    import bpy

    def evaluated():
        bpy.context.view_layer.update()
        mesh = o.evaluated_get(bpy.context.evaluated_depsgraph_get()).to_mesh()
        mesh.calc_normals_split()
        mesh.calc_loop_triangles()
        return mesh

    def array(items, field, width, kind=np.float32):
        out = np.empty(len(items) * width, kind)
        items.foreach_get(field, out)
        return out.reshape(-1, width) if width > 1 else out

    def corners(mesh):
        vertex = array(mesh.loops, 'vertex_index', 1, np.int32)
        return array(mesh.vertices, 'co', 3)[vertex][:, [0, 2, 1]], array(mesh.loops, 'normal', 3)[:, [0, 2, 1]]

    keys = [k for k in o.data.shape_keys.key_blocks[1:]] if o.data.shape_keys else []
    before = [k.value for k in keys]
    for k in keys:
        k.value = 0
    mesh = evaluated()
    if not len(mesh.loop_triangles):
        return []
    position, normal = corners(mesh)
    faces = array(mesh.loop_triangles, 'loops', 3, np.int32)[:, ::-1]
    slots = array(mesh.loop_triangles, 'material_index', 1, np.int32)
    uv = colour = None
    if mesh.uv_layers.active:
        uv = array(mesh.uv_layers.active.data, 'uv', 2)
        uv[:, 1] = 1 - uv[:, 1]
    layer = mesh.color_attributes.active_color if len(mesh.color_attributes) else None
    if layer:
        colour = array(layer.data, 'color' if layer.data_type == 'FLOAT_COLOR' else 'color_srgb', 4)
        if layer.domain == 'POINT':
            colour = colour[array(mesh.loops, 'vertex_index', 1, np.int32)]
    materials = [_material(m) for m in mesh.materials] or [material('Default')]
    o.evaluated_get(bpy.context.evaluated_depsgraph_get()).to_mesh_clear()

    morphs = {}
    for k in keys:
        k.value = 1
        moved = corners(evaluated())
        k.value = 0
        if len(moved[0]) != len(position):
            raise ValueError(f'{o.name}: a modifier changes the vertices of shape key {k.name}')
        morphs[k.name] = moved
    for k, value in zip(keys, before):
        k.value = value
    out = []
    for slot in np.unique(slots):
        out.append(Part(materials[min(slot, len(materials) - 1)], faces[slots == slot], position, normal, uv, colour, morphs))
    return out


def _material(m):
    if m is None:
        return material('Default')
    if not m.use_nodes:
        return material(m.name, m.diffuse_color, m.metallic, m.roughness, double=bool(m.get('doubleSided')))
    node = next(n for n in m.node_tree.nodes if n.type == 'BSDF_PRINCIPLED').inputs
    colour = list(node['Base Color'].default_value)[:3] + [node['Alpha'].default_value]
    strength = node['Emission Strength'].default_value
    return material(m.name, colour, node['Metallic'].default_value, node['Roughness'].default_value,
                    [c * strength for c in list(node['Emission'].default_value)[:3]], bool(m.get('doubleSided')))


def read(path):
    """A file's document and its binary part."""
    with gzip.open(path) as f:
        data = f.read()
    size = struct.unpack_from('<I', data, 12)[0]
    return json.loads(data[20:20 + size]), data[28 + size:]


def values(doc, blob, index):
    """The numbers of an accessor, as floats if they are stored as parts of one."""
    a = doc['accessors'][index]
    view = doc['bufferViews'][a['bufferView']]
    width = {'SCALAR': 1, 'VEC2': 2, 'VEC3': 3, 'VEC4': 4}[a['type']]
    kind = np.dtype(TYPES[a['componentType']])
    row = view.get('byteStride', width * kind.itemsize) // kind.itemsize
    out = np.frombuffer(blob, kind, a['count'] * row, view['byteOffset']).reshape(-1, row)[:, :width]
    if a.get('normalized'):
        out = out / np.iinfo(out.dtype).max
    return out if width > 1 else out[:, 0]


def show(path, depth=99):
    """Prints a file's tree."""
    doc, blob = read(path)
    total = 0

    def visit(index, level):
        nonlocal total
        n = doc['nodes'][index]
        line, mesh = '  ' * level + n['name'], doc['meshes'][n['mesh']] if 'mesh' in n else None
        if 'translation' in n:
            line += '  (' + ' '.join(f'{v:.3f}' for v in n['translation']) + ')'
        if mesh:
            count = sum(doc['accessors'][p['indices']]['count'] // 3 for p in mesh['primitives'])
            total += count
            line += f"  {count} triangles, " + ', '.join(doc['materials'][p['material']]['name'] for p in mesh['primitives'])
            if 'extras' in mesh:
                line += '  keys: ' + ', '.join(mesh['extras']['targetNames'])
        if level <= depth:
            print(line)
        for c in n.get('children', ()):
            visit(c, level + 1)

    for r in doc['scenes'][0]['nodes']:
        visit(r, 0)
    print(f'{path}: {total} triangles, {len(blob) / 1e6:.2f} MB')


if __name__ == '__main__':
    for name in sys.argv[1:]:
        show(name)
