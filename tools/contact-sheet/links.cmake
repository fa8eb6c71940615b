target_link_libraries(contact-sheet PRIVATE app)
share_headers(contact-sheet art)
