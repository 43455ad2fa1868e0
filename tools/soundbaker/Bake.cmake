# In content/sounds, voices.txt lists the instruments. All other text files contain scores.
package(VORBIS vorbisenc vorbis ogg)
file(GLOB files CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/*.cpp)
add_executable(soundbaker ${files})
target_link_libraries(soundbaker PRIVATE ${VORBIS})

set(voices ${CMAKE_SOURCE_DIR}/content/sounds/voices.txt)
file(GLOB scores CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/sounds/*.txt)
list(REMOVE_ITEM scores ${voices})
foreach(score ${scores})
  cmake_path(GET score STEM name)
  set(options)
  if(name STREQUAL effects)  # the interface's sounds
    set(options --table)
  endif()
  bake(sounds_${name} COMMAND soundbaker ${options} ${voices} ${score} DEPENDS ${voices} ${score})
endforeach()
