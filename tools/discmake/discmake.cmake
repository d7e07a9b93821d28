# The disc maker. It runs for each changed line of a room's plan, so all of this is about time.
set(maker tools/discmake)
set(content tools/discmake/content)

# What it keeps from one build to the next is made anew when the code changes from which it comes.
code_hash(picture_code PICTURE_CODE ${maker}/picture_encode.* ${maker}/bytes.h src/main/pictures/vlc_codes.h
    ${content}/figures/kit/space.h ${content}/pictures/avx2.h ${content}/pictures/film.* ${content}/pictures/finish.*
    ${content}/pictures/lake.h ${content}/pictures/painted_scene.* ${content}/pictures/solid.*
    ${content}/pictures/solid_tree.*)
code_hash(cover_code COVER_CODE ${maker}/chunks.* ${maker}/lzss_encode.* ${content}/rooms/kit/views/cover_maker.*
    ${content}/rooms/kit/views/room_sprites.* ${content}/rooms/kit/views/view_files.*)
code_hash(figure_code FIGURE_CODE ${content}/figures/creatures/burner_skin.cpp
    ${content}/figures/creatures/oskvar_organs.cpp ${content}/figures/kit/face_pictures.h
    ${content}/figures/kit/figure_arrays.cpp ${content}/figures/kit/figure_kit.h ${content}/figures/kit/figure_paint.*
    ${content}/figures/kit/materials.* ${content}/figures/kit/shapes.* ${content}/figures/kit/space.*
    src/main/models/tmd*.h)
code_hash(last_movie_code LAST_MOVIE_CODE ${content}/figures/*.* ${content}/figures/*/*.* ${content}/pictures/letters.h
    ${content}/pictures/painted_scenery.* ${content}/pictures/sunrise.* ${content}/rooms/shelter_r36/last_movie.cpp)
code_hash(relief_code RELIEF_CODE ${maker}/chunks.* ${maker}/lzss_encode.* ${content}/pictures/item_content.cpp
    ${content}/pictures/relief.*)
code_hash(sound_code SOUND_CODE ${maker}/audio_encode.* ${maker}/bytes.h ${maker}/sound_file.* ${content}/sounds/*)
add_folder(discmaker ${maker} HOST ${picture_code} ${cover_code} ${figure_code} ${last_movie_code} ${relief_code}
    ${sound_code})
set_source_files_properties(${content}/kept.cpp PROPERTIES
    COMPILE_DEFINITIONS "KEPT_FOLDER=\"${CMAKE_BINARY_DIR}/pictures\"")

# Pictures take most of a disc's time. The options change nothing that they show.
set_source_files_properties(${maker}/picture_encode.cpp ${content}/pictures/film.cpp ${content}/pictures/finish.cpp
    ${content}/pictures/painted_scene.cpp ${content}/pictures/solid.cpp ${content}/pictures/solid_tree.cpp
    ${content}/rooms/kit/views/cover_maker.cpp
    PROPERTIES SKIP_PRECOMPILE_HEADERS ON COMPILE_OPTIONS "-O3;-fno-math-errno;-fno-trapping-math")
# Plans run once, while the disc is made, and whoever writes them compiles them often. Movies paint for long.
file(GLOB plans CONFIGURE_DEPENDS ${content}/rooms/*/*.cpp)
list(FILTER plans EXCLUDE REGEX "/kit/|_(movies?|films|drives|flight)\\.cpp$")
set_source_files_properties(${plans} PROPERTIES COMPILE_OPTIONS "-Og;-g1")
precompile_headers(discmaker_objects <algorithm> <array> <cmath> <cstring> <functional> <map> <numeric> <span> <sstream>
    <string> <vector>)

add_program(discmake ${maker}/main.cpp)
target_link_options(discmake PRIVATE LINKER:--strip-debug)
find_program(LLD ld.lld)
if(LLD)
    target_link_options(discmake PRIVATE -fuse-ld=lld LINKER:-O0)
endif()
