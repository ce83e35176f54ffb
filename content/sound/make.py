#!/usr/bin/env python3
"""Makes all sounds: make.py <output folder>. Only what changed is made again."""
import os
import pathlib
import sys
import tempfile
from concurrent.futures import ThreadPoolExecutor

import levels
import score
from effects import EFFECTS

TRIM = ['silence', 1, .005, '0.1%', 'reverse', 'silence', 1, .01, '0.1%', 'reverse']


def effect(name, folder, scratch):
    bpm, tracks = EFFECTS[name]
    wav = scratch / f'{name}.wav'
    score.play(tracks, bpm, wav)
    levels.save(wav, folder / f'effects/{name}.ogg', -16, *TRIM)


def main(folder):
    (folder / 'effects').mkdir(parents=True, exist_ok=True)
    with tempfile.TemporaryDirectory() as scratch, ThreadPoolExecutor(os.cpu_count()) as pool:
        for job in [pool.submit(effect, name, folder, pathlib.Path(scratch)) for name in EFFECTS]:
            job.result()


main(pathlib.Path(sys.argv[1]))
