# What the benchmarks are compared with, as far as it is installed.
find_package(pugixml QUIET)
if(pugixml_FOUND)
  target_link_libraries(bench_pfs pugixml::pugixml)
  target_compile_definitions(bench_pfs PRIVATE HAS_PUGIXML)
endif()
