"""Sounds that no instrument makes: gliding tones and rushing air, computed sample by sample."""
import array
import math
import random
import wave
from dataclasses import dataclass

RATE = 44100


@dataclass
class Glide:
    """A tone on its way from one pitch (in Hz) to another, dying away."""
    seconds: float
    start: float
    end: float
    volume: float = .5
    at: float = 0

    def samples(self):
        phase, count = 0, int(self.seconds * RATE)
        for i in range(count):
            t = i / count
            phase += self.start * (self.end / self.start) ** t / RATE
            swell = min(1, i / 60) * (1 - t) ** 2
            yield self.volume * swell * (math.sin(phase * math.tau) + .2 * math.sin(2 * phase * math.tau))


@dataclass
class Rush:
    """Noise whose pitch opens up to a peak and closes again, as something passes."""
    seconds: float
    start: float
    peak: float
    end: float
    volume: float = .5
    at: float = 0
    peak_at: float = .45  # a share of the time

    def samples(self):
        noise, low, band, count = random.Random(1), 0, 0, int(self.seconds * RATE)
        for i in range(count):
            t = i / count
            risen = t / self.peak_at if t < self.peak_at else (1 - t) / (1 - self.peak_at)
            edge = self.start if t < self.peak_at else self.end
            f = 2 * math.sin(math.pi * edge * (self.peak / edge) ** risen / RATE)
            low += f * band
            band += f * (noise.uniform(-1, 1) - low - .7 * band)
            yield self.volume * band * math.sin(risen * math.pi / 2) ** 2


def play(waves, wav):
    """One channel"""
    mixed = [0.] * int(max(w.at + w.seconds for w in waves) * RATE + 1)
    for one in waves:
        for i, value in enumerate(one.samples(), int(one.at * RATE)):
            mixed[i] += value
    with wave.open(str(wav), 'wb') as file:
        file.setparams((1, 2, RATE, 0, 'NONE', ''))
        file.writeframes(array.array('h', (int(max(-1, min(1, value)) * 32767) for value in mixed)).tobytes())
