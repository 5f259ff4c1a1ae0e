#pragma once

#include <string>
#include <vector>

#include "datafiles/model/text/text_storage.h"

namespace model::social {

/// A message that leaves the game: a reminder, an invitation. It stays in the language of the
/// moment in which it was made.
class SharedFromTextStorage : public virtual Object {
public:
    /// `path` says where its texts are: {"shared", "lumIsHungry"}. They may name the `social`
    /// network that they go to.
    SharedFromTextStorage(text::ITextStorage& texts, const std::vector<std::string>& path,
                          const std::string& social = {})
        : title(render(texts, "title", path, social)),
          body(render(texts, "body", path, social)),
          photo(render(texts, "photo", path, social)),
          url(render(texts, "url", path, social)) {}

    // Each is empty when there is no such text.

    const std::string title;
    const std::string body;
    const std::string photo;
    const std::string url;

private:
    static std::string render(text::ITextStorage& texts, const std::string& field,
                              const std::vector<std::string>& path, const std::string& social) {
        const Value values = Value::makeRecord({{"social", social}});
        return texts.getText(field, path)->render(values.object(), "");
    }
};
using IShared = SharedFromTextStorage;

/// A message of shared.xml.
inline Ref<IShared> sharedText(text::ITextStorage& texts, const std::string& id,
                               const std::string& social = {}) {
    return make<SharedFromTextStorage>(texts, std::vector<std::string>{"shared", id}, social);
}

}  // namespace model::social
