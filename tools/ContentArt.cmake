# Bakes the game's pictures and sounds into the build folder when their sources change (target content_art).
package(RSVG librsvg-2.0)
package(VORBIS vorbisenc vorbis ogg)
file(GLOB files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/artbaker/*.cpp)
add_executable(artbaker ${files} $<$<BOOL:${SANITIZE}>:${CMAKE_SOURCE_DIR}/cmake/Sanitizers.cpp>)
target_link_libraries(artbaker PRIVATE ${RSVG} ${PNG} ${PUGIXML})
file(GLOB files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/soundbaker/*.cpp)
add_executable(soundbaker ${files})
target_link_libraries(soundbaker PRIVATE ${VORBIS})

# Each folder of content/art is a sheet. Sheets borrow drawings from each other and are baked in a moment, so that each
# depends on all drawings.
set(baked)
set(art ${CMAKE_SOURCE_DIR}/content/art)
file(GLOB drawings CONFIGURE_DEPENDS ${art}/*.xml ${art}/*.txt ${art}/*/*.xml)
file(GLOB sheets CONFIGURE_DEPENDS LIST_DIRECTORIES true ${art}/*)
foreach(sheet ${sheets})
  if(IS_DIRECTORY ${sheet})
    get_filename_component(name ${sheet} NAME)
    set(index ${CMAKE_BINARY_DIR}/content/art/${name}.atlas)
    add_custom_command(OUTPUT ${index} COMMAND artbaker ${sheet} ${CMAKE_BINARY_DIR}/content/art
      DEPENDS artbaker ${drawings} COMMENT "Baking the pictures of ${name}")
    list(APPEND baked ${index})
  endif()
endforeach()

# Each file of content/sounds is a score, beside the voices that play it.
set(voices ${CMAKE_SOURCE_DIR}/content/sounds/voices.txt)
file(GLOB scores CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/sounds/*.txt)
list(REMOVE_ITEM scores ${voices})
foreach(score ${scores})
  get_filename_component(name ${score} NAME_WE)
  set(index ${CMAKE_BINARY_DIR}/content/sounds/${name}.sounds)
  add_custom_command(OUTPUT ${index} COMMAND soundbaker ${voices} ${score} ${CMAKE_BINARY_DIR}/content/sounds
    DEPENDS soundbaker ${voices} ${score} COMMENT "Baking the sounds of ${name}")
  list(APPEND baked ${index})
endforeach()
add_custom_target(content_art DEPENDS ${baked})
