#pragma once

#include <string>
#include <vector>

#include "datafiles/model/text/text_storage.h"

namespace model::social {

/// A message that leaves the game, as a reminder does. It stays in the language of the moment.
class SharedFromTextStorage : public virtual Object {
public:
    /// `path` says where its texts are: {"shared", "lumIsHungry"}.
    SharedFromTextStorage(text::ITextStorage& texts, const std::vector<std::string>& path)
        : title(texts.getText("title", path)->render()),
          body(texts.getText("body", path)->render()) {}

    const std::string title;
    const std::string body;
};
using IShared = SharedFromTextStorage;

/// One of shared.xml.
inline Ref<IShared> sharedText(text::ITextStorage& texts, const std::string& id) {
    return make<SharedFromTextStorage>(texts, std::vector<std::string>{"shared", id});
}

}  // namespace model::social
