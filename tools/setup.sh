# What ./play and ./check have in common: sourced by both. Installs what is missing and builds.

# On a terminal the line that counts what is built gives way to what is said.
LINE=""
[ ! -t 1 ] || LINE=$'\r\033[K'
say() { printf '%sTuftwick: %s\n' "$LINE" "$*"; }
fail() {
  printf 'Tuftwick: %s\n' "$*" >&2
  exit 1
}
exec 3>&1  # what runs when Ctrl-C comes may write into a log
trap 'say "stopped; the next start goes on from here" >&3; exit 130' INT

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

# apt-get, which waits while another program installs something, for five minutes at most.
apt() {
  local try
  for try in {1..100}; do
    as_root ${apart:-} env LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get -qq "$@" >>"$log" 2>&1 </dev/null && return
    tail -n 3 "$log" | grep -q 'Could not get lock' || return 1
    [ "$try" != 1 ] || say "another program is installing packages: waiting for it"
    sleep 3
  done
  return 1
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
  rm -f "$log"  # an apt that Ctrl-C left unpacking writes on in the old one
  # Old lists may do as well: whether they do shows when installing.
  local network="" install=(install -y --no-install-recommends "${missing[@]}")
  apt update -o APT::Update::Error-Mode=any || network="; the package lists can't be fetched: is there a network?"
  # Ctrl-C doesn't reach what unpacks: half a package would be worse than a moment's patience.
  apt "${install[@]}" --download-only && apart="setsid --wait" apt "${install[@]}" ||
    fail "installing failed$network (all of it in $log: $(tail -n 1 "$log"))"
}

has_font() { [ -s "build/fonts/$1.woff2" ] && [ -s "build/fonts/$1-ext.woff2" ] && [ -s "build/fonts/$1-licence.txt" ]; }

# Two round faces with a weight axis, from their published packages. Without them the game still starts, with a plainer face.
fetch_fonts() {
  say "fetching the fonts"
  if command -v npm >/dev/null || (install_packages npm); then
    fetch_font fredoka && fetch_font nunito && return
  fi
  say "the fonts can't be fetched now; without them the game uses a plainer one until a start with a network"
}

fetch_font() {
  has_font "$1" && return
  local folder fetched=no
  folder=$(mktemp -d)
  # One try: npm would go on for minutes where there is no network.
  if (cd "$folder" && npm pack --silent --fetch-retries=0 "@fontsource-variable/$1@5" && tar xzf ./*.tgz) >/dev/null 2>&1 </dev/null; then
    mkdir -p build/fonts
    cp "$folder/package/LICENSE" "build/fonts/$1-licence.txt" &&  # it has to go wherever the font goes
      cp "$folder/package/files/$1-latin-ext-wght-normal.woff2" "build/fonts/$1-ext.woff2" &&
      cp "$folder/package/files/$1-latin-wght-normal.woff2" "build/fonts/$1.woff2" && fetched=yes
  fi
  rm -rf "$folder"
  [ $fetched = yes ]
}

set_up() {
  mkdir -p build || exit
  local others
  others=$(find build build-check -maxdepth 1 ! -writable -print -quit 2>/dev/null || true)
  [ -z "$others" ] || fail "$others belongs to $(stat -c %U "$others") and can't be written: give it back with chown, or remove it"
  # The compiler cache lives at home where it can.
  local cache=${CCACHE_DIR:-${XDG_CACHE_HOME:-${HOME:-/nowhere}/.cache}/ccache}
  mkdir -p "$cache" 2>/dev/null && [ -w "$cache" ] || export CCACHE_DIR=$PWD/build/ccache
  install_packages "${PACKAGES[@]}"
  has_font fredoka && has_font nunito && return
  # Only the running game needs the fonts: they are fetched while it is built, and `wait` waits for them. But where sudo wants a password for npm,
  # they come first: the line that counts the build would wipe the question away.
  if command -v npm >/dev/null || [ "$(id -u)" = 0 ] || sudo -n true 2>/dev/null; then
    fetch_fonts &
  else
    fetch_fonts
  fi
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
  # A copied or renamed folder would go on building the old one's sources.
  local prepared_for
  prepared_for=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null || true)
  if [ -n "$prepared_for" ] && ! [ "$prepared_for" -ef . ]; then
    find "$folder" -mindepth 1 -maxdepth 1 ! -name fonts ! -name ccache -exec rm -rf {} +
  fi
  if [ ! -f "$folder/build.ninja" ]; then
    cmake -S . -B "$folder" -G Ninja "${options[@]}" >build/configure.log 2>&1 ||
      fail "preparing the build failed: $(grep -m 1 -A 3 'CMake Error' build/configure.log || tail -n 3 build/configure.log)"
  fi
  NINJA_STATUS='[%f/%t] ' ninja -C "$folder" "$@" 2>&1 | tell_progress "building $what" || fail "the build failed: see above"
}

# Of what ninja tells only complaints are passed on, and that there is something to build; on a terminal one line counts.
tell_progress() {
  local line said=""
  while IFS= read -r line; do
    case $line in
      "ninja: Entering "* | "ninja: no work "* | "ninja: build stopped"* | "-- "* | "["*"] Re-"*) ;;
      "["[0-9]*/*"] "*)
        if [ -t 1 ]; then
          printf '%sTuftwick: %s %s' "$LINE" "$1" "${line%%]*}]"
        elif [ -z "$said" ]; then
          say "$1"
        fi
        said=yes
        ;;
      *) printf '%s%s\n' "$LINE" "$line" ;;
    esac
  done
  [ -z "$said" ] || [ ! -t 1 ] || echo
}
