# The program uses only the component `base`. So sounds can be made while the rest of the game is still compiled.
target_link_libraries(make-sounds PRIVATE base PkgConfig::sndfile)
target_precompile_headers(make-sounds REUSE_FROM base)

# The target `sounds` runs the program whenever it has changed. The file `made` records when that was last done.
set(sounds_made ${CMAKE_BINARY_DIR}/assets/audio/made)
add_custom_command(OUTPUT ${sounds_made}
  COMMAND make-sounds ${CMAKE_BINARY_DIR}/assets/audio
  COMMAND ${CMAKE_COMMAND} -E touch ${sounds_made}
  DEPENDS make-sounds
  COMMENT "Making the game's sounds")
add_custom_target(sounds ALL DEPENDS ${sounds_made})
