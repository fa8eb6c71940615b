# What ./play and ./check have in common: sourced by both. Installs what is missing and builds.

say() { printf 'Tuftwick: %s\n' "$*"; }
fail() {
  printf 'Tuftwick: %s\n' "$*" >&2
  exit 1
}

PACKAGES=(
  g++ cmake ninja-build ccache pkg-config
  libsdl2-dev libsdl2-image-dev libgles-dev libegl-dev libgl1-mesa-dri libegl1
  libfreetype-dev libharfbuzz-dev libpolyclipping-dev libsndfile1-dev nlohmann-json3-dev
  libgtest-dev libbenchmark-dev
  fonts-dejavu-core
)

as_root() {
  if [ "$(id -u)" = 0 ]; then
    "$@"
  else
    sudo "$@"
  fi
}

install_packages() {
  command -v dpkg-query >/dev/null || fail "this set-up knows Debian's packages only; tools/setup.sh lists what the game needs"
  local package installed missing=() log=build/install.log
  # dpkg-query minds the packages it has never heard of: those are the missing ones.
  installed=$(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' "$@" 2>/dev/null | sed -n 's/^ii *//p' || true)
  for package in "$@"; do
    grep -qx -- "$package" <<<"$installed" || missing+=("$package")
  done
  [ ${#missing[@]} = 0 ] && return
  say "installing ${missing[*]}"
  [ "$(id -u)" = 0 ] || command -v sudo >/dev/null || fail "that needs root or sudo; as root: apt-get install ${missing[*]}"
  as_root true || fail "that needs root, and sudo refuses; as root: apt-get install ${missing[*]}"
  # Old lists may do as well: whether they do shows when installing.
  local network=""
  as_root apt-get update -qq -o APT::Update::Error-Mode=any >"$log" 2>&1 || network="; the package lists can't be fetched: is there a network?"
  as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >>"$log" 2>&1 </dev/null ||
    fail "installing failed$network (all of it in $log: $(tail -n 1 "$log"))"
}

has_font() { [ -s "build/fonts/$1.woff2" ] && [ -s "build/fonts/$1-ext.woff2" ]; }

# Two round faces with a weight axis, from their published packages. Without them the game still starts, with a plainer face.
fetch_fonts() {
  has_font fredoka && has_font nunito && return
  say "fetching the fonts"
  if command -v npm >/dev/null || (install_packages npm); then
    fetch_font fredoka && fetch_font nunito && return
  fi
  say "the fonts can't be fetched now; the game uses a plainer one until a start with a network"
}

fetch_font() {
  has_font "$1" && return
  local folder fetched=no
  folder=$(mktemp -d)
  # One try: npm would go on for minutes where there is no network.
  if (cd "$folder" && npm pack --silent --fetch-retries=0 "@fontsource-variable/$1@5" && tar xzf ./*.tgz) >/dev/null 2>&1 </dev/null; then
    mkdir -p build/fonts
    cp "$folder/package/files/$1-latin-ext-wght-normal.woff2" "build/fonts/$1-ext.woff2" &&
      cp "$folder/package/files/$1-latin-wght-normal.woff2" "build/fonts/$1.woff2" && fetched=yes
  fi
  rm -rf "$folder"
  [ $fetched = yes ]
}

set_up() {
  mkdir -p build
  install_packages "${PACKAGES[@]}"
  fetch_fonts
}

# build_into FOLDER "what it builds" [cmake options…] -- targets…
build_into() {
  local folder=$1 what=$2 options=()
  shift 2
  while [ $# -gt 0 ] && [ "$1" != -- ]; do
    options+=("$1")
    shift
  done
  shift || true
  if [ ! -f "$folder/build.ninja" ]; then
    cmake -S . -B "$folder" -G Ninja "${options[@]}" >build/configure.log 2>&1 ||
      fail "preparing the build failed: $(grep -m 1 -A 3 'CMake Error' build/configure.log || tail -n 3 build/configure.log)"
  fi
  # Of what ninja tells only complaints are passed on, and that there is something to build.
  local line building=""
  ninja -C "$folder" "$@" 2>&1 | while IFS= read -r line; do
    case $line in
      "ninja: Entering "* | "ninja: no work "* | "ninja: build stopped"* | "-- "* | "["*"] Re-"*) ;;
      "["[0-9]*/*"] "*) [ -n "$building" ] || say "building $what"; building=yes ;;
      *) printf '%s\n' "$line" ;;
    esac
  done || fail "the build failed: see above"
}
