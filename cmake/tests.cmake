# Test programs. Their own code is compiled without optimization, which takes a third of the time;
# the game's code in them is the one that players get.

enable_testing()

add_library(test_options INTERFACE)
target_link_libraries(test_options INTERFACE pomki_options GTest::gtest GTest::gtest_main)
target_include_directories(test_options INTERFACE ${CMAKE_SOURCE_DIR}/tests)
# Failures name their files from the top of the project, the same in every copy of it.
target_compile_options(test_options INTERFACE -O0 -fmacro-prefix-map=${CMAKE_SOURCE_DIR}/=)
target_compile_definitions(test_options INTERFACE POMKI_OPTIMIZED=$<CONFIG:Release>)

pomki_precompiled(test_headers <gtest/gtest.h>)
target_link_libraries(test_headers PRIVATE test_options)

# The program test_FOLDER, made of a folder of tests/. It runs in a few processes side by side, its
# SHARDS. HOT are the files whose own loops do the work: they are optimized like the game.
function(pomki_tests folder)
    cmake_parse_arguments(ARG "" "SHARDS" "LINKS;HOT" ${ARGN})
    pomki_find_sources(${CMAKE_CURRENT_SOURCE_DIR}/${folder})
    if(NOT sources)
        return()
    endif()
    string(REPLACE / _ name ${folder})
    add_executable(test_${name} ${sources})
    target_link_libraries(test_${name} PRIVATE test_options ${ARG_LINKS})
    target_precompile_headers(test_${name} REUSE_FROM test_headers)
    foreach(file IN LISTS ARG_HOT)
        set_source_files_properties(${folder}/${file} PROPERTIES COMPILE_OPTIONS $<$<CONFIG:Release>:-O2>
            SKIP_PRECOMPILE_HEADERS ON SKIP_UNITY_BUILD_INCLUSION ON)
    endforeach()
    pomki_compile_by_folder(test_${name})

    if(NOT ARG_SHARDS)
        set(ARG_SHARDS 1)
    endif()
    math(EXPR last "${ARG_SHARDS} - 1")
    foreach(shard RANGE ${last})
        add_test(NAME ${name}.${shard} COMMAND test_${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
        set_tests_properties(${name}.${shard} PROPERTIES ENVIRONMENT
            "GTEST_TOTAL_SHARDS=${ARG_SHARDS};GTEST_SHARD_INDEX=${shard}")
    endforeach()
endfunction()
