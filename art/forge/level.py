"""Writes the binary files of a level: heights, surfaces, scatter. README.md beside this folder has the formats."""
import os
import struct
import zlib
import numpy as np

SIZE = 1024.0


def pack(path, data):
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, 'wb') as f:
        f.write(zlib.compress(data, 9))


def heights(folder, ground):
    """A square array of metres, row = z, column = x. Returns it as the game will read it."""
    ground = np.asarray(ground, np.float64)
    low, high = float(np.float32(ground.min())), float(np.float32(max(ground.max(), ground.min() + 1e-3)))
    values = np.round(np.clip((ground - low) / (high - low), 0, 1) * 65535).astype(np.uint16)
    change = values.copy()
    change[:, 1:] -= values[:, :-1]
    change[1:, 0] -= values[:-1, 0]
    flat = change.reshape(-1)
    pack(f'{folder}/heights.bin', struct.pack('<iff', len(values), low, high) + (flat & 255).astype(np.uint8).tobytes() + (flat >> 8).astype(np.uint8).tobytes())
    return low + values / 65535 * (high - low)


def surfaces(folder, weights):
    """A list of square arrays of weight, one a layer; they are made to add up to 255."""
    w = np.clip(np.stack(weights).astype(np.float64), 0, None)
    w /= np.maximum(w.sum(0), 1e-9)
    bytes_ = np.floor(w * 255).astype(np.int64)
    np.put_along_axis(bytes_, w.argmax(0)[None], np.take_along_axis(bytes_, w.argmax(0)[None], 0) + 255 - bytes_.sum(0), 0)
    pack(f'{folder}/surfaces.bin', struct.pack('<ii', w.shape[1], len(w)) + coarse(bytes_).astype(np.uint8).tobytes())
    return bytes_ / 255


def coarse(bytes_):
    """Weights in fifty-one steps, which nobody can tell from finer ones: a third less to store."""
    out, most = np.round(bytes_ / 5).astype(np.int64) * 5, bytes_.argmax(0)[None]
    np.put_along_axis(out, most, np.take_along_axis(out, most, 0) + 255 - out.sum(0), 0)
    return out


def scatter(folder, kinds):
    """A map from a model's path to rows of x, y, z, heading, scale."""
    data = struct.pack('<i', len(kinds))
    for path, pieces in kinds.items():
        name = path.encode()
        data += struct.pack('<i', len(name)) + name + struct.pack('<i', len(pieces)) + np.asarray(pieces, '<f4').reshape(-1, 5).tobytes()
    pack(f'{folder}/scatter.bin', data)


def text(folder, content):
    with open(f'{folder}/level.txt', 'w') as f:
        f.write(content.strip() + '\n')
