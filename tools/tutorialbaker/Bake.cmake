# Bakes the steps and the start conditions of the tutorials from their plans.
baker(tutorialbaker LIBS figures)

set(content ${CMAKE_SOURCE_DIR}/content)
file(GLOB plans CONFIGURE_DEPENDS ${content}/tutorials/*.txt ${content}/tables/tutorial.txt
  ${CMAKE_SOURCE_DIR}/schema/enums/tutorial.txt ${CMAKE_SOURCE_DIR}/schema/tables/tutorial.txt)
bake(tutorials COMMAND tutorialbaker ${CMAKE_SOURCE_DIR}/schema ${content} DEPENDS ${plans})
