"""The caller: a cheerful man in a tin suit, who calls the balls in seven languages.

He speaks higher with each column, and ends a call falling, rising or with a hop, as the number has it. A ball may stop 0.8 s
after the last one, so he is brief. Nothing rings into the letter: G is B with another beginning.
"""
import subprocess

import waves
from levels import sox

# language: voice, how much faster than English since its numbers are longer, and how the letters are written that it would
# read in English
LANGUAGES = {
    'en': ('en-us', 1, 'B I N G O'), 'de': ('de', 1.25, 'B I N G O'), 'fr': ('fr', .95, 'B I N G O'), 'es': ('es', 1.2, 'B I N G O'),
    'pt': ('pt-br', 1.25, 'B I N G O'), 'ru': ('ru', 1.15, 'Би Ай Эн Джи Оу'), 'ja': ('ja', 1.05, 'ビー アイ エヌ ジー オー')}
PITCHES = 25, 38, 51, 64, 77  # of B, I, N, G, O
ENDINGS = '.?!'
BRISK, BRISKER = 185, 215  # words a minute; the second for numbers of two words

# Soft consonants come up to the loudness of the vowels, a very short echo makes the voice ring as from a tin.
CHARACTER = ['highpass', 180, 'compand', '.005,.08', '-60,-60,-35,-18,0,-8', 6, -90, .005, 'echo', .8, .8, 6, .2, 'treble', 6]


def calls():
    """File, voice, pitch, speed and text of every ball."""
    for language, (voice, haste, letters) in LANGUAGES.items():
        for number in range(1, 76):
            column = (number - 1) // 15
            speed = BRISKER if number > 20 and number % 10 else BRISK
            yield (f'{language}/{"bingo"[column]}{number}', f'{voice}+m3', PITCHES[column], round(speed * haste),
                   f'{letters.split()[column]} {number}{ENDINGS[number % 3]}')


def speak(wav, voice, pitch, speed, text):
    spoken = wav.with_suffix('.spoken.wav')
    subprocess.run(['espeak-ng', '-v', voice, '-s', str(speed), '-p', str(pitch), '-w', spoken, text], check=True)
    sox(spoken, '-r', waves.RATE, '-c', 1, wav, *CHARACTER)
