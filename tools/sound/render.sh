#!/usr/bin/env bash
# render.sh [NAME...]: makes assets/sound/NAME.ogg, or all of them, from music.abc and effects.txt.
# The results are committed, so only a composer needs the packages abcmidi, fluidsynth,
# musescore-general-soundfont-small, sox and vorbis-tools.
set -euo pipefail
cd "$(dirname "$0")"
export LC_ALL=C
SOUND_FONT=/usr/share/sounds/sf3/MuseScore_General_Lite.sf3
RATE=44100
# RMS levels that sound alike: a jingle fades away in the end, and effects are mono, which OpenAL plays 4.5 dB quieter.
MUSIC_DB=-23 JINGLE_DB=-25 EFFECT_DB=-20 PEAK_DB=-2  # the last is a ceiling and goes before the others
work=$(mktemp -d)
trap 'rm -r "$work"' EXIT

wanted=" $* "
is_wanted() { [ "$wanted" = "  " ] || [[ $wanted == *" $1 "* ]]; }
for name; do
  grep -qE "^$name |^T:$name$" effects.txt music.abc || { echo "render.sh: no sound $name" >&2; exit 1; }
done

# encode NAME FILE LEVEL
encode() {
  local gain
  gain=$(sox "$2" -n stats 2>&1 | awk -v level="$3" -v ceiling=$PEAK_DB '
    /^Pk lev/ { room = ceiling - $4 } /^RMS lev/ { wanted = level - $4 } END { print wanted < room ? wanted : room }')
  sox -R "$2" -b 16 "$work/final.wav" gain "$gain"
  oggenc -Q -q3 --serial 1 -o "../../assets/sound/$1.ogg" "$work/final.wav"
}

# tune NUMBER NAME KIND SECONDS
tune() {
  local played=$work/played.wav cut=$work/cut.wav level=$MUSIC_DB
  if abc2midi music.abc "$1" -o "$work/tune.mid" | grep -E 'Error|Warning'; then exit 1; fi
  fluidsynth -niq -r $RATE -g 0.4 -O float -F "$played" $SOUND_FONT "$work/tune.mid"
  case $3 in
    loop)  # what rings on after the end sounds into the beginning
      sox -V1 "$played" "$work/tail.wav" trim "$4"
      sox -V1 -m -v 1 "$played" -v 1 "$work/tail.wav" "$cut" trim 0 "$4" ;;
    opening) sox -V1 "$played" "$cut" fade t 0 "$4" 0.08 ;;
    jingle) sox -V1 "$played" "$cut" fade t 0 "$4" 0.4; level=$JINGLE_DB ;;
  esac
  encode "$2" "$cut" $level
}

# effect NAME
effect() {
  local layers=() name steps
  while read -r name steps; do
    [ "$name" = "$1" ] || continue
    layers+=("$work/layer${#layers[@]}.wav")
    # shellcheck disable=SC2086  # the steps are words for sox
    sox -V1 -R -n -r $RATE -c 1 -e float "${layers[-1]}" $steps
  done <effects.txt
  sox -V1 -m "${layers[0]}" "${layers[@]:1}" "|sox -V1 -n -r $RATE -c 1 -p trim 0 0.01" "$work/mixed.wav"
  encode "$1" "$work/mixed.wav" $EFFECT_DB
}

awk -F: '$1 == "X" { number = $2 } $1 == "T" { name = $2 } $1 == "N" { print number, name, $2 }' music.abc |
  while read -r number name kind seconds; do
    if is_wanted "$name"; then tune "$number" "$name" "$kind" "$seconds" </dev/null; fi
  done
for name in $(awk '!/^#/ { print $1 }' effects.txt | uniq); do
  if is_wanted "$name"; then effect "$name"; fi
done
