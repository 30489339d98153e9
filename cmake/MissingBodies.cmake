# While the game is being built: every function that it declares and calls but doesn't define yet gets a body that
# throws, so that all programs link. missing.txt in the build folder lists them. This step goes when the list is empty.
set(libraries base engine runtime io framework localservice game program)
list(TRANSFORM libraries REPLACE ".+" "$<TARGET_FILE:\\0>" OUTPUT_VARIABLE archives)
add_custom_command(
  OUTPUT ${CMAKE_BINARY_DIR}/MissingBodies.cpp
  BYPRODUCTS ${CMAKE_BINARY_DIR}/missing.txt
  COMMAND ${CMAKE_SOURCE_DIR}/tools/missing-bodies.sh ${CMAKE_BINARY_DIR} ${CMAKE_CXX_COMPILER} ${archives}
          $<TARGET_OBJECTS:built_in>
  DEPENDS ${libraries} built_in ${CMAKE_SOURCE_DIR}/tools/missing-bodies.sh
  COMMENT "Listing missing functions"
  COMMAND_EXPAND_LISTS VERBATIM)
add_library(missing_bodies STATIC ${CMAKE_BINARY_DIR}/MissingBodies.cpp)
target_link_libraries(missing_bodies PRIVATE runtime)
