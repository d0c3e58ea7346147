// The drivers' libraries are unloaded with things still allocated; only checked builds ask.
#if defined(__has_feature)
#if __has_feature(address_sanitizer)
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:<unknown module>\nleak:libEGL\nleak:_dri.so\n"; }
#endif
#endif
