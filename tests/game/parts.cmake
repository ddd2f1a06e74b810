# The screens are tested with the layouts and looks of the demo.
add_dependencies(test_game demo)
