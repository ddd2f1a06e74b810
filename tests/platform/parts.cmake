# What a real Java virtual machine loads in the test of the bridge.
add_library(javabridge MODULE ${CMAKE_CURRENT_LIST_DIR}/java/Bridge.cpp)
target_link_libraries(javabridge dravel_platform)
add_dependencies(test_platform javabridge)
