#pragma once

#include <type_traits>

#include "editor/view/match3Editor/core/tool_window.h"
#include "screens/controller/show_confirm_window.h"

namespace view::match3Editor {

/// A window about one thing, which came with the signal that asked for it.
template <class Clip, class About>
class SubjectWindow : public ToolWindow<Clip> {
public:
    using Subject = About;

    SubjectWindow(Injector& injector, Subject subject)
        : ToolWindow<Clip>(Clip::create(injector)), subject_(std::move(subject)) {}

    const Subject& subject() const { return subject_; }

private:
    const Subject subject_;
};

/// Shows such a window.
template <class View>
class ShowSubjectWindow final : public controller::ShowConfirmWindow {
public:
    explicit ShowSubjectWindow(Inject in) : ShowConfirmWindow(in), subject_(payload(in)) {}

private:
    using Subject = typename View::Subject;

    static Subject payload(const Inject& in) {
        if constexpr (std::is_constructible_v<Subject, Inject>) {
            return Subject(in);
        } else {
            return in.value<Subject>();
        }
    }

    Ref<IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override {
        return make<View>(injector(), subject_);
    }

    const Subject subject_;
};

}  // namespace view::match3Editor
