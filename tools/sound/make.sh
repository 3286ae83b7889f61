#!/bin/sh
# Makes every sound of the game into a content folder, the project's own if none is named: make.sh [folder].
# The packages it needs are installed by setup.sh.
set -eu
here=$(dirname "$0")
content=${1:-$here/../../content}
mkdir -p "$content/speech" "$content/sound"
python3 "$here/speak.py" "$content/speech"
python3 "$here/creatures.py" "$content/sound"
python3 "$here/effects.py" "$content/sound"
python3 "$here/music.py" "$content/sound"
python3 "$here/check.py" "$content"
