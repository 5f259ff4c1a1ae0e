#pragma once

#include <exception>

#include "datafiles/model/text/text_storage.h"
#include "platform/controls/layout_group.h"
#include "platform/core/injector.h"

class TextField;

namespace view {

/// The window that tells what went wrong while the game started, in the order in which it did. It
/// is drawn, not laid out of pictures: they may be just what is missing.
class StartErrorsView final : public LayoutGroup {
public:
    explicit StartErrorsView(Inject in) : texts_(in) {}
    void init() override;

    void add(const std::exception_ptr& error);

    /// The player has read it and wants to leave.
    Signal<> closed;

private:
    /// A text of the game, or `english` for as long as there are none.
    Ref<TextField> makeText(const Ref<model::text::ITextItem>& text, const char* english,
                            const Rectangle& place, uint32_t rgb);

    Ref<model::text::ITextStorage> texts_;
    /// What it means when a file is missing or can't be read. The message alone is in English.
    Ref<TextField> fileTrouble_;
    Ref<TextField> messages_;
};

}  // namespace view
