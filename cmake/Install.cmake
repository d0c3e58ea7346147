# cmake --install build/release --strip --prefix FOLDER: a game that plays there without the checkout, FOLDER/bin/rvx.
# Below ~/.local or /usr/local it stands in the desktop's menu, and opens rvx:// links.
set(home lib/rvx) # all that the program looks for beside itself
install(TARGETS rvx rvx-web DESTINATION ${home})
install(DIRECTORY ${CMAKE_BINARY_DIR}/art DESTINATION ${home} PATTERN rendered EXCLUDE)
install(FILES ${fonts} DESTINATION ${home}/fonts)
# What only those who make the game read stays behind: drawings, music scores, the plot of the story.
install(DIRECTORY content DESTINATION ${home}
    PATTERN art EXCLUDE PATTERN *.md EXCLUDE PATTERN score.txt EXCLUDE REGEX "/Audio/[^/]*\\.txt$" EXCLUDE)

set(icon_png ${CMAKE_BINARY_DIR}/icon.png)
set(icon_svg ${CMAKE_SOURCE_DIR}/content/art/ui/app-icon.svg)
add_custom_command(OUTPUT ${icon_png} COMMAND rsvg-convert -w 256 -h 256 -o ${icon_png} ${icon_svg} DEPENDS ${icon_svg}
    VERBATIM)
add_custom_target(icon DEPENDS ${icon_png})
add_dependencies(rvx icon)
install(FILES ${icon_png} DESTINATION share/icons/hicolor/256x256/apps RENAME rvx.png)
install(FILES ${icon_svg} DESTINATION share/icons/hicolor/scalable/apps RENAME rvx.svg)

install(CODE "set(home ${home})\nset(entry \"${CMAKE_SOURCE_DIR}/cmake/rvx.desktop.in\")")
install(SCRIPT cmake/InstallMenuEntry.cmake)
