enable_testing()
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
include(GoogleTest)

# The test server. Tests use it, and developers can start it themselves: docs/server.md.
pkg_check_modules(SERVER_LIBS REQUIRED IMPORTED_TARGET cpp-httplib openssl librsvg-2.0 cairo)
file(GLOB server_sources CONFIGURE_DEPENDS tests/server/*.cpp)
list(FILTER server_sources EXCLUDE REGEX "/main\\.cpp$")
add_library(stand-in-server OBJECT ${server_sources})
target_link_libraries(stand-in-server PUBLIC rvx_options rvx_libraries PkgConfig::SERVER_LIBS)
add_executable(stand-in tests/server/main.cpp)
target_link_libraries(stand-in PRIVATE engine stand-in-server)

file(GLOB_RECURSE test_sources CONFIGURE_DEPENDS tests/*.cpp)
list(FILTER test_sources EXCLUDE REGEX "/tests/(fuzz|server)/")
add_executable(rvx-tests ${test_sources})
target_link_libraries(rvx-tests PRIVATE engine game stand-in-server GTest::gmock GTest::gtest_main)
add_dependencies(rvx-tests rvx rvx-web mods)
if(RVX_PCH)
    rvx_precompile(rvx-tests tests/Precompiled.h)
endif()
# The time limit is long enough for a busy machine, so that only a test that hangs is stopped.
gtest_discover_tests(rvx-tests DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT 900)

# Drive scripts that play the game. Each file is one test.
file(GLOB_RECURSE drives CONFIGURE_DEPENDS tests/drives/*.drive)
# GalleryTest runs gallery.drive, because the game doesn't have that scene.
list(FILTER drives EXCLUDE REGEX "/gallery\\.drive$")
foreach(drive ${drives})
    file(RELATIVE_PATH name ${CMAKE_SOURCE_DIR}/tests ${drive})
    add_test(NAME ${name} COMMAND rvx --drive ${drive} WORKING_DIRECTORY ${CMAKE_BINARY_DIR})
    set_tests_properties(${name} PROPERTIES TIMEOUT 900)
endforeach()

# Tests what players get: installs the game into a separate folder, and runs a drive script there.
add_test(NAME installed WORKING_DIRECTORY ${CMAKE_BINARY_DIR} COMMAND sh -c "\
    ${CMAKE_COMMAND} --install . --strip --prefix $PWD/installed >/dev/null &&\
    installed/bin/rvx --drive ${CMAKE_SOURCE_DIR}/tests/drives/play.drive;\
    status=$?; rm -r installed; exit $status")
set_tests_properties(installed PROPERTIES TIMEOUT 900)

file(GLOB_RECURSE bench_sources CONFIGURE_DEPENDS bench/*.cpp)
add_executable(bench ${bench_sources})
target_link_libraries(bench PRIVATE engine game benchmark::benchmark_main)
add_dependencies(bench art) # the pictures that it draws

# To run a fuzzer: cmake --preset check -DRVX_FUZZ=ON, build, then start build/check/fuzz-NAME.
if(RVX_FUZZ)
    target_compile_options(rvx_options INTERFACE -fsanitize=fuzzer-no-link)
    file(GLOB fuzz_sources CONFIGURE_DEPENDS tests/fuzz/*.cpp)
    foreach(source ${fuzz_sources})
        get_filename_component(name ${source} NAME_WE)
        add_executable(fuzz-${name} ${source})
        target_link_libraries(fuzz-${name} PRIVATE engine)
        target_link_options(fuzz-${name} PRIVATE -fsanitize=fuzzer)
    endforeach()
    target_link_libraries(fuzz-Beatmap PRIVATE beatmaps_objects game)
    target_sources(fuzz-Figure PRIVATE game/stage/atlas/AtlasFile.cpp game/stage/atlas/AtlasMaths.cpp
        game/stage/atlas/AnimationPreprocessor.cpp)
endif()
