# Settings for every file of the project: language, warnings, linker and the folders for results.
set(CMAKE_CXX_STANDARD 17)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_POSITION_INDEPENDENT_CODE ON)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR})
set(CMAKE_LIBRARY_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR})
set(CMAKE_BUILD_RPATH_USE_ORIGIN ON)  # programs find the library also when the folder has moved

if(CMAKE_SIZEOF_VOID_P EQUAL 4)
  add_compile_definitions(_FILE_OFFSET_BITS=64)  # file offsets have 64 bits on 32-bit phones too
endif()

add_compile_options(-Wall -Wextra -Werror)
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
  # When it optimises, GCC 12 wrongly warns of overflows in the copies inside std::vector.
  add_compile_options(-Wno-array-bounds -Wno-stringop-overflow
                      -Wno-stringop-overread)
endif()

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_C_COMPILER_LAUNCHER ${CCACHE})
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD AND NOT CMAKE_CROSSCOMPILING)
  add_link_options(-fuse-ld=mold)
endif()

if(ANDROID)
  set(on_desktop OFF)
else()
  set(on_desktop ON)
endif()
option(DRAVEL_DESKTOP "Build the desktop program, the demo, the tests and the benchmarks" ${on_desktop})

set(DRAVEL_SANITIZE "" CACHE STRING "Sanitizers to build with, for example address,undefined")
if(DRAVEL_SANITIZE)
  add_compile_options(-fsanitize=${DRAVEL_SANITIZE} -fno-omit-frame-pointer -fno-sanitize-recover=undefined)
  add_link_options(-fsanitize=${DRAVEL_SANITIZE})
  add_library(sanitizer_options OBJECT ${CMAKE_SOURCE_DIR}/cmake/SanitizerOptions.cpp)
  link_libraries(sanitizer_options)
endif()

option(DRAVEL_FUZZ "Build the programs in tests/fuzz; needs clang" OFF)
if(DRAVEL_FUZZ)
  add_compile_options(-fsanitize=fuzzer-no-link)
endif()
