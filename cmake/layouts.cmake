# Typed classes of layouts: `ui::gdpr_window` out of gdpr_window.json, in "ui/gdpr_window.h". Each is
# made anew when its layout changes. Skins of one window share a header, see tools/layouts.

add_executable(layouts ${CMAKE_SOURCE_DIR}/tools/layouts/main.cpp
    ${CMAKE_SOURCE_DIR}/src/platform/controls/layout_description.cpp)
target_link_libraries(layouts PRIVATE platform_core)
target_include_directories(layouts PRIVATE ${CMAKE_SOURCE_DIR}/tools)

# `types` says which classes the library's own controls are; the runtime's are known.
function(pomki_layouts library folder namespace types)
    set(known ${CMAKE_SOURCE_DIR}/tools/layouts/types.txt)
    if(types)
        string(APPEND known ",${CMAKE_SOURCE_DIR}/${types}")
    endif()
    string(REPLACE "," ";" known_files "${known}")
    file(GLOB files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.json)
    set(families)
    set(headers)
    foreach(file IN LISTS files)
        get_filename_component(name ${file} NAME_WE)
        string(REGEX REPLACE "_(normal|hard|special|simple)$" "" family ${name})
        list(APPEND families ${family})
        list(APPEND skins_${family} ${file})
        string(APPEND includes "#include \"${namespace}/${family}.h\"\n")
        string(APPEND names " \\\n    each(${name})")
    endforeach()
    list(REMOVE_DUPLICATES families)
    set(out ${CMAKE_BINARY_DIR}/generated)
    foreach(family IN LISTS families)
        set(header ${out}/${namespace}/${family}.h)
        add_custom_command(OUTPUT ${header}
            COMMAND layouts ${namespace} ${header} ${known} ${skins_${family}}
            DEPENDS layouts ${known_files} ${skins_${family}} VERBATIM)
        list(APPEND headers ${header})
    endforeach()
    pomki_generated(${library} ${namespace}_layouts ${headers})
    # All layouts in one header, for tests that leave none out.
    file(GENERATE OUTPUT ${out}/${namespace}/all_layouts.h
        CONTENT "#pragma once\n\n${includes}\n#define ALL_LAYOUTS(each)${names}\n")
endfunction()
