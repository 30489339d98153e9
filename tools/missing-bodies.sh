#!/usr/bin/env bash
# missing-bodies.sh FOLDER COMPILER ARCHIVE...: writes missing.txt and MissingBodies.cpp; see cmake/MissingBodies.cmake.
set -euo pipefail
folder=$1 compiler=$2
shift 2
export LC_ALL=C

symbols=$({
  nm -gP "$@" 2>/dev/null
  nm -DP --defined-only --without-symbol-versions "$("$compiler" -print-file-name=libstdc++.so)"
} | awk '$1 ~ /^_Z/ { if ($2 == "U") wanted[$1]; else defined[$1] }
         END { for (name in wanted) if (!(name in defined)) print name }' | sort)
c++filt <<<"$symbols" >"$folder/missing.txt"

{
  cat <<'END'
#include <typeinfo>

#include "base/Exceptions.h"
#include "framework/runtime/Log.h"

[[noreturn, maybe_unused]] static void NotBuilt(const std::string& name) {
  const InvalidOperationException failure("not built yet: " + name);
  Log::Error(std::make_exception_ptr(failure));
  throw failure;
}
END
  # A cast to a class whose virtual functions are missing needs its type information; no object is of that type.
  paste <(echo "$symbols") "$folder/missing.txt" | awk -F '\t' '
    $1 ~ /^_ZTI/ { printf "asm(\".pushsection .data.rel.ro; .weak %s; %s: .quad _ZTVN10__cxxabiv117__class_type_infoE + 16, 1f; 1: .asciz \\\"%s\\\"; .balign 8; .popsection\");\n", $1, $1, substr($1, 5) }
    $2 ~ /\(/ { printf "void Missing%d() asm(\"%s\");\nvoid Missing%d() { NotBuilt(R\"-(%s)-\"); }\n", NR, $1, NR, $2 }'
} >"$folder/MissingBodies.cpp"
