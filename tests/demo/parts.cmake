# The server plays by the demo's tables.
add_dependencies(test_demo demo)
target_sources(test_demo PRIVATE ${CMAKE_SOURCE_DIR}/tests/protocols/Filled.cpp)
