# Creates the folder `assets` next to the programs, with links to the repository's assets and to the downloaded fonts.
# The generated sounds are added when the game is built.
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/assets)
file(GLOB folders LIST_DIRECTORIES true RELATIVE ${CMAKE_SOURCE_DIR}/assets ${CMAKE_SOURCE_DIR}/assets/*)
foreach(folder ${folders})
  file(CREATE_LINK ${CMAKE_SOURCE_DIR}/assets/${folder} ${CMAKE_BINARY_DIR}/assets/${folder} SYMBOLIC)
endforeach()
# tools/setup.sh always downloads the fonts to build/fonts, and all build folders use them from there.
file(CREATE_LINK ${CMAKE_SOURCE_DIR}/build/fonts ${CMAKE_BINARY_DIR}/assets/fonts SYMBOLIC)

# `cmake --install` copies the game and its assets into one folder, which can then be moved anywhere.
install(TARGETS tuftwick DESTINATION .)
install(DIRECTORY assets/ build/fonts ${CMAKE_BINARY_DIR}/assets/audio DESTINATION assets)
