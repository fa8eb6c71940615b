# Tests tools/setup.sh without installing anything. Functions replace the commands that would change the system.
set -euo pipefail
source "$(dirname "$0")/../../tools/setup.sh"
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cd "$folder"
mkdir build

# ---- install_packages waits while another apt-get holds the lock.
# That may be the apt-get of an earlier run, which still unpacks after Ctrl-C and writes to its log. Its lines mustn't
# hide the message about the lock.
exec 9>>build/install.log  # the earlier apt-get has opened its log like this
install_count=0
as_root() {
  case "$*" in
    *" install "*) ;;
    *) return 0 ;;
  esac
  install_count=$((install_count + 1))
  [ $install_count = 1 ] || return 0
  echo "E: Could not get lock /var/lib/dpkg/lock-frontend"
  printf 'Unpacking %s ...\n' one another third >&9
  return 100
}
sleep() { :; }
sudo() { :; }  # so that install_packages finds a sudo, even if none is installed

install_packages a-package-that-nobody-has
[ $install_count = 3 ] || fail "apt-get install ran $install_count times, not 3: refused, downloaded, installed"

# ---- set_up fetches the fonts before the build if sudo has to ask for a password.
# Otherwise the build's progress would overwrite the question.
PACKAGES=()
id() { echo 1000; }
command() { [ "$*" != "-v npm" ] && builtin command "$@"; }
sudo() { [ "$1" != -n ]; }
fetch_fonts() { has_fetched_fonts=yes; }  # in the background, this would only change a copy of the variable
set_up
[ "${has_fetched_fonts:-}" = yes ] || fail "the fonts are fetched in the background, where nobody sees sudo's question"
