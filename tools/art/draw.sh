#!/usr/bin/env bash
# Runs a maker of art:
#     tools/art/draw.sh TOOL ARGUMENT… OUT
# With POMKI_DRAWN set to a folder, what is made is kept there too, and the next build that has the
# same drawings, and the same parts in them, copies it instead of drawing again.
set -euo pipefail
if [ -z "${POMKI_DRAWN-}" ]; then exec "$@"; fi

root=$(cd "$(dirname "$0")/../.." && pwd)
out=${*: -1}
command=("${@:1:$#-1}")
arguments=("${command[@]:1}")
sources=(tools/art)
for argument in "${arguments[@]}"; do
    [ ! -e "$argument" ] || sources+=("${argument#"$root"/}")
done
key=$(cd "$root" && {
    echo "${arguments[@]#"$root"/}"
    find "${sources[@]}" -type f -print0 | LC_ALL=C sort -z | xargs -0 sha256sum
} | sha256sum | cut -c1-40)
mkdir -p "$POMKI_DRAWN/$key"

# One draws; whoever wants the same meanwhile waits for it.
exec 9> "$POMKI_DRAWN/$key/lock"
flock 9

kept=
for one in "$POMKI_DRAWN/$key"/*/; do
    [ -e "$one/parts" ] || continue
    # Sounds have no parts: an empty list fits always.
    if [ ! -s "$one/parts" ] || (cd "$root" && sha256sum --check --status "$one/parts"); then kept=$one; fi
done
if [ -z "$kept" ]; then
    kept=$(mktemp -d "$POMKI_DRAWN/$key/XXXXXX")
    "${command[@]}" "$kept/asseets" 9>&-
    # The lists of parts name files of this build.
    find "$kept" -name '*.d' -exec sed -i "s|$kept/|@made@/|g; s|$root/|@root@/|g" {} +
    used=$(find "$kept" -name '*.d' -exec cat {} + | { grep -o '@root@/[^ ]*' || true; } | sort -u | sed 's|@root@/||')
    if [ -n "$used" ]; then (cd "$root" && xargs sha256sum <<< "$used") > "$kept/made"; fi
    touch "$kept/made"
    mv "$kept/made" "$kept/parts"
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
