# library() builds a folder as a library, with its test and benchmark programs. program() links libraries into an
# executable.

enable_testing()

find_package(PkgConfig REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
function(package VARIABLE)
  pkg_check_modules(${VARIABLE} REQUIRED IMPORTED_TARGET ${ARGN})
  set(${VARIABLE} PkgConfig::${VARIABLE} PARENT_SCOPE)
endfunction()
package(SDL2 sdl2)
package(X11 x11 xscrnsaver)
package(GLES glesv2)
package(FREETYPE freetype2)
package(HARFBUZZ harfbuzz)
package(PNG libpng)
package(JPEG libturbojpeg)
package(SQLITE sqlite3)
package(LZMA liblzma)
package(OPENSSL openssl)
package(CURL libcurl)
package(PUGIXML pugixml)
package(IMGUI imgui)

set(LIBS_BASE ${PUGIXML})
set(LIBS_DEVICE ${CURL} ${OPENSSL} ${LZMA} lzf)
set(LIBS_GFX ${SDL2} ${X11} ${GLES} ${FREETYPE} ${HARFBUZZ} ${PNG} ${JPEG})
set(LIBS_AUDIO ${SDL2} SDL2_mixer)

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_CXX_FLAGS_RELEASE "")
# Warnings are errors only up to clang 21, because newer versions may have more warnings.
if(CMAKE_CXX_COMPILER_VERSION VERSION_LESS 22)
  set(WARNINGS_ARE_ERRORS -Werror)
endif()
# Warnings about deprecated functions are off, because std::stable_sort itself calls a deprecated function.
set(COMPILE_OPTIONS -O2 -DNDEBUG -Wall -Wextra ${WARNINGS_ARE_ERRORS} -Wno-unused-parameter -Wno-missing-field-initializers
  -Wno-invalid-offsetof -Wno-deprecated-declarations -ffp-contract=off -fwrapv -fno-omit-frame-pointer -pthread)
set(TEST_OPTIONS -O0)  # tests compile three times as fast; the libraries are still optimized
add_link_options(-fuse-ld=lld -pthread -rdynamic)  # -rdynamic lets crash reports name functions
add_link_options(-Wl,--threads=2)  # otherwise, each linker takes all cores, and dozens of linkers run at once
if(SANITIZE)
  list(APPEND COMPILE_OPTIONS -fsanitize=address,undefined -fno-sanitize-recover=undefined -D_GLIBCXX_ASSERTIONS -O1 -g1)
  add_link_options(-fsanitize=address,undefined)
endif()
if(CMAKE_BUILD_TYPE STREQUAL Debug)
  list(APPEND COMPILE_OPTIONS -O0 -g)  # with -Og, debuggers can't show a coroutine's variables
endif()
if(FUZZ)
  list(APPEND COMPILE_OPTIONS -fsanitize=fuzzer-no-link)
endif()
add_compile_options(${COMPILE_OPTIONS})
include_directories(src tests . ${CMAKE_BINARY_DIR}/generated)

# Lets checkouts share cached compiler output. Debug builds don't share it, because a debugger would open the source
# files of the other checkout.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER
    env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
  if(CMAKE_BUILD_TYPE STREQUAL Debug)
    list(REMOVE_ITEM CMAKE_CXX_COMPILER_LAUNCHER CCACHE_NOHASHDIR=1)
  endif()
endif()

# Precompiles system headers. CMake's own function would write the build folder's path into the output. Then checkouts
# couldn't share the output through the compiler cache.
function(precompile NAME)
  cmake_parse_arguments(ARG "" "" "HEADERS;OPTIONS" ${ARGN})
  list(TRANSFORM ARG_HEADERS PREPEND "--include=")
  add_custom_command(OUTPUT ${NAME}.pch DEPFILE ${NAME}.pch.d COMMENT "Precompiling ${NAME}" VERBATIM
    COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 ${COMPILE_OPTIONS} ${ARG_OPTIONS} ${ARG_HEADERS} -fpch-instantiate-templates
      -Xclang -fno-pch-timestamp -MD -MF ${NAME}.pch.d -x c++-header /usr/include/stdc-predef.h -o ${NAME}.pch)
  add_custom_target(${NAME} DEPENDS ${NAME}.pch)
endfunction()
function(use_precompiled TARGET NAME)
  target_compile_options(${TARGET} PRIVATE "SHELL:-include-pch ${NAME}.pch")
  add_dependencies(${TARGET} ${NAME})
  if(NAME MATCHES "^(engine|game)_")
    get_target_property(files ${TARGET} SOURCES)
    set_source_files_properties(${files} PROPERTIES OBJECT_DEPENDS ${CMAKE_BINARY_DIR}/${NAME}.pch)
    if(CCACHE)
      set_property(TARGET ${TARGET} PROPERTY CXX_COMPILER_LAUNCHER env CCACHE_PCH_EXTSUM=1 ${CMAKE_CXX_COMPILER_LAUNCHER})
    endif()
  endif()
