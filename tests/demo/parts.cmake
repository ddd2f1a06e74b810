# The server plays by the demo's tables.
add_dependencies(test_demo demo)
target_link_libraries(test_demo filled_messages)
