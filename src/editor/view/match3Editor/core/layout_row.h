#pragma once

#include <algorithm>

#include "editor/package.h"
#include "platform/controls/list.h"
#include "platform/core/context.h"
#include "platform/display/stage.h"

namespace view::match3Editor {

/// A row of the compiled layout `Clip`. Its mediator fills it.
template <class Clip>
class LayoutRow final : public ListRow {
public:
    explicit LayoutRow(Injector& injector) : clip_(Clip::create(injector)) {}
    void init() override { addChild(clip_->clip()); }

    /// Lets the list show its items in such rows.
    static void use(List& list, Injector& injector) {
        list.setRowMaker([&injector] { return make<LayoutRow>(injector); });
    }

    Clip& clip() const { return *clip_; }

    void setData(const Value& item) override {
        if (item == data()) return;
        // What is being written belongs to the item that leaves.
        const DisplayObject* focus = stage() ? stage()->focus() : nullptr;
        if (focus && focus->isInside(this)) stage()->setFocus(nullptr);
        ListRow::setData(item);
        dataChangedSignal.dispatch();
    }

    Signal<> dataChangedSignal;

private:
    const Ref<Clip> clip_;
};

/// Shows one `Item` after another in a row.
template <class View, class Item>
class RowMediator : public Mediator {
public:
    explicit RowMediator(Inject in) : view_(in) {}

    void init() final {
        bind();
        view_->dataChangedSignal.add(this, [this] { take(); });
        take();
    }

protected:
    /// Listens to the controls, once.
    virtual void bind() {}
    virtual void show(Item& shown) = 0;

    auto& clip() const { return view_->clip(); }
    /// What the user edits. Null while `show` fills the controls, so that this is no edit.
    Item* item() const { return item_.get(); }

private:
    void take() {
        item_ = nullptr;
        const Ref<Item> next(view_->data().template object<Item>());
        if (next) show(*next);
        item_ = next;
    }

    Ref<View> view_;
    Ref<Item> item_;
};

/// Makes a picture all that is in a box, as large as fits and in its middle.
inline void showInBox(LayoutGroup& box, const Ref<DisplayObject>& picture) {
    box.removeChildren();
    picture->setScale(1);
    picture->setScale(std::min(box.width() / picture->width(), box.height() / picture->height()));
    placeAt(*picture, (box.width() - picture->width()) / 2, (box.height() - picture->height()) / 2);
    box.addChild(picture);
}

}  // namespace view::match3Editor
