# Each folder of content/figures is a figure. The templates and icons for the tables' rows are baked separately,
# so that a new row doesn't repaint any figure.
file(GLOB files CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/*.cpp)
list(FILTER files EXCLUDE REGEX "/Main.cpp$")
add_library(figures STATIC ${files} ${CMAKE_SOURCE_DIR}/tools/tablebaker/Rows.cpp)
target_link_libraries(figures PUBLIC art schema)
add_executable(figurebaker ${CMAKE_CURRENT_LIST_DIR}/Main.cpp $<$<BOOL:${SANITIZE}>:${CMAKE_SOURCE_DIR}/cmake/Sanitizers.cpp>)
target_link_libraries(figurebaker PRIVATE figures)

set(content ${CMAKE_SOURCE_DIR}/content)
file(GLOB_RECURSE figure_sources CONFIGURE_DEPENDS ${content}/figures/*.txt ${content}/figures/*.xml)
list(APPEND figure_sources ${content}/art/palette.txt ${content}/art/parts.xml)
file(GLOB rigs CONFIGURE_DEPENDS ${content}/figures/*/rig.txt)
foreach(rig ${rigs})
  cmake_path(GET rig PARENT_PATH folder)
  cmake_path(GET folder FILENAME name)
  bake(figure_${name} COMMAND figurebaker figure ${folder} DEPENDS ${rig} DEPFILE)
endforeach()

bake(characters COMMAND figurebaker characters ${CMAKE_SOURCE_DIR}/schema ${content} DEPENDS ${figure_sources} ${game_data})

target_link_libraries(test_tools PRIVATE figures)
