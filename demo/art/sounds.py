"""Plays the demo's music and sounds on a harp, a drum and the wind."""

import array
import math
import random
import subprocess
import wave

RATE = 22050
SCALE = [0, 2, 4, 7, 9]  # five notes, which sound well together in any order


def silence(seconds):
    return array.array("d", bytes(8 * int(RATE * seconds)))


def pitch_of(step, base):
    return base * 2 ** ((SCALE[step % 5] + 12 * (step // 5)) / 12)


def pluck(pitch, seconds=2.0, seed=1):
    """A plucked string: noise that repeats, and gets smoother each time. The reading speed sets its pitch."""
    chance, sound = random.Random(seed), silence(seconds)
    length = round(RATE / pitch)
    string = [chance.uniform(-1, 1) for _ in range(length)]
    middle = sum(string) / length
    string = [value - middle for value in string]
    speed = (length - 0.5) * pitch / RATE  # each round comes half a sample early
    for i in range(int(len(sound) * speed) + 2 - length):
        string.append(0.498 * (string[i] + string[i + 1]))
    for i in range(len(sound)):
        place, part = divmod(i * speed, 1)
        before, after = string[int(place):int(place) + 2]
        sound[i] = before + part * (after - before)
    return sound


def drum(seconds=0.3):
    return array.array("d", (math.sin(40 * math.exp(-i / 1500)) * math.exp(-i / 1800)
                             for i in range(int(RATE * seconds))))


def wind(seconds, sharp, rise):
    """Noise through a filter that opens, or closes."""
    chance, sound, level = random.Random(3), silence(seconds), 0.0
    for i in range(len(sound)):
        part = i / len(sound)
        open_by = sharp * (part if rise else 1 - part) + 0.02
        level += open_by * (chance.uniform(-1, 1) - level)
        sound[i] = 2 * level * math.sin(math.pi * part ** 0.5)
    return sound


def mix(track, sound, at, loudness):
    start = int(at * RATE)
    for i, value in enumerate(sound):
        track[(start + i) % len(track)] += value * loudness  # its end fades into the next round


def chime(*steps, beat=0.12):
    """Notes of the scale one after another; step 5 is an octave above 0."""
    track = silence(beat * len(steps) + 1)
    for place, step in enumerate(steps):
        mix(track, pluck(pitch_of(step, 262), 1), place * beat, 1)
    return track


def song(beat, bars, base, seed, drums):
    """Chords below, and a melody that walks the scale; four beats a bar."""
    chance, strings = random.Random(seed), {}
    track = silence(beat * 4 * bars)
    step = 7

    def play(step, at, loudness):
        if step not in strings:
            strings[step] = pluck(pitch_of(step, base))
        mix(track, strings[step], at, loudness)

    for bar in range(bars):
        root = [0, 3, 1, 4][bar % 4]
        for place in range(4):
            at = (bar * 4 + place) * beat
            play(root + [0, 2, 3, 2][place], at, 0.35)
            if drums:
                mix(track, drum(), at, 0.8 if place % 2 == 0 else 0.4)
            if place in (0, 2) or chance.random() < 0.5:
                step = min(max(step + chance.choice([-2, -1, 1, 2]), 5), 14)
                play(step, at, 0.5)
            if chance.random() < 0.25:
                play(step + 1, at + beat / 2, 0.3)
    return track


def write_wav(sound, path):
    path.parent.mkdir(parents=True, exist_ok=True)
    loudest = max(map(abs, sound)) or 1
    with wave.open(str(path), "wb") as file:
        file.setparams((1, 2, RATE, 0, "NONE", ""))
        file.writeframes(array.array("h", (int(28000 * value / loudest) for value in sound)).tobytes())


def write_mp3(sound, path):
    wav = path.with_suffix(".wav")
    write_wav(sound, wav)
    # Without a reservoir each frame stands alone, and music can go on from any place. A smaller frame has
    # no room for the note on the padding, which would then be heard as a gap before each round.
    subprocess.run(["lame", "--quiet", "--nores", "-b", "56", wav, path], check=True)
    wav.unlink()


def build(art):
    folder = art.folder("sound")
    write_mp3(song(0.6, 8, 98, 5, False), folder / "login.mp3")
    write_mp3(song(0.45, 48, 131, 2, False), folder / "normal.mp3")
    write_mp3(song(0.3, 32, 110, 13, True), folder / "battle.mp3")
    write_wav(pluck(660, 0.4), folder / "ui/btn.wav")
    write_mp3(chime(0, 2, 3, 5), folder / "ui/start.mp3")
    write_mp3(chime(5, 3, 2, 0), folder / "ui/end.mp3")
    write_mp3(chime(0, 0, 0, 3, 2, 3, 5, beat=0.14), folder / "ui/victory.mp3")