endfunction()
set(STANDARD_HEADERS algorithm array atomic chrono cmath coroutine cstdint cstring deque functional map memory mutex
  optional set span string string_view thread tuple type_traits unordered_map unordered_set utility variant vector
  glm/glm.hpp glm/gtc/quaternion.hpp)
precompile(standard_headers HEADERS ${STANDARD_HEADERS})
precompile(test_headers HEADERS ${STANDARD_HEADERS} gmock/gmock.h gtest/gtest.h
  OPTIONS ${TEST_OPTIONS} -DGTEST_HAS_PTHREAD=1)

# Precompiles headers of this repository. NAME.pch differs between checkouts, even if the headers are the same. So the
# compiler cache compares NAME.pch.sum instead, which has a checksum of the headers' text.
function(precompile_own NAME HEADER)
  cmake_parse_arguments(ARG "" "" "HEADERS;OPTIONS" ${ARGN})
  list(TRANSFORM ARG_HEADERS PREPEND "--include=")
  set(compile ${CMAKE_CXX_COMPILER} -std=c++20 ${COMPILE_OPTIONS} ${ARG_OPTIONS} ${ARG_HEADERS}
    -I${CMAKE_SOURCE_DIR}/src -I${CMAKE_SOURCE_DIR} -I${CMAKE_BINARY_DIR} -fmacro-prefix-map=${CMAKE_SOURCE_DIR}=..
    -x c++-header ${CMAKE_SOURCE_DIR}/${HEADER})
  add_custom_command(OUTPUT ${NAME}.pch ${NAME}.pch.sum DEPFILE ${NAME}.pch.d COMMENT "Precompiling ${NAME}" VERBATIM
    COMMAND ${compile} -fpch-instantiate-templates -Xclang -fno-pch-timestamp -MD -MF ${NAME}.pch.d -o ${NAME}.pch
    COMMAND ${compile} -E -P -dD | sha256sum > ${NAME}.pch.sum)
  add_custom_target(${NAME} DEPENDS ${NAME}.pch)
  add_dependencies(${NAME} generated_sources)
endfunction()
precompile_own(engine_headers cmake/EngineHeaders.h HEADERS ${STANDARD_HEADERS})
precompile_own(game_headers cmake/GameHeaders.h HEADERS ${STANDARD_HEADERS})
precompile_own(game_test_headers cmake/GameTestHeaders.h HEADERS ${STANDARD_HEADERS} gmock/gmock.h gtest/gtest.h
  OPTIONS ${TEST_OPTIONS} -DGTEST_HAS_PTHREAD=1)

# Gives a target the precompiled headers that suit the sources of a folder.
function(use_precompiled_for TARGET FOLDER)
  if(FOLDER MATCHES "^tests/(game|script|spoil|tours)")
    use_precompiled(${TARGET} game_test_headers)
  elseif(FOLDER MATCHES "^tests/")
    use_precompiled(${TARGET} test_headers)
  elseif(FOLDER MATCHES "^(bench/|src/)?(game|script|app|standin/game|standin/world)")
    use_precompiled(${TARGET} game_headers)
  elseif(FOLDER MATCHES "^(bench/)?(engine|core|data|net|ui)")
    use_precompiled(${TARGET} engine_headers)
  else()
    use_precompiled(${TARGET} standard_headers)
  endif()
endfunction()

# Links whole libraries. Otherwise the linker would leave out classes that are only looked up by name.
function(use_libraries TARGET)
  foreach(folder ${ARGN})
    string(REPLACE "/" "_" library ${folder})
    target_link_libraries(${TARGET} PUBLIC $<LINK_LIBRARY:WHOLE_ARCHIVE,${library}>)
  endforeach()
endfunction()

# Runs a program's tests in several processes: NAME_0, NAME_1 and so on. These tests take longest, so they begin first.
function(deal_out NAME PROGRAM PROCESSES)
  math(EXPR last "${PROCESSES} - 1")
  foreach(part RANGE ${last})
    add_custom_target(${NAME}_${part} DEPENDS ${PROGRAM})
    add_test(NAME ${NAME}_${part} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
      COMMAND ${PROGRAM} --gtest_output=xml:${CMAKE_BINARY_DIR}/results/${NAME}_${part}.xml)
    set_tests_properties(${NAME}_${part} PROPERTIES
      ENVIRONMENT "GTEST_TOTAL_SHARDS=${PROCESSES};GTEST_SHARD_INDEX=${part}" COST 1000)
  endforeach()
endfunction()

