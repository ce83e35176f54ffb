"""Short sounds: what happens on the screen. A beat is a second here.

All are in C major, which goes with the music of every screen.
"""
from score import Note, Track, melody, pitch
from waves import Glide, Rush

BEATS = 60  # a minute


def notes(instrument, text, step=.08, at=0, force=100, volume=100):
    return Track(instrument, melody(text, step, force, at), volume)


def chord(instrument, names, at=0, seconds=.8, force=100, volume=100):
    return Track(instrument, [Note(at, seconds, pitch(name), force) for name in names.split()], volume)


def whoosh(seconds, rising=True):
    return [Rush(seconds, 300, 2600, 700) if rising else Rush(seconds, 900, 2200, 200, peak_at=.3)]


def sparkle(at=0, step=.045, force=80):
    return notes('celesta', 'C6 E6 G6 C7 E7 G7', step, at, force)


def fanfare(level):
    """For wins of level 1 to 5: ever more notes before a chord that is held ever longer."""
    rise = 'G4 C5 E5 G5 C6 E6 G6'.split()[:level + 2]
    end, held = len(rise) * .1, .5 + .25 * level
    return [notes('trumpet', ' '.join(rise), .1, force=100), notes('glockenspiel', ' '.join(rise), .1, force=80),
            chord('brass', 'C4 G4 C5 E5', end, held, 112), chord('timpani', 'C3', end, held, 110), chord('drums', 'crash kick', end, held, 100),
            *([sparkle(end + .1), sparkle(end + .4, .06)] if level > 2 else [])]


def wheel_clicks():
    """Twelve pins a turn: five turns in 3 s, then one that slows down within another 3 s."""
    times = [pin / 60 * 3 for pin in range(60)]
    times += [3 + 3 * (1 - (1 - pin / 12) ** (1 / 3)) for pin in range(12)]
    return [Track('drums', [Note(t, .03, pitch('claves'), 70 + 30 * (i % 2)) for i, t in enumerate(times)]),
            Track('woodblock', [Note(t, .03, pitch('G5'), 80) for t in times])]


