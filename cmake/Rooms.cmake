# A room is a folder of sources that becomes the static library dravel_<room>. Its tests lie in
# tests/<room>/ and become test_<room>; its benchmarks in bench/<room>/ and become bench_<room>.
# CMake finds new files by itself.
include(GoogleTest)
enable_testing()
# The longest tests go through all screens, and are some twenty times slower under a sanitizer or on
# an emulated machine.
if(DRAVEL_SANITIZE OR CMAKE_CROSSCOMPILING)
  set(TEST_SECONDS 3000)
else()
  set(TEST_SECONDS 300)
endif()

function(room name)
  cmake_parse_arguments(ROOM "" "" "USES;LINKS" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${name}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  list(TRANSFORM ROOM_USES PREPEND dravel_)
  add_library(dravel_${name} STATIC ${sources})
  target_include_directories(dravel_${name} PUBLIC ${CMAKE_SOURCE_DIR})
  target_link_libraries(dravel_${name} PUBLIC ${ROOM_USES} ${ROOM_LINKS})
  if(NOT DRAVEL_DESKTOP)
    return()
  endif()

  file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${name}/*.cpp)
  if(tests)
    add_executable(test_${name} ${tests})
    target_link_libraries(test_${name} dravel_${name} GTest::gmock GTest::gtest_main)
    target_compile_definitions(test_${name} PRIVATE SOURCE_DIR="${CMAKE_SOURCE_DIR}"
                                                    BINARY_DIR="${CMAKE_BINARY_DIR}")
    gtest_discover_tests(test_${name} TEST_PREFIX "${name}." DISCOVERY_MODE PRE_TEST
                         PROPERTIES TIMEOUT ${TEST_SECONDS})
    include(${CMAKE_SOURCE_DIR}/tests/${name}/parts.cmake OPTIONAL)
  endif()

  file(GLOB_RECURSE benches CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/bench/${name}/*.cpp)
  if(benches)
    add_executable(bench_${name} ${benches})
    target_link_libraries(bench_${name} dravel_${name} benchmark::benchmark_main)
    if(EXISTS ${CMAKE_SOURCE_DIR}/bench/${name}/peers.cmake)
      include(${CMAKE_SOURCE_DIR}/bench/${name}/peers.cmake)
    endif()
  endif()
endfunction()

# A shared library with all objects of its rooms. The linker would leave out functions that only Java
# calls.
function(library_of name)
  add_library(${name} SHARED ${CMAKE_SOURCE_DIR}/cmake/Library.cpp)
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR})
  foreach(part IN LISTS ARGN)
    target_sources(${name} PRIVATE $<TARGET_OBJECTS:dravel_${part}>)
    target_link_libraries(${name} PRIVATE dravel_${part})
  endforeach()
endfunction()

# <build>/phone/libdravel.so, which exports only what JavaEntries.map lists, and has no code for the
# desktop's window. Newer phones have pages of 16 KB.
function(phone_library name)
  library_of(${name} ${ARGN})
  get_target_property(objects ${name} SOURCES)
  set_target_properties(${name} PROPERTIES
    SOURCES "$<FILTER:${objects},EXCLUDE,/(GlWindow|WindowInput|DesktopJava)\\.cpp>"
    OUTPUT_NAME dravel
    LIBRARY_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/phone
    LINK_DEPENDS ${CMAKE_SOURCE_DIR}/cmake/JavaEntries.map)
  target_link_options(${name} PRIVATE -Wl,--version-script=${CMAKE_SOURCE_DIR}/cmake/JavaEntries.map
                                      -Wl,-z,max-page-size=16384)
  if(NOT DRAVEL_SANITIZE)
    target_link_options(${name} PRIVATE -Wl,--no-undefined)
  endif()
  if(NOT CMAKE_CROSSCOMPILING)
    # The linker of Android's tools, which is stricter than that of the desktop program.
    target_link_options(${name} PRIVATE -fuse-ld=lld)
  endif()
endfunction()
