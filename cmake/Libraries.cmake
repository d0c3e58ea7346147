# The Debian libraries of the engine, the game and most tools. packages.txt lists the packages that contain them.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
pkg_check_modules(RVX_LIBS REQUIRED IMPORTED_TARGET
    sdl2 SDL2_image x11 glesv2 freetype2 fmt libcrypto libcurl libgif liblz4 libzip libutf8proc pugixml
    libavformat libavcodec libavutil libswresample libswscale)

add_library(rvx_libraries INTERFACE)
target_link_libraries(rvx_libraries INTERFACE PkgConfig::RVX_LIBS imgui stb Threads::Threads)
