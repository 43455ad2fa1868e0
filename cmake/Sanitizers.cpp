// Part of every program that is built with sanitizers: lets them look at our code and pass over the graphics drivers
// and the list of fonts, which keep some memory and release some in a way of their own.

extern "C" const char* __asan_default_options() { return "alloc_dealloc_mismatch=0:check_initialization_order=1"; }

extern "C" const char* __lsan_default_suppressions() {
    return "leak:_dri.so\n"
           "leak:libLLVM\n"
           "leak:libfontconfig\n";
}

extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }

// A report can only name a driver that is still there.
extern "C" int dlclose(void*) { return 0; }
