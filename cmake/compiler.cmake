set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE RelWithDebInfo)
endif()
# Assertions stay.
set(CMAKE_CXX_FLAGS_RELWITHDEBINFO "-O2 -g")

set(CY_SANITIZE "" CACHE STRING "Sanitizers to build with, such as address or address,undefined")
if(CY_SANITIZE)
    add_compile_options(-fsanitize=${CY_SANITIZE} -fno-omit-frame-pointer)
    add_link_options(-fsanitize=${CY_SANITIZE})
endif()

set(WARNINGS -Wall -Wextra -Wshadow -Wformat=2 -Wundef -Wno-missing-field-initializers)

# Game arithmetic wraps. Module data must lie in the files' own .data and .bss, and gathered rows keep their order.
set(GAME_FLAGS -fwrapv -fno-strict-aliasing -fno-exceptions -fno-rtti -fno-common -fno-data-sections
    -fno-toplevel-reorder)
