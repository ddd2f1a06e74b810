# The server plays by the demo's tables.
add_dependencies(test_demo demo)
