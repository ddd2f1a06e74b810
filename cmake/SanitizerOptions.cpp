// GCC 12's runtime guesses how long a library's thread-local memory is, from where it lies in its
// page. Where the guess is wrong, the search for leaks at the program's end crashes. Without the
// guess it finds the same leaks.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}
