# Turns assets/ into what the program reads, whenever a source has changed:
#   resources  constants with the numbers of all pictures: #include "resources/ResCom.h"
#   built_in   the packs that are part of the program
#   data       the folder Data beside the program

set(assets ${CMAKE_SOURCE_DIR}/assets)
set(pictures ${CMAKE_SOURCE_DIR}/build/pictures)  # rendered once for all presets

function(add_packing command folder)
  cmake_parse_arguments(PACKING "" "" "MAKES;READS" ${ARGN})
  add_custom_command(
    OUTPUT ${folder}.stamp
    BYPRODUCTS ${PACKING_MAKES}
    COMMAND ${CMAKE_COMMAND} -E env LSAN_OPTIONS=suppressions='${CMAKE_SOURCE_DIR}/tests/leaks.txt'
            $<TARGET_FILE:pack> ${command} ${assets} ${folder} ${pictures} ${PACKING_READS}
    DEPENDS pack ${PACKING_READS}
    DEPFILE ${folder}.d
    COMMENT "Packing ${command}"
    VERBATIM)
endfunction()

# "avatar_body" has its constants in ResAvatarBody.h.
file(GLOB folders CONFIGURE_DEPENDS ${assets}/*)
set(headers)
foreach(folder ${folders})
  if(NOT IS_DIRECTORY ${folder})
    continue()
  endif()
  get_filename_component(name ${folder} NAME)
  string(REPLACE "_" ";" words ${name})
  set(header Res)
  foreach(word ${words})
    string(SUBSTRING ${word} 0 1 first)
    string(SUBSTRING ${word} 1 -1 rest)
    string(TOUPPER ${first} first)
    string(APPEND header ${first}${rest})
  endforeach()
  list(APPEND headers ${CMAKE_BINARY_DIR}/constants/resources/${header}.h)
endforeach()

add_packing(constants ${CMAKE_BINARY_DIR}/constants/resources MAKES ${headers})
add_custom_target(make_constants DEPENDS ${CMAKE_BINARY_DIR}/constants/resources.stamp)
add_library(resources INTERFACE)
target_include_directories(resources INTERFACE ${CMAKE_BINARY_DIR}/constants)
add_dependencies(resources make_constants)

set(built_in ${CMAKE_BINARY_DIR}/built-in)
add_packing(built-in ${built_in} MAKES ${built_in}/BuiltInData.cpp)
add_library(built_in OBJECT ${built_in}/BuiltInData.cpp ${built_in}.stamp)
target_link_libraries(built_in PRIVATE engine)

file(GLOB_RECURSE translations CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/game/*.tsv)
# One file stands for the folder: when that is lost, the next build makes it again.
add_packing(data ${CMAKE_BINARY_DIR}/Data MAKES ${CMAKE_BINARY_DIR}/Data/load.dat READS ${translations})
add_custom_target(data ALL DEPENDS ${CMAKE_BINARY_DIR}/Data.stamp)
