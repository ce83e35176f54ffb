"""Short sounds: what happens on the screen. A beat is a second here.

All are made of C, D, E, G and A, which go with the music of every screen; only what goes wrong sounds wrong.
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


def jackpot_bell(seconds):
    """The bell of a machine that pays out: nothing else in the game rings so."""
    return notes('glockenspiel', 'E7 C7 ' * round(seconds / .09), .045, force=78)


def wheel_clicks():
    """Ten pins a second for 3 s, then ever fewer within another 3 s, and ever softer."""
    times = [pin / 10 for pin in range(30)] + [3 + 3 * (1 - (1 - pin / 10) ** (1 / 2.5)) for pin in range(10)]
    return [Track('marimba', [Note(t, .05, pitch('E4' if i % 3 else 'A4'), round(88 - 6 * t)) for i, t in enumerate(times)]),
            Track('drums', [Note(t, .03, pitch('low_block'), round(60 - 5 * t)) for t in times], 70)]


EFFECTS = {
    # Buttons
    'button': [Glide(.07, 420, 760, .5), notes('marimba', 'C6', force=60)],
    'play': [notes('drums', 'block'), notes('xylophone', 'C5! G5 C6!', .06), notes('glockenspiel', '. . C7:4', .06)],
    'back': [notes('marimba', 'G5 C5', .06, force=80)],
    'toggle': [notes('woodblock', 'C5 G5', .05), notes('marimba', '. C6', .05, force=70)],
    'bet-up': [notes('marimba', 'E5 A5', .05), Glide(.08, 500, 900, .25)],
    'bet-down': [notes('marimba', 'A5 E5', .05), Glide(.08, 900, 500, .25)],
    'select': [notes('drums', 'block', force=70), notes('marimba', 'E5! G5 C6', .06), notes('vibraphone', '. . C6:3', .06)],

    # Panels and popups
    'show': whoosh(.38),
    'hide': whoosh(.3, rising=False),
    'slide-in': [*whoosh(.55), notes('marimba', 'C5 E5 G5', .06, .3, 60)],
    'slide-out': whoosh(.45, rising=False),
    'toaster': [Glide(.09, 500, 1000, .4), notes('vibraphone', 'G5 C6:3', .09, .05)],

    # Coins, levels, rewards
    'coin': [notes('glockenspiel', 'A5 E6:4', .07), notes('drums', 'triangle', force=70)],
    'coins-done': [notes('glockenspiel', 'E6 G6 A6 E7:5', .06), chord('celesta', 'E5 A5', .18, .6)],
    'reward': [sparkle(), chord('harp', 'C5 E5 G5 C6', .2, 1), notes('horns', 'G4 C5:5', .15, .1, 90)],
    'collect': [notes('harp', 'G5 C6 E6 G6', .05), notes('glockenspiel', '. . . C7:4', .05)],
    'level-up': [notes('trumpet', 'C5 C5 G5:2 C6:6', .11, force=105), notes('glockenspiel', 'C6 E6 G6 C7:5', .11, .2),
                 chord('brass', 'C4 E4 G4', .44, .8), chord('drums', 'crash', .44)],
    'unlock': [notes('drums', 'block low_block', .07), notes('harp', 'C5 E5 G5 A5 D6 G6', .05, .18), chord('bells', 'C5 G5', .45, 1, 80)],
    'goal': [notes('xylophone', 'G5 C6 E6', .07), notes('trumpet', 'G5:4', .1, .2, 90), sparkle(.25)],
    'purchase': [notes('drums', 'low_block . triangle', .07, force=110), notes('bells', 'E6:5', .1, .14, 90), notes('glockenspiel', 'G6 C7 E7 G7:4', .05, .2),
                 chord('harp', 'C5 E5 G5 C6', .4, 1), chord('vibraphone', 'C5 G5', .4, 1, 80)],
    'set-done': [notes('harp', 'C4 G4 C5 E5 G5 C6 E6 G6', .045), notes('horns', 'G4 C5 E5 G5:9', .12, .3, 102), chord('choir', 'C5 E5 G5', .65, 1.4, 95),
                 chord('bells', 'C6', .66, 1.2, 80), sparkle(.75, .06)],
    # A star for each of a dauber's ten levels, then paper flies
    'last-level': [notes('glockenspiel', 'C5 D5 E5 G5 A5 C6 D6 E6 G6 A6', .12, force=96), notes('xylophone', 'C4 D4 E4 G4 A4 C5 D5 E5 G5 A5', .12, force=90),
                   notes('trumpet', 'G5 A5 C6:2 A5 C6:8', .09, 1.2, 108), chord('brass', 'C4 G4 C5 E5', 1.65, 1), chord('drums', 'crash kick', 1.2),
                   chord('drums', 'crash', 1.65), sparkle(1.7, .06)],
    'season': [notes('timpani', 'C3 C3 C3 C3 C3 C3 C3 C3 C3 C3 C3 C3!', .05, force=84), notes('trumpet', 'C5 E5 G5:2 E5 G5:8', .1, .55, 106), chord('brass', 'C4 G4 C5', .95, 1),
               chord('drums', 'crash kick', .95)],
    'race': [notes('bells', 'G5:2 G5:2', .16, force=100), notes('drums', 'snare snare snare snare crash', .08, .3, 84), notes('whistle', 'C6 E6 G6:5', .1, .62, 92),
             chord('brass', 'C4 G4 E5', .62, .9), notes('accordion', 'C5 E5 G5 C6:4', .1, .62, 88)],
    # As long as a path or a mountain fills
    'merge': [Glide(.3, 300, 900, .3), notes('glockenspiel', 'C6 G6 C7:4', .06, .22),
              notes('marimba', 'C5 E5 G5 E5 G5 A5 G5 A5 C6 A5 C6 D6 C6 D6 E6 D6 E6 G6 E6 G6 A6!', .11, .5, 72),
              notes('celesta', 'C6 . . G6 . . A6 . . C7 . . D7 . . E7 . . G7:5', .11, .5, 58)],

    # Packs and boxes
    'pack-open': [Rush(.25, 800, 5000, 3000, .6), notes('harp', 'C5 D5 E5 G5 A5 C6 D6 E6 G6', .04, .15), chord('music_box', 'C6 G6', .5, .8, 90)],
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
    'bingo-1': [notes('glockenspiel', 'C6 E6 G6:4', .08), notes('marimba', 'C5 E5 G5 C6!', .08), notes('trumpet', '. . G5 C6:5', .08, force=84)],
    'bingo-2': [notes('glockenspiel', 'E6 G6 C7 E7:4', .075), notes('trumpet', 'E5 G5 C6 E6:6', .075), chord('horns', 'C4 G4 E5', .22, .8), chord('drums', 'crash', .22)],
    'bingo-3': [notes('xylophone', 'G5 A5 C6 D6 E6 G6', .06), notes('trumpet', 'G5:2 C6:2 E6:2 G6:8', .06), chord('brass', 'C4 G4 C5 E5', .36, 1), chord('drums', 'crash kick', .36), sparkle(.5)],
    'bingo-mega': [notes('harp', 'C4 E4 G4 A4 C5 E5 G5 A5 C6 E6 G6 A6', .03), chord('bells', 'C5 G5', .36, 1.4), chord('organ', 'C4 G4 C5 E5 G5', .36, 1.3, 90),
                   notes('trumpet', 'G5 C6 E6:2 C6 E6 G6:8', .09, .36, 110), chord('drums', 'crash kick', .36), sparkle(.8, .06)],
    'power-fill': [Glide(.16, 400, 800, .35), notes('synth_bass', 'C4', .1, force=60)],
    'power-full': [Glide(.3, 300, 1500, .3), notes('ocarina', 'C5 G5 C6 G6', .05, force=80), notes('glockenspiel', 'C7:5', .08, .2)],
    'power-daub': [Rush(.3, 400, 4000, 1200, .4), notes('vibraphone', 'E5 A5 E6:4', .07, .1)],
    'power-bingo': [Rush(.2, 1000, 6000, 2000, .5), chord('orchestra_hit', 'C4', .1, .3, 80, 80), sparkle(.18)],
    'xp': [notes('celesta', 'E6 G6 C7:3', .06), Glide(.12, 700, 1300, .2)],
    'gem': [notes('music_box', 'G6:4', .08, force=100), notes('glockenspiel', 'D7 G7:4', .06, .03, 85)],
    'mastery': [notes('bells', 'C6:4', .1, force=80), notes('harp', 'G5 C6 E6', .05)],
    'bonus': [notes('accordion', 'C6 A5 C6 E6:4', .08, force=95), notes('piccolo', 'C6 A5 C6 E6:4', .08), notes('drums', 'snare snare snare crash', .08, force=80)],
    'pass': [Rush(.16, 900, 3000, 1400, .35)],
    'pop': [Glide(.05, 900, 300, .8), Rush(.08, 2500, 5000, 1500, .7, peak_at=.1)],
    'reel-start': [Rush(.25, 200, 1200, 900, .4, peak_at=.8), notes('woodblock', 'C5 E5 G5', .05)],
    'reel-stop': [notes('drums', 'low_block', force=120), notes('bass', 'G2', force=110), notes('marimba', 'C5!', .08)],
    'round-end': [notes('strings', 'G4 C5 D5 E5 G5:10', .08, force=100), notes('flute', 'G5 C6 D6 E6 G6:8', .08), chord('horns', 'C4 E4 G4', .32, 1), notes('timpani', 'G2 . G2 . C3:8', .08)],

    # The hero
    'hero-in': [Glide(.35, 250, 620, .3), notes('whistle', 'G5 C6:3', .12, .15, 90)],
    'hero-out': [Glide(.35, 620, 220, .3), notes('whistle', 'C6 G5:2', .12, .05, 80)],
    'hero-cheer': [notes('whistle', 'G5 C6 G5 E6:4', .09, force=96), notes('drums', 'clap . clap clap', .09), sparkle(.3)],

    # Great wins, from good to incredible: each higher than the last, and played by more
    'win-1': [notes('marimba', 'C5 E5 G5 C6!', .1), notes('pizzicato', 'C4 E4 G4 C5', .1), chord('vibraphone', 'C5 E5 G5', .4, .8)],
    'win-2': [notes('clarinet', 'E5 G5 A5 C6 D6 E6:6', .09, force=100), notes('xylophone', 'E5 G5 A5 C6 D6 E6!', .09),
              chord('horns', 'C4 G4 E5', .45, .9), chord('drums', 'tambourine kick', .45)],
    'win-3': [notes('trumpet', 'G5 G5 G5 C6:2 E6:8', .1, force=106), chord('brass', 'C4 G4 C5 E5', .5, 1.1), chord('drums', 'crash kick', .5),
              sparkle(.6)],
    'win-4': [notes('timpani', 'C3 C3 C3 C3 C3 C3 C3 C3 C3!', .07), notes('strings', 'C5 D5 E5 G5 A5 C6 D6 E6 G6:18', .07, force=110),
              notes('trumpet', 'C6 E6 G6:10', .12, .56, 110), chord('brass', 'C4 E4 G4 C5 E5', .56, 1.5, 110), chord('drums', 'crash kick', .56),
              sparkle(.8), sparkle(1.2, .06)],
    'win-5': [chord('orchestra_hit', 'C4', 0, .4, 90), chord('bells', 'C5 G5', .05, 2), notes('piccolo', 'C6 D6 E6 G6 A6 C7 A6 C7:20', .08, .2, 100),
              notes('trumpet', 'G5 C6 E6 G6:2 E6 G6:12', .12, .2, 112), chord('brass', 'C4 G4 C5 E5 G5', 1, 1.8, 115),
              chord('choir', 'C5 E5 G5 C6', .8, 2.2, 110), chord('drums', 'crash kick'), chord('drums', 'crash kick', 1), sparkle(1.2), sparkle(1.6, .06)],

    # Jackpots: the larger, the longer the bell rings
    'jackpot-1': [jackpot_bell(.9), notes('trumpet', 'G5 C6 E6:6', .12, .1, 102), chord('horns', 'C4 G4 E5', .34, .8), chord('drums', 'crash', .34)],
    'jackpot-2': [jackpot_bell(1.5), notes('trumpet', 'G5 G5 C6:2 E6 C6 G6:8', .12, .1, 108), chord('brass', 'C4 G4 C5 E5', .82, 1), chord('drums', 'crash kick', .1),
                  chord('drums', 'crash kick', .82)],
    'jackpot-3': [jackpot_bell(2.6), notes('trumpet', 'C5 G5 C6:2 G5 C6 E6:2 C6 E6 G6:14', .11, .1, 112), chord('brass', 'C4 G4 C5 E5 G5', 1.2, 1.7, 115),
                  chord('choir', 'C5 E5 G5 C6', 1.2, 1.9, 108), chord('drums', 'crash kick', .1), chord('drums', 'crash kick', .54), chord('drums', 'crash kick', 1.2), sparkle(1.5, .06)],

    # Bonus games
    'wheel-spin': wheel_clicks(),
    'wheel-win': [notes('trumpet', 'G5 G5 C6:5', .1, force=108), notes('glockenspiel', 'G6 C7 E7 G7:3', .07, .2), chord('drums', 'crash kick', .2), chord('brass', 'C4 E4 G4', .2, .8)],
    'wheel-lose': [notes('muted_trumpet', 'E5:2 Eb5:2 D5:2 C#5:5', .13, force=95)],
    'splash': [sparkle(0, .07), chord('choir', 'C4 G4 E5', .1, 1.6, 90), notes('harp', 'C5 E5 G5 A5 D6 G6 C7', .07, .2), chord('bells', 'C5', .7, 1, 80)],
}

# Sounds that repeat until they are stopped: twelve notes in 0.64 s. That is a whole number of the blocks in which the
# synthesiser computes, so that each time is like the last.
LOOP_BEATS = 60 / .64
LOOPS = {
    'reel-spin': [notes('marimba', 'C5 E5 G5 E5 D5 G5 A5 G5 E5 A5 C6 A5', 1 / 12, force=62), notes('drums', 'shaker ' * 12, 1 / 12, force=50)],
    'coins-rolling': [notes('glockenspiel', 'E6 A6 E6 C7 E6 A6 E6 D7 E6 G6 E6 C7', 1 / 12, force=75)],
    'payout-spin': [notes('glockenspiel', 'C6 E6 G6 A6 D6 E6 A6 C7 E6 G6 A6 D7', 1 / 12, force=70), notes('woodblock', 'C6 . . ' * 4, 1 / 12, force=60)],
}
