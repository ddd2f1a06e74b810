// The sanitizer runtime of GCC 12 guesses the size of a library's thread-local memory from its
// position in a page. A wrong guess crashes the search for leaks at the program's end. This option
// turns the guess off; the search finds the same leaks without it.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}
