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
  command -v dpkg-query >/dev/null || fail "this set-up knows Debian's packages only; README.md lists what the game needs"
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

# Two round faces with a weight axis, from their published packages. Without them the game still starts, with a plainer face.
fetch_fonts() {
  local family folder
  for family in fredoka nunito; do
    [ -s "build/fonts/$family.woff2" ] && [ -s "build/fonts/$family-ext.woff2" ] && continue
    say "fetching the font $family"
    command -v npm >/dev/null || install_packages npm
    folder=$(mktemp -d)
    if (cd "$folder" && npm pack --silent "@fontsource-variable/$family@5" >/dev/null 2>&1 && tar xzf ./*.tgz); then
      mkdir -p build/fonts
      cp "$folder/package/files/$family-latin-ext-wght-normal.woff2" "build/fonts/$family-ext.woff2"
      cp "$folder/package/files/$family-latin-wght-normal.woff2" "build/fonts/$family.woff2"
    else
      say "the font $family can't be fetched now; the game uses a plainer one until the next start with a network"
    fi
    rm -rf "$folder"
  done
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
  if [ -n "$(ninja -C "$folder" -n "$@" 2>/dev/null | grep -v -e 'Entering directory' -e 'no work to do' -e 'Re-checking' | head -n 1)" ]; then
    say "building $what"
  fi
  ninja -C "$folder" --quiet "$@" || fail "the build failed: see above"
}
