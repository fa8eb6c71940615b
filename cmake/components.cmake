# A component is a folder in src/ that is built as a library. It can only include the headers of the components that it
# lists under USES, and of those that they use.

# component(NAME [DIR folder] [USES components…] [PRIVATE libraries…] [SOURCES files…])
# Adds the library NAME. DIR is its folder in src/, by default NAME. Without SOURCES, all *.cpp files in the folder and
# its subfolders are compiled.
function(component name)
  cmake_parse_arguments(ARG "" "DIR" "USES;PRIVATE;SOURCES" ${ARGN})
  if(NOT ARG_DIR)
    set(ARG_DIR ${name})
  endif()
  if(NOT ARG_SOURCES)
    file(GLOB_RECURSE ARG_SOURCES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${ARG_DIR}/*.cpp)
  endif()

  link_headers(${name} ${ARG_DIR})
  set(include_folder ${CMAKE_BINARY_DIR}/include/${name})
  if(ARG_SOURCES)
    add_library(${name} STATIC ${ARG_SOURCES})
    target_include_directories(${name} PUBLIC ${include_folder} PRIVATE ${include_folder}-internal)
    target_link_libraries(${name} PUBLIC ${ARG_USES} PRIVATE ${ARG_PRIVATE})
  else()
    add_library(${name} INTERFACE)
    target_include_directories(${name} INTERFACE ${include_folder})
    target_link_libraries(${name} INTERFACE ${ARG_USES})
  endif()

  add_precompiled_header(${name} "${ARG_USES}")
endfunction()

# Creates two include folders with links to the headers of a component:
# - build/include/NAME, for the component and its users;
# - build/include/NAME-internal, only for the component and its tests, with the headers in its folder internal/.
function(link_headers name dir)
  set(folder ${CMAKE_SOURCE_DIR}/src/${dir})
  set(include_folder ${CMAKE_BINARY_DIR}/include/${name})
  file(MAKE_DIRECTORY ${include_folder}/${dir})
  file(GLOB entries CONFIGURE_DEPENDS LIST_DIRECTORIES true RELATIVE ${folder} ${folder}/*)
  foreach(entry ${entries})
    if(entry STREQUAL "internal")
      file(MAKE_DIRECTORY ${include_folder}-internal/${dir})
      file(CREATE_LINK ${folder}/internal ${include_folder}-internal/${dir}/internal SYMBOLIC)
    elseif(IS_DIRECTORY ${folder}/${entry} OR entry MATCHES "\\.h$")
      file(CREATE_LINK ${folder}/${entry} ${include_folder}/${dir}/${entry} SYMBOLIC)
    endif()
  endforeach()
endfunction()

# Gives a component its precompiled header. There are only two, and they belong to `base` and `art`. The one of `base`
# contains the standard library, and the one of `art` also the headers for drawing. Components that use `art`, directly or
# indirectly, reuse the one of `art`, and all others that of `base`. The property HEADER_OWNER stores which.
function(add_precompiled_header name used_components)
  set(owner base)
  foreach(used ${used_components})
    if(TARGET ${used})
      get_target_property(owner_of_used ${used} HEADER_OWNER)
      if(owner_of_used STREQUAL "art")
        set(owner art)
      endif()
    endif()
  endforeach()

  if(name STREQUAL "base")
    target_precompile_headers(base PRIVATE [["std.h"]])
    target_include_directories(base PRIVATE ${CMAKE_SOURCE_DIR}/cmake)
  elseif(name STREQUAL "art")
    set(owner art)
    target_precompile_headers(art PRIVATE [["std.h"]] [["art/shading.h"]])
    target_include_directories(art PRIVATE ${CMAKE_SOURCE_DIR}/cmake)
  endif()

  set_target_properties(${name} PROPERTIES HEADER_OWNER ${owner})
  get_target_property(type ${name} TYPE)
  if(NOT type STREQUAL "INTERFACE_LIBRARY")
    reuse_precompiled_header(${name} ${owner})
  endif()
endfunction()

# Compiles a target with the precompiled header of `base` or `art`. Both need the same compile options, so the target gets
# those of the owner.
function(reuse_precompiled_header target owner)
  if(NOT target STREQUAL owner)
    target_precompile_headers(${target} REUSE_FROM ${owner})
  endif()
  # Drawing code only records commands, and `canvas` does the expensive work. With -O2, the build would take 10 % longer
  # to make a frame 1 % faster.
  if(owner STREQUAL "art")
    target_compile_options(${target} PRIVATE $<$<CONFIG:Release>:-O1>)
  endif()
endfunction()
