# Tests start the program itself.
add_dependencies(test_app program gameserver demo)
