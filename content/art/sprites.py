"""What a drawing hands over: a named picture with its size."""
from dataclasses import dataclass

from shapes import document


@dataclass
class Sprite:
    name: str          # ui/round: the folder tells what it is
    width: int         # in units, which are pixels of a 1920 x 1080 screen
    height: int
    body: str          # SVG
    scale: float = 1   # pixels per unit
    border: tuple = (0, 0, 0, 0)  # left, bottom, right, top: what keeps its size when the sprite is stretched

    @property
    def pixels(self):
        return round(self.width * self.scale), round(self.height * self.scale)

    @property
    def svg(self):
        return document(self.width, self.height, self.body)
