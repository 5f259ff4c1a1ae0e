/*
 * Maps the text storage and its environment as singletons, so all who inject them share the same
 * libraries.
 */
#pragma once

#include "datafiles/model/text/text_storage.h"
#include "platform/core/context.h"

namespace model::text {

class TextConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        map<TextStorageEnv>().toSingleton();
        map<ITextStorage>().toSingleton();
    }
};

}  // namespace model::text
