# An apt that Ctrl-C has left unpacking holds the lock and writes on in its log: the next start waits for it, whatever it says there.
set -euo pipefail
source "$(dirname "$0")/../../tools/setup.sh"
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cd "$folder"
mkdir build

exec 9>>build/install.log  # as the old apt has it
installs=0
as_root() {
  case "$*" in
    *" install "*) ;;
    *) return 0 ;;
  esac
  installs=$((installs + 1))
  [ $installs = 1 ] || return 0
  echo "E: Could not get lock /var/lib/dpkg/lock-frontend"
  printf 'Unpacking %s ...\n' one another third >&9
  return 100
}
sleep() { :; }
sudo() { :; }  # who isn't root needs none here

install_packages a-package-that-nobody-has
[ $installs = 3 ] || fail "asked $installs times: refused, fetched and installed are three"
