# compile_shaders(OUT FOLDER): each GLSL file becomes a header with a SPIR-V array of its name, so that
# FOLDER/quad.vert is #include "shaders/quad_vert.h" and the array quad_vert.
function(compile_shaders out folder)
    find_program(GLSLANG glslangValidator REQUIRED)
    file(MAKE_DIRECTORY "${CMAKE_BINARY_DIR}/generated/shaders")
    file(GLOB sources CONFIGURE_DEPENDS "${folder}/*.vert" "${folder}/*.frag" "${folder}/*.comp")
    set(headers "")
    foreach(source IN LISTS sources)
        cmake_path(GET source FILENAME name)
        string(REPLACE "." "_" name "${name}")
        set(header "${CMAKE_BINARY_DIR}/generated/shaders/${name}.h")
        add_custom_command(OUTPUT "${header}" DEPENDS "${source}" DEPFILE "${header}.d" VERBATIM
            COMMAND ${GLSLANG} -V --quiet --vn ${name} --depfile "${header}.d" -o "${header}" "${source}")
        list(APPEND headers "${header}")
    endforeach()
    set(${out} ${headers} PARENT_SCOPE)
endfunction()

# embed_font(OUT FILE): a source that holds the overlay's font as gOverlayFontData and gOverlayFontSize.
function(embed_font out file)
    if(NOT EXISTS "${file}")
        message(FATAL_ERROR "The overlay's font is missing: run tools/setup")
    endif()
    set(source "${CMAKE_BINARY_DIR}/generated/overlay_font.cpp")
    add_custom_command(OUTPUT "${source}" DEPENDS "${file}" "${CMAKE_SOURCE_DIR}/cmake/embed_font.cmake" VERBATIM
        COMMAND ${CMAKE_COMMAND} "-DFILE=${file}" "-DSOURCE=${source}" -P "${CMAKE_SOURCE_DIR}/cmake/embed_font.cmake")
    set(${out} "${source}" PARENT_SCOPE)
endfunction()

# code_hash(OUT NAME PATTERNS...): for PICTURE_CODE the header "picture_code.h" with this macro, a hash of the sources.
function(code_hash out name)
    file(GLOB sources CONFIGURE_DEPENDS ${ARGN})
    list(FILTER sources EXCLUDE REGEX "_test\\.cpp$")
    string(TOLOWER "${name}" file)
    set(header "${CMAKE_BINARY_DIR}/generated/${file}.h")
    string(REPLACE ";" "|" files "${sources}")
    add_custom_command(OUTPUT "${header}" DEPENDS ${sources} "${CMAKE_SOURCE_DIR}/cmake/code_hash.cmake" VERBATIM
        COMMAND ${CMAKE_COMMAND} "-DFILES=${files}" "-DHEADER=${header}" "-DNAME=${name}"
            -P "${CMAKE_SOURCE_DIR}/cmake/code_hash.cmake")
    set(${out} "${header}" PARENT_SCOPE)
endfunction()
