# Links the fonts of Debian's packages into the build folder, because the program looks for them beside itself.
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/fonts)
foreach(name manrope/Manrope-Bold.ttf quicksand/Quicksand-Bold.ttf noto/NotoSansCJK-Bold.ttc)
    get_filename_component(file ${name} NAME)
    find_file(font_${file} ${name} PATHS /usr/share/fonts/truetype /usr/share/fonts/opentype REQUIRED NO_DEFAULT_PATH)
    file(CREATE_LINK ${font_${file}} ${CMAKE_BINARY_DIR}/fonts/${file} SYMBOLIC)
    list(APPEND fonts ${font_${file}})
endforeach()
