# What a build gets from outside, see src/services/config/build_settings.h: cmake -DPOMKI_GAME_SERVER=https://…
set(options "#define POMKI_VERSION \"${PROJECT_VERSION}\"\n")
foreach(name CONTENT_SERVER GAME_SERVER GEOLOCATION PRIVACY_POLICY TERMS_OF_SERVICE MAKER_SITE
        SOCIAL_PAGE SOCIAL_APPLICATION_ID SOCIAL_GRAPH STORE_PAGE STORE_PACKAGE_PREFIX
        ANALYTICS_SERVER ANALYTICS_KEY ATTRIBUTION_KEY PUBLISHER_KIT_ID PUBLISHER_KIT_SECRET)
    set(POMKI_${name} "" CACHE STRING "Empty: the service behind it is off")
    string(APPEND options "#define POMKI_${name} R\"setting(${POMKI_${name}})setting\"\n")
endforeach()
file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/generated/build_options.h CONTENT "${options}")
