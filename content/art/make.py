#!/usr/bin/env python3
"""Draws all sprites: make.py <output folder>. Only what changed is drawn again."""
import pathlib
import sys

import atlas
import bonus
import brand
import cards
import help
import hoards
import icons
import local
import round
import screens
import stages
import treasures
import ui

ROOT = pathlib.Path(__file__).parents[2]
DRAWINGS = ui, icons, round, cards, local, help, treasures, hoards, stages, screens, bonus, brand

# What is drawn together shares pages. The first folder of a sprite's name decides.
SHARED = {
    'common': {'ui', 'icons', 'round', 'cards', 'power-ups', 'mastery'},
    'treasures': {'avatars', 'badges', 'boxes', 'daubers', 'store'},
    'stages': {'backgrounds', 'brand', 'stages'},
    'bonus': {'bonus'},
    'local': {'local'},
}


def main(folder):
    sprites = [sprite for drawing in DRAWINGS for sprite in drawing.sprites()]
    rasteriser = atlas.Rasteriser(folder / 'cache/art', ROOT / 'node_modules/@expo-google-fonts')
    drawn = list(zip(sprites, rasteriser.draw_all(sprites)))
    atlas.write(atlas.pack({name: [(sprite, file) for sprite, file in drawn if sprite.name.split('/')[0] in folders]
                            for name, folders in SHARED.items()}), folder)


main(pathlib.Path(sys.argv[1]).absolute())
