// Hides memory leaks of graphics drivers, whose libraries are unloaded before they have freed everything. Only builds
// with AddressSanitizer look for leaks.
#if defined(__has_feature)
#if __has_feature(address_sanitizer)
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions()
{
    // gconv-modules.cache is a file that the C library may map to the address where a driver was, so that leaks of the
    // driver are reported under its name.
    return "leak:<unknown module>\nleak:libEGL\nleak:libudev\nleak:_dri.so\nleak:gconv-modules.cache\n";
}
#endif
#endif
