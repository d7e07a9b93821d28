# Sourced by the scripts: the folder for everything that outlives a checkout.
export KESRA_CACHE="${KESRA_CACHE:-${XDG_CACHE_HOME:-${HOME:-/root}/.cache}/kesra}"
