"""The tunes: chords, a melody, and patterns that play along with the chords."""
from dataclasses import dataclass, replace

from score import Note, Track, melody, pitch

CHORDS = {'': (0, 4, 7), 'm': (0, 3, 7), '7': (0, 4, 7, 10), 'm7': (0, 3, 7, 10), 'maj7': (0, 4, 7, 11), 'sus': (0, 5, 7)}
# What each eighth of a bar adds to the force of its notes: a bar leans on its first and third beat.
LEANING = 10, -6, 1, -3, 6, -6, 3, -2


def chords(text, octave=4):
    """'C Am7 G7' as pitches, root first, one chord a bar. Notes above the octave's G come from below: from chord to chord
    each voice takes a step or stays."""
    out, top = [], pitch(f'G{octave}')
    for name in text.replace('|', ' ').split():
        root = name[:2] if name[1:2] in ('#', 'b') else name[:1]
        out.append([top - (top - pitch(f'{root}{octave}') - step) % 12 for step in CHORDS[name[len(root):]]])
    return out


def along(progression, pattern, step=.5, force=80, octaves=0, held=.9, order=sorted):
    """A pattern for each bar of four beats: digits are notes of its chord from below (3 is the lowest again, an octave up
    in chords of three), * is the whole chord, a full stop rests. Several patterns take turns."""
    notes = []
    patterns = pattern.split()
    for bar, chord in enumerate(map(order, progression)):
        for i, sign in enumerate(patterns[bar % len(patterns)]):
            if sign == '.':
                continue
            pitches = chord if sign == '*' else [chord[int(sign) % len(chord)] + 12 * (int(sign) // len(chord))]
            notes += [Note(bar * 4 + i * step, step * held, p + 12 * octaves, force) for p in pitches]
    return notes


def bass(progression, pattern, force=86, held=.8):
    """The same two octaves lower, where 0 is the chord's root, 1 its third and 2 its fifth."""
    return along(progression, pattern, force=force, octaves=-2, held=held, order=list)


def drums(bars, step=.5, **lines):
    """kick='x...x...' for each bar of four beats: x beats, o beats softly."""
    return [Note(bar * 4 + i * step, .1, pitch(drum), 96 if sign == 'x' else 58)
            for drum, line in lines.items() for bar in range(bars) for i, sign in enumerate(line.split()[bar % len(line.split())])
            if sign != '.']


def fills(bars):
    """The last beat of every eighth bar leads on to the next part."""
    return [Note(bar * 4 + 3 + i / 4, .1, pitch(drum), 70 + 8 * i) for bar in range(7, bars, 8)
            for i, drum in enumerate(('bongo', 'bongo', 'low_bongo', 'low_conga'))]


def leaning(tracks):
    return [replace(track, notes=[replace(note, force=max(1, min(127, note.force + LEANING[int(note.start * 2) % 8])))
                                  for note in track.notes]) for track in tracks]


def later(notes, bars):
    return [Note(note.start + bars * 4, note.length, note.pitch, note.force) for note in notes]


def lobby():
    """A lazy afternoon on the island: plucked guitar, marimba, and steel drums that answer."""
    verse, bridge = chords('C G Am F C Em F G'), chords('F G Em Am Dm G C G')
    song = verse + verse + bridge + verse
    first = melody('''E5:2 G5:2 E5 D5 C5:2 | D5:3 B4 D5:2 G5:2 | C5:3 D5 E5 C5 A4:2 | A4:2 C5:2 F5:2 E5 D5
                      E5:2 G5:2 C6:2 B5 A5 | G5:3 E5 B4:2 E5:2 | A5:2 G5 F5 E5 F5 A5:2 | G5:4 . D5 G5:2''', force=88)
    answer = melody('''. . . . . . G5 A5 | B5:2 . . . . . . | . . . . . . E5 G5 | A5:2 . . . . . . |
                       . . . . . . E5 G5 | B5:2 . . . . . . | . . . . . . C6 A5 | B5:2 G5:2 D5:4''', force=76)
    second = melody('''A5:3 C6 A5:2 F5:2 | B5:3 D6 B5:2 G5:2 | G5:3 B5 G5:2 E5:2 | A5:4 E5:2 C5:2
                       F5:2 E5 D5 F5:2 A5:2 | G5:3 F5 D5:2 B4:2 | C5:3 E5 G5:2 E5:2 | D5:4 . G4 B4 D5''', force=84)
    return [
        Track('nylon_guitar', along(song, '0.2*.2*. 0.2*.21*', force=66), 92, 40),
        Track('marimba', first + later(first, 8) + later(first, 24), 108, 70),
        Track('steel_drums', later(answer, 8) + later(second, 16) + later(answer, 24), 78, 92),
        Track('flute', later(second, 16), 52, 30),
        Track('bass', bass(song, '0..02.2. 0..02.1.'), 98),
        Track('strings', later(along(bridge, '*', 4, force=50, held=1), 16), 50),
        Track('drums', drums(32, kick='x...x...', rim='..x...x.', shaker='xoxoxoxo', low_conga='......x. ...o..xx'), 84),
    ], 108, 32 * 4


def fair():
    """The bonus games: a barrel organ that winks."""
    verse, bridge = chords('F F C7 C7 C7 C7 F F'), chords('Bb F C7 F Bb F G7 C7')
    song = verse + bridge + verse
    first = melody('''A5 G#5 A5 C6:2 A5 F5 . | A5 G#5 A5 F5:2 C5 . . | G5 F#5 G5 Bb5:2 G5 E5 . | G5 F#5 G5 E5:2 C5 . .
                      E5 F5 G5 A5 Bb5 A5 G5 E5 | D5 E5 F5 G5 E5:2 C5:2 | F5 A5 C6 A5 F5:2 C5:2 | F5:2 C5:2 F5:2 . .''', force=84)
    second = melody('''D6:3 C6 Bb5:2 F5:2 | C6:3 Bb5 A5:2 F5:2 | G5 A5 Bb5 G5 E5:2 G5:2 | A5:4 F5:2 A5:2
                       D6:3 C6 Bb5:2 F5:2 | C6:3 Bb5 A5:2 F5:2 | B5:2 G5:2 D6:2 B5:2 | C6:2 Bb5 A5 G5 F5 E5 D5''', force=84)
    return [
        Track('ocarina', first + later(first, 16), 74, 70),
        Track('accordion', along(song, '..*...*.', force=62, held=.5), 78, 44),
        Track('clarinet', later(second, 8), 90, 60),
        Track('glockenspiel', along(song, '........ ....2345', force=52, octaves=1), 62, 100),
        Track('trombone', bass(song, '0...2...', held=1.6), 88),
        Track('drums', drums(24, kick='x...x...', snare='..o...o. ..o...oo', tambourine='..x...x.'), 82),
    ], 132, 24 * 4


# ---------- rounds

@dataclass
class Stage:
    """What makes the music of a stage: eight bars each of verse and bridge, with a riff that leaves room for the caller
    and a tune; who plays them, the chords and what lies below; and its beat, in sixteenths."""
    bpm: int
    verse: str
    riff: str
    bridge: str
    tune: str
    lead: str
    second: str
    colour: str
    carpet: str
    beat: dict


def playing(stage):
    """48 bars, of which some rest: only then is it no burden to hear them for half an hour. A round takes 56 to 78 seconds,
    so the tune comes early."""
    verse, bridge = chords(stage.verse), chords(stage.bridge)
    rest = verse[:4]
    song = verse + bridge + rest + verse + bridge + verse + rest
    riff, tune = melody(stage.riff, force=82), melody(stage.tune, force=78)
    answer, waves = along(verse, '....0.12 ....2.10', force=60, octaves=1), along(bridge, '0.1.2.1.', force=56, octaves=1)
    return [
        Track(stage.lead, riff + later(tune, 8) + later(riff, 36), 104, 74),
        Track(stage.second, later(waves, 8) + later(riff, 20) + later(tune, 28) + later(answer, 36), 84, 92),
        Track(stage.colour, along(song, '..*...*. ..*..*.*', force=62, held=.5), 76, 38),
        Track(stage.carpet, later(along(bridge, '*', 4, force=50, held=1), 8) + later(along(verse, '*', 4, force=46, held=1), 20)
              + later(along(bridge, '*', 4, force=46, held=1), 28), 50),
        Track('bass', bass(song, '0.00..3. 0.00.23.', force=88, held=.7), 100),
        Track('drums', drums(48, .25, **stage.beat) + fills(48), 82),
    ], stage.bpm, 48 * 4


# All are in keys that go with C, D, E, G and A, of which the effects are made.
STAGES = {
    'coconut-cove': Stage(
        112, 'C C F G C Am F G', '''G5 . E5 G5 . C6 . . | . . . . G5 E5 D5 C5 | A5 . F5 A5 . C6 . . | B5 A5 G5 . D5 . . .
                                    G5 . E5 G5 . C6 . . | . . . . C6 B5 A5 E5 | F5 A5 . C6 . A5 F5 . | G5:2 D5 G5 . . . .''',
        'F G Em Am F G C C', '''A5:3 F5 C6:2 A5:2 | B5:3 G5 D6:2 B5:2 | G5:2 B5 G5 E5:4 | A5:2 C6 A5 E5:4
                                F5 G5 A5:2 C6:2 A5:2 | B5 A5 G5:2 D5:4 | E5:2 G5:2 C6:4 | . . G5 E5 C5:2 . .''',
        'steel_drums', 'marimba', 'nylon_guitar', 'flute',
        dict(kick='x.....x.x.......', conga='..x..x....x..x.x', shaker='o.xoo.xoo.xoo.xo', rim='....x.......x...')),
    'castle-dream': Stage(
        104, 'G D Em Bm C G Am D', '''D5 . G5 . B5:2 A5 G5 | A5:2 F#5:2 . . . . | E5 . G5 . B5:2 G5 E5 | F#5:2 D5:2 . . . .
                                      E5 . G5 . C6:2 B5 A5 | B5:2 G5:2 . . . . | C6 B5 A5 . E5 . A5 . | F#5:2 A5:2 . . . .''',
        'Em C G D Em C D D', '''B5:3 A5 G5:2 E5:2 | G5:3 A5 G5:2 E5:2 | D5:2 G5:2 B5:2 D6:2 | A5:4 F#5:2 A5:2
                                B5:3 A5 G5:2 B5:2 | C6:3 B5 G5:2 E5:2 | A5:2 F#5:2 D5:2 F#5:2 | A5:4 . . . .''',
        'celesta', 'harp', 'pizzicato', 'strings',
        dict(kick='x.......x.......', rim='....x.......x..o', shaker='o...o...o...o.o.')),
    'magma-peak': Stage(
        126, 'Am G F G Am G F Em', '''A4 C5 E5 A5 . E5 . . | G4 B4 D5 G5 . . . . | F4 A4 C5 F5 . C5 . A4 | B4 D5 G5 . . . . .
                                      A4 C5 E5 A5 . C6 . A5 | B5 . G5 . D5 . . . | A5 . C6 A5 F5 . C5 . | E5:2 B4 E5 . . . .''',
        'Dm Am Em Am Dm Am F G', '''D5:2 F5:2 A5:2 D6:2 | C6:3 B5 A5:2 E5:2 | G5:2 E5 G5 B5:4 | A5:4 E5:2 C5:2
                                    D5:2 F5:2 A5:2 D6:2 | C6:3 D6 E6:4 | C6:2 A5 F5 C5:2 F5:2 | G5:4 . . . .''',
        'xylophone', 'vibraphone', 'muted_guitar', 'horns',
        dict(kick='x..x..x.x..x....', snare='....x.......x..o', hat='x.o.x.o.x.o.x.o.', low_conga='..o...o...o..oo.')),
    'coral-kingdom': Stage(
        108, 'Fmaj7 Dm7 Bb C Fmaj7 Am7 Bb C', '''C6 . A5 . E5:2 F5 . | . . . . D5 F5 A5 . | D6 . Bb5 . F5:2 . . | G5 E5 . . . . . .
                                                 C6 . A5 . E5:2 F5 . | . . . . G5 E5 C5 . | D5 F5 Bb5 . D6:2 . . | C6:2 G5:2 . . . .''',
        'Bb C Am Dm Gm C F F', '''D6:3 C6 Bb5:2 F5:2 | E5:2 G5:2 C6:4 | C6:3 A5 E5:4 | F5:2 A5:2 D6:4
                                  D6:3 C6 Bb5:2 G5:2 | G5:2 A5 G5 E5:2 C5:2 | F5:2 A5:2 C6:4 | A5:4 . . . .''',
        'vibraphone', 'harp', 'nylon_guitar', 'strings',
        dict(kick='x.....x...x.....', rim='....x..x....x...', cabasa='x.oxx.oxx.oxx.ox')),
    'aurora-bay': Stage(
        100, 'Em C G D Em C Am D', '''E5 G5 B5 . G5 B5 E6 . | . . . . C6 B5 G5 . | D5 G5 B5 . G5 B5 D6 . | A5 . F#5 . . . . .
                                      E5 G5 B5 . G5 B5 E6 . | . . . . E6 D6 C6 G5 | A5 C6 E6 . C6 . A5 . | A5:2 F#5 D5 . . . .''',
        'C D Em G Am C D D', '''G5:3 A5 G5:2 E5:2 | F#5:3 G5 A5:4 | B5:3 A5 G5:2 E5:2 | D5:2 G5:2 B5:4
                                C6:3 B5 A5:2 E5:2 | G5:2 C6:2 E6:4 | D6:2 A5:2 F#5:2 A5:2 | D5:4 . . . .''',
        'music_box', 'pizzicato', 'guitar', 'strings',
        dict(kick='x.........x.....', rim='........x.......', triangle='x...............', shaker='o.o.x.o.o.o.x.oo')),
}


LOOPS = {'lobby': lobby(), 'bonus': fair()}
LOOPS.update({f'round-{name}': playing(stage) for name, stage in STAGES.items()})
LOOPS = {name: (leaning(tracks), *time) for name, (tracks, *time) in LOOPS.items()}
