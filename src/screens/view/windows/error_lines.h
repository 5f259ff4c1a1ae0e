#pragma once

#include "platform/core/injector.h"
#include "screens/view/windows/line_view.h"
#include "ui/error_line_window.h"
#include "ui/error_no_web_connection_window.h"

namespace view {

/// A line with the sign of an error beside its text.
class ErrorLine : public LineWindow {
public:
    void init() override {
        description()->setLocalizableText(text_);
        fitDescription(0.85);
    }

protected:
    ErrorLine(Ref<ClipBinding> clip, Ref<model::text::ITextItem> text)
        : LineWindow(std::move(clip)), text_(std::move(text)) {}

private:
    const Ref<model::text::ITextItem> text_;
};

/// The usual one: a tap closes it.
class ErrorLineWindowView : public ErrorLine,
                            public IWindowClosedOnTouch,
                            public IWindowWithAutoClose {
public:
    ErrorLineWindowView(const Ref<ui::error_line_window>& clip, Ref<model::text::ITextItem> text,
                        bool autoClose)
        : ErrorLine(clip, std::move(text)), autoClose_(autoClose) {}

    int autoCloseTimeout() const override { return autoClose_ ? 3000 : 0; }
    void autoCloseApply() override { close(); }

private:
    const bool autoClose_;
};

/// The usual line, above the clouds.
class SystemErrorLineWindowView final : public ErrorLineWindowView, public IWindowFromCustomLayout {
public:
    using ErrorLineWindowView::ErrorLineWindowView;
    std::string customLayoutName() const override { return "system"; }
};

/// The web page in which the game runs. A build that has one maps it.
class IHostingPage : public virtual Object {
public:
    /// Calls a function of the page, and gives what that returns as text.
    virtual std::string call(const std::string& function) = 0;
};

/// The game in a web page has lost its connection. Only loading the page anew helps.
class WebErrorLineWindowView final : public ErrorLine, public ITopMostWindow {
public:
    WebErrorLineWindowView(Inject in, const Ref<ui::error_no_web_connection_window>& clip,
                           Ref<model::text::ITextItem> text)
        : ErrorLine(clip, std::move(text)), page_(in.optional()) {}

    void init() override {
        ErrorLine::init();
        const auto reload = [this] {
            if (page_) page_->call("tarnwickgame.reloadPage");
        };
        clipBinding().bind(this, {{"reload_clicked", reload}});
    }

    bool canClose() const override { return false; }
    bool canShowWindowOwer(const ITopMostWindow&) const override { return false; }

private:
    const Ref<IHostingPage> page_;
};

}  // namespace view
