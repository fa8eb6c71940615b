# The assets folder beside the programs: what the repository holds is linked in, what is made or fetched lies beside it.
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/assets)
file(GLOB folders LIST_DIRECTORIES true RELATIVE ${CMAKE_SOURCE_DIR}/assets ${CMAKE_SOURCE_DIR}/assets/*)
foreach(folder ${folders})
  file(CREATE_LINK ${CMAKE_SOURCE_DIR}/assets/${folder} ${CMAKE_BINARY_DIR}/assets/${folder} SYMBOLIC)
endforeach()
# The set-up fetches the fonts into build/fonts, whichever build folder asks for them.
file(CREATE_LINK ${CMAKE_SOURCE_DIR}/build/fonts ${CMAKE_BINARY_DIR}/assets/fonts SYMBOLIC)
# cmake --install makes one folder that runs wherever it lies.
install(TARGETS tuftwick DESTINATION .)
install(DIRECTORY assets/ build/fonts ${CMAKE_BINARY_DIR}/assets/audio DESTINATION assets)
