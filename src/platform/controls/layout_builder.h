#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/controls/layout_description.h"
#include "platform/display/display_object.h"
#include "platform/display/texture.h"
#include "platform/system/file.h"

/// Where layouts take their pictures from. Asking for one that isn't there is an error that names
/// it.
class ILayoutAssets : public virtual Object {
public:
    virtual Ref<Texture> getTexture(const std::string& name) = 0;
    virtual bool textureExists(const std::string& name) = 0;
    /// All whose names begin with `prefix`: the frames of a film.
    virtual std::vector<Ref<Texture>> getTextures(const std::string& prefix) = 0;
};

/// The classes that layouts name. The runtime's own are there from the start; the game adds its
/// controls, and may put a class of its own in the place of one of these.
class LayoutClasses {
public:
    /// Makes an object from its constructor arguments, of which some or all may be missing.
    using Factory = std::function<Ref<Object>(const std::vector<Value>& arguments)>;

    LayoutClasses();

    void add(const std::string& name, Factory make) { factories_[name] = std::move(make); }
    template <class T>
    void add(const std::string& name) {
        add(name, [](const std::vector<Value>&) { return make<T>(); });
    }
    /// Null when nobody has added it.
    const Factory* find(const std::string& name) const;

private:
    std::map<std::string, Factory> factories_;
};

/// Makes display trees of layout descriptions. What a description sets are the properties that its
/// classes offer by name, see `PropertyTable`.
class LayoutBuilder : public virtual Object {
public:
    /// `folder` holds the layouts, each as NAME.json.
    LayoutBuilder(Ref<ILayoutAssets> assets, File folder)
        : assets_(std::move(assets)), folder_(std::move(folder)) {}

    LayoutClasses& classes() { return classes_; }

    /// The layout of that name, which is read and parsed only once.
    const LayoutDescription& description(const std::string& name);

    /// Builds a tree. Its texts belong to `textRoot`. Trimming moves the root's children so that
    /// they begin at its upper left corner.
    Ref<DisplayObject> build(const LayoutDescription& layout, const std::string& textRoot,
                             bool trim = false);

protected:
    /// Called for each object that was made, those inside of others first, when its properties are
    /// set and its children are still to come. The game gives it its texts here.
    virtual void created(const LayoutNode&, Object&) {}
    const std::string& textRoot() const { return textRoot_; }

private:
    Ref<DisplayObject> buildNode(const LayoutNode& node);
    Value create(const LayoutNode& node);

    Ref<ILayoutAssets> assets_;
    File folder_;
    LayoutClasses classes_;
    std::map<std::string, Ref<LayoutDescription>> descriptions_;
    std::string textRoot_;
};
