# Sourced by run and test: `build` installs what is missing and builds one of the presets.

fail() {
  echo "$(basename "$0"): $*" >&2
  exit 1
}

install_packages() {
  command -v dpkg-query >/dev/null || fail "this needs Debian 12: its packages are listed in tools/packages.txt"
  local wanted installed
  mapfile -t wanted < <(grep -v '^#' tools/packages.txt)
  installed=$(dpkg-query -W -f '${Package} ${db:Status-Abbrev}\n' "${wanted[@]}" 2>/dev/null | awk '$2 == "ii" { print $1 }')
  mapfile -t missing < <(printf '%s\n' "${wanted[@]}" | grep -vxF "$installed")
  [ ${#missing[@]} = 0 ] && return

  local as_root=
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || fail "packages are missing and there is no sudo; install as root: ${missing[*]}"
    sudo true || fail "packages are missing and sudo refuses; install as root: ${missing[*]}"
    as_root=sudo
  fi
  echo "Installing ${missing[*]}"
  mkdir -p build
  {
    $as_root apt-get update &&
      $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}"
  } >build/install.log 2>&1 || fail "packages could not be installed: $(grep -m1 '^E:' build/install.log || echo see build/install.log)"
}

# build PRESET [TARGET...]: one at a time. Network drives lock only files that are open for writing.
build() {
  local preset=$1 home
  shift
  flock --nonblock 9 || { echo "Waiting for another build of this folder" && flock 9; }
  install_packages

  # What was built before the folder was moved or copied belongs to the old place.
  home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null || true)
  [ "$home" -ef . ] || rm -rf "build/$preset"
  mkdir -p "build/$preset"
  if [ ! -e "build/$preset/build.ninja" ]; then
    cmake --preset "$preset" >"build/$preset/configure.log" 2>&1 || fail "the build could not be set up: see build/$preset/configure.log"
  fi
  if [ -t 1 ]; then
    NINJA_STATUS="[%p] " ninja -C "build/$preset" "$@" || fail "the build failed"
  else
    ninja -C "build/$preset" --quiet "$@" >"build/$preset/build.log" 2>&1 || {
      grep -m40 -E 'error|FAILED|^/[^ ]*: ' "build/$preset/build.log" >&2
      fail "the build failed: see build/$preset/build.log"
    }
  fi
} 9>>tools/prepare.sh
