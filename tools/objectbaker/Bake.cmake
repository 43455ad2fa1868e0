# Bakes the objects in the game's world, such as furniture. The sprites are baked separately, because they don't depend
# on the game's tables.
file(GLOB files CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/*.cpp)
list(FILTER files EXCLUDE REGEX "/Main.cpp$")
add_library(objects STATIC ${files})
target_link_libraries(objects PUBLIC figures)
add_executable(objectbaker ${CMAKE_CURRENT_LIST_DIR}/Main.cpp $<$<BOOL:${SANITIZE}>:${CMAKE_SOURCE_DIR}/cmake/Sanitizers.cpp>)
target_link_libraries(objectbaker PRIVATE objects)

set(content ${CMAKE_SOURCE_DIR}/content)
file(GLOB drawings CONFIGURE_DEPENDS ${content}/art/field/*.xml ${content}/art/ground/*.xml ${content}/figures/*/rig.txt)
bake(object_sprites COMMAND objectbaker sprites ${content} DEPENDS ${drawings} DEPFILE)
bake(object_templates COMMAND objectbaker templates ${CMAKE_SOURCE_DIR}/schema ${content} DEPENDS ${drawings} ${game_data} DEPFILE)

target_link_libraries(test_tools PRIVATE objects)
