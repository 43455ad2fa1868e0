# Makes the templates of the game's fields, such as the home, from their plans and their table rows.
baker(fieldbaker LIBS objects)

set(content ${CMAKE_SOURCE_DIR}/content)
file(GLOB sources CONFIGURE_DEPENDS ${content}/fields/*.txt ${content}/tables/fields.txt ${content}/art/field/scenery.xml)
bake(field_templates COMMAND fieldbaker ${CMAKE_SOURCE_DIR}/schema ${content} DEPENDS ${sources})
