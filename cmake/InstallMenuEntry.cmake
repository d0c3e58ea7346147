# Runs while installing, when the folder is known. Packages for others are put together below DESTDIR.
set(place $ENV{DESTDIR}${CMAKE_INSTALL_PREFIX})
file(MAKE_DIRECTORY ${place}/bin)
file(CREATE_LINK ../${home}/rvx ${place}/bin/rvx SYMBOLIC)
cmake_path(ABSOLUTE_PATH CMAKE_INSTALL_PREFIX NORMALIZE OUTPUT_VARIABLE program) # menus start it from anywhere
set(program ${program}/bin/rvx)
if(program MATCHES " ") # not always: xdg-open knows no quotes
    set(program "\"${program}\"")
endif()
configure_file(${entry} ${place}/share/applications/rvx.desktop @ONLY)

# Desktops look for links' programs, and some for icons, in lists that somebody has to renew.
if("$ENV{DESTDIR}" STREQUAL "")
    file(TOUCH_NOCREATE ${place}/share/icons/hicolor)
    find_program(update update-desktop-database)
    if(update)
        execute_process(COMMAND ${update} -q ${place}/share/applications)
    endif()
endif()
