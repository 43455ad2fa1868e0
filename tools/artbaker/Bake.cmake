# Turns the drawings in each folder of content/art into textures, as the folder's <sheet> element says. The library
# "art" also serves the bakers that generate drawings.
package(RSVG librsvg-2.0)
file(GLOB files CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/*.cpp)
list(FILTER files EXCLUDE REGEX "/Main.cpp$")
add_library(art STATIC ${files})
target_include_directories(art PUBLIC ${CMAKE_SOURCE_DIR}/tools)
target_link_libraries(art PUBLIC ${RSVG} ${PNG} ${PUGIXML})
add_executable(artbaker ${CMAKE_CURRENT_LIST_DIR}/Main.cpp $<$<BOOL:${SANITIZE}>:${CMAKE_SOURCE_DIR}/cmake/Sanitizers.cpp>)
target_link_libraries(artbaker PRIVATE art)

file(GLOB sheets CONFIGURE_DEPENDS LIST_DIRECTORIES true ${CMAKE_SOURCE_DIR}/content/art/*)
foreach(sheet ${sheets})
  if(IS_DIRECTORY ${sheet})
    cmake_path(GET sheet FILENAME name)
    file(GLOB drawings CONFIGURE_DEPENDS ${sheet}/*.xml)
    bake(art_${name} COMMAND artbaker ${sheet} DEPENDS ${drawings} DEPFILE)
  endif()
endforeach()
