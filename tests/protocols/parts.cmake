# The messages that have something in every field, compiled once for the tests of other rooms too.
add_library(filled_messages INTERFACE)
target_sources(filled_messages INTERFACE
               $<FILTER:$<TARGET_OBJECTS:test_protocols>,INCLUDE,/Filled[^/]*$>)
