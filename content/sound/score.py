"""Music as text, played by a synthesiser with the free FluidR3 sounds.

A melody reads like 'C5 E5:2 G5+C6 . | A5!': notes one step long, or so many steps after a colon; + joins chords,
! accents, a full stop rests. Bar lines are for the reader.
"""
import math
import re
import struct
import subprocess
from dataclasses import dataclass, replace

SOUNDS = '/usr/share/sounds/sf3/FluidR3Mono_GM.sf3'
TICKS = 480
DRUMS = 9  # the channel on which every pitch is another drum
# Left out are those whose two sides cancel each other out on a single speaker: clean guitar, calliope, square, pads.
INSTRUMENTS = dict(
    piano=0, celesta=8, glockenspiel=9, music_box=10, vibraphone=11, marimba=12, xylophone=13, bells=14, organ=16,
    accordion=21, nylon_guitar=24, guitar=25, muted_guitar=28, double_bass=32, bass=33, slap_bass=36,
    synth_bass=38, pizzicato=45, harp=46, timpani=47, strings=48, choir=52, orchestra_hit=55, trumpet=56, trombone=57,
    muted_trumpet=59, horns=60, brass=61, saxophone=65, clarinet=71, piccolo=72, flute=73, pan_flute=75, whistle=78,
    ocarina=79, steel_drums=114, woodblock=115, taiko=116,
    reverse_cymbal=119, drums=0)
DRUM_KIT = dict(
    kick=36, rim=37, snare=38, clap=39, hat=42, open_hat=46, crash=49, ride=51, tambourine=54, cowbell=56, bongo=60,
    low_bongo=61, conga=63, low_conga=64, timbale=65, agogo=67, low_agogo=68, cabasa=69, shaker=70, whistle=72,
    claves=75, block=76, low_block=77, triangle=81)
SEMITONES = dict(C=0, D=2, E=4, F=5, G=7, A=9, B=11)


@dataclass
class Note:
    start: float  # in beats, as all times here
    length: float
    pitch: int
    force: int


def pitch(name):
    """60 for C4; drums have names."""
    if name in DRUM_KIT:
        return DRUM_KIT[name]
    letter, sign, octave = re.fullmatch(r'([A-G])([#b]?)(\d)', name).groups()
    return SEMITONES[letter] + {'#': 1, 'b': -1, '': 0}[sign] + 12 * int(octave) + 12


def melody(text, step=.5, force=90, start=0, held=.9):
    """held: the share of its time that a note sounds."""
    notes, at = [], start
    for word in text.replace('|', ' ').split():
        names, _, steps = word.partition(':')
        accent = names.endswith('!')
        length = step * float(steps or 1)
        if names != '.':
            notes += [Note(at, length * held, pitch(name), min(127, force + 22 * accent))
                      for name in names.rstrip('!').split('+')]
        at += length
    return notes


@dataclass
class Track:
    instrument: str
    notes: list
    volume: int = 100
    pan: int = 64  # 0 left, 127 right

    def after_its_end(self, beats, before):
        """A loop of so many beats, and first what was heard in the last beats before it began again."""
        times = range(-math.ceil(before / beats), 1)
        notes = [replace(note, start=before + note.start + k * beats) for k in times for note in self.notes]
        return replace(self, notes=[note for note in notes if note.start >= 0])


def _variable_length(value):
    out = [value & 127]
    while value := value >> 7:
        out.insert(0, value & 127 | 128)
    return bytes(out)


def _midi(tracks, bpm):
    events = []
    channels = iter(c for c in range(16) if c != DRUMS)
    for track in tracks:
        channel = DRUMS if track.instrument == 'drums' else next(channels)
        for message in ([0xC0 | channel, INSTRUMENTS[track.instrument]], [0xB0 | channel, 7, track.volume],
                        [0xB0 | channel, 10, track.pan]):
            events.append((0, 0, bytes(message)))
        for note in track.notes:
            events.append((round(note.start * TICKS), 2, bytes([0x90 | channel, note.pitch, note.force])))
            events.append((round((note.start + note.length) * TICKS), 1, bytes([0x80 | channel, note.pitch, 0])))
    data, now = b'\0\xff\x51\x03' + struct.pack('>I', round(6e7 / bpm))[1:], 0
    for at, _, message in sorted(events):
        data += _variable_length(at - now) + message
        now = at
    data += b'\0\xff\x2f\0'
    return b'MThd' + struct.pack('>IHHH', 6, 0, 1, TICKS) + b'MTrk' + struct.pack('>I', len(data)) + data


def play(tracks, bpm, wav, room=.4):
    """Writes what the tracks sound like; room is the size of the hall around them, if any."""
    midi = wav.with_suffix('.mid')
    midi.write_bytes(_midi(tracks, bpm))
    # Its chorus has a rhythm of its own, which would show at the seam of a loop.
    subprocess.run(['fluidsynth', '-niq', '-g', '.5', '-r', '44100', '-C', 'off', '-R', 'on' if room else 'off', '-o', f'synth.reverb.room-size={room}',
                    '-o', 'synth.dynamic-sample-loading=1', '-F', wav, SOUNDS, midi], check=True, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
    midi.unlink()
