set(STANDARD_HEADERS
  <algorithm> <array> <atomic> <chrono> <cmath> <functional> <map> <memory> <mutex> <optional> <ranges> <span> <string>
  <unordered_map> <vector>)

# The target whose precompiled standard headers all others of a directory share.
set(PRECOMPILING engine)

# compile_quickly(TARGET [header...]): each folder of the target as one unit or, in the preset `edit`, file by file. With
# headers of its own the target precompiles them, together with the standard ones.
function(compile_quickly target)
  if(ARGN OR target STREQUAL PRECOMPILING)
    target_precompile_headers(${target} PRIVATE ${STANDARD_HEADERS} ${ARGN})
  elseif(TARGET ${PRECOMPILING})
    target_precompile_headers(${target} REUSE_FROM ${PRECOMPILING})
  endif()
  if(NOT UNITY)
    return()
  endif()
  get_target_property(sources ${target} SOURCES)
  foreach(source ${sources})
    get_filename_component(path ${source} ABSOLUTE)
    get_filename_component(folder ${path} DIRECTORY)
    file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${folder})
    string(MAKE_C_IDENTIFIER ${folder} group)
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${group})
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
endfunction()

# add_layer(NAME [FOLDERS folder...] [LINKS library...] [PRECOMPILE header...]): the library of a folder of src/, or of
# several that belong together. New files are picked up by themselves.
function(add_layer name)
  cmake_parse_arguments(LAYER "" "" "FOLDERS;LINKS;PRECOMPILE" ${ARGN})
  if(NOT LAYER_FOLDERS)
    set(LAYER_FOLDERS ${name})
  endif()
  set(patterns)
  foreach(folder ${LAYER_FOLDERS})
    list(APPEND patterns ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
  endforeach()
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${patterns})
  if(NOT sources)
    add_library(${name} INTERFACE)
    return()
  endif()
  add_library(${name} STATIC ${sources})
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${name} PUBLIC ${LAYER_LINKS})
  compile_quickly(${name} ${LAYER_PRECOMPILE})
endfunction()

# keep_low(LAYER folder...): headers of these folders include no other folder of the layer, neither directly nor through
# each other. Checked again whenever one of them changes.
function(keep_low layer)
  list(JOIN ARGN "|" folders)
  foreach(folder ${ARGN})
    file(GLOB_RECURSE headers CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.h)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${headers})
    foreach(header ${headers})
      file(STRINGS ${header} includes REGEX "^#include \"${layer}/")
      list(FILTER includes EXCLUDE REGEX "\"(${folders})/")
      if(includes)
        message(FATAL_ERROR "${header} has ${includes}, but headers of ${folder} include no screen. See ARCHITECTURE.md.")
      endif()
    endforeach()
  endforeach()
endfunction()

# add_program(NAME source...): a program that reads the packaged data, and so lies beside the folder Data.
function(add_program name)
  add_executable(${name} ${ARGN})
  set_target_properties(${name} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR})
  add_dependencies(${name} data)
endfunction()
