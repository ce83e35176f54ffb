"""Turns drawings into pixels, and packs the small ones into pages that they share."""
import hashlib
import json
import os
import subprocess
from concurrent.futures import ProcessPoolExecutor, ThreadPoolExecutor

from PIL import Image

SIDE = 2048     # of a shared page at most
PADDING = 4     # repeats the edge, so that scaled sprites don't take in their neighbours
LARGE = 1000    # pixels: sprites wider than this are pages of their own


def digest(*parts):
    return hashlib.sha1('\0'.join(map(str, parts)).encode()).hexdigest()[:20]


class Rasteriser:
    """Draws each text of a picture once; its pixels are kept under the text's hash."""

    def __init__(self, folder, fonts):
        self.folder = folder
        folder.mkdir(parents=True, exist_ok=True)
        # librsvg finds fonts through fontconfig only.
        settings = folder / 'fonts.conf'
        settings.write_text(f'<fontconfig><dir>{fonts}</dir><cachedir>{folder}/fonts</cachedir></fontconfig>')
        self.environment = dict(os.environ, FONTCONFIG_FILE=str(settings))

    def file_of(self, sprite):
        return self.folder / (digest(sprite.svg, *sprite.pixels) + '.png')

    def draw(self, sprite):
        file = self.file_of(sprite)
        if not file.exists():
            part = file.with_suffix('.part')
            width, height = map(str, sprite.pixels)
            subprocess.run(['rsvg-convert', '-w', width, '-h', height, '-o', part], input=sprite.svg.encode(),
                           env=self.environment, check=True)
            part.rename(file)

    def draw_all(self, sprites):
        files = [self.file_of(sprite) for sprite in sprites]
        with ThreadPoolExecutor(os.cpu_count()) as pool:
            list(pool.map(self.draw, dict(zip(files, sprites)).values()))  # some look the same
        for old in set(self.folder.glob('*.png')) - set(files):
            old.unlink()
        return files


class Page:
    """Each sprite goes where it ends highest up; its columns are counted in steps of 4 pixels."""

    STEP = 4

    def __init__(self, name, side=SIDE):
        self.name = name
        self.places = []  # sprite, file, x, y
        self.width = self.height = 0
        self.ends = [0] * (side // self.STEP)  # how far down each column is taken

    def add(self, sprite, file):
        width, height = (side + 2 * PADDING for side in sprite.pixels)
        columns = -(-width // self.STEP)
        y, column = min((max(self.ends[i:i + columns]), i) for i in range(len(self.ends) - columns + 1))
        if y + height > SIDE:
            return False
        self.ends[column:column + columns] = [y + height] * columns
        x = column * self.STEP
        self.places.append((sprite, file, x + PADDING, y + PADDING))
        self.width, self.height = max(self.width, x + width), max(self.height, y + height)
        return True

    def add_alone(self, sprite, file):
        self.places.append((sprite, file, 0, 0))
        self.width, self.height = sprite.pixels
        return self

    def save(self, folder):
        """Draws the page unless it holds the same as before."""
        file = folder / f'{self.name}.png'
        state = digest(self.width, self.height, *((f.name, x, y) for _, f, x, y in self.places))
        mark = folder / f'{self.name}.state'
        if file.exists() and mark.exists() and mark.read_text() == state:
            return
        page = Image.new('RGBA', (self.width, self.height))
        for _, source, x, y in self.places:
            with_padding(page, premultiplied(Image.open(source)), x, y)
        part = folder / f'{self.name}.part'
        page.save(part, 'png', compress_level=3)
        part.rename(file)
        mark.write_text(state)


def premultiplied(picture):
    """The same bytes under the name of plain RGBA, which is all that a PNG can hold."""
    picture = picture.convert('RGBA').convert('RGBa')
    return Image.frombytes('RGBA', picture.size, picture.tobytes())


def with_padding(page, picture, x, y):
    width, height = picture.size
    if x:
        for step in range(PADDING, 0, -1):
            page.paste(picture.crop((0, 0, width, 1)), (x, y - step))
            page.paste(picture.crop((0, height - 1, width, height)), (x, y + height + step - 1))
    page.paste(picture, (x, y))
    if x:
        for step in range(PADDING, 0, -1):
            page.paste(page.crop((x, y - PADDING, x + 1, y + height + PADDING)), (x - step, y - PADDING))
            page.paste(page.crop((x + width - 1, y - PADDING, x + width, y + height + PADDING)),
                       (x + width + step - 1, y - PADDING))


def share(name, sprites, side):
    pages = []
    for sprite, file in sorted(sprites, key=lambda s: (-s[0].pixels[1], s[0].name)):
        if not any(page.add(sprite, file) for page in pages):
            pages.append(Page(f'{name}-{len(pages)}', side))
            pages[-1].add(sprite, file)
    return pages


def pack(groups):
    """groups: name of the pages, None for those that share none -> list of (sprite, file)."""
    pages = []
    for name, members in groups.items():
        small = [m for m in members if name and max(m[0].pixels) <= LARGE]
        pages += [Page(m[0].name.replace('/', '-')).add_alone(*m) for m in members if m not in small]
        # Those of `common` fill a page of the game's; for others, the width counts that wastes least.
        sides = [SIDE] if name == 'common' else range(LARGE + 24, SIDE + 1, 128)
        pages += min((share(name, small, side) for side in sides),
                     key=lambda shared: (len(shared), sum(page.width * page.height for page in shared)))
    return pages


def find_seen(file):
    """The part of a picture beside which all is transparent, as shares from its lower left corner. None: nearly all of it."""
    margin = 4  # for its smaller copies, which mix neighbours
    picture = Image.open(file).convert('RGBA')
    width, height = picture.size
    left, top, right, bottom = picture.getchannel('A').getbbox() or (0, 0, width, height)
    left, top, right, bottom = max(left - margin, 0), max(top - margin, 0), min(right + margin, width), min(bottom + margin, height)
    if (right - left) * (bottom - top) > 0.9 * width * height:
        return None
    return [round(x, 5) for x in (left / width, 1 - bottom / height, right / width, 1 - top / height)]


def write(pages, folder):
    """Saves the pages and the list that the game reads; the list last, so that it never names a missing page."""
    atlas = folder / 'atlas'
    atlas.mkdir(exist_ok=True)
    files = [file for page in pages for _, file, _, _ in page.places]
    with ProcessPoolExecutor() as pool:
        list(pool.map(Page.save, pages, [atlas] * len(pages)))
        seen = dict(zip(files, pool.map(find_seen, files, chunksize=20)))
    sprites = {}
    for index, page in enumerate(pages):
        for sprite, file, x, y in page.places:
            width, height = sprite.pixels
            sprites[sprite.name] = dict(page=index, x=x, y=y, w=width, h=height, width=sprite.width,
                                        height=sprite.height, border=sprite.border)
            if seen[file]:
                sprites[sprite.name]['seen'] = seen[file]
    listed = [dict(file=f'atlas/{page.name}.png', width=page.width, height=page.height) for page in pages]
    part = folder / 'sprites.part'
    part.write_text('{"premultiplied": true, "pages": ' + json.dumps(listed) + ', "sprites": {\n'
                    + ',\n'.join(f'{json.dumps(name)}: {json.dumps(sprites[name])}' for name in sorted(sprites)) + '}}\n')
    part.rename(folder / 'sprites.json')
    names = {page.name for page in pages}
    for old in atlas.iterdir():
        if old.stem not in names:
            old.unlink()
