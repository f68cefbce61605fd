# For play and test: the packages of a Debian 12 or 13 machine, and the build. Silent unless something fails, but a
# terminal shows how far it is.

packages=(g++ cmake ninja-build ccache mold pkg-config protobuf-compiler libprotobuf-dev
    libsdl2-dev libsdl2-mixer-dev libgles-dev libegl-dev libgl1-mesa-dri libfreetype-dev libpng-dev libjpeg-dev
    libcurl4-openssl-dev libmd-dev libsodium-dev libtinyxml2-dev rapidjson-dev libcairo2-dev libgtest-dev fonts-smiley-sans)

root=$(CDPATH= cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

# quietly COMMAND...: its output is kept for a failure. A terminal shows the latest line, which tells how far it is.
quietly() (
    set -o pipefail
    log=$(mktemp)
    trap 'rm "$log"' EXIT
    "$@" 2>&1 </dev/null | tee "$log" | show_latest || { cat "$log" >&2; exit 1; }
)

show_latest() {
    [[ -t 2 ]] || { cat >/dev/null; return; }
    local line
    while IFS= read -r line; do
        printf '\r\e[K\e[?7l%s\e[?7h' "$line" >&2  # cut at the edge, not wrapped
    done
    printf '\r\e[K' >&2
}

install_missing() {
    command -v dpkg-query >/dev/null || return 0  # another system: its owner has installed them
    local installed missing=() package
    installed=$(dpkg-query --show --showformat='${db:Status-Status} ${Package}\n' "${packages[@]}" 2>/dev/null || true)
    for package in "${packages[@]}"; do
        grep -qxF "installed $package" <<<"$installed" || missing+=("$package")
    done
    ((${#missing[@]})) || return 0

    local as_root=()
    if ((EUID)); then
        as_root=(sudo)
        if ! command -v sudo >/dev/null || ! { sudo -n true 2>/dev/null || { [[ -t 0 ]] && sudo -v; }; }; then
            echo "These packages are missing, and installing them needs root: ${missing[*]}" >&2
            return 1
        fi
    fi
    echo "Installing ${missing[*]}"
    quietly "${as_root[@]}" apt-get update
    quietly "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install --yes --no-install-recommends "${missing[@]}"
}

declare -A build_flags=(
    [release]="-DCMAKE_BUILD_TYPE=Release"
    [check]="-DCMAKE_BUILD_TYPE=Check -DSANITIZE=ON"
    [threads]="-DCMAKE_BUILD_TYPE=Check -DTHREAD_SANITIZE=ON")

# build FOLDER TARGET...: brings these targets of build/FOLDER up to date, and nothing else.
build() {
    local folder=$root/build/$1
    install_missing
    [[ -w ~ ]] || local -x HOME=$root/build  # ccache keeps its folder there
    # In a tree that was copied or renamed, the files of the build still name the old place.
    if [[ ! -e $folder/build.ninja ||
        ! $(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt") -ef $root ]]; then
        echo "Building; the first time takes some minutes."
        rm -f "$folder/build.ninja"  # should this fail, the next try begins here again
        quietly cmake --fresh -S "$root" -B "$folder" -G Ninja ${build_flags[$1]}
    fi
    quietly cmake --build "$folder" --target "${@:2}"
}