# A program made of the sources of FOLDER and the libraries it USES. Without sources there is no program.
# Tests and benchmarks run in the checkout's top folder. CONTENT_PACKS is the path from there to the baked content.
cmake_path(RELATIVE_PATH CMAKE_BINARY_DIR BASE_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_VARIABLE BUILD_FOLDER)
function(program NAME FOLDER)
  cmake_parse_arguments(ARG "NO_TEST" "" "USES;LIBS" ${ARGN})
  file(GLOB files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${FOLDER}/*.cpp)
  if(NOT files)
    return()
  endif()
  add_executable(${NAME} ${files} $<$<BOOL:${SANITIZE}>:${CMAKE_SOURCE_DIR}/cmake/Sanitizers.cpp>)
  use_libraries(${NAME} ${ARG_USES})
  target_link_libraries(${NAME} PRIVATE ${ARG_LIBS})
  if(FOLDER MATCHES "^(tests|bench)/")
    target_compile_definitions(${NAME} PRIVATE CONTENT_PACKS="${BUILD_FOLDER}/content/packs")
    if(NOT FOLDER MATCHES "^(tests|bench)/engine/")
      add_dependencies(${NAME} content)
    endif()
  endif()
  if(FOLDER MATCHES "^tests/")
    target_compile_options(${NAME} PRIVATE ${TEST_OPTIONS})
    if(NAME IN_LIST LARGE_TESTS)
      deal_out(${NAME} ${NAME} 4)
    elseif(NOT ARG_NO_TEST)
      add_test(NAME ${NAME} COMMAND ${NAME} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    endif()
  endif()
  use_precompiled_for(${NAME} ${FOLDER})
endfunction()

# Makes a library from the sources in src/FOLDER. Only some programs link this library. WITHOUT: a subfolder to leave
# out.
function(optional_part NAME FOLDER)
  cmake_parse_arguments(ARG "" "WITHOUT" "LIBS" ${ARGN})
  file(GLOB_RECURSE files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${FOLDER}/*.cpp)
  if(ARG_WITHOUT)
    list(FILTER files EXCLUDE REGEX "/${FOLDER}/${ARG_WITHOUT}/")
  endif()
  add_library(${NAME} STATIC ${files})
  target_link_libraries(${NAME} PUBLIC ${ARG_LIBS})
  use_precompiled(${NAME} game_headers)
  add_dependencies(${NAME} generated_sources)
endfunction()

# Makes a library from src/FOLDER or FOLDER. Its tests are in tests/FOLDER, and its benchmarks in bench/FOLDER. USES
# lists other libraries, LIBS lists packages, and GENERATED lists generated sources. TESTS_USE lists more libraries for
# the tests. With SUBFOLDERS, the library includes all subfolders except WITHOUT, and each subfolder has its own test
# program.
function(library FOLDER)
  cmake_parse_arguments(ARG "SUBFOLDERS" "WITHOUT" "USES;LIBS;GENERATED;TESTS_USE" ${ARGN})
  string(REPLACE "/" "_" name ${FOLDER})
  set(sources ${CMAKE_SOURCE_DIR}/src/${FOLDER})
  if(NOT EXISTS ${sources})
    set(sources ${CMAKE_SOURCE_DIR}/${FOLDER})
  endif()
  set(tested ${FOLDER})
  if(ARG_SUBFOLDERS)
    file(GLOB_RECURSE files CONFIGURE_DEPENDS ${sources}/*.cpp)
    if(ARG_WITHOUT)
      file(GLOB_RECURSE others CONFIGURE_DEPENDS ${sources}/${ARG_WITHOUT}/*.cpp)
      list(REMOVE_ITEM files ${others})
    endif()
    file(GLOB_RECURSE tested CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} tests/${FOLDER}/*.cpp bench/${FOLDER}/*.cpp)
    list(TRANSFORM tested REPLACE "^[a-z]+/(.*)/[^/]*$" "\\1")
    list(REMOVE_DUPLICATES tested)
  else()
    file(GLOB files CONFIGURE_DEPENDS ${sources}/*.cpp)
  endif()
  add_library(${name} STATIC ${files} ${ARG_GENERATED})
  use_libraries(${name} ${ARG_USES})
  target_link_libraries(${name} PUBLIC ${ARG_LIBS})
  use_precompiled_for(${name} ${FOLDER})
  add_dependencies(${name} generated_sources)
  # No library may be linked twice. `script` already links all the others, and standin/world links standin/platform.
  set(used ${ARG_TESTS_USE} ${FOLDER})
  if(script IN_LIST used)
    set(used script)
  elseif(NOT FOLDER MATCHES "^(engine/|standin/(platform|world))")
    set(used ${ARG_TESTS_USE} standin/platform ${FOLDER})
  endif()
  foreach(folder ${tested})
    string(REPLACE "/" "_" name ${folder})
    program(test_${name} tests/${folder} USES ${used} LIBS GTest::gmock GTest::gtest GTest::gtest_main)
    program(bench_${name} bench/${folder} USES ${used} LIBS benchmark::benchmark benchmark::benchmark_main)
  endforeach()
endfunction()
