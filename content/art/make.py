#!/usr/bin/env python3
"""Draws all sprites: make.py <output folder>. Only what changed is drawn again."""
import pathlib
import sys

import atlas
import icons
import stages
import ui

ROOT = pathlib.Path(__file__).parents[2]
# What is drawn together lies on the same pages.
GROUPS = {'common': [ui, icons], 'stages': [stages]}


def main(folder):
    sprites = {name: [sprite for module in modules for sprite in module.sprites()] for name, modules in GROUPS.items()}
    rasteriser = atlas.Rasteriser(folder / 'cache/art', ROOT / 'node_modules/@expo-google-fonts')
    files = iter(rasteriser.draw_all([sprite for members in sprites.values() for sprite in members]))
    pages = atlas.pack({name: [(sprite, next(files)) for sprite in members] for name, members in sprites.items()})
    atlas.write(pages, folder)


main(pathlib.Path(sys.argv[1]).absolute())
