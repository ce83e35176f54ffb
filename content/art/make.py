#!/usr/bin/env python3
"""Draws all sprites: make.py <output folder>. Only what changed is drawn again."""
import json
import pathlib
import shutil
import sys
from fnmatch import fnmatch

import atlas
import bonus
import brand
import builders
import cards
import clubs
import events
import help
import hoards
import icons
import local
import quests
import regatta
import round
import screens
import stages
import trail
import treasures
import treats
import ui

ROOT = pathlib.Path(__file__).parents[2]
DRAWINGS = ui, icons, round, cards, local, help, treasures, hoards, treats, stages, screens, events, quests, builders, trail, regatta, bonus, clubs, brand

# What is always seen together shares pages: a page is loaded whole, however little of it a screen shows. The first name that
# fits decides; all others are pages of their own.
SHARED = {
    'large-cards': ('cards/large*',),
    'middle-cards': ('cards/middle*',),
    'common': ('ui/*', 'icons/*', 'round/*', 'cards/*', 'power-ups/*', 'mastery/*'),
    'badges': ('badges/*',),
    'bonus': ('bonus/*',),
    'clubs': tuple(f'clubs/{name}' for name in clubs.SIGNS),
    'leagues': ('leagues/bronze', 'leagues/silver', 'leagues/gold', 'leagues/diamond'),
    'local': ('local/*',),
}


def page_of(sprite):
    return next((page for page, names in SHARED.items() if any(fnmatch(sprite.name, name) for name in names)), None)


def fetched_stages():
    """Where the sprites of stages begin that don't ship with the game."""
    bundles, contents = (json.loads((ROOT / 'content' / file).read_text()) for file in ('tables/RemoteBundles_2_1.json', 'bundles.json'))
    return tuple(start for record in bundles.values() if not record.get('isShippedWithBuild')
                 for start in contents[record['name']] if start.startswith('stages/'))


def is_fetched(sprite, stages):
    return sprite.name.startswith(('collections/', 'events/', *stages))


def hand_over(drawn, folder):
    """For the bundles and single pictures that the services hand out."""
    for sprite, file in drawn:
        place = folder / 'art' / f'{sprite.name}.png'
        place.parent.mkdir(parents=True, exist_ok=True)
        shutil.copy(file, place)
    (folder / 'art.json').write_text(json.dumps({sprite.name: [sprite.width, sprite.height] for sprite, _ in drawn}))


def is_for_system(sprite):
    return sprite.name == 'brand/icon'


def main(folder):
    sprites = [sprite for drawing in DRAWINGS for sprite in drawing.sprites()]
    rasteriser = atlas.Rasteriser(folder / 'cache/art', ROOT / 'node_modules/@expo-google-fonts')
    drawn = list(zip(sprites, rasteriser.draw_all(sprites)))
    stages = fetched_stages()
    hand_over([pair for pair in drawn if is_fetched(pair[0], stages)], folder / 'remote')
    for _, file in (pair for pair in drawn if is_for_system(pair[0])):
        shutil.copy(file, folder / 'icon.png')
    drawn = [pair for pair in drawn if not is_fetched(pair[0], stages) and not is_for_system(pair[0])]
    atlas.write(atlas.pack({page: [pair for pair in drawn if page_of(pair[0]) == page] for page in (*SHARED, None)}), folder)


if __name__ == '__main__':
    main(pathlib.Path(sys.argv[1]).absolute())
