# Makes what the game loads by name, in the build folder's content/packs (target content): the files of content/assets and
# the tables' databases, packed into a file for each bundle.
add_executable(tablebaker tools/tablebaker/Main.cpp tools/tablebaker/Rows.cpp)
target_link_libraries(tablebaker PRIVATE schema ${SQLITE})
program(packer tools/packer USES engine/asset)

set(baked_assets ${CMAKE_BINARY_DIR}/content/assets)
set(game_data ${baked_assets}/Singleton_GameData/GameData.bytes)
set(start_texts ${baked_assets}/builtin/Singleton/FreeBundleString.bytes)
file(GLOB rows CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/tables/*.txt)
file(GLOB columns CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/schema/enums/*.txt ${CMAKE_SOURCE_DIR}/schema/tables/*.txt)
add_custom_command(OUTPUT ${game_data} ${start_texts}
  COMMAND tablebaker ${CMAKE_SOURCE_DIR}/schema ${CMAKE_SOURCE_DIR}/content/tables ${game_data} ${start_texts}
  DEPENDS tablebaker ${rows} ${columns} COMMENT "Baking the tables")
add_custom_target(content_tables DEPENDS ${game_data} ${start_texts})

# Tests run against the very content that players get.
target_sources(test_tools PRIVATE tools/tablebaker/Rows.cpp)

# The sheets that the interface draws from: the list of the pictures and the texture, beside the atlas that content/assets
# describes (BUNDLE/NAME.uiatlas).
set(atlases)
function(pack_atlas SHEET ATLAS)
  set(art ${CMAKE_BINARY_DIR}/content/art/${SHEET})
  set(atlas ${baked_assets}/${ATLAS})
  cmake_path(GET atlas PARENT_PATH folder)
  add_custom_command(OUTPUT ${atlas}.pictures
    COMMAND ${CMAKE_COMMAND} -E make_directory ${folder}
    COMMAND ${CMAKE_COMMAND} -E copy ${art}.png ${atlas}.png
    COMMAND ${CMAKE_COMMAND} -E copy ${art}.atlas ${atlas}.pictures
    DEPENDS ${art}.atlas)
  set(atlases ${atlases} ${atlas}.pictures PARENT_SCOPE)
endfunction()
pack_atlas(ui builtin/Atlas/ui)
foreach(sheet icon ingame luckybox room season figure startup)
  pack_atlas(${sheet} raw_Atlas/${sheet})
endforeach()
pack_atlas(text_kor raw_Atlas/TEXT_KOR)
pack_atlas(text_eng raw_Atlas/TEXT_ENG)

# Large single pictures, as textures.
foreach(picture login logo app_icon CutSceneBg_04)
  set(texture ${baked_assets}/builtin/Pictures/${picture}.png)
  add_custom_command(OUTPUT ${texture}
    COMMAND ${CMAKE_COMMAND} -E make_directory ${baked_assets}/builtin/Pictures
    COMMAND ${CMAKE_COMMAND} -E copy ${CMAKE_BINARY_DIR}/content/art/${picture}.png ${texture}
    DEPENDS ${CMAKE_BINARY_DIR}/content/art/${picture}.atlas)
  list(APPEND atlases ${texture})
endforeach()

file(GLOB_RECURSE assets CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/assets/*)
set(packs ${CMAKE_BINARY_DIR}/content/packs)
add_custom_command(OUTPUT ${packs}/builtin
  COMMAND packer ${packs} ${CMAKE_SOURCE_DIR}/content/assets ${baked_assets}
  DEPENDS packer ${assets} ${game_data} ${start_texts} ${atlases} COMMENT "Packing the bundles")
add_custom_target(content DEPENDS ${packs}/builtin)
