# Names that data files define, as headers that code includes: "data/ui.h" for texts, "data/offers.h"
# and the like for ids. They change only with the names, not with every wording.

add_executable(names ${CMAKE_SOURCE_DIR}/tools/names.cpp)
target_link_libraries(names PRIVATE platform_core)
target_include_directories(names PRIVATE ${CMAKE_SOURCE_DIR}/tools)
set(names_out ${CMAKE_BINARY_DIR}/generated)

function(pomki_text_names library file)
    add_custom_command(OUTPUT ${names_out}/data/ui.h ${names_out}/data/ui.cpp
        COMMAND names texts ${file} ${names_out}/data/ui.h ${names_out}/data/ui.cpp
        DEPENDS names ${CMAKE_SOURCE_DIR}/${file}
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)
    pomki_generated(${library} text_names ${names_out}/data/ui.h ${names_out}/data/ui.cpp)
    target_sources(${library} PRIVATE ${names_out}/data/ui.cpp)
endfunction()

# `list` is the class, made of the names of all elements `tag`. A file that isn't there yet has none.
# Names that are fixed for good stand in names/LIST.txt, in their order.
function(pomki_id_names library list file tag)
    file(GLOB found CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${file})
    if(NOT found)
        return()
    endif()
    string(TOLOWER ${list} header)
    file(GLOB fixed CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/cmake/names/${header}.txt)
    set(header ${names_out}/data/${header}.h)
    add_custom_command(OUTPUT ${header}
        COMMAND names ids ${list} ${file} ${tag} ${header} ${fixed}
        DEPENDS names ${CMAKE_SOURCE_DIR}/${file} ${fixed}
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)
    pomki_generated(${library} ${list}_names ${header})
endfunction()
