# The pictures that the stand-in image server has from the start. They go into no bundle.
baker(imagebaker)
set(images ${CMAKE_BINARY_DIR}/content/images)
add_custom_command(OUTPUT ${images}.done
  COMMAND imagebaker ${CMAKE_SOURCE_DIR}/content/art/image_server ${images}
  DEPENDS imagebaker DEPFILE ${images}.d COMMENT "Baking the image server's pictures" VERBATIM)
add_custom_target(content_images DEPENDS ${images}.done)
