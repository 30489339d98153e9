# add_keys(TARGET): builds the settings of assets/keys.txt into a library.
function(add_keys target)
  set(settings ${CMAKE_SOURCE_DIR}/assets/keys.txt)
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${settings})
  file(READ ${settings} KEYS)
  configure_file(${CMAKE_SOURCE_DIR}/cmake/Keys.cpp.in Keys.cpp @ONLY)
  target_sources(${target} PRIVATE ${CMAKE_CURRENT_BINARY_DIR}/Keys.cpp)
endfunction()
