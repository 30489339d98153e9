# Sourced by run and test: `build` installs what is missing and builds one of the presets.

fail() {
  echo "$(basename "$0"): $*" >&2
  exit 1
}

[ -w tools/prepare.sh ] || fail "only $(stat -c %U .) can build in this folder: copy it to build your own"

# fail_with LOG PATTERN WORDS: the lines of the log that tell why come first.
fail_with() {
  grep -m40 -E "$2" "$1" >&2
  fail "$3: see $1"
}

install_packages() {
  if ! command -v dpkg-query >/dev/null; then
    echo "This isn't Debian: tools/packages.txt lists what must be there" >&2
    return
  fi
  local wanted installed missing
  mapfile -t wanted < <(grep -v '^#' tools/packages.txt)
  installed=$(dpkg-query -W -f '${Package} ${db:Status-Abbrev}\n' "${wanted[@]}" 2>/dev/null | awk '$2 == "ii" { print $1 }')
  mapfile -t missing < <(printf '%s\n' "${wanted[@]}" | grep -vxF "$installed")
  [ ${#missing[@]} = 0 ] && return

  local apt=(env LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get)
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || fail "packages are missing and there is no sudo; install as root: ${missing[*]}"
    sudo true || fail "packages are missing and sudo refuses; install as root: ${missing[*]}"
    apt=(sudo "${apt[@]}")
  fi
  echo "Installing ${missing[*]}"
  local log=build/install.log end=$((SECONDS + 600))
  until {
    "${apt[@]}" update  # fails when any source does, also one that isn't needed
    "${apt[@]}" install -y --no-install-recommends "${missing[@]}"
  } >$log 2>&1; do
    # The first upgrade of a new machine takes minutes.
    grep -q 'Could not get lock' $log && [ $SECONDS -lt $end ] || fail_with $log '^E:' "packages could not be installed"
    echo "Waiting for another program that installs packages"
    sleep 10
  done
}

# Ninja counts only cores, but a compiler takes some 600 MB. A container may have less than its machine.
count_jobs() {
  cat /proc/meminfo /sys/fs/cgroup/memory.max 2>/dev/null | awk -v most=$(($(nproc) + 2)) '
    /^MemAvailable/ { free = $2 * 1024 }
    /^[0-9]+$/ && $1 < free { free = $1 }
    END { jobs = int(free / 600e6); print jobs < 1 ? 1 : jobs < most ? jobs : most }'
}

# How many programs the system has ended because memory ran out.
count_killed() {
  grep '^oom_kill ' /proc/vmstat || true
}

# build PRESET [TARGET...]: one at a time. Network drives lock only files that are open for writing.
build() {
  local preset=$1 home owner killed
  shift
  flock --nonblock 9 || { echo "Waiting for another build of this folder" && flock 9; }
  mkdir -p build
  # What sudo builds goes to the folder's owner when the shell ends: no exec after build.
  [ "$(id -u)" != 0 ] || trap 'chown -Rf --reference=. build' EXIT
  # With hard links ccache leaves one's own files read-only.
  owner=$(find build \( -path build -o -path 'build/pictures*' -o -path "build/$preset*" \) \
    ! -user "$(id -u)" ! -writable -printf %u -quit 2>/dev/null)
  [ -z "$owner" ] || fail "$owner has built here before; make these files yours: sudo chown -R $(id -un) '$PWD/build'"
  install_packages
  # Ninja can't read such names in the lists of headers that compilers write.
  [[ $PWD != *[\&\']* ]] || echo "Every start builds all anew here, because of the & or ' in the folder's path" >&2

  # What was built before the folder was moved or copied belongs to the old place.
  home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null || true)
  [ "$home" -ef . ] || rm -rf "build/$preset"
  mkdir -p "build/$preset"
  if [ ! -e "build/$preset/build.ninja" ]; then
    cmake --preset "$preset" >"build/$preset/configure.log" 2>&1 ||
      fail_with "build/$preset/configure.log" '[Nn]ot (found|find)|NOT find|could be found|^CMake Error' "the build could not be set up"
  fi
  killed=$(count_killed)
  if [ -t 1 ]; then
    NINJA_STATUS="[%p] " ninja -C "build/$preset" -j "$(count_jobs)" "$@" && return
  else
    ninja -C "build/$preset" -j "$(count_jobs)" --quiet "$@" >"build/$preset/build.log" 2>&1 && return
  fi
  [ "$(count_killed)" = "$killed" ] || fail "memory ran out: close other programs and start again, the build goes on from here"
  [ -t 1 ] || fail_with "build/$preset/build.log" 'error|FAILED|^/[^ ]*: ' "the build failed"
  fail "the build failed"
} 9>>tools/prepare.sh
