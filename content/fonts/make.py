#!/usr/bin/env python3
"""Gathers the fonts from their packages: make.py <output folder>, and checks that each can write its languages."""
import json
import pathlib
import shutil
import subprocess
import sys
import unicodedata

NPM = pathlib.Path(__file__).parents[2] / 'node_modules/@expo-google-fonts'
DEBIAN = pathlib.Path('/usr/share/fonts')

LILITA = NPM / 'lilita-one/400Regular/LilitaOne_400Regular.ttf', 0
BALOO = NPM / 'baloo-2/800ExtraBold/Baloo2_800ExtraBold.ttf', 0
ROUNDED = NPM / 'm-plus-rounded-1c/900Black/MPLUSRounded1c_900Black.ttf', 0
EMOJI = NPM / 'noto-emoji/700Bold/NotoEmoji_700Bold.ttf', 0
JUA = DEBIAN / 'truetype/woowa-bm/BMJUA_ttf.ttf', 0
SIMPLIFIED = DEBIAN / 'opentype/noto/NotoSansCJK-Bold.ttc', 2
TRADITIONAL = DEBIAN / 'opentype/noto/NotoSansCJK-Bold.ttc', 3
ARABIC, HEBREW, THAI = ((DEBIAN / f'truetype/noto/NotoSans{script}-Bold.ttf', 0) for script in ('Arabic', 'Hebrew', 'Thai'))

OWN_SCRIPT = {'ru': ROUNDED, 'ja': ROUNDED, 'ko': JUA, 'zh-CN': SIMPLIFIED, 'zh-TW': TRADITIONAL}
FONTS = {'title': {'default': LILITA, 'tr': ROUNDED, **OWN_SCRIPT}, 'number': {'default': BALOO, **OWN_SCRIPT},
         'card': {'default': LILITA}}  # the narrowest digits, in all languages
# Asked in this order for what a font lacks: names of foreign players, thin spaces between digits.
FALLBACK = [BALOO, ROUNDED, JUA, ARABIC, HEBREW, THAI, SIMPLIFIED, EMOJI]

# The letters that a language needs are those of the character set it had before Unicode.
CHARACTER_SETS = {'default': 'iso8859-15', 'tr': 'iso8859-9', 'ru': 'koi8-r', 'ja': 'euc_jp', 'ko': 'euc_kr',
                  'zh-CN': 'gb2312', 'zh-TW': 'big5'}
THIN_SPACE = '\u2009'


def letters(character_set):
    """Without the rarer half of the East Asian sets, whose first byte is higher."""
    codes = [bytes([a]) for a in range(256)]
    codes += [bytes([a, b]) for a in range(0xa1, 0xc8) for b in range(0x40, 0xff)]
    decoded = (code.decode(character_set, 'ignore') for code in codes)
    return {letter for letter in decoded if len(letter) == 1 and unicodedata.category(letter) in ('Lu', 'Ll', 'Lo')}


def written_by(font):
    file, face = font
    ranges = subprocess.run(['fc-query', '-i', str(face), '-f', '%{charset}', file], capture_output=True, text=True,
                            check=True).stdout
    out = set()
    for part in ranges.split():
        first, _, last = part.partition('-')
        out.update(map(chr, range(int(first, 16), int(last or first, 16) + 1)))
    return out


def check():
    if not any(THIN_SPACE in written_by(font) for font in FALLBACK):
        sys.exit('no font has the thin space that stands between digits')
    for fonts in FONTS.values():
        for language, font in fonts.items():
            if missing := letters(CHARACTER_SETS[language]) - written_by(font):
                sys.exit(f'{font[0].name} cannot write {language}: {"".join(sorted(missing))}')


def main(folder):
    check()
    folder.mkdir(parents=True, exist_ok=True)

    def entry(font):
        file, face = font
        shutil.copyfile(file, folder / file.name)
        return {'file': file.name, 'face': face}

    listed = {use: {language: entry(font) for language, font in fonts.items()} for use, fonts in FONTS.items()}
    listed['fallback'] = [entry(font) for font in FALLBACK]
    (folder / 'fonts.json').write_text(json.dumps(listed, indent=2) + '\n')


main(pathlib.Path(sys.argv[1]))
