# The screens are those of the demo.
add_dependencies(bench_game demo)
target_compile_definitions(bench_game PRIVATE BINARY_DIR="${CMAKE_BINARY_DIR}")
