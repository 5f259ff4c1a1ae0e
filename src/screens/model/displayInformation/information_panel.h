#pragma once

#include "datafiles/model/text/text_item.h"
#include "platform/core/context.h"
#include "screens/model/displayImage/image.h"
#include "utils/workflow/invokable.h"

namespace model::displayInformation {

/// Short notices that slide in from the top, stay for a moment and take no touches: "Five moves
/// left!". They are shown one after another.
class InformationPanel final : public virtual Object {
public:
    /// On a `big` panel the picture stands above the text, on a small one beside it.
    void display(const Ref<displayImage::IImage>& image, const Ref<text::ITextItem>& text,
                 bool big = false) {
        requests_->invoke(nullptr, {image, text, big});
    }

    /// Those who draw the panels. They get the three arguments of `display`.
    void addReciever(const Ref<IAsyncReciever>& receiver) { requests_->addReciever(receiver); }
    void removeReciever(const Ref<IAsyncReciever>& receiver) {
        requests_->removeReciever(receiver);
    }

private:
    const Ref<AsyncTasksSource> requests_ = make<AsyncTasksSource>();
};
using IInformationPanel = InformationPanel;

class DisplayInformationConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::displayInformation
