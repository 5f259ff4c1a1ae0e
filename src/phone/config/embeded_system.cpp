/*
 * Pulls the preloader's two pictures into the read-only data of the program when it is assembled,
 * and hands them out as a storage keyed by path. A start and an `_end` symbol bound the bytes of
 * each.
 */
#include "phone/config/embeded_system.h"

/// Puts a resource into the program, between two symbols.
#define EMBED(name, path)                                                              \
    asm(".pushsection .rodata\n"                                                       \
        ".global " #name ", " #name "_end\n" #name ": .incbin \"" POMKI_RESOURCES path \
        "\"\n" #name                                                                   \
        "_end:\n"                                                                      \
        ".popsection\n");                                                              \
    extern "C" const uint8_t name[], name##_end[];

// A macro and not a constant, because the path is joined to the assembler text as a literal. The
// same literal is the key in the storage, without the `POMKI_RESOURCES` prefix.
#define SCREEN "asseets/images/1x/system/preloader_screen_basic.png"
#define ICON "asseets/images/1x/system/preloader_screen_icon_basic.png"
EMBED(embeded_screen, SCREEN)
EMBED(embeded_icon, ICON)

namespace config {

Ref<IEmbededStorage> embededSystem() {
    return make<EmbededStorage>(EmbededStorage::Files{
        {SCREEN, {embeded_screen, embeded_screen_end}}, {ICON, {embeded_icon, embeded_icon_end}}});
}

}  // namespace config
