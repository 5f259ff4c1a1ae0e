#!/usr/bin/env bash
# Installs the packages that are missing and builds:
#     tools/build.sh FOLDER [-DOPTION=VALUE…] [TARGET…]
set -euo pipefail
cd "$(dirname "$0")/.."
folder=$1
shift
options=()
while [[ ${1-} == -D* ]]; do
    options+=("$1")
    shift
done

missing=()
while read -r package; do
    case $package in "" | "#"*) continue ;; esac
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q "ok installed" || missing+=("$package")
done < packages.txt
if [ ${#missing[@]} -gt 0 ]; then
    echo "Installing ${missing[*]}"
    as_root=()
    [ "$(id -u)" -eq 0 ] || as_root=(sudo)
    "${as_root[@]}" apt-get update -qq
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
        apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
fi

# A cache names the folder that it was made for. When the project was moved or copied, it is of no use.
cache=$folder/CMakeCache.txt
if [ -e "$cache" ] && [ ! "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$cache")" -ef . ]; then
    rm -rf "$cache" "$folder/CMakeFiles" "$folder/build.ninja"
fi
if [ ! -e "$folder/build.ninja" ] || [ ${#missing[@]} -gt 0 ] || [ ${#options[@]} -gt 0 ]; then
    cmake -B "$folder" -G Ninja "${options[@]}" >/dev/null
fi
ninja -C "$folder" "$@"
