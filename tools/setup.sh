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
  elif command -v sudo >/dev/null; then
    sudo "$@"
  else
    fail "installing packages needs root or sudo; as root: apt-get install ${missing[*]}"
  fi
}

install_packages() {
  command -v dpkg-query >/dev/null || fail "this set-up knows Debian's packages only; README.md lists what the game needs"
  local installed
  installed=$(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' "$@" 2>/dev/null | sed -n 's/^ii *//p')
  missing=()
  for package in "$@"; do
    grep -qx -- "$package" <<<"$installed" || missing+=("$package")
  done
  [ ${#missing[@]} = 0 ] && return
  say "installing ${missing[*]}"
  as_root apt-get update -qq || fail "the package lists can't be fetched: is there a network?"
  as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >build/install.log 2>&1 ||
    fail "installing failed; build/install.log tells why: $(tail -n 1 build/install.log)"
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
