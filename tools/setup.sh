# For ./play, ./check and ./package, which read this file: gets this machine ready and builds.
# Nothing else in the build uses the network, and what is there already costs no time.

packages=(
  g++ cmake ninja-build pkg-config
  libsdl2-dev libepoxy-dev libopenal-dev libstb-dev nlohmann-json3-dev
  libgtest-dev libbenchmark-dev
  libegl1 libgl1-mesa-dri
  fonts-play
)
tools=(c++ cmake ninja pkg-config)  # on other systems

as_root() {
  if [ "$(id -u)" = 0 ]; then "$@"; else sudo "$@"; fi
}

install_packages() {
  local missing=() package
  for package in "${packages[@]}"; do
    dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null | grep -qx installed || missing+=("$package")
  done
  [ ${#missing[@]} = 0 ] && return
  echo "Installing ${missing[*]}"
  if [ "$(id -u)" != 0 ] && ! command -v sudo >/dev/null; then
    echo "That takes an administrator: apt-get install ${missing[*]}" >&2
    exit 1
  fi
  local install=(env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends "${missing[@]}")
  # A fresh machine has no package lists yet, an old one outdated ones.
  as_root "${install[@]}" >/dev/null 2>&1 && return
  as_root apt-get update -q >/dev/null && as_root "${install[@]}" >/dev/null && return
  echo "These packages could not be installed: ${missing[*]}" >&2
  exit 1
}

# What helps, but isn't to be had on every system: nothing fails without it.
install_if_possible() {
  command -v "$1" >/dev/null || ! apt-cache show "$1" >/dev/null 2>&1 || (packages=("$1") && install_packages) || true
}

find_version() {  # find_version clang-tidy 19: only one counts, since each version finds something else
  local tool
  for tool in "$1-$2" "$1"; do
    [[ $("$tool" --version 2>/dev/null) == *"version $2."* ]] && command -v "$tool" && return
  done
  echo "There is no $1 $2 here: nobody looks at what it would find." >&2
  return 1
}

# On other systems people install by themselves; we say what they need.
name_missing() {
  local missing=() tool library
  for tool in "${tools[@]}"; do command -v $tool >/dev/null || missing+=("$tool"); done
  for library in sdl2 epoxy openal; do
    pkg-config --exists $library 2>/dev/null || missing+=("$library (headers and library)")
  done
  [ ${#missing[@]} = 0 ] && return
  echo "Missing on this machine:" >&2
  printf '  %s\n' "${missing[@]}" >&2
  echo "Also needed: the headers of stb and nlohmann-json, GoogleTest, Google Benchmark, and the font Play." >&2
  exit 1
}

get_ready() {  # brings the package lists, too
  local folder
  for folder in "$PWD" "$PWD/build"; do
    [ -w "$folder" ] || [ ! -e "$folder" ] && continue
    echo "Nothing can be built here: $folder is read-only for you. Copy the game to a folder of your own." >&2
    exit 1
  done
  if command -v apt-get >/dev/null; then install_packages; else name_missing; fi
}

build() {  # build TARGET ...: quiet, unless something goes wrong
  get_ready
  # A folder that was moved or copied starts anew.
  if [ ! -f build/build.ninja ] || ! grep -qx "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" build/CMakeCache.txt; then
    rm -rf build/CMakeCache.txt build/CMakeFiles
    cmake --preset release
  fi
  cmake --build build --target "$@"
}
