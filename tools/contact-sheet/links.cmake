target_link_libraries(contact-sheet PRIVATE app)
reuse_precompiled_header(contact-sheet art)
