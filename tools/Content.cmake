# The target "content" packs the game's assets into one file per bundle, in the build folder's content/packs. The
# assets are the files of content/assets, the tables' databases and what the bakers make.
add_executable(tablebaker tools/tablebaker/Main.cpp tools/tablebaker/Rows.cpp)
target_link_libraries(tablebaker PRIVATE schema ${SQLITE})
program(packer tools/packer USES engine/asset)

set(baked_assets ${CMAKE_BINARY_DIR}/content/baked/tables)
set(game_data ${baked_assets}/Singleton_GameData/GameData.bytes)
set(start_texts ${baked_assets}/builtin/Singleton/FreeBundleString.bytes)
file(GLOB rows CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/tables/*.txt)
file(GLOB columns CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/schema/enums/*.txt ${CMAKE_SOURCE_DIR}/schema/tables/*.txt)
add_custom_command(OUTPUT ${game_data} ${start_texts}
  COMMAND tablebaker ${CMAKE_SOURCE_DIR}/schema ${CMAKE_SOURCE_DIR}/content/tables ${game_data} ${start_texts}
  DEPENDS tablebaker ${rows} ${columns} COMMENT "Baking the tables" VERBATIM)
add_custom_target(content_tables DEPENDS ${game_data} ${start_texts})

# The tools' tests use tablebaker's code to read the tables.
target_sources(test_tools PRIVATE tools/tablebaker/Rows.cpp)

include(${CMAKE_CURRENT_LIST_DIR}/Bakers.cmake)
target_link_libraries(test_tools PRIVATE art)
get_property(baked GLOBAL PROPERTY BAKED_FOLDERS)
list(TRANSFORM baked APPEND .done OUTPUT_VARIABLE bakings)

set(written ${CMAKE_SOURCE_DIR}/content/assets)
if(DEVELOPMENT)
  list(APPEND written ${CMAKE_SOURCE_DIR}/content/devtools)
endif()
list(TRANSFORM written APPEND /* OUTPUT_VARIABLE patterns)
file(GLOB_RECURSE assets CONFIGURE_DEPENDS ${patterns})
set(packs ${CMAKE_BINARY_DIR}/content/packs)
add_custom_command(OUTPUT ${packs}/builtin
  COMMAND packer ${packs} ${written} ${baked_assets} ${baked}
  DEPENDS packer ${assets} ${game_data} ${start_texts} ${bakings} COMMENT "Packing the bundles" VERBATIM)
add_custom_target(content DEPENDS ${packs}/builtin)
add_dependencies(content content_images)
