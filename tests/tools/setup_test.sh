# The set-up, with an apt and a sudo that are told what to answer.
set -euo pipefail
source "$(dirname "$0")/../../tools/setup.sh"
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cd "$folder"
mkdir build

# An apt that Ctrl-C has left unpacking holds the lock and writes on in its log: the next start waits for it, whatever it says there.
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

# Where sudo asks for the password, the fonts come before the build: nobody would see the question behind it.
PACKAGES=()
id() { echo 1000; }
command() { [ "$*" != "-v npm" ] && builtin command "$@"; }
sudo() { [ "$1" != -n ]; }
fetch_fonts() { fetched=before; }  # what is set behind the build stays there
set_up
[ "${fetched:-}" = before ] || fail "the fonts were fetched behind the build, with a question that nobody sees"
