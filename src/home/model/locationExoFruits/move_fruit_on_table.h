#pragma once

#include "home/model/locationExoFruits/exo_fruits.h"
#include "screens/view/application/application_view.h"
#include "services/model/journal/event_context.h"

namespace model::locationExoFruits {

class PickFruitContext final : public journal::IEventContext {
public:
    explicit PickFruitContext(const FruitAsset& fruit)
        : IEventContext("pick_fruit", {{"location", fruit.name()}}) {}
};

/// A picked fruit swells, comes off its twig and tumbles towards the player, whose table is below.
class MoveFruitOnTable final : public Command {
public:
    MoveFruitOnTable(Inject in, Ref<FruitAsset> fruit, Container* twig)
        : application_(in), fruit_(std::move(fruit)), twig_(twig) {}
    void execute() override;

private:
    void land();

    Ref<view::IApplicationView> application_;
    const Ref<FruitAsset> fruit_;
    const Ref<Container> twig_;
    const Ref<Container> flying_ = make<Container>();
};

}  // namespace model::locationExoFruits
