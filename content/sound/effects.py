"""Short sounds: what happens on the screen."""
from score import Track, melody

# name: beats per minute and tracks
EFFECTS = {
    'coin': (240, [Track('glockenspiel', melody('B6 E7:3'))]),
    'daub': (240, [Track('marimba', melody('G5!')), Track('drums', melody('block'))]),
    'button': (240, [Track('woodblock', melody('C6'))]),
}
