/*
 * Checks how the named elements of a clip are found and how handlers are tied to their signals.
 * The binding is made on an empty root and the tests add children afterwards. It gathers the names
 * once and keeps them, so the children have to be there before the first lookup.
 */
#include "platform/controls/clip_binding.h"

#include <gtest/gtest.h>

#include "platform/controls/button.h"
#include "platform/display/box.h"

namespace {

struct ClipBindingTest : testing::Test {
    /// A button of that name inside of the root.
    ContainerButton* add(const std::string& name) {
        const auto button = make<ContainerButton>();
        button->setName(name);
        root->addChild(button);
        return button.get();
    }
    // Declared before the binding, which is constructed from it.
    const Ref<Container> root = make<Container>();
    const Ref<ClipBinding> binding = make<ClipBinding>(root);
};

TEST_F(ClipBindingTest, FindsTheFirstOfEachNameOnce) {
    root->setName("#root");
    ContainerButton* first = add("#a");
    // Lies deeper than the other "#b" but comes earlier in the tree, inside of "#a", and therefore
    // wins.
    Box* inner = addBox(*first, "#b");
    add("#b");
    add("plain");
    EXPECT_EQ(binding->getElement("#b"), inner);
    EXPECT_EQ(binding->getElement<Button>("#a"), first);
    EXPECT_EQ(binding->getElement("a"), nullptr);
    EXPECT_EQ(binding->getElement("plain"), nullptr);
    // They are "#root", "#a" and "#b": the root counts too, a repeated name counts once, and a
    // name without "#" not at all.
    EXPECT_EQ(binding->elements().size(), 3u);
    add("#late");
    EXPECT_EQ(binding->getElement("#late"), nullptr);
}

TEST_F(ClipBindingTest, BindsSignalsByName) {
    struct Owner final : Object {};
    const auto owner = make<Owner>(), other = make<Owner>();
    ContainerButton* close = add("#button_close");
    int closed = 0, others = 0;
    // "button_close_clicked" means the signal clicked of the element "#button_close". There is no
    // "#button_help", which is accepted only because that handler is optional.
    const std::vector<ClipBinding::Handler> handlers = {
        {"button_close_clicked", [&] { ++closed; }},
        {"button_help_clicked", [] {}, ClipBinding::OPTIONAL}};
    binding->bind(owner.get(), handlers);
    // Binding again adds to what is there, so one dispatch raises closed by two.
    binding->bind(owner.get(), handlers);
    binding->bind(other.get(), {{"button_close_clicked", [&] { ++others; }}});
    close->clicked.dispatch(*close);
    EXPECT_EQ(closed, 2);
    binding->unbind(owner.get());
    binding->unbind(owner.get());
    close->clicked.dispatch(*close);
    EXPECT_EQ(closed, 2);
    EXPECT_EQ(others, 2);
    // Destroying an owner ends its bindings without a call to unbind.
    other->destroy();
    close->clicked.dispatch(*close);
    EXPECT_EQ(others, 2);
}

TEST_F(ClipBindingTest, MissesWhatIsNotOptional) {
    std::string error;
    try {
        // The root is the owner here, which is why the message names the class Container.
        binding->bind(root.get(), {{"button_help_clicked", [] {}}});
    } catch (const Error& caught) {
        error = caught.message();
    }
    EXPECT_EQ(error, "Can't bind method button_help_clicked of class Container to signal");
}

}  // namespace
