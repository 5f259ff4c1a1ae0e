# Holds the sources to the table of districts:
#
#     cmake -DTABLE=build/districts.txt -DSOURCES=src -DGENERATED=build/generated -P check_includes.cmake
#
# A header that the build makes belongs to nobody: what it includes counts for whoever includes it.
cmake_minimum_required(VERSION 3.25)

file(STRINGS ${TABLE} rows)
foreach(row IN LISTS rows)
    string(REGEX MATCH "^(.*): (.*)$" row "${row}")
    list(APPEND districts ${CMAKE_MATCH_1})
    string(REPLACE " " ";" seen_from_${CMAKE_MATCH_1} "${CMAKE_MATCH_2}")
endforeach()
list(JOIN districts "|" any_district)

function(report fault)
    message(NOTICE "${fault}")
    set_property(GLOBAL PROPERTY failed ON)
endfunction()

# `file` is read; `source` of `district` answers for it.
function(check_file district source file)
    file(STRINGS ${file} includes REGEX "^#include [\"<]")
    foreach(line IN LISTS includes)
        string(REGEX REPLACE "^#include [\"<]([^\">]*).*" "\\1" header "${line}")
        cmake_path(NORMAL_PATH header)
        if(header MATCHES "^(${any_district})/")
            if(NOT CMAKE_MATCH_1 IN_LIST seen_from_${district})
                report("${source}: ${district} may not include ${CMAKE_MATCH_1} (${header})")
            endif()
        elseif(header MATCHES "^\\.\\./")
            report("${source}: includes are written from src/ (${header})")
        elseif(EXISTS ${GENERATED}/${header})
            check_file(${district} "${source}, through ${header}" ${GENERATED}/${header})
        endif()
    endforeach()
endfunction()

file(GLOB_RECURSE sources RELATIVE ${SOURCES} ${SOURCES}/*.h ${SOURCES}/*.cpp)
list(REMOVE_ITEM sources main.cpp)
foreach(source IN LISTS sources)
    if(source MATCHES "^(${any_district})/")
        check_file(${CMAKE_MATCH_1} ${source} ${SOURCES}/${source})
    else()
        report("${source}: lies in no district")
    endif()
endforeach()

get_property(failed GLOBAL PROPERTY failed)
if(failed)
    message(FATAL_ERROR "See the table of districts in CMakeLists.txt. A lower floor that needs a "
        "higher one owns a small contract, which the higher one fulfils.")
endif()
