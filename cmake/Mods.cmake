# Content that a server brings: each folder of mods/ with a stage or looks becomes a bundle. docs/mods.md
file(GLOB mod_folders CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/mods/*)
foreach(folder ${mod_folders})
    get_filename_component(name ${folder} NAME)
    if(NOT IS_DIRECTORY ${folder} OR name STREQUAL webgames) # browsers read those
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
add_dependencies(mods beatmap-songs) # the server has them, too
