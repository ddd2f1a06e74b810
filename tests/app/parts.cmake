# Tests start the program itself, and load the library.
add_dependencies(test_app program phone gameserver demo)
