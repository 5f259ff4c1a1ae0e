/*
 * Declares the factories of five settings controls: language, feedback, rating, following and
 * notifications. Each inherits the constructors of ToggleFactory and overrides display(), which
 * puts its control into the given place or leaves that empty. They add no fields of their own, and
 * DisplaySettingsWindowConfig maps them as singletons.
 */
#pragma once

#include "screens/view/windows/settings/toggle_factory.h"

namespace view {

class LanguageToggleViewFactory final : public ToggleFactory {
public:
    using ToggleFactory::ToggleFactory;
    Ref<ISuspended> display(ISettingsToggleDisplay& place) override;
};

class FeedbackButtonFactory final : public ToggleFactory {
public:
    using ToggleFactory::ToggleFactory;
    Ref<ISuspended> display(ISettingsToggleDisplay& place) override;
};

class RateAsButtonFactory final : public ToggleFactory {
public:
    using ToggleFactory::ToggleFactory;
    Ref<ISuspended> display(ISettingsToggleDisplay& place) override;
};

class FollowUsButtonFactory final : public ToggleFactory {
public:
    using ToggleFactory::ToggleFactory;
    Ref<ISuspended> display(ISettingsToggleDisplay& place) override;
};

class NotifyButtonFactory final : public ToggleFactory {
public:
    using ToggleFactory::ToggleFactory;
    Ref<ISuspended> display(ISettingsToggleDisplay& place) override;
};

}  // namespace view
