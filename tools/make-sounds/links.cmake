# The maker stands on base alone, so that nothing it makes waits for the game, and the game waits for nothing it makes.
target_link_libraries(make-sounds PRIVATE base PkgConfig::sndfile)
target_precompile_headers(make-sounds REUSE_FROM base)
# Made with every whole build in which the maker has changed; it makes only what is missing or too old.
set(sounds_made ${CMAKE_BINARY_DIR}/assets/audio/made)
add_custom_command(OUTPUT ${sounds_made}
  COMMAND make-sounds ${CMAKE_BINARY_DIR}/assets/audio
  COMMAND ${CMAKE_COMMAND} -E touch ${sounds_made}
  DEPENDS make-sounds
  COMMENT "The game's sounds")
add_custom_target(sounds ALL DEPENDS ${sounds_made})