EFFECTS = {
    # Buttons
    'button': [Glide(.07, 420, 760, .5), notes('marimba', 'C6', force=60)],
    'play': [notes('marimba', 'C5 G5 C6!', .06), notes('glockenspiel', '. . C7', .06)],
    'back': [notes('marimba', 'G5 C5', .06, force=80)],
    'toggle': [notes('woodblock', 'C5 G5', .05), notes('marimba', '. C6', .05, force=70)],
    'bet-up': [notes('marimba', 'E5 A5', .05), Glide(.08, 500, 900, .25)],
    'bet-down': [notes('marimba', 'A5 E5', .05), Glide(.08, 900, 500, .25)],
    'select': [notes('vibraphone', 'E5 G5 C6', .06), *whoosh(.3)],
    'error': [notes('bass', 'C3 . A2:2', .1, force=110), notes('marimba', 'Eb4 . C4', .1, force=90)],

    # Panels and popups
    'show': whoosh(.38),
    'hide': whoosh(.3, rising=False),
    'slide-in': [*whoosh(.55), notes('marimba', 'C5 E5 G5', .06, .3, 60)],
    'slide-out': whoosh(.45, rising=False),
    'toaster': [Glide(.09, 500, 1000, .4), notes('vibraphone', 'G5 C6:3', .09, .05)],

    # Coins, levels, rewards
    'coin': [notes('glockenspiel', 'B5 E6:4', .07), notes('drums', 'triangle', force=70)],
    'coins-rolling': [notes('glockenspiel', 'E6 B6 E6 C7 E6 B6 F6 D7', .06, force=75)],
    'coins-done': [notes('glockenspiel', 'E6 G6 B6 E7:5', .06), chord('celesta', 'E5 B5', .18, .6)],
    'reward': [sparkle(), chord('harp', 'C5 E5 G5 C6', .2, 1), notes('horns', 'G4 C5:5', .15, .1, 90)],
    'collect': [notes('harp', 'G5 C6 E6 G6', .05), notes('glockenspiel', '. . . C7:4', .05)],
    'level-up': [notes('trumpet', 'C5 C5 G5:2 C6:6', .11, force=105), notes('glockenspiel', 'C6 E6 G6 C7:5', .11, .2),
                 chord('brass', 'C4 E4 G4', .44, .8), chord('drums', 'crash', .44)],
    'unlock': [notes('drums', 'block low_block', .07), notes('harp', 'C5 E5 G5 B5 D6 G6', .05, .18), chord('halo', 'C5 G5', .3, 1, 90)],
    'goal': [notes('xylophone', 'G5 C6 E6', .07), notes('trumpet', 'G5:4', .1, .2, 90), sparkle(.25)],
    'merge': [Glide(.3, 300, 900, .3), notes('glockenspiel', 'C6 G6 C7:4', .06, .22)],

    # Packs and boxes
    'pack-open': [Rush(.25, 800, 5000, 3000, .6), notes('harp', 'C5 D5 E5 G5 A5 C6 D6 E6 G6', .04, .15), chord('crystal', 'C6 G6', .5, .8, 90)],
    'card-in': [Rush(.2, 600, 3500, 1500, .5), notes('marimba', 'G5', .1, .12, 80)],
    'card-out': [Rush(.18, 1500, 3000, 500, .5)],
    'pack-done': [notes('harp', 'C5 E5 G5 C6 E6', .06), chord('vibraphone', 'C5 E5 G5 C6', .3, 1.1)],
    'duplicate': [notes('marimba', 'E5 E5 C6:3', .09), notes('glockenspiel', '. . G6:3', .09, force=70)],
    'box-open': [notes('drums', 'low_block', force=110), Glide(.25, 250, 700, .35), sparkle(.15), chord('harp', 'C5 G5 E6', .4, .9)],

    # A round
    'countdown': [notes('marimba', 'G5!'), notes('woodblock', 'G5'), Glide(.12, 780, 770, .3)],
    'start': [notes('trumpet', 'C5 G5 C6:5', .09, force=108), chord('drums', 'crash kick', .18), chord('brass', 'C4 E4 G4', .18, .5)],
    'daub': [Glide(.07, 300, 620, .7), notes('marimba', 'E5!', force=96), notes('drums', 'block', force=70)],
    'cell-bingo': [notes('glockenspiel', 'G6:2', .07, force=90), Glide(.1, 600, 1200, .3)],
    'bingo-1': [notes('glockenspiel', 'C6 E6 G6 C7:4', .08), notes('trumpet', 'C5 E5 G5 C6:5', .08), chord('drums', 'crash', .24)],
    'bingo-2': [notes('glockenspiel', 'C6 E6 G6 C7 E7:4', .075), notes('trumpet', 'C5 E5 G5 C6 E6:6', .075), chord('brass', 'C4 G4 E5', .3, .8), chord('drums', 'crash kick', .3)],
    'bingo-3': [notes('glockenspiel', 'C6 E6 G6 C7 E7 G7:4', .07), notes('trumpet', 'C5 E5 G5 C6 E6 G6:7', .07), chord('brass', 'C4 G4 C5 E5', .35, 1), chord('drums', 'crash kick', .35), sparkle(.5)],
    'bingo-mega': fanfare(4),
    'power-fill': [Glide(.16, 400, 800, .35), notes('synth_bass', 'C4', .1, force=60)],
    'power-full': [Glide(.3, 300, 1500, .3), notes('square', 'C5 G5 C6 G6', .05, force=50, volume=70), notes('glockenspiel', 'C7:5', .08, .2)],
    'power-daub': [Rush(.3, 400, 4000, 1200, .4), notes('vibraphone', 'E5 B5 E6:4', .07, .1)],
    'power-bingo': [Rush(.2, 1000, 6000, 2000, .5), chord('orchestra_hit', 'C4', .1, .3, 80, 80), sparkle(.18)],
    'power-tile': [notes('pan_flute', 'G5 C6:3', .07, force=90), notes('glockenspiel', '. . E6 G6:3', .06)],
    'xp': [notes('celesta', 'E6 G6 C7:3', .06), Glide(.12, 700, 1300, .2)],
    'gem': [notes('crystal', 'G6:4', .08, force=100), notes('glockenspiel', 'D7 G7:4', .06, .03, 85)],
    'mastery': [notes('bells', 'C6:4', .1, force=80), notes('harp', 'G5 C6 E6', .05)],
    'bonus': [notes('calliope', 'C6 A5 C6 E6:4', .08, force=95), notes('drums', 'snare snare snare crash', .08, force=80)],
    'pass': [Rush(.16, 900, 3000, 1400, .35)],
    'pop': [Glide(.05, 900, 300, .8), Rush(.08, 2500, 5000, 1500, .7, peak_at=.1)],
    'tick': [notes('drums', 'claves', force=90)],
    'reel-start': [Rush(.25, 200, 1200, 900, .4, peak_at=.8), notes('woodblock', 'C5 E5 G5', .05)],
    'reel-stop': [notes('drums', 'low_block', force=120), notes('bass', 'G2', force=110), notes('marimba', 'C5!', .08)],
    'round-end': fanfare(2),

    # The hero
    'hero-in': [Glide(.35, 250, 620, .3), notes('whistle', 'G5 C6:3', .12, .15, 90)],
    'hero-out': [Glide(.35, 620, 220, .3), notes('whistle', 'C6 G5:2', .12, .05, 80)],
    'hero-cheer': [notes('whistle', 'G5 C6 G5 E6:4', .09, force=96), notes('drums', 'clap . clap clap', .09), sparkle(.3)],

    # Great wins, from good to incredible
    'win-1': fanfare(1), 'win-2': fanfare(2), 'win-3': fanfare(3), 'win-4': fanfare(4), 'win-5': fanfare(5),

    # Bonus games
    'wheel-spin': wheel_clicks(),
    'wheel-win': [notes('trumpet', 'G5 G5 C6:5', .1, force=108), notes('glockenspiel', 'G6 C7 E7 G7:3', .07, .2), chord('drums', 'crash kick', .2), chord('brass', 'C4 E4 G4', .2, .8)],
    'wheel-lose': [notes('muted_trumpet', 'E5:2 Eb5:2 D5:2 C#5:5', .13, force=95)],
    'splash': [sparkle(0, .07), chord('halo', 'C4 G4 E5', .1, 1.6, 90), notes('harp', 'C5 E5 G5 B5 D6 G6 C7', .07, .2), chord('bells', 'C5', .7, 1, 80)],
}

# Sounds that repeat until they are stopped, and the seconds after which they start again
LOOPS = {
    'reel-spin': ([notes('marimba', 'C5 E5 G5 E5 D5 F5 A5 F5', .06, force=62), notes('drums', 'shaker shaker shaker shaker shaker shaker shaker shaker', .06, force=50)], .48),
    'coins-rolling': (EFFECTS.pop('coins-rolling'), .48),
    'payout-spin': ([notes('glockenspiel', 'C6 E6 G6 B6 D6 F6 A6 C7', .06, force=70), notes('woodblock', 'C6 . C6 . C6 . C6 .', .06, force=60)], .48),
}
