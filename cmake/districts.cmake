# A district is a folder of src/, a library, and a row in the table of who may include whom.

# The table as check_includes.cmake reads it, a line for each folder: "utils: utils platform/core".
set(district_table ${CMAKE_BINARY_DIR}/districts.txt)
file(WRITE ${district_table} "")

# `name` is its folder, unless it has several FOLDERS that see each other. It USES other people's
# libraries. A COLD one has no loops that take their time, and is compiled faster.
function(pomki_district name)
    cmake_parse_arguments(ARG "COLD" "" "FOLDERS;SEES;USES" ${ARGN})
    if(NOT ARG_FOLDERS)
        set(ARG_FOLDERS ${name})
    endif()

    set(seen ${ARG_FOLDERS})
    foreach(lower IN LISTS ARG_SEES)
        list(APPEND seen ${seen_from_${lower}})
    endforeach()
    list(REMOVE_DUPLICATES seen)
    set(seen_from_${name} ${seen} PARENT_SCOPE)
    list(JOIN seen " " row)
    foreach(folder IN LISTS ARG_FOLDERS)
        file(APPEND ${district_table} "${folder}: ${row}\n")
    endforeach()

    string(REPLACE / _ library ${name})
    string(REPLACE / _ below "${ARG_SEES}")
    list(TRANSFORM ARG_FOLDERS PREPEND ${CMAKE_SOURCE_DIR}/src/)
    pomki_find_sources(${ARG_FOLDERS})
    if(NOT sources)
        add_library(${library} INTERFACE)
        target_link_libraries(${library} INTERFACE ${below})
        return()
    endif()
    add_library(${library} STATIC ${sources})
    target_link_libraries(${library} PUBLIC pomki_options ${below} ${ARG_USES})
    if(ARG_COLD)
        target_compile_options(${library} PRIVATE ${cold_options})
        target_precompile_headers(${library} REUSE_FROM cold_headers)
    else()
        target_precompile_headers(${library} REUSE_FROM standard_headers)
    endif()
    pomki_compile_by_folder(${library})
endfunction()
