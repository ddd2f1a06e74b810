# The demo's tables are checked too.
add_dependencies(test_config demo)
