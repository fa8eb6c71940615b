# The maker stands on base alone, so that nothing it makes waits for the game, and the game waits for nothing it makes.
target_link_libraries(make-sounds PRIVATE base PkgConfig::sndfile)
# Runs with every whole build; where nothing is missing or too old it is done at once.
add_custom_target(sounds ALL
  COMMAND make-sounds ${CMAKE_BINARY_DIR}/assets/audio
  COMMENT "The game's sounds")
