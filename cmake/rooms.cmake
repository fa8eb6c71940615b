# A room is one folder under src/ and one library. Each room's headers are reached through a folder of links that holds
# that room alone, so an #include of a room that isn't listed under USES doesn't compile.

# room(NAME [DIR folder] [USES rooms…] [PRIVATE libraries…] [SOURCES files…]): without SOURCES, all *.cpp below the folder.
function(room name)
  cmake_parse_arguments(ARG "" "DIR" "USES;PRIVATE;SOURCES" ${ARGN})
  if(NOT ARG_DIR)
    set(ARG_DIR ${name})
  endif()
  set(folder ${CMAKE_SOURCE_DIR}/src/${ARG_DIR})
  if(NOT ARG_SOURCES)
    file(GLOB_RECURSE ARG_SOURCES CONFIGURE_DEPENDS ${folder}/*.cpp)
  endif()

  set(links ${CMAKE_BINARY_DIR}/include/${name})
  get_filename_component(parent ${links}/${ARG_DIR} DIRECTORY)
  file(MAKE_DIRECTORY ${parent})
  file(CREATE_LINK ${folder} ${links}/${ARG_DIR} SYMBOLIC)

  if(ARG_SOURCES)
    add_library(${name} STATIC ${ARG_SOURCES})
    target_include_directories(${name} PUBLIC ${links})
    target_link_libraries(${name} PUBLIC ${ARG_USES} PRIVATE ${ARG_PRIVATE})
    if(name STREQUAL "base")
      target_precompile_headers(${name} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/std.h)
    else()
      target_precompile_headers(${name} REUSE_FROM base)
    endif()
  else()
    add_library(${name} INTERFACE)
    target_include_directories(${name} INTERFACE ${links})
    target_link_libraries(${name} INTERFACE ${ARG_USES})
  endif()
endfunction()
