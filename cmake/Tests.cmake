enable_testing()
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
include(GoogleTest)

file(GLOB_RECURSE test_sources CONFIGURE_DEPENDS tests/*.cpp)
add_executable(rvx-tests ${test_sources})
target_link_libraries(rvx-tests PRIVATE engine game GTest::gmock GTest::gtest_main)
gtest_discover_tests(rvx-tests DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT 120)

# Whole plays as scripts: each file is one test.
file(GLOB_RECURSE drives CONFIGURE_DEPENDS tests/drives/*.drive)
foreach(drive ${drives})
    file(RELATIVE_PATH name ${CMAKE_SOURCE_DIR}/tests ${drive})
    add_test(NAME ${name} COMMAND rvx --drive ${drive} WORKING_DIRECTORY ${CMAKE_BINARY_DIR})
    set_tests_properties(${name} PROPERTIES TIMEOUT 300)
endforeach()

file(GLOB_RECURSE bench_sources CONFIGURE_DEPENDS bench/*.cpp)
if(bench_sources)
    add_executable(bench ${bench_sources})
    target_link_libraries(bench PRIVATE engine game benchmark::benchmark_main)
endif()
