# Turns the content's sources into files for the game's bundles. Each tools/NAME/Bake.cmake builds one baker, and lists
# the commands that run this baker.
set(BAKED ${CMAKE_BINARY_DIR}/content/baked)

# Adds the program NAME from tools/NAME/*.cpp. It is linked with LIBS, and with the library "art", which paints and
# packs drawings.
function(baker NAME)
  cmake_parse_arguments(ARG "" "" "LIBS" ${ARGN})
  file(GLOB files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/${NAME}/*.cpp)
  add_executable(${NAME} ${files} $<$<BOOL:${SANITIZE}>:${CMAKE_SOURCE_DIR}/cmake/Sanitizers.cpp>)
  target_link_libraries(${NAME} PRIVATE art ${ARG_LIBS})
  use_precompiled(${NAME} standard_headers)
endfunction()

# Runs `COMMAND FOLDER` when the program or a file in DEPENDS has changed. FOLDER is empty at the start.
# COMMAND must write the bundles' files to FOLDER/BUNDLE/. With DEPFILE, COMMAND must also write the depfile FOLDER.d.
function(bake NAME)
  cmake_parse_arguments(ARG "DEPFILE" "" "COMMAND;DEPENDS" ${ARGN})
  set(out ${BAKED}/${NAME})
  list(GET ARG_COMMAND 0 program)
  if(ARG_DEPFILE)
    set(depfile DEPFILE ${out}.d)
  endif()
  add_custom_command(OUTPUT ${out}.done
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${out} ${out}.done
    COMMAND ${CMAKE_COMMAND} -E make_directory ${out}
    COMMAND ${ARG_COMMAND} ${out}
    COMMAND ${CMAKE_COMMAND} -E touch ${out}.done
    DEPENDS ${program} ${ARG_DEPENDS} ${depfile} COMMENT "Baking ${NAME}" VERBATIM)
  set_property(GLOBAL APPEND PROPERTY BAKED_FOLDERS ${out})
endfunction()

file(GLOB bakers CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/*/Bake.cmake)
foreach(file ${bakers})
  include(${file})
endforeach()
foreach(target art figures objects artbaker figurebaker objectbaker soundbaker)
  use_precompiled(${target} standard_headers)
endforeach()
