# Runs during the installation, because the folder isn't known before. With DESTDIR (for packages), files are written
# below it, but the menu entry has the final path.
set(place $ENV{DESTDIR}${CMAKE_INSTALL_PREFIX})
file(MAKE_DIRECTORY ${place}/bin)
file(CREATE_LINK ../${home}/rvx ${place}/bin/rvx SYMBOLIC)
# Absolute, because menus start the program from any folder.
cmake_path(ABSOLUTE_PATH CMAKE_INSTALL_PREFIX NORMALIZE OUTPUT_VARIABLE program)
set(program ${program}/bin/rvx)
if(program MATCHES " ") # quotes only if they are needed, because xdg-open doesn't understand them
    set(program "\"${program}\"")
endif()
configure_file(${entry} ${place}/share/applications/rvx.desktop @ONLY)

# Desktops look up icons and the programs for links in caches. Refreshes these caches, except for packages, whose files
# aren't at their final place yet.
if("$ENV{DESTDIR}" STREQUAL "")
    file(TOUCH_NOCREATE ${place}/share/icons/hicolor)
    find_program(update update-desktop-database)
    if(update)
        execute_process(COMMAND ${update} -q ${place}/share/applications)
    endif()
endif()
