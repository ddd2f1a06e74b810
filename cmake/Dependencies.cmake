# Libraries that come as Debian packages; scripts/setup installs them. A toolchain file says where
# another machine has them. GLESv2 and z are linked by their names, since a phone has both but no .pc
# file for them.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2)
pkg_check_modules(SDL2_mixer REQUIRED IMPORTED_TARGET SDL2_mixer>=2.6)
pkg_check_modules(IMAGES REQUIRED IMPORTED_TARGET libpng libjpeg)
pkg_check_modules(LIBMD REQUIRED IMPORTED_TARGET libmd)
pkg_check_modules(FREETYPE REQUIRED IMPORTED_TARGET freetype2)
pkg_check_modules(PCRE REQUIRED IMPORTED_TARGET libpcre)
pkg_check_modules(SODIUM REQUIRED IMPORTED_TARGET libsodium)
if(DRAVEL_DESKTOP)
  find_package(GTest REQUIRED)
  find_package(benchmark REQUIRED)
endif()

# jni.h, which Debian keeps in a folder of its own. Android's tools find their own.
if(NOT ANDROID)
  find_path(JNI_HEADERS jni.h PATHS /usr/include/android/nativehelper NO_DEFAULT_PATH REQUIRED)
  include_directories(SYSTEM ${JNI_HEADERS})
endif()

# The crash-dump client, from its source.
execute_process(COMMAND ${CMAKE_SOURCE_DIR}/scripts/breakpad COMMAND_ERROR_IS_FATAL ANY)
set(BREAKPAD ${CMAKE_SOURCE_DIR}/.deps/breakpad/deps)
set(source ${BREAKPAD}/breakpad/src)
file(GLOB client ${source}/client/linux/*/*.cc)
list(FILTER client EXCLUDE REGEX "_unittest|_helper|/sender/|_server|_core_")
add_library(breakpad STATIC
  ${client}
  ${source}/client/minidump_file_writer.cc
  ${source}/common/convert_UTF.cc
  ${source}/common/md5.cc
  ${source}/common/string_conversion.cc
  ${source}/common/linux/breakpad_getcontext.S
  ${source}/common/linux/elfutils.cc
  ${source}/common/linux/file_id.cc
  ${source}/common/linux/guid_creator.cc
  ${source}/common/linux/linux_libc_support.cc
  ${source}/common/linux/memory_mapped_file.cc
  ${source}/common/linux/safe_readlink.cc)
target_include_directories(breakpad SYSTEM PUBLIC ${source} ${BREAKPAD})
target_compile_options(breakpad PRIVATE -w $<$<COMPILE_LANGUAGE:ASM>:-Wa,--noexecstack>)
# This code runs inside a crashed process, where the calls of a sanitizer would fail.
if(DRAVEL_SANITIZE)
  target_compile_options(breakpad PRIVATE -fno-sanitize=all)
endif()
if(ANDROID)
  target_include_directories(breakpad SYSTEM PRIVATE ${source}/common/android/include)
  target_link_libraries(breakpad PUBLIC log)  # the system log of the phone, which the game writes to as well
endif()
if(CMAKE_SYSTEM_PROCESSOR MATCHES "^arm")
  target_compile_options(breakpad PRIVATE -marm)  # its assembly code uses ARM instructions, not Thumb
endif()
