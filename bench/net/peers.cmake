# Other libraries that do the same work, measured beside ours when they are installed.
find_package(OpenSSL COMPONENTS Crypto)
if(OpenSSL_FOUND)
  target_link_libraries(bench_net OpenSSL::Crypto)
  target_compile_definitions(bench_net PRIVATE HAVE_OPENSSL OPENSSL_SUPPRESS_DEPRECATED)
endif()
target_link_libraries(bench_net z)
