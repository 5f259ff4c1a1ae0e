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
    /// All whose names begin with `prefix`, in the order of a film.
    virtual std::vector<Ref<Texture>> getTextures(const std::string& prefix) = 0;
    /// A layout that becomes a part of others.
    virtual Ref<LayoutDescription> getExternalData(const std::string& name) {
        throw Error("External resource " + name + " not found");
    }
};

/// A picture and the part of it that stretches, in shares of its size.
struct SlicedTexture final : public virtual Object {
    SlicedTexture(Ref<Texture> whole, const Rectangle& stretched)
        : texture(std::move(whole)), middle(stretched) {}

    const Ref<Texture> texture;
    const Rectangle middle;
};

/// The pictures of a film.
struct TextureList final : public virtual Object {
    explicit TextureList(std::vector<Ref<Texture>> all) : textures(std::move(all)) {}

    const std::vector<Ref<Texture>> textures;
};

/// The classes that layouts can name. The runtime's own are there from the start; the game adds its
/// controls, and can put a class in the place of one of these.
class LayoutClasses {
public:
    using Arguments = std::vector<Value>;
    using Factory = std::function<Ref<Object>(const Arguments& arguments)>;

    LayoutClasses();

    void add(const std::string& name, Factory make) { factories_[name] = std::move(make); }
    /// A class that is made without arguments, or ignores them.
    template <class T>
    void add(const std::string& name) {
        add(name, [](const Arguments&) { return make<T>(); });
    }
    bool has(const std::string& name) const { return factories_.contains(name); }
    /// An unknown name is an error.
    Ref<Object> create(const std::string& name, const Arguments& arguments) const;

private:
    std::map<std::string, Factory> factories_;
};

/// Makes display trees of layout descriptions. What a description sets are the properties that a
/// class offers by name, see `PropertyTable`.
class LayoutBuilder : public virtual Object {
public:
    /// `folder` holds the layouts, each as NAME.json.
    LayoutBuilder(Ref<ILayoutAssets> assets, File folder);

    LayoutClasses& classes() { return classes_; }

    /// The layout of that name. It is read and parsed at its first use.
    Ref<LayoutDescription> description(const std::string& name);

    /// Builds the tree, whose texts are those of `textRoot`. Trimming moves what is inside the root
    /// to its upper left corner.
    Ref<DisplayObject> build(const LayoutDescription& layout, const std::string& textRoot,
                             bool trim = false);

protected:
    /// Called for each object that was made, after the objects that are values of its properties.
    /// Its own properties are set by then, its children are still to come. Here the game gives it
    /// its text.
    virtual void created(const LayoutNode&, Object&) {}
    const std::string& textRoot() const { return textRoot_; }

private:
    Ref<DisplayObject> buildTree(const LayoutNode& node);
    Ref<Object> makeObject(const LayoutNode& node);
    Value makeValue(const LayoutNode& node);
    Value makePicture(const LayoutNode& node);

    Ref<ILayoutAssets> assets_;
    File folder_;
    LayoutClasses classes_;
    std::map<std::string, Ref<LayoutDescription>> descriptions_;
    std::string textRoot_;
    int depth_ = 0;
};
