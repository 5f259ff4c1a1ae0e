#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "datafiles/model/text/text_item.h"
#include "datafiles/model/text/text_library.h"
#include "datafiles/model/text/text_storage_env.h"

namespace model::text {

/// Every text that the player sees, by its key.
///
///     texts->getText("text", {"button", "close"})
class TextStorage final : public virtual Object {
public:
    explicit TextStorage(Inject in) : operators_(in) {}

    /// A key that several libraries have belongs to the one that was registered first.
    void registerLibrary(const Ref<ITextLibrary>& library);

    /// A new live text: it follows the language for as long as somebody holds it. A key that no
    /// library has yet shows itself.
    Ref<ITextItem> getText(std::string_view first, const std::vector<std::string>& parts = {});

private:
    std::string_view find(std::string_view key) const;
    void update();

    Ref<TextStorageEnv> operators_;
    std::vector<Ref<ITextLibrary>> libraries_;
    std::vector<Weak<TextItem>> items_;
    size_t tidyAt_ = 64;
};
using ITextStorage = TextStorage;

}  // namespace model::text
