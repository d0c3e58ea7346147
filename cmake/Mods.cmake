# Content that players download from a server: each folder of mods/ becomes a bundle, except the web games. See
# docs/mods.md.
file(GLOB mod_folders CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/mods/*)
foreach(folder ${mod_folders})
    get_filename_component(name ${folder} NAME)
    if(NOT IS_DIRECTORY ${folder} OR name STREQUAL webgames) # browsers read their files directly
        continue()
    endif()
    file(GLOB_RECURSE files CONFIGURE_DEPENDS ${folder}/*)
    set(packed ${CMAKE_BINARY_DIR}/mods/${name}.bundle)
    add_custom_command(OUTPUT ${packed}
        COMMAND ${CMAKE_COMMAND} -E env ASAN_OPTIONS=detect_leaks=0 $<TARGET_FILE:bundle> ${name} ${folder} ${packed}
        DEPENDS bundle art ${files}
        COMMENT "Packing ${name}" VERBATIM)
    list(APPEND packed_mods ${packed})
endforeach()
add_custom_target(mods ALL DEPENDS ${packed_mods})
add_dependencies(mods beatmap-songs) # the test server offers these songs, too
