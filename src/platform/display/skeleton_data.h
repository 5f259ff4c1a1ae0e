#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/display/texture.h"

/// What all figures of one kind share: bones, slots, skins and animations, read once from a file
/// (docs/formats.md). Bones, slots and attachments are known by their numbers; -1 is none.
class SkeletonData final : public virtual Object {
public:
    /// Errors name `source`.
    SkeletonData(std::string_view json, const Ref<TextureAtlas>& atlas, const std::string& source);
    /// What stands in for a skeleton that the content lacks; says so, too.
    static Ref<SkeletonData> missing(const std::string& name);

    /// How something stands in its parent: scaled first, then turned, then moved.
    struct Pose {
        Point place;
        double turn = 0;
        Point scale{1, 1};

        Matrix matrix() const;
    };

    struct Bone {
        std::string name;
        int parent = -1;
        Pose rest;
    };

    /// Red, green, blue and alpha, 0 to 1.
    using Colour = std::array<double, 4>;

    struct Slot {
        std::string name;
        int bone = 0;
        /// The names of all attachments that any skin has for it, and which one it shows at rest.
        std::vector<std::string> attachments;
        int attachment = -1;
        Colour colour{1, 1, 1, 1};
        bool additive = false;
    };

    /// A piece of picture. Its points lie in the bone of its slot, unless they follow several
    /// bones: then each is the sum of its place in every one of them, times its share.
    struct Attachment {
        struct Share {
            int bone;
            double share;
            Point place;
        };
        Ref<Texture> texture;
        std::vector<Point> points;
        std::vector<Point> texturePlaces;
        std::vector<uint16_t> triangles;
        std::vector<std::vector<Share>> shares;  // empty, or a list for each point
    };

    struct Skin {
        std::string name;
        /// By slot, then by attachment; null where the skin has nothing of its own.
        std::vector<std::vector<std::unique_ptr<const Attachment>>> attachments;
    };

    struct Key {
        double time;
        std::array<double, 4> value;
        double (*ease)(double);
    };
    /// One value of a bone or slot that changes with time.
    struct Track {
        enum Kind { Move, Turn, Scale, Colour } kind;
        int target;
        std::vector<Key> keys;
    };
    struct AttachmentKey {
        double time;
        int slot;
        int attachment;
    };
    struct OrderKey {
        double time;
        std::vector<int> slots;
    };
    struct Event {
        double time;
        std::string name;
    };
    struct Animation {
        std::string name;
        double duration = 0;
        std::vector<Track> tracks;
        std::vector<AttachmentKey> attachments;  // by time, like the others
        std::vector<OrderKey> orders;
        std::vector<Event> events;
    };

    const std::string& name() const { return name_; }
    const std::vector<Bone>& bones() const { return bones_; }
    const std::vector<Slot>& slots() const { return slots_; }
    const std::vector<Skin>& skins() const { return skins_; }
    const std::vector<Animation>& animations() const { return animations_; }

    int boneNamed(std::string_view name) const;
    int slotNamed(std::string_view name) const;
    /// Null when there is none.
    const Skin* skinNamed(std::string_view name) const;
    const Animation* animationNamed(std::string_view name) const;

private:
    friend class SkeletonReader;
    template <class T, class... Args>
    friend Ref<T> make(Args&&... args);
    explicit SkeletonData(std::string name) : name_(std::move(name)) {}

    std::string name_;
    std::vector<Bone> bones_;
    std::vector<Slot> slots_;
    std::vector<Skin> skins_;
    std::vector<Animation> animations_;
};
