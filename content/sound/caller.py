"""The caller: a small, cheerful robot who calls the balls in seven languages.

It chimes before it speaks, higher with each column, and says the letter higher than the number.
"""
import subprocess

import waves
from levels import sox

# language: voice, and how the letters are written that it would read in English
LANGUAGES = {
    'en': ('en-us', 'B I N G O'), 'de': ('de', 'B I N G O'), 'fr': ('fr', 'B I N G O'), 'es': ('es', 'B I N G O'),
    'pt': ('pt-br', 'B I N G O'), 'ru': ('ru', 'Би Ай Эн Джи Оу'), 'ja': ('ja', 'ビー アイ エヌ ジー オー')}
CHIMES = 523, 587, 659, 784, 880  # Hz for B, I, N, G, O

# A short echo makes the voice ring as from a tin, the tremolo makes it hum.
CHARACTER = ['highpass', 140, 'echo', .8, .8, 6, .4, 'tremolo', 48, 16, 'treble', 4, 'reverb', 8]


def calls():
    """File, voice, text and chime of every ball."""
    for language, (voice, letters) in LANGUAGES.items():
        for number in range(1, 76):
            column = (number - 1) // 15
            text = f'<prosody pitch="+25%">{letters.split()[column]},</prosody> <prosody range="60%">{number}!</prosody>'
            yield f'{language}/{"bingo"[column]}{number}', f'{voice}+f2', text, CHIMES[column]


def speak(wav, voice, text, chime):
    spoken, ringing, chimed = (wav.with_suffix(f'.{part}.wav') for part in ('spoken', 'ringing', 'chimed'))
    subprocess.run(['espeak-ng', '-m', '-v', voice, '-s', '165', '-p', '60', '-w', spoken, text], check=True)
    waves.play([waves.Glide(.16, chime, chime, .5), waves.Glide(.2, chime * 1.5, chime * 1.5, .4, at=.07)], chimed)
    sox(spoken, '-r', waves.RATE, '-c', 1, ringing, *CHARACTER, 'pad', .13)
    sox('-m', '-v', 1, ringing, '-v', .35, chimed, wav)
