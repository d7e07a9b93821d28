# The cache folder holds what tools/setup made, and the compiler cache; it is the one of tools/environment.sh.
if(DEFINED ENV{KESRA_CACHE})
    set(KESRA_CACHE "$ENV{KESRA_CACHE}")
elseif(DEFINED ENV{XDG_CACHE_HOME})
    set(KESRA_CACHE "$ENV{XDG_CACHE_HOME}/kesra")
else()
    set(KESRA_CACHE "$ENV{HOME}/.cache/kesra")
endif()

# Paths are hashed relative to the build folder, so that a checkout in another place hits the cache too. A build
# folder outside the checkout shares its entries with its neighbours.
find_program(CCACHE ccache)
if(CCACHE)
    cmake_path(IS_PREFIX CMAKE_SOURCE_DIR "${CMAKE_BINARY_DIR}" NORMALIZE inside)
    set(base /)
    if(inside)
        set(base "${CMAKE_SOURCE_DIR}")
    endif()
    set(CMAKE_CXX_COMPILER_LAUNCHER env "CCACHE_DIR=${KESRA_CACHE}/ccache" "CCACHE_BASEDIR=${base}"
        CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros "${CCACHE}")
endif()
