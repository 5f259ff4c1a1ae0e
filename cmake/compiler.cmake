# How everything is compiled and linked.

option(POMKI_SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)
option(POMKI_UNITY "Compile each folder as one unit. Turn it off for editors, which ask file by file" ON)

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)

if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE Release)
endif()
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -g1")
set(CMAKE_CXX_FLAGS_DEBUG "-O0 -g1")

find_program(CCACHE ccache)
if(CCACHE)
    # Without "pch_defines,time_macros" ccache keeps nothing that uses a precompiled header, which
    # is nearly everything. With the other two settings, all copies of the project on a machine
    # share what is kept.
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()
find_program(LLD ld.lld)
if(LLD)
    add_link_options(-fuse-ld=lld)
endif()

add_library(pomki_options INTERFACE)
target_include_directories(pomki_options INTERFACE ${CMAKE_SOURCE_DIR}/src ${CMAKE_BINARY_DIR}/generated)
target_compile_options(pomki_options INTERFACE
    -Wall -Wextra -Wpedantic -Wshadow -Wnon-virtual-dtor
    -fno-math-errno
    # When it optimizes, GCC 12 takes the members of a std::variant for uninitialized.
    -Wno-maybe-uninitialized
    # It also sees overruns in sums of short strings where there are none; the sanitizers find real ones.
    -Wno-array-bounds -Wno-restrict -Wno-stringop-overflow -Wno-stringop-overread
    # It takes a source that is compiled along with others for a header, which should hide no types.
    -Wno-subobject-linkage)
if(POMKI_SANITIZE)
    # All targets but those with the property UNSANITIZED.
    set(sanitized "$<NOT:$<BOOL:$<TARGET_PROPERTY:UNSANITIZED>>>")
    target_compile_options(pomki_options INTERFACE
        "$<${sanitized}:-fsanitize=address,undefined;-fno-sanitize-recover=all;-fno-omit-frame-pointer>")
    target_link_options(pomki_options INTERFACE "$<${sanitized}:-fsanitize=address,undefined>")
endif()

# A target that only compiles headers once, for all that name it in REUSE_FROM.
function(pomki_precompiled name)
    file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/generated/${name}.cpp CONTENT "")
    add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/generated/${name}.cpp)
    target_link_libraries(${name} PRIVATE pomki_options)
    target_precompile_headers(${name} PRIVATE <algorithm> <chrono> <cmath> <deque> <filesystem>
        <functional> <map> <memory> <optional> <set> <span> <sstream> <string> <unordered_map>
        <variant> <vector> ${ARGN})
endfunction()
pomki_precompiled(standard_headers)

# Where nothing is hot, the compiler needs a fifth less time for code that is hardly slower.
set(cold_options $<$<CONFIG:Release>:-O1>)
pomki_precompiled(cold_headers)
target_compile_options(cold_headers PRIVATE ${cold_options})

# Most of the time of one file goes into the headers and templates that its neighbours need too, so
# a folder is compiled as one unit. What a source keeps to itself must therefore not be called like
# something that its neighbours keep. A folder with few sources joins the one above it, and a large
# unit is cut up, so that a change is never more than a short wait.
function(pomki_compile_by_folder target)
    if(NOT POMKI_UNITY)
        return()
    endif()
    set(fewest 4)
    set(most 12)
    get_target_property(sources ${target} SOURCES)
    list(FILTER sources INCLUDE REGEX "\\.cpp$")
    set(folders)
    foreach(source IN LISTS sources)
        get_source_file_property(alone ${source} SKIP_UNITY_BUILD_INCLUSION)
        if(alone)
            continue()
        endif()
        cmake_path(ABSOLUTE_PATH source)
        file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${source})
        cmake_path(GET folder PARENT_PATH folder)
        list(APPEND in_${folder} ${source})
        while(folder)
            list(APPEND folders ${folder})
            cmake_path(GET folder PARENT_PATH folder)
        endwhile()
    endforeach()
    list(REMOVE_DUPLICATES folders)
    # Inner folders come first, so that a small one has joined the folder above before that has its
    # turn.
    list(SORT folders ORDER DESCENDING)
    foreach(folder IN LISTS folders)
        list(LENGTH in_${folder} count)
        cmake_path(GET folder PARENT_PATH above)
        if(count LESS fewest AND above)
            list(APPEND in_${above} ${in_${folder}})
            continue()
        endif()
        list(SORT in_${folder})
        string(MAKE_C_IDENTIFIER ${folder} name)
        set(index 0)
        foreach(source IN LISTS in_${folder})
            math(EXPR unit "${index} * ((${count} + ${most} - 1) / ${most}) / ${count}")
            set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${name}_${unit})
            math(EXPR index "${index} + 1")
        endforeach()
    endforeach()
    set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
endfunction()

# Sets `sources` to all sources in and below some folders, so that a new file needs no line anywhere.
function(pomki_find_sources)
    list(TRANSFORM ARGN APPEND /*.cpp)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${ARGN})
    set(sources ${sources} PARENT_SCOPE)
endfunction()

# Files that the build writes for `target`. They get a target of their own, `name`: as sources they
# would wait for all libraries below to be linked, and so would everything above.
function(pomki_generated target name)
    add_custom_target(${name} DEPENDS ${ARGN})
    add_dependencies(${target} ${name})
endfunction()
