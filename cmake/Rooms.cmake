# How the house is built: room() makes a folder of src/ a library with a test program and a benchmark program,
# program() links rooms into something to start.

enable_testing()

find_package(PkgConfig REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
function(package VARIABLE)
  pkg_check_modules(${VARIABLE} REQUIRED IMPORTED_TARGET ${ARGN})
  set(${VARIABLE} PkgConfig::${VARIABLE} PARENT_SCOPE)
endfunction()
package(SDL2 sdl2)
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

set(LIBS_BASE ${PUGIXML})
set(LIBS_DEVICE ${CURL} ${OPENSSL} ${LZMA} lzf)
set(LIBS_GFX ${SDL2} ${GLES} ${FREETYPE} ${HARFBUZZ} ${PNG} ${JPEG})
set(LIBS_AUDIO ${SDL2} SDL2_mixer)

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG")
# Deprecation is not an error: the distribution's std::stable_sort calls a deprecated function.
add_compile_options(-Wall -Wextra -Werror -Wno-unused-parameter -Wno-missing-field-initializers -Wno-invalid-offsetof
  -Wno-deprecated-declarations -ffp-contract=off -fwrapv -fno-omit-frame-pointer -pthread)
add_link_options(-fuse-ld=lld -pthread -rdynamic)  # reports name the functions that led to an error
if(SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -D_GLIBCXX_ASSERTIONS -O1 -g1)
  add_link_options(-fsanitize=address,undefined)
endif()
include_directories(${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR}/tests ${CMAKE_BINARY_DIR}/generated)

# The compiler cache keeps objects made with a precompiled header only with these settings and the timestamp left out.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_C_COMPILER_LAUNCHER ${CCACHE})
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
endif()

# The standard library and glm, precompiled once for every room; and once more with GoogleTest for the tests.
function(precompile TARGET)
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/${TARGET}.cpp CONTENT "")
  add_library(${TARGET} OBJECT ${CMAKE_BINARY_DIR}/${TARGET}.cpp)
  target_precompile_headers(${TARGET} PRIVATE ${ARGN})
  target_compile_options(${TARGET} PRIVATE -Xclang -fno-pch-timestamp)
endfunction()
function(use_precompiled TARGET HEADERS)
  target_precompile_headers(${TARGET} REUSE_FROM ${HEADERS})
  target_compile_options(${TARGET} PRIVATE -Xclang -fno-pch-timestamp)
endfunction()
set(STANDARD_HEADERS <algorithm> <array> <atomic> <chrono> <cmath> <coroutine> <cstdint> <cstring> <deque> <functional>
  <map> <memory> <mutex> <optional> <set> <span> <string> <string_view> <thread> <tuple> <type_traits> <unordered_map>
  <unordered_set> <utility> <variant> <vector> <glm/glm.hpp> <glm/gtc/quaternion.hpp>)
precompile(standard_headers ${STANDARD_HEADERS})
precompile(test_headers ${STANDARD_HEADERS} <gmock/gmock.h> <gtest/gtest.h>)
target_link_libraries(test_headers PRIVATE GTest::gmock)

# Links rooms, and with them all rooms below. Whole archives: classes register themselves by name.
function(use_rooms TARGET)
  foreach(room ${ARGN})
    string(REPLACE "/" "_" library ${room})
    target_link_libraries(${TARGET} PUBLIC $<LINK_LIBRARY:WHOLE_ARCHIVE,${library}>)
  endforeach()
endfunction()

# A program made of the sources of FOLDER and the rooms it uses. Without sources there is no program.
function(program NAME FOLDER)
  cmake_parse_arguments(ARG "" "" "USES;LIBS" ${ARGN})
  file(GLOB files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${FOLDER}/*.cpp)
  if(files)
    add_executable(${NAME} ${files} $<$<BOOL:${SANITIZE}>:${CMAKE_SOURCE_DIR}/cmake/Sanitizers.cpp>)
    use_rooms(${NAME} ${ARG_USES})
    target_link_libraries(${NAME} PRIVATE ${ARG_LIBS})
    if(FOLDER MATCHES "^tests/")
      use_precompiled(${NAME} test_headers)
      add_test(NAME ${NAME} COMMAND ${NAME} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    else()
      use_precompiled(${NAME} standard_headers)
    endif()
  endif()
endfunction()

# The library of src/ROOM, with the rooms it USES, the packages it needs (LIBS) and sources made by a generator
# (GENERATED); its tests in tests/ROOM; its benchmarks in bench/ROOM.
function(room ROOM)
  cmake_parse_arguments(ARG "" "" "USES;LIBS;GENERATED" ${ARGN})
  string(REPLACE "/" "_" name ${ROOM})
  file(GLOB files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${ROOM}/*.cpp)
  if(NOT files AND NOT ARG_GENERATED)
    file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/empty.cpp CONTENT "")
    set(files ${CMAKE_BINARY_DIR}/empty.cpp)
  endif()
  add_library(${name} STATIC ${files} ${ARG_GENERATED})
  use_rooms(${name} ${ARG_USES})
  target_link_libraries(${name} PUBLIC ${ARG_LIBS})
  use_precompiled(${name} standard_headers)
  if(TARGET generated_sources)
    add_dependencies(${name} generated_sources)
  endif()
  program(test_${name} tests/${ROOM} USES ${ROOM} LIBS GTest::gmock GTest::gtest GTest::gtest_main)
  program(bench_${name} bench/${ROOM} USES ${ROOM} LIBS benchmark::benchmark benchmark::benchmark_main)
endfunction()
