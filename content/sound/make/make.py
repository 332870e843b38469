#!/usr/bin/env python3
"""Makes the sound files, checks them against cues.json and measures them.

    python3 make.py                 everything
    python3 make.py knock card-     only what begins so
    python3 make.py measure         no making, only the table
"""
import importlib
import json
import multiprocessing
import pathlib
import subprocess
import sys
import wave
import zlib

import numpy as np

import measure
import sound

HERE = pathlib.Path(__file__).resolve().parent.parent
for subject in ('cards', 'screens', 'prizes', 'games', 'voices', 'music'):
    importlib.import_module(subject)


def volumes():
    """Checks cues.json, and reads there how loud the game plays each file.

    It plays some at a part of their volume. Those files are louder by that, so that what is heard fits.
    """
    played, wrong = {}, []
    for name, cue in json.loads((HERE / 'cues.json').read_text(encoding='utf-8')).items():
        how = cue.get('volume', 1), cue.get('loop', False)
        for file in [cue['file'], *cue.get('or', [])]:
            if played.setdefault(file, how) != how:
                wrong.append(f'{name}: {file} is played with another volume or loop elsewhere; give it a file of its own')
    made = {entry['file']: entry['loop'] for entry in sound.SOUNDS.values()}
    wrong += [f'{file} is in cues.json, but no script makes it' for file in played.keys() - made.keys()]
    wrong += [f'{file} is made, but no cue plays it' for file in made.keys() - played.keys()]
    wrong += [f'{file} is a loop either here or in cues.json' for file in played.keys() & made.keys() if played[file][1] != made[file]]
    if wrong:
        raise SystemExit('\n'.join(sorted(wrong)))
    return {file: volume for file, (volume, _) in played.items()}


def trim(made, quiet=0.004):
    """Off with the silence at both ends, without a click."""
    level = np.abs(made).max(axis=1) if made.ndim == 2 else np.abs(made)
    heard = np.nonzero(level > quiet * level.max())[0]
    return sound.fade(made[max(0, heard[0] - 72):heard[-1] + 480], 0.0005, 0.01)


def render(name, volume):
    entry = sound.SOUNDS[name]
    sound.shake(zlib.crc32(name.encode()))
    made = sound.room(entry['make'](), entry['wet'], entry['walls'], entry['loop'])
    if not entry['loop']:
        made = trim(made)
    loudness = measure.whole if entry['file'].startswith('music') else measure.loudest
    aim = entry['loud'] - measure.db(volume)
    for _ in range(3):  # the limiter takes a little back each time
        made = sound.limit(made * 10 ** ((aim - loudness(made)) / 20))

    path = HERE / entry['file']
    path.parent.mkdir(exist_ok=True)
    take = path.with_suffix('.wav')
    samples = np.round(made * 8388607).astype('<i4').reshape(-1, 1).view(np.uint8)[:, :3]
    with wave.open(str(take), 'wb') as file:
        file.setparams((made.ndim, 3, sound.RATE, len(made), 'NONE', None))
        file.writeframes(samples.tobytes())
    encode(take, path, entry['loop'])
    take.unlink()


def encode(take, path, loop):
    """The codec leaves a tiny step at the seam of a loop, another one at each quality: loops take the first that is small."""
    def at(quality):
        subprocess.run(['oggenc', '-Q', '-q', f'{quality:.1f}', '--serial', '1', '-o', str(path), str(take)], check=True)
        return measure.seam(measure.read(path)) if loop else -99

    steps = {}
    for quality in np.arange(5, 8, 0.3):
        steps[quality] = at(quality)
        if steps[quality] < -50:
            return
    at(min(steps, key=steps.get))


def main(wanted):
    only_measure = wanted == ['measure']
    names = [name for name in sound.SOUNDS if only_measure or name.startswith(tuple(wanted or ['']))]
    played = volumes()
    with multiprocessing.Pool() as pool:
        if not only_measure:
            longest_first = sorted(names, key=lambda name: not sound.SOUNDS[name]['loop'])
            pool.starmap(render, [(name, played[sound.SOUNDS[name]['file']]) for name in longest_first], chunksize=1)
        print(measure.HEAD)
        for line in pool.starmap(measure.line, [(HERE / sound.SOUNDS[name]['file'], sound.SOUNDS[name]['loop']) for name in names]):
            print(line)


if __name__ == '__main__':
    main(sys.argv[1:])
