# The screens are tested with the layouts and looks of the demo, in the desktop program's loop and
# against the demo's server.
add_dependencies(test_game demo)
# The tests are many, and most of their time passes in the game, so less optimisation is enough.
target_compile_options(test_game PRIVATE $<$<CONFIG:Release>:-O1>)
target_sources(test_game PRIVATE $<TARGET_OBJECTS:dravel_app>)
target_link_libraries(test_game dravel_demo filled_messages)
target_sources(test_game PRIVATE ${CMAKE_SOURCE_DIR}/tests/GUI/RecordingRenderer.cpp)
# The library that a real Java virtual machine loads in the test of stored secrets.
add_library(storedsecret MODULE ${CMAKE_CURRENT_LIST_DIR}/java/StoredSecret.cpp)
target_link_libraries(storedsecret dravel)
add_dependencies(test_game storedsecret)
