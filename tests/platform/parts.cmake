# The library that a real Java virtual machine loads in JavaBridgeTest.cpp.
add_library(javabridge MODULE ${CMAKE_CURRENT_LIST_DIR}/java/Bridge.cpp)
target_link_libraries(javabridge dravel_platform)
add_dependencies(test_platform javabridge)
