if(EXISTS "${KESRA_CACHE}/sdl3/complete")
    list(PREPEND CMAKE_PREFIX_PATH "${KESRA_CACHE}/sdl3")
endif()
find_package(SDL3 3.2 REQUIRED CONFIG)
find_package(Threads REQUIRED)
find_package(GTest REQUIRED)
find_package(PkgConfig REQUIRED)
pkg_check_modules(LIBRARIES REQUIRED IMPORTED_TARGET libcjson libpng libwebp libzip stb)
# The program loads it by itself when something is downloaded; tests call it.
pkg_check_modules(CURL REQUIRED IMPORTED_TARGET libcurl)

add_library(dependencies INTERFACE)
target_link_libraries(dependencies INTERFACE SDL3::SDL3 PkgConfig::LIBRARIES Threads::Threads ${CMAKE_DL_LIBS})
