# A room is a folder of sources that becomes the static library dravel_<room>. Its tests lie in
# tests/<room>/ and become test_<room>; its benchmarks in bench/<room>/ and become bench_<room>.
# New files are found by themselves.
include(GoogleTest)
enable_testing()

function(room name)
  cmake_parse_arguments(ROOM "" "" "USES;LINKS" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${name}/*.cpp)
  list(TRANSFORM ROOM_USES PREPEND dravel_)
  if(sources)
    add_library(dravel_${name} STATIC ${sources})
    set(scope PUBLIC)
  else()
    add_library(dravel_${name} INTERFACE)
    set(scope INTERFACE)
  endif()
  target_include_directories(dravel_${name} ${scope} ${CMAKE_SOURCE_DIR})
  target_link_libraries(dravel_${name} ${scope} ${ROOM_USES} ${ROOM_LINKS})

  file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${name}/*.cpp)
  if(tests)
    add_executable(test_${name} ${tests})
    target_link_libraries(test_${name} dravel_${name} GTest::gmock GTest::gtest_main)
    target_compile_definitions(test_${name} PRIVATE SOURCE_DIR="${CMAKE_SOURCE_DIR}"
                                                    BINARY_DIR="${CMAKE_BINARY_DIR}")
    gtest_discover_tests(test_${name} TEST_PREFIX "${name}." DISCOVERY_MODE PRE_TEST
                         PROPERTIES TIMEOUT 120)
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

# One shared library that holds every room whole, so that the Java side finds its entry points.
function(product name)
  cmake_parse_arguments(PRODUCT "" "" "ROOMS" ${ARGN})
  file(WRITE ${CMAKE_BINARY_DIR}/${name}.cpp.in "// Holds nothing: the library is made of the rooms.\n")
  configure_file(${CMAKE_BINARY_DIR}/${name}.cpp.in ${CMAKE_BINARY_DIR}/${name}.cpp COPYONLY)
  add_library(${name} SHARED ${CMAKE_BINARY_DIR}/${name}.cpp)
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR})
  foreach(part IN LISTS PRODUCT_ROOMS)
    get_target_property(type dravel_${part} TYPE)
    if(type STREQUAL "STATIC_LIBRARY")
      target_link_libraries(${name} PRIVATE $<LINK_LIBRARY:WHOLE_ARCHIVE,dravel_${part}>)
    endif()
  endforeach()
endfunction()
