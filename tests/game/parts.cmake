# The screens are tested with the layouts and looks of the demo.
add_dependencies(test_game demo)
# They are many, and spend their time in the game, not in themselves.
target_compile_options(test_game PRIVATE -O1)
