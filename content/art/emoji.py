"""Pictures of the Fluent Emoji package, from which heroes, things and icons are taken."""
import functools
import json
import pathlib
import sys

from shapes import tag

PACKAGE = pathlib.Path(__file__).parents[2] / 'node_modules/@iconify-json/fluent-emoji/icons.json'


@functools.cache
def _package():
    return json.loads(PACKAGE.read_text())


def emoji(name, x, y, size, flip=False, **more):
    package = _package()
    icon = package['icons'].get(name) or package['icons'].get(package['aliases'].get(name, {}).get('parent'))
    if not icon:
        sys.exit(f'there is no "{name}" in {PACKAGE}')
    side = icon.get('width', package['width'])
    picture = tag('svg', icon['body'], x=x, y=y, width=size, height=size, viewBox=f'0 0 {side} {side}', **more)
    return tag('g', picture, transform=f'translate({2 * x + size} 0) scale(-1 1)') if flip else picture
