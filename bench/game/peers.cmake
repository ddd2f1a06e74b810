# The screens are those of the demo.
add_dependencies(bench_game demo)
target_compile_definitions(bench_game PRIVATE BINARY_DIR="${CMAKE_BINARY_DIR}")
target_sources(bench_game PRIVATE ${CMAKE_SOURCE_DIR}/tests/game/AllScreens.cpp
                                  ${CMAKE_SOURCE_DIR}/tests/game/Screens.cpp
                                  $<TARGET_OBJECTS:dravel_app>)
target_link_libraries(bench_game dravel_demo)
