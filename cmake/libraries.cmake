# What we stand on. Their packages are listed in packages.txt.

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(SDL2 REQUIRED)
find_package(pugixml REQUIRED)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(GTest REQUIRED)
pkg_check_modules(EPOXY REQUIRED IMPORTED_TARGET epoxy)
pkg_check_modules(FREETYPE REQUIRED IMPORTED_TARGET freetype2)
pkg_check_modules(MPG123 REQUIRED IMPORTED_TARGET libmpg123)
pkg_check_modules(THEORA REQUIRED IMPORTED_TARGET theoradec ogg)
pkg_check_modules(THEORA_ENCODER REQUIRED IMPORTED_TARGET theoraenc)  # for tests
pkg_check_modules(LIBZIP REQUIRED IMPORTED_TARGET libzip)
pkg_check_modules(LIBNOTIFY REQUIRED IMPORTED_TARGET libnotify)
# Its "-pthread" would keep the precompiled headers from fitting.
set_target_properties(PkgConfig::LIBNOTIFY PROPERTIES INTERFACE_COMPILE_OPTIONS "")
pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)
