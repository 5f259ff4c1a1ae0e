#pragma once

#include "platform/controls/button.h"

namespace view::store {

/// A screen with a way into the store.
class IStoreButtonView : public virtual Object {
public:
    virtual Button* storeButton() const = 0;
    /// Shown while the store has something new.
    virtual DisplayObject* storeNotifyIcon() const = 0;
    /// In its place while the player visits a friend, or null.
    virtual DisplayObject* closeFriendLocationButtonView() const { return nullptr; }
};

}  // namespace view::store
