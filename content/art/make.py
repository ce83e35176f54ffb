#!/usr/bin/env python3
"""Draws all sprites: make.py <output folder>. Only what changed is drawn again."""
import json
import pathlib
import shutil
import sys

import atlas
import bonus
import brand
import cards
import events
import help
import hoards
import icons
import local
import quests
import round
import screens
import stages
import treasures
import ui

ROOT = pathlib.Path(__file__).parents[2]
DRAWINGS = ui, icons, round, cards, local, help, treasures, hoards, stages, screens, events, quests, bonus, brand

# What is drawn together shares pages. The first folder of a sprite's name decides.
SHARED = {
    'common': {'ui', 'icons', 'round', 'cards', 'power-ups', 'mastery'},
    'treasures': {'avatars', 'badges', 'boxes', 'daubers', 'store'},
    'stages': {'backgrounds', 'brand', 'stages'},
    'bonus': {'bonus', 'boards', 'inbox'},
    'local': {'local'},
}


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


def main(folder):
    sprites = [sprite for drawing in DRAWINGS for sprite in drawing.sprites()]
    rasteriser = atlas.Rasteriser(folder / 'cache/art', ROOT / 'node_modules/@expo-google-fonts')
    drawn = list(zip(sprites, rasteriser.draw_all(sprites)))
    stages = fetched_stages()
    hand_over([pair for pair in drawn if is_fetched(pair[0], stages)], folder / 'remote')
    drawn = [pair for pair in drawn if not is_fetched(pair[0], stages)]
    atlas.write(atlas.pack({name: [(sprite, file) for sprite, file in drawn if sprite.name.split('/')[0] in folders]
                            for name, folders in SHARED.items()}), folder)


main(pathlib.Path(sys.argv[1]).absolute())
