# What every target of the project is made with.

find_program(CCACHE ccache)
if(CCACHE)
    # Without this it keeps nothing that uses a precompiled header, which is nearly everything.
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
endif()

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(SDL2 REQUIRED)
find_package(pugixml REQUIRED)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(GTest REQUIRED)
pkg_check_modules(EPOXY REQUIRED IMPORTED_TARGET epoxy)
pkg_check_modules(FREETYPE REQUIRED IMPORTED_TARGET freetype2)
pkg_check_modules(LIBZIP REQUIRED IMPORTED_TARGET libzip)
pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)
add_library(libzip::zip ALIAS PkgConfig::LIBZIP)

add_library(pomki_options INTERFACE)
target_compile_options(pomki_options INTERFACE
    -Wall -Wextra -Wpedantic -Werror -Wshadow -Wnon-virtual-dtor
    -fno-math-errno
    # When it optimizes, GCC 12 takes the members of a std::variant for uninitialized.
    -Wno-maybe-uninitialized
    # It also sees overruns in sums of short strings where there are none; the sanitizers find real ones.
    -Wno-array-bounds -Wno-restrict -Wno-stringop-overflow -Wno-stringop-overread)
if(POMKI_SANITIZE)
    # All targets but those with the property UNSANITIZED.
    set(sanitized "$<NOT:$<BOOL:$<TARGET_PROPERTY:UNSANITIZED>>>")
    target_compile_options(pomki_options INTERFACE
        "$<${sanitized}:-fsanitize=address,undefined;-fno-sanitize-recover=all;-fno-omit-frame-pointer>")
    target_link_options(pomki_options INTERFACE "$<${sanitized}:-fsanitize=address,undefined>")
endif()

# Sets `sources` to all sources in the folders ARG_FOLDERS of `root` but those in ARG_WITHOUT. Each
# belongs to whoever asks first, so a later call can take "the rest".
function(pomki_take_sources root)
    set(sources)
    foreach(folder IN LISTS ARG_FOLDERS)
        file(GLOB_RECURSE found CONFIGURE_DEPENDS ${root}/${folder}/*.cpp ${root}/${folder}/*.h)
        list(APPEND sources ${found})
    endforeach()
    foreach(folder IN LISTS ARG_WITHOUT)
        list(FILTER sources EXCLUDE REGEX "^${root}/${folder}/")
    endforeach()
    get_property(taken GLOBAL PROPERTY pomki_taken)
    list(REMOVE_ITEM sources ${taken})
    set_property(GLOBAL APPEND PROPERTY pomki_taken ${sources})
    set(sources ${sources} PARENT_SCOPE)
endfunction()

# A library made of all sources below some folders of src/. It sees the headers of its own folders
# and of the libraries it links to, and no others: a forbidden include does not compile. For that,
# each library has an include folder of its own that holds links to its folders.
function(pomki_library name)
    cmake_parse_arguments(ARG "" "" "FOLDERS;WITHOUT;LINKS" ${ARGN})
    pomki_take_sources(${CMAKE_SOURCE_DIR}/src)
    set(include_root ${CMAKE_BINARY_DIR}/include/${name})
    foreach(folder IN LISTS ARG_FOLDERS)
        get_filename_component(parent ${include_root}/${folder} DIRECTORY)
        file(MAKE_DIRECTORY ${parent})
        file(CREATE_LINK ${CMAKE_SOURCE_DIR}/src/${folder} ${include_root}/${folder} SYMBOLIC)
    endforeach()
    if(NOT sources MATCHES "\\.cpp")
        add_library(${name} INTERFACE)
        target_include_directories(${name} INTERFACE ${include_root})
        target_link_libraries(${name} INTERFACE pomki_options ${ARG_LINKS})
        return()
    endif()
    add_library(${name} STATIC ${sources})
    target_include_directories(${name} PUBLIC ${include_root})
    target_link_libraries(${name} PUBLIC pomki_options ${ARG_LINKS})
    target_precompile_headers(${name} PRIVATE
        <functional> <map> <memory> <optional> <string> <string_view> <unordered_map> <vector>)
endfunction()

# The test program of a library: tests/ mirrors src/. It runs in a few processes side by side.
function(pomki_tests library)
    cmake_parse_arguments(ARG "" "SHARDS" "FOLDERS;WITHOUT;LINKS" ${ARGN})
    pomki_take_sources(${CMAKE_SOURCE_DIR}/tests)
    if(NOT sources MATCHES "\\.cpp")
        return()
    endif()
    set(name test_${library})
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE ${library} ${ARG_LINKS} GTest::gtest GTest::gtest_main)
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
    target_precompile_headers(${name} PRIVATE <gtest/gtest.h> <functional> <string> <vector>)
    if(NOT ARG_SHARDS)
        set(ARG_SHARDS 1)
    endif()
    math(EXPR last "${ARG_SHARDS} - 1")
    foreach(shard RANGE ${last})
        add_test(NAME ${library}.${shard} COMMAND ${name} --gtest_brief=1
            WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
        set_tests_properties(${library}.${shard} PROPERTIES ENVIRONMENT
            "GTEST_TOTAL_SHARDS=${ARG_SHARDS};GTEST_SHARD_INDEX=${shard}")
    endforeach()
endfunction()
