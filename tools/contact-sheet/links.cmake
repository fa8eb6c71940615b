# The sheets show the whole game. Most of their code draws, so they use the precompiled header of `art`.
target_link_libraries(contact-sheet PRIVATE app)
reuse_precompiled_header(contact-sheet art)
