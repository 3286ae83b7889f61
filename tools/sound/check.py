#!/usr/bin/env python3
"""Checks finished sounds by measuring them; usage: check.py <content folder>

Number clips: complete, silence before and after, loudness, peak, length. English ones are also played to the recogniser
pocketsphinx, if that is installed: nearly all must be heard as the number they say. Everything else: peak and length.
"""
import shutil
import subprocess
import sys
import tempfile
from concurrent.futures import ProcessPoolExecutor
from pathlib import Path

import sound
import speak
import words


def measure(path):
    """Faults of one clip."""
    with tempfile.TemporaryDirectory() as temporary:
        subprocess.run(['sox', '-D', '-G', path, '-c', '1', f'{temporary}/x.wav'], check=True)
        x, rate = sound.read(f'{temporary}/x.wav')
    faults, peak, length = [], max(map(abs, x)), len(x) / rate
    if not 0.05 < peak < 0.99:
        faults.append(f'peak {peak:.2f}')
    if 'speech' in path.parts:
        level, floor = sound.levels(x, rate), -56
        if path.parts[path.parts.index('speech') + 1] in speak.PICO:
            level, floor = sound.without_clicks(level), sound.BREATH
        before, after = sound.heard(level, floor)[0] * 0.005, length - sound.heard(level, sound.BREATH - 3)[-1] * 0.005
        loud = sound.loudness(x, rate)
        faults += [f'{before:.3f} s of silence before'] if before > 0.02 else []
        faults += [f'{after:.3f} s of silence after'] if after > 0.08 else []
        faults += [f'{loud:.1f} LUFS'] if abs(loud + 18) > 1.5 else []
        faults += [f'{length:.2f} s long'] if not 0.12 < length < 2.8 else []
    return [f'{path}: {", ".join(faults)}'] if faults else []


def missing(numbers):
    faults = [f'unknown sound in {text}' for language in words.LANGUAGES for text in words.unknown(language)]
    for language in words.LANGUAGES:
        if len(list((numbers / language / 'BASE').glob('*.ogg'))) > 20:         # not a folder of samples
            faults += [f'{language}/{clip} is missing' for clip in words.clips(language)
                       if not (numbers / language / f'{clip}.ogg').exists()]
    return faults


def recognise(folder):
    """The English clips that are heard as another number."""
    model = '/usr/share/pocketsphinx/model/en-us'
    names = [str(n) for n in (*range(100), *range(100, 1000, 100), *range(1000, 10000, 1000))]
    spelling = {n: words.clips('en')[f'BASE/{n}'].replace('-', ' ') for n in names}
    with tempfile.TemporaryDirectory() as t:
        Path(t, 'g').write_text('#JSGF V1.0;\ngrammar g;\npublic <s> = ' + ' | '.join(spelling.values()) + ';\n')
        Path(t, 'list').write_text('\n'.join(names))
        for n in names:
            subprocess.run(['sox', '-D', '-G', folder / f'{n}.ogg', '-r', '16000', '-c', '1', f'{t}/{n}.wav',
                            'pad', '0.2', '0.2'], check=True)
        subprocess.run(['pocketsphinx_batch', '-hmm', f'{model}/en-us', '-dict', f'{model}/cmudict-en-us.dict',
                        '-jsgf', f'{t}/g', '-ctl', f'{t}/list', '-cepdir', t, '-cepext', '.wav', '-adcin', 'yes',
                        '-adchdr', '44', '-hyp', f'{t}/heard'], check=True, capture_output=True)
        lines = [line.rsplit(' (', 1) for line in Path(t, 'heard').read_text().splitlines()]
        heard = {rest.split()[0]: text for text, rest in lines}
    return [f'{n} heard as "{heard.get(n)}"' for n in names if heard.get(n) != spelling[n]]


if __name__ == '__main__':
    root = Path(sys.argv[1])
    files = sorted(root.rglob('*.ogg'))
    with ProcessPoolExecutor() as pool:
        faults = missing(root / 'speech') + sum(pool.map(measure, files, chunksize=16), [])
    english = root / 'speech/en/BASE'
    if shutil.which('pocketsphinx_batch') and (english / '9000.ogg').exists():
        wrong = recognise(english)
        print(f'English: {118 - len(wrong)} of 118 numbers recognised', *wrong, sep='\n  ')
        faults += wrong if len(wrong) > 12 else []
    print(*faults, f'{len(files)} sounds, {len(faults)} faults', sep='\n')
    sys.exit(bool(faults))
