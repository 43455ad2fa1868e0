// Part of every program that is built with sanitizers. They check our code, but ignore the graphics drivers and the
// library that lists fonts, which never free some of their memory.

extern "C" const char* __asan_default_options() { return "alloc_dealloc_mismatch=0:check_initialization_order=1"; }

extern "C" const char* __lsan_default_suppressions() {
    return "leak:_dri.so\n"
           "leak:libLLVM\n"
           "leak:libfontconfig\n";
}

extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }

// Keeps all libraries loaded, since the sanitizers' reports can't name an unloaded one.
extern "C" int dlclose(void*) { return 0; }
