// Settings of the sanitizers, for every program that is built with them. The sanitizers don't report memory that the
// graphics drivers and fontconfig never free.

extern "C" const char* __asan_default_options() { return "alloc_dealloc_mismatch=0:check_initialization_order=1"; }

extern "C" const char* __lsan_default_suppressions() {
    return "leak:_dri.so\n"
           "leak:libLLVM\n"
           "leak:libfontconfig\n";
}

extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }

// Keeps all libraries loaded. Otherwise the sanitizers' reports couldn't name the functions of unloaded libraries.
extern "C" int dlclose(void*) { return 0; }
