# Functions for ./play and ./check, which install missing packages and build the game.

# Clears the current line of a terminal, so that a message replaces the build's progress.
CLEAR_LINE=""
[ ! -t 1 ] || CLEAR_LINE=$'\r\033[K'

say() { printf '%sTuftwick: %s\n' "$CLEAR_LINE" "$*"; }
fail() {
  printf 'Tuftwick: %s\n' "$*" >&2
  exit 1
}

exec 3>&1  # for the message below: when Ctrl-C is pressed, standard output may be redirected to a log
trap 'say "stopped; run it again to carry on from here" >&3; exit 130' INT

INSTALL_LOG=build/install.log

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

launcher=""  # a command through which apt() runs apt-get

# Runs apt-get. If another program is installing packages, waits for it, for up to five minutes.
apt() {
  local try
  for try in {1..100}; do
    as_root $launcher env LC_ALL=C DEBIAN_FRONTEND=noninteractive \
      apt-get -qq "$@" >>"$INSTALL_LOG" 2>&1 </dev/null && return
    tail -n 3 "$INSTALL_LOG" | grep -q 'Could not get lock' || return 1
    [ "$try" != 1 ] || say "another program is installing packages: waiting for it"
    sleep 3
  done
  return 1
}

# Installs those of the given packages that are missing.
install_packages() {
  command -v dpkg-query >/dev/null ||
    fail "this script can only install Debian packages; tools/setup.sh lists what the game needs"
  local package installed missing=()
  # dpkg-query fails if it doesn't know one of the packages, but still lists the others.
  installed=$(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' "$@" 2>/dev/null | sed -n 's/^ii *//p' || true)
  for package in "$@"; do
    grep -qx -- "$package" <<<"$installed" || missing+=("$package")
  done
  [ ${#missing[@]} = 0 ] && return

  say "installing ${missing[*]}"
  local advice="Run this as root: apt-get install ${missing[*]}"
  [ "$(id -u)" = 0 ] || command -v sudo >/dev/null || fail "that needs root or sudo. $advice"
  as_root true || fail "that needs root, and sudo refused. $advice"
  # After Ctrl-C, the apt-get of an earlier run may still be writing to the old log. Start a new file.
  rm -f "$INSTALL_LOG"
  # If the package lists can't be updated, the old ones may still be good enough. So try to install in any case.
  local network_hint=""
  apt update -o APT::Update::Error-Mode=any ||
    network_hint="; the package lists can't be updated: is there a network connection?"
  local install=(install -y --no-install-recommends "${missing[@]}")
  # Ctrl-C may stop the download, but mustn't leave a package half installed. So the installation itself runs in a
  # session of its own, which Ctrl-C doesn't reach.
  apt "${install[@]}" --download-only && launcher="setsid --wait" apt "${install[@]}" ||
    fail "installing failed$network_hint (last line of $INSTALL_LOG: $(tail -n 1 "$INSTALL_LOG"))"
}

has_font() {
  [ -s "build/fonts/$1.woff2" ] && [ -s "build/fonts/$1-ext.woff2" ] && [ -s "build/fonts/$1-licence.txt" ]
}

# Fetches the game's two fonts from their published packages. Without them, the game uses a plainer system font.
fetch_fonts() {
  say "fetching the fonts"
  if command -v npm >/dev/null || (install_packages npm); then
    fetch_font fredoka && fetch_font nunito && return
  fi
  say "can't fetch the fonts right now; the game uses a plainer one until you run this again with a network connection"
}

fetch_font() {
  has_font "$1" && return
  local folder package="@fontsource-variable/$1@5" is_fetched=no
  folder=$(mktemp -d)
  # No retries: without a network, npm would keep trying for minutes.
  if (cd "$folder" && npm pack --fetch-retries=0 "$package" && tar xzf ./*.tgz) >/dev/null 2>&1 </dev/null; then
    mkdir -p build/fonts
    cp "$folder/package/LICENSE" "build/fonts/$1-licence.txt" &&  # every copy of the font needs its licence
      cp "$folder/package/files/$1-latin-ext-wght-normal.woff2" "build/fonts/$1-ext.woff2" &&
      cp "$folder/package/files/$1-latin-wght-normal.woff2" "build/fonts/$1.woff2" && is_fetched=yes
  fi
  rm -rf "$folder"
  [ $is_fetched = yes ]
}

# Installs missing packages, and fetches the fonts. When this returns, the fonts may still be on their way: call `wait`
# before starting the game or its tests.
set_up() {
  mkdir -p build || exit
  local read_only owner
  read_only=$(find build build-check -maxdepth 1 ! -writable -print -quit 2>/dev/null || true)
  if [ -n "$read_only" ]; then
    owner=$(stat -c %U "$read_only")
    fail "$read_only belongs to $owner, so it can't be written to: take it back with chown, or delete it"
  fi
  # The compiler cache is in the home folder. If that can't be written to, keep the cache in the build folder.
  local cache=${CCACHE_DIR:-${XDG_CACHE_HOME:-${HOME:-/nowhere}/.cache}/ccache}
  mkdir -p "$cache" 2>/dev/null && [ -w "$cache" ] || export CCACHE_DIR=$PWD/build/ccache
  install_packages "${PACKAGES[@]}"
  has_font fredoka && has_font nunito && return
  # The build doesn't need the fonts, so fetch them in the background. But if npm has to be installed, and sudo asks for
  # a password, fetch them first: the build's progress would overwrite the question.
  if command -v npm >/dev/null || [ "$(id -u)" = 0 ] || sudo -n true 2>/dev/null; then
    fetch_fonts &
  else
    fetch_fonts
  fi
}

# Usage: build_into FOLDER DESCRIPTION [CMAKE_OPTION…] -- [TARGET…]
# Builds the targets, or everything if there are none.
build_into() {
  local folder=$1 description=$2 options=()
  shift 2
  while [ $# -gt 0 ] && [ "$1" != -- ]; do
    options+=("$1")
    shift
  done
  shift || true

  # If the project's folder was copied or renamed, its build folder still refers to the sources in the old one. Then
  # prepare the build again, but keep the fonts and the compiler cache.
  local source_folder
  source_folder=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null || true)
  if [ -n "$source_folder" ] && ! [ "$source_folder" -ef . ]; then
    find "$folder" -mindepth 1 -maxdepth 1 ! -name fonts ! -name ccache -exec rm -rf {} +
  fi
  if [ ! -f "$folder/build.ninja" ]; then
    local log=build/configure.log
    cmake -S . -B "$folder" -G Ninja "${options[@]}" >"$log" 2>&1 ||
      fail "preparing the build failed: $(grep -m 1 -A 3 'CMake Error' "$log" || tail -n 3 "$log")"
  fi
  NINJA_STATUS='[%f/%t] ' ninja -C "$folder" "$@" 2>&1 | show_progress "building $description" ||
    fail "the build failed: see above"
}

# Reads ninja's output, and prints only its errors and warnings, and a message if there is something to build. On a
# terminal, the message is followed by the number of finished steps.
show_progress() {
  local message=$1 line has_begun=""
  while IFS= read -r line; do
    case $line in
      "ninja: Entering "* | "ninja: no work "* | "ninja: build stopped"* | "-- "* | "["*"] Re-"*) ;;
      "["[0-9]*/*"] "*)
        if [ -t 1 ]; then
          printf '%sTuftwick: %s %s' "$CLEAR_LINE" "$message" "${line%%]*}]"
        elif [ -z "$has_begun" ]; then
          say "$message"
        fi
        has_begun=yes
        ;;
      *) printf '%s%s\n' "$CLEAR_LINE" "$line" ;;
    esac
  done
  [ -z "$has_begun" ] || [ ! -t 1 ] || echo
}
