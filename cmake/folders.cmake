# All objects in the order in which every program links them.
set(LINKED_OBJECTS "")

function(_common_settings target kind)
    target_compile_options(${target} PRIVATE ${WARNINGS})
    if(kind STREQUAL "GAME")
        target_compile_options(${target} PRIVATE ${GAME_FLAGS})
    endif()
    target_include_directories(${target} PRIVATE "${CMAKE_SOURCE_DIR}/vantic/include"
        "${CMAKE_SOURCE_DIR}/vantic/src" "${CMAKE_SOURCE_DIR}/src" "${CMAKE_SOURCE_DIR}/tools"
        "${CMAKE_BINARY_DIR}/generated")
    target_link_libraries(${target} PRIVATE dependencies)
endfunction()

# add_folder(NAME FOLDER HOST|GAME [more sources...]): the folder's sources but tests, fixtures and a program's
# entry file (main.cpp), as the object library NAME_objects. An empty folder adds nothing.
function(add_folder name folder kind)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS "${folder}/*.cpp")
    list(FILTER sources EXCLUDE REGEX "_(test|fixture)\\.cpp$|/restart_(engine|first|last)\\.cpp$")
    list(REMOVE_ITEM sources "${CMAKE_SOURCE_DIR}/${folder}/main.cpp")
    list(APPEND sources ${ARGN})
    if(sources)
        add_library(${name}_objects OBJECT ${sources})
        _common_settings(${name}_objects ${kind})
        set(LINKED_OBJECTS ${LINKED_OBJECTS} $<TARGET_OBJECTS:${name}_objects> PARENT_SCOPE)
    endif()
endfunction()

# precompile_headers(TARGET HEADERS...): for all its sources, in the way that the compiler cache knows.
function(precompile_headers target)
    target_precompile_headers(${target} PRIVATE ${ARGN})
    target_compile_options(${target} PRIVATE -fpch-preprocess)
endfunction()

function(add_marker name source)
    add_library(${name} OBJECT ${source})
    _common_settings(${name} GAME)
    set(LINKED_OBJECTS ${LINKED_OBJECTS} $<TARGET_OBJECTS:${name}> PARENT_SCOPE)
endfunction()

function(add_program name entry)
    add_executable(${name} ${entry} ${LINKED_OBJECTS})
    _common_settings(${name} HOST)
endfunction()

# The target "disc": images of our own in build/disc, made anew whenever something that they hold may be another.
function(add_own_disc)
    set(disc "${CMAKE_BINARY_DIR}/disc")
    set(objects "${CMAKE_BINARY_DIR}/disc_objects.txt")
    set(inputs "${CMAKE_BINARY_DIR}/disc_inputs.txt")
    set(script "${CMAKE_SOURCE_DIR}/tools/disc_inputs.py")
    file(GENERATE OUTPUT "${objects}" CONTENT "$<JOIN:$<FILTER:${LINKED_OBJECTS},EXCLUDE,gch$>,\n>\n")
    add_custom_command(OUTPUT "${inputs}" DEPENDS ${LINKED_OBJECTS} "${objects}" "${script}" VERBATIM
        COMMAND python3 "${script}" "${objects}" "${inputs}")
    add_custom_target(disc_inputs DEPENDS "${inputs}") # by itself, so that it needn't wait for the disc maker
    add_custom_command(OUTPUT "${disc}/disc1.cue" "${disc}/disc2.cue" VERBATIM
        DEPENDS "${inputs}" "${CMAKE_SOURCE_DIR}/tools/discmake/main.cpp" COMMAND discmake "${disc}")
    add_custom_target(disc DEPENDS "${disc}/disc1.cue" "${disc}/disc2.cue")
endfunction()

function(_add_with_fixtures name)
    file(GLOB_RECURSE fixtures CONFIGURE_DEPENDS vantic/*_fixture.cpp src/*_fixture.cpp tools/*_fixture.cpp)
    add_executable(${name} ${ARGN} ${fixtures} ${LINKED_OBJECTS})
    _common_settings(${name} HOST)
    target_link_libraries(${name} PRIVATE GTest::gtest PkgConfig::CURL)
    # Tests are most of a clean build, and most of a test's time goes into these headers.
    precompile_headers(${name} <gtest/gtest.h> <algorithm> <filesystem> <fstream> <functional>)
    target_link_options(${name} PRIVATE "@${CMAKE_SOURCE_DIR}/src/main/frame/frame_fixture.link")
endfunction()

set(CY_TESTS "" CACHE STRING "Only the tests of files whose path matches, such as rat_test or kit/|tour/; empty for all")

function(add_test_program name entry)
    file(GLOB_RECURSE tests CONFIGURE_DEPENDS vantic/*_test.cpp src/*_test.cpp tools/*_test.cpp)
    if(CY_TESTS)
        list(FILTER tests INCLUDE REGEX "${CY_TESTS}")
    endif()
    _add_with_fixtures(${name} ${entry} ${tests})
    target_compile_options(${name} PRIVATE -O1)
    check_restart_span(${name})
    add_custom_command(TARGET ${name} PRE_LINK WORKING_DIRECTORY "${CMAKE_SOURCE_DIR}" VERBATIM
        COMMAND python3 tools/check_type_names.py src vantic tools)
    add_test(NAME story_flags WORKING_DIRECTORY "${CMAKE_SOURCE_DIR}" COMMAND python3 tools/check_flags.py)
    include(GoogleTest)
    # Whichever needs our own disc first makes it for all, and the others wait: hence the long time.
    gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST TEST_FILTER "-*WholeGame*" PROPERTIES TIMEOUT 300)
    # Whole games take longest. Their cost lets them begin first, or all others would end up waiting for them.
    gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST TEST_FILTER "*WholeGame*"
        PROPERTIES TIMEOUT 1200 COST 1000)
endfunction()

# add_tool(NAME SOURCES...): a program for developers, which may use the tests' fixtures. Built by name only.
function(add_tool name)
    _add_with_fixtures(${name} ${ARGN})
    set_target_properties(${name} PROPERTIES EXCLUDE_FROM_ALL TRUE)
endfunction()

# A test reads from the linker's map where the program's restart data lies.
function(check_restart_span program)
    target_link_options(${program} PRIVATE LINKER:-Map=${program}.map)
    add_test(NAME restart_span_of_${program}
        COMMAND python3 "${CMAKE_SOURCE_DIR}/tools/check_restart_span.py" "${program}.map")
endfunction()
