#!/usr/bin/env bash
# Runs a maker of art:
#     tools/art/draw.sh TOOL ARGUMENT… OUT
# With POMKI_DRAWN set to a folder, what is made is kept there too, and the next build that has the
# same sources copies it instead of drawing again.
set -euo pipefail
if [ -z "${POMKI_DRAWN-}" ]; then exec "$@"; fi

root=$(cd "$(dirname "$0")/../.." && pwd)
out=${*: -1}
command=("${@:1:$#-1}")
arguments=("${command[@]:1}")
sources=(art/parts tools/art)
for argument in "${arguments[@]}"; do
    [ ! -e "$argument" ] || sources+=("${argument#"$root"/}")
done
key=$(cd "$root" && {
    echo "${arguments[@]#"$root"/}"
    find "${sources[@]}" -type f -print0 | LC_ALL=C sort -z | xargs -0 sha256sum
} | sha256sum | cut -c1-40)

kept=$POMKI_DRAWN/$key
if [ ! -d "$kept" ]; then
    mkdir -p "$POMKI_DRAWN"
    work=$(mktemp -d "$POMKI_DRAWN/XXXXXX")
    "${command[@]}" "$work/asseets"
    # The list of parts that a drawing uses names files of this build.
    find "$work" -name '*.d' -exec sed -i "s|$work/|@made@/|g; s|$root/|@root@/|g" {} +
    mv -T "$work" "$kept" 2>/dev/null || rm -rf "$work"
fi
mkdir -p "$out"
cp -r "$kept/asseets/." "$out"
if [ -d "$kept/sheets" ]; then
    above=$(dirname "$out")
    mkdir -p "$above/sheets"
    cp -r "$kept/sheets/." "$above/sheets"
    (cd "$kept/sheets" && find . -name '*.d') | while read -r list; do
        sed "s|@made@/|$above/|g; s|@root@/|$root/|g" "$kept/sheets/$list" > "$above/sheets/$list"
    done
fi
