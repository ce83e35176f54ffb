"""Brings sounds to one loudness, and saves them as Ogg."""
import re
import subprocess

# Roughly what ears do: little bass, more treble.
# The silence before is for sox, whose measuring begins late.
EARS = ['highpass', '40', 'treble', '+4', '1500', 'pad', '.1', '.1']
HIGHEST_PEAK = -1.5


def sox(*arguments):
    return subprocess.run(['sox', '-V1', *map(str, arguments)], check=True, capture_output=True, text=True).stderr


def loudness(wav, loudest_moment):
    """In dB: of the whole, or of its loudest twentieth of a second, by which short sounds are judged."""
    report = sox(wav, '-n', *EARS, 'stats')
    return float(re.search(r'RMS Pk dB\s+(\S+)' if loudest_moment else r'RMS lev dB\s+(\S+)', report)[1])


def save(wav, ogg, target, *effects, loudest_moment=True, quality=4):
    """Applies the effects of sox, then sets the loudness to the target; what would be too high is pressed down."""
    shaped, part = wav.with_suffix('.shaped.wav'), wav.with_suffix('.ogg')
    sox('-D', wav, '-b', 24, shaped, *effects)
    gain = target - loudness(shaped, loudest_moment)
    sox(shaped, '-C', quality, part, 'gain', '-l', gain - HIGHEST_PEAK, 'gain', HIGHEST_PEAK)
    part.rename(ogg)
