// The drivers' libraries are unloaded with things still allocated; only checked builds ask.
#if defined(__has_feature)
#if __has_feature(address_sanitizer)
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions()
{
    // The last one is what the C library may map where a driver was.
    return "leak:<unknown module>\nleak:libEGL\nleak:libudev\nleak:_dri.so\nleak:gconv-modules.cache\n";
}
#endif
#endif
