target_sources(bench_GUI PRIVATE ${CMAKE_SOURCE_DIR}/tests/GUI/RecordingRenderer.cpp)
