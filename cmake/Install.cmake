# cmake --install build/release --strip --prefix FOLDER
# Installs a game that runs without the checkout, as FOLDER/bin/rvx. If FOLDER is ~/.local or /usr/local, the desktop
# shows the game in its menu and opens rvx:// links with it.
set(home lib/rvx) # the program and everything that it looks for beside itself
install(TARGETS rvx rvx-web DESTINATION ${home})
install(DIRECTORY ${CMAKE_BINARY_DIR}/art DESTINATION ${home} PATTERN rendered EXCLUDE)
install(FILES ${fonts} DESTINATION ${home}/fonts)
# Leaves out files that only developers need: the sources of drawings, music scores and texts such as the plot of the
# story.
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
