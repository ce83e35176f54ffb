#!/usr/bin/env python3
"""Makes all sounds: make.py <output folder>. Only those are made again whose recipe changed."""
import hashlib
import json
import math
import os
import pathlib
import sys
import tempfile
from concurrent.futures import ProcessPoolExecutor

import caller
import effects
import levels
import music
import score
import waves

# In dB: music stays below what happens, and the caller above it.
MUSIC, EFFECT, VOICE = -25, -18, -16
TRIM = ['silence', 1, .003, '0.3%', 'fade', 'h', .002, 'reverse', 'silence', 1, .01, '0.2%', 'fade', 'h', .04, 'reverse']


# Each of these makes one file; wav is a name for what comes before it.

def make_effect(wav, ogg, parts):
    """Tracks go to the synthesiser, waves are computed. One channel, since only such sounds can be panned."""
    layers = []
    if tracks := [part for part in parts if isinstance(part, score.Track)]:
        played, layer = wav.with_suffix('.played.wav'), wav.with_suffix('.tracks.wav')
        score.play(tracks, effects.BEATS, played)
        levels.sox(played, layer, 'remix', 1)
        layers += ['-v', 1, layer]
    if computed := [part for part in parts if not isinstance(part, score.Track)]:
        layer = wav.with_suffix('.waves.wav')
        waves.play(computed, layer)
        layers += ['-v', .6, layer]
    levels.sox(*(['-m'] if len(layers) > 3 else []), *layers, wav)
    levels.save(wav, ogg, EFFECT, *TRIM)


def make_loop(wav, ogg, tracks, bpm, beats, level, channels=1):
    """Begins while the hall still echoes with its end, and so has no seam."""
    before = 2 * math.ceil(3 * bpm / 120)
    score.play([track.after_its_end(beats, before) for track in tracks], bpm, wav, room=.4 if channels == 2 else 0)
    start, length = (round(count * 60 / bpm * waves.RATE) for count in (before, beats))
    levels.save(wav, ogg, level, 'trim', f'{start}s', f'{length}s', 'remix', *range(1, channels + 1), loudest_moment=channels == 1)


def make_call(wav, ogg, *call):
    caller.speak(wav, *call)
    levels.save(wav, ogg, VOICE, 'rate', 22050, *TRIM, quality=3)


def recipes():
    """Name of a file, the function that makes it, and what that is told."""
    for name, loop in music.LOOPS.items():
        yield f'music/{name}', make_loop, (*loop, MUSIC, 2)
    for name, parts in effects.EFFECTS.items():
        yield f'effects/{name}', make_effect, (parts,)
    for name, tracks in effects.LOOPS.items():
        yield f'effects/{name}', make_loop, (tracks, effects.LOOP_BEATS, 1, EFFECT)
    for name, *call in caller.calls():
        yield f'caller/{name}', make_call, call


def make(job):
    function, wav, ogg, arguments = job
    ogg.parent.mkdir(parents=True, exist_ok=True)
    function(wav, ogg, *arguments)


def main(folder):
    folder.mkdir(parents=True, exist_ok=True)
    state = folder / 'made.json'
    made = json.loads(state.read_text()) if state.exists() else {}
    # The text of the tools counts too: how a note is played and trimmed is part of every recipe.
    tools = [pathlib.Path(tool).read_text() for tool in (levels.__file__, score.__file__, waves.__file__, __file__)]
    wanted, jobs = {}, []
    with tempfile.TemporaryDirectory(dir=folder) as scratch:
        for name, function, arguments in recipes():
            ogg = folder / f'{name}.ogg'
            wanted[name] = hashlib.sha1(repr((tools, function.__name__, arguments)).encode()).hexdigest()
            if made.get(name) != wanted[name] or not ogg.exists():
                jobs.append((function, pathlib.Path(scratch, name.replace('/', '-') + '.wav'), ogg, arguments))
        with ProcessPoolExecutor(os.cpu_count()) as pool:
            list(pool.map(make, jobs))
    for ogg in folder.rglob('*.ogg'):
        if ogg.relative_to(folder).with_suffix('').as_posix() not in wanted:
            ogg.unlink()
    state.write_text(json.dumps(wanted))


if __name__ == '__main__':
    main(pathlib.Path(sys.argv[1]).absolute())
