# Libraries that come as Debian packages; scripts/setup installs them.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2)
pkg_check_modules(SDL2_mixer REQUIRED IMPORTED_TARGET SDL2_mixer)
pkg_check_modules(GLESV2 REQUIRED IMPORTED_TARGET glesv2)
pkg_check_modules(IMAGES REQUIRED IMPORTED_TARGET libpng libjpeg)
pkg_check_modules(ZLIB REQUIRED IMPORTED_TARGET zlib)
pkg_check_modules(LIBMD REQUIRED IMPORTED_TARGET libmd)
pkg_check_modules(FREETYPE REQUIRED IMPORTED_TARGET freetype2)
pkg_check_modules(PCRE REQUIRED IMPORTED_TARGET libpcre)
pkg_check_modules(SODIUM REQUIRED IMPORTED_TARGET libsodium)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

# The Java side's header, which has a folder of its own.
find_path(JNI_HEADERS jni.h PATHS /usr/include/android/nativehelper NO_DEFAULT_PATH REQUIRED)
include_directories(SYSTEM ${JNI_HEADERS})

# The crash-dump client, built once from its source.
execute_process(COMMAND ${CMAKE_SOURCE_DIR}/scripts/breakpad COMMAND_ERROR_IS_FATAL ANY)
set(BREAKPAD ${CMAKE_SOURCE_DIR}/.deps/breakpad)
add_library(breakpad STATIC IMPORTED)
set_target_properties(breakpad PROPERTIES
  IMPORTED_LOCATION ${BREAKPAD}/libbreakpad_client.a
  INTERFACE_INCLUDE_DIRECTORIES "${BREAKPAD}/deps/breakpad/src;${BREAKPAD}/deps")
