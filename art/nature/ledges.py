"""The Badlands' blocks in the grey stone of the forest, to drive over.

    /usr/bin/python3 art/nature/ledges.py
"""
import gzip
import os
import re
import struct

NATURE = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../../content/Nature')


def main():
    for old, new in (('BlockFlat', 'LedgeGrey'), ('Block', 'BlockGrey')):
        for form in ('', '-fine'):
            with gzip.open(f'{NATURE}/{old}{form}.glb') as f:
                data = f.read()
            size, = struct.unpack_from('<I', data, 12)
            head = re.sub(rb'"Stone\w+"', b'"StoneGrey"', data[20:20 + size]).rstrip()
            head += b' ' * (-len(head) % 4)
            data = data[:8] + struct.pack('<II', len(data) - size + len(head), len(head)) + data[16:20] + head + data[20 + size:]
            with open(f'{NATURE}/{new}{form}.glb', 'wb') as f:
                f.write(gzip.compress(data, 9, mtime=0))


if __name__ == '__main__':
    main()
