"""The tunes: chords, a melody, and patterns that play along with the chords."""
from score import Note, Track, melody, pitch

CHORDS = {'': (0, 4, 7), 'm': (0, 3, 7), '7': (0, 4, 7, 10), 'm7': (0, 3, 7, 10), 'maj7': (0, 4, 7, 11), 'sus': (0, 5, 7)}


def chords(text, octave=4):
    """'C Am7 G7' as pitches, one chord a bar; the notes above the octave's G come from below, so that all lie close."""
    out = []
    for name in text.replace('|', ' ').split():
        root = name[:2] if name[1:2] in ('#', 'b') else name[:1]
        base = pitch(f'{root}{octave}')
        out.append([base + step - 12 * (base > pitch(f'G{octave}')) for step in CHORDS[name[len(root):]]])
    return out


def along(progression, pattern, step=.5, force=80, octaves=0, held=.9):
    """A pattern for each bar of four beats: digits are notes of its chord from below (3 is the root again, an octave up
    in chords of three), * is the whole chord, a full stop rests. Several patterns take turns."""
    notes = []
    patterns = pattern.split()
    for bar, chord in enumerate(progression):
        for i, sign in enumerate(patterns[bar % len(patterns)]):
            if sign == '.':
                continue
            pitches = chord if sign == '*' else [chord[int(sign) % len(chord)] + 12 * (int(sign) // len(chord))]
            accent = 8 if i * step % 1 == 0 else 0
            notes += [Note(bar * 4 + i * step, step * held, p + 12 * octaves, force + accent) for p in pitches]
    return notes


def drums(bars, step=.5, **lines):
    """kick='x...x...' for each bar of four beats: x beats, o beats softly."""
    return [Note(bar * 4 + i * step, .1, pitch(drum), 96 if sign == 'x' else 58)
            for drum, line in lines.items() for bar in range(bars) for i, sign in enumerate(line.split()[bar % len(line.split())])
            if sign != '.']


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
        Track('bass', along(song, '0..02.2. 0..02.1.', octaves=-2, force=84), 98),
        Track('strings', later(along(bridge, '*', 4, force=50, held=1), 16), 50),
        Track('drums', drums(32, kick='x...x...', rim='..x...x.', shaker='xoxoxoxo', low_conga='......x. ...o..xx'), 84),
    ], 108, 32 * 4


def playing(lead='vibraphone', second='pizzicato', colour='clean_guitar', carpet='strings', beat='clap'):
    """A round: brisk and light, with gaps in which the caller is heard. Each stage has instruments of its own."""
    verse, bridge = chords('G G C D Em C Am D'), chords('C D G Em C D Am D')
    song = verse + verse + bridge
    riff = melody('''D5 . B4 D5 . G5 . . | . . . . A4 B4 D5 . | E5 . C5 E5 . G5 . . | F#5 E5 D5 . . . . .
                     G5 F#5 E5 . B4 . . . | . . . . G4 B4 C5 . | C5 D5 E5 . A5 . G5 . | F#5 . D5 . . . . .''', force=82)
    reply = melody('''. . . . . . . . | D5:2 G5:2 B5:2 . . | . . . . . . . . | A5:2 F#5:2 D5:2 . .
                      . . . . . . . . | E5:2 G5:2 C6:2 . . | . . . . . . . . | A5:2 D5:2 F#5:2 . .''', force=72)
    tune = melody('''E5:3 G5 C6:2 G5:2 | F#5:3 A5 D6:4 | B5:3 A5 G5:2 D5:2 | E5:4 . B4 D5 E5
                     E5:3 G5 C6:2 G5:2 | F#5:3 A5 D6:2 E6:2 | C6:2 A5:2 E5:2 A5:2 | F#5:4 . . . .''', force=78)
    return [
        Track(colour, along(song, '..*...*. ..*..*.*', force=62, held=.5), 76, 36),
        Track(lead, riff + later(riff, 8) + later(tune, 16), 104, 74),
        Track(second, later(reply, 8) + along(song[:8], '0.1.2.1.', force=56, octaves=1)
              + later(along(bridge, '0121', 1, force=60, octaves=1), 16), 80, 94),
        Track('bass', along(song, '0.00..3. 0.00.23.', octaves=-2, force=88, held=.7), 100),
        Track(carpet, later(along(verse + bridge, '*', 4, force=46, held=1), 8), 50),
        Track('drums', drums(24, .25, kick='x.....x.x....... x.....x.x..x....', hat='..x...x...x...x.', shaker='o.xoo.xoo.xoo.xo')
              + drums(24, .25, **{beat: '....x.......x...'}), 84),
    ], 122, 24 * 4


def fair():
    """The bonus games: a barrel organ that winks."""
    verse, bridge = chords('F F C7 C7 C7 C7 F F'), chords('Bb F C7 F Bb F G7 C7')
    song = verse + bridge + verse
    first = melody('''A5 G#5 A5 C6:2 A5 F5 . | A5 G#5 A5 F5:2 C5 . . | G5 F#5 G5 Bb5:2 G5 E5 . | G5 F#5 G5 E5:2 C5 . .
                      E5 F5 G5 A5 Bb5 A5 G5 E5 | D5 E5 F5 G5 E5:2 C5:2 | F5 A5 C6 A5 F5:2 C5:2 | F5:2 C5:2 F5:2 . .''', force=84)
    second = melody('''D6:3 C6 Bb5:2 F5:2 | C6:3 Bb5 A5:2 F5:2 | G5 A5 Bb5 G5 E5:2 G5:2 | A5:4 F5:2 A5:2
                       D6:3 C6 Bb5:2 F5:2 | C6:3 Bb5 A5:2 F5:2 | B5:2 G5:2 D6:2 B5:2 | C6:2 Bb5 A5 G5 F5 E5 D5''', force=84)
    return [
        Track('calliope', first + later(first, 16), 74, 70),
        Track('accordion', along(song, '..*...*.', force=62, held=.5), 78, 44),
        Track('clarinet', later(second, 8), 90, 60),
        Track('glockenspiel', along(song, '........ ....2345', force=52, octaves=1), 62, 100),
        Track('trombone', along(song, '0...2...', octaves=-2, force=84, held=1.6), 88),
        Track('drums', drums(24, kick='x...x...', snare='..o...o. ..o...oo', tambourine='..x...x.'), 82),
    ], 132, 24 * 4


def triumph():
    """The end of a round: it rises, and comes to rest."""
    return [
        Track('trumpet', melody('G4 C5 E5 G5:3 E5 G5 C6:8', .25, force=104), 92),
        Track('brass', melody('C4+E4+G4:6 F4+A4+C5:3 G4+B4+D5:3 C4+G4+C5+E5:8', .25, force=92), 84),
        Track('glockenspiel', melody('. . . G5 C6 E6 G6 . . A5 C6 F6 . C7 G6 E6 C6 G6 C7:6', .25, force=72), 84, 90),
        Track('harp', melody('C4 E4 G4 C5 E5 G5 A4 C5 F5 B4 D5 G5 C5 E5 G5 C6 E6 G6 C7:4', .25, force=80), 84, 40),
        Track('timpani', melody('C3:6 F3:3 G3:3 C3:6', .25, force=92), 90),
        Track('drums', melody('kick:6 snare:3 snare snare snare crash+kick:8', .25, force=84), 80),
    ], 108


# What is heard in a round on each stage: lead, second, colour, carpet, beat
STAGES = {
    'coconut-cove': ('steel_drums', 'marimba', 'nylon_guitar', 'flute', 'conga'),
    'castle-dream': ('celesta', 'harp', 'pizzicato', 'choir', 'clap'),
    'magma-peak': ('xylophone', 'muted_guitar', 'clean_guitar', 'horns', 'snare'),
    'coral-kingdom': ('vibraphone', 'crystal', 'clean_guitar', 'pad', 'rim'),
    'aurora-bay': ('music_box', 'pizzicato', 'nylon_guitar', 'strings', 'rim'),
}
LOOPS = {'lobby': lobby(), 'round': playing(), 'bonus': fair()}
LOOPS.update({f'round-{stage}': playing(*instruments) for stage, instruments in STAGES.items()})
STINGS = {'summary': triumph()}
