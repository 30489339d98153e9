#!/bin/sh
# Compiles by way of ccache. Build folders of the same source share what one of them has compiled.
export CCACHE_BASEDIR="${0%/cmake/*}" CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros

# A precompiled header fits only the very files that it was made from, so these decide (CCACHE_DEPEND), not the
# preprocessed text. And ccache would take the old one, if it is still there, for the source of the new one.
for argument; do
  case $argument in
    *.gch) rm -f "$argument" && export CCACHE_DEPEND=1 ;;
  esac
done

# ccache compiles nothing where it can't write, as with a home that belongs to somebody else.
{ cache=$(ccache -k cache_dir) && mkdir -p "$cache" && [ -w "$cache" ]; } 2>/dev/null || exec "$@"
exec ccache "$@"
