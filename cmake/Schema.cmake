# Writes the C++ of the tables, messages and enumerations that schema/ declares, before any library is compiled.
# In CMakeLists.txt, a library adds these sources with GENERATED ${SCHEMA_ENUMS}, ${SCHEMA_DATA} or ${SCHEMA_NET}.

add_library(schema STATIC ${CMAKE_SOURCE_DIR}/tools/schema/Schema.cpp)
target_include_directories(schema PUBLIC ${CMAKE_SOURCE_DIR}/tools)
add_executable(generate ${CMAKE_SOURCE_DIR}/tools/generate/main.cpp)
target_link_libraries(generate PRIVATE schema)

# Generates C++ from the schema in FOLDER into OUTPUT/generated. Sets PREFIX_ENUMS, PREFIX_DATA and PREFIX_NET to the
# sources, and PREFIX_FILES to all files.
function(generate_schema PREFIX FOLDER OUTPUT)
  set(output ${OUTPUT}/generated)
  set(enums ${output}/enums/descriptions.cpp)
  set(data ${output}/data/descriptions.cpp)
  set(net)
  set(headers ${output}/net/paid.h ${output}/data/fwd.h)
  file(GLOB declaring CONFIGURE_DEPENDS ${FOLDER}/enums/*.txt ${FOLDER}/tables/*.txt)
  foreach(file ${declaring})
    file(STRINGS ${file} names REGEX "^(enum|table) ")
    list(TRANSFORM names REPLACE "^(enum [A-Za-z0-9_]+)\\." "\\1_")  # an enumeration inside a record
    list(TRANSFORM names REPLACE "^enum ([A-Za-z0-9_]+).*" "${output}/enums/\\1.h")
    list(TRANSFORM names REPLACE "^table ([A-Za-z0-9_]+).*" "${output}/data/DBC_\\1.h")
    list(APPEND headers ${names})
  endforeach()
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${declaring})
  file(GLOB messages CONFIGURE_DEPENDS ${FOLDER}/messages/*.txt)
  foreach(file ${messages})
    cmake_path(GET file STEM name)
    list(APPEND net ${output}/net/${name}.cpp)
    list(APPEND headers ${output}/net/${name}.h)
  endforeach()
  # A separate command checks the schema. It has only one output, because the build lists all outputs of a command that
  # fails, and a long list would hide the error.
  add_custom_command(OUTPUT ${output}.checked COMMAND generate ${FOLDER} COMMAND ${CMAKE_COMMAND} -E touch ${output}.checked
    DEPENDS generate ${declaring} ${messages} COMMENT "Checking ${FOLDER}" VERBATIM)
  # Lists the headers as outputs, too. Otherwise, sources that include a changed header would be compiled only in the
  # next build.
  add_custom_command(OUTPUT ${enums} ${data} ${net} ${headers} COMMAND generate ${FOLDER} ${output}
    DEPENDS generate ${output}.checked COMMENT "Generating C++ from ${FOLDER}" VERBATIM)
  set(${PREFIX}_ENUMS ${enums} PARENT_SCOPE)
  set(${PREFIX}_DATA ${data} PARENT_SCOPE)
  set(${PREFIX}_NET ${net} PARENT_SCOPE)
  set(${PREFIX}_FILES ${enums} ${data} ${net} ${headers} PARENT_SCOPE)
endfunction()

generate_schema(SCHEMA ${CMAKE_SOURCE_DIR}/schema ${CMAKE_BINARY_DIR})
add_custom_target(generated_sources DEPENDS ${SCHEMA_FILES})
include_directories(${CMAKE_BINARY_DIR})

# The generator's test has a small schema of its own, and compiles the C++ that is generated from it.
generate_schema(TEST ${CMAKE_SOURCE_DIR}/tests/tools/schema ${CMAKE_BINARY_DIR}/tests/tools)
program(test_tools tests/tools USES data standin/platform LIBS schema GTest::gmock GTest::gtest GTest::gtest_main)
target_sources(test_tools PRIVATE ${TEST_FILES})
target_include_directories(test_tools BEFORE PRIVATE ${CMAKE_BINARY_DIR}/tests/tools)
target_compile_definitions(test_tools PRIVATE GENERATOR="${BUILD_FOLDER}/generate")
add_dependencies(test_tools generate)
