# Shared by ./play, ./test and ./package: install_packages [MORE...], then build FOLDER [TARGETS...].

install_packages() {
  local missing
  missing=$(awk -F ' *[|] *' 'NR == FNR { installed[$1]; next }
    !/^#/ && NF { for (i = 1; i <= NF; ++i) if ($i in installed) next; print }' \
    <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p') \
    <(cat packages.txt && printf '%s\n' "$@") | paste -sd,)
  [ -n "$missing" ] || return 0
  echo "Installing: $missing"
  local sudo=""
  if [ "$(id -u)" != 0 ]; then
    sudo=sudo
    command -v sudo >/dev/null || {
      echo "That takes sudo, which is missing too. As root: apt-get update && apt-get satisfy '$missing'" >&2
      return 1
    }
  fi
  $sudo apt-get update -qq
  DEBIAN_FRONTEND=noninteractive $sudo apt-get satisfy -y -qq --no-install-recommends "$missing"
}

# The first build of a folder takes its options from the arguments before "--".
build() {
  local folder=$1
  shift
  local options=()
  while [ $# -gt 0 ] && [ "$1" != -- ]; do
    options+=("$1")
    shift
  done
  shift || true
  [ -f "$folder/build.ninja" ] || cmake -S . -B "$folder" -G Ninja "${options[@]}" >"$folder.log" 2>&1 || {
    cat "$folder.log"
    return 1
  }
  # A compiler takes up to 600 MB. Left alone, ninja starts two more than there are processors.
  local fit
  fit=$(awk '/^MemTotal/ { print $2 < 1200000 ? 1 : int($2 / 600000) }' /proc/meminfo)
  [ "$fit" -ge $(($(nproc) + 2)) ] || set -- -j "$fit" "$@"
  NINJA_STATUS="[%f of %t] " ninja -C "$folder" "$@"
}
