#include "platform/display/skeleton_data.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/core/encoding/json.h"
#include "platform/core/error.h"
#include "platform/core/missing.h"
#include "platform/display/easing.h"

namespace {

template <class List>
int indexOf(const List& list, std::string_view name) {
    // The first match counts. The result of -1 must be checked before it is made a size_t, where
    // it would become a huge index.
    const auto found = std::ranges::find(list, name, &List::value_type::name);
    return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

/// A value of the file that knows its path there, for the messages of errors.
class Node {
public:
    // Keeps a reference to the value and a pointer to the parent, so both must outlive the node.
    // Nodes are made on the way down and used within the call or expression that made their
    // parents.
    Node(const Value& value, std::string name, const Node* parent = nullptr)
        : value_(value), name_(std::move(name)), parent_(parent) {}

    [[noreturn]] void fail(const std::string& why) const { throw DataError(path() + ": " + why); }

    const std::string& name() const { return name_; }
    // Fails, like every search for a field, when the value isn't a record; it doesn't answer false
    // then.
    bool has(std::string_view field) const { return find(field) != nullptr; }

    Node operator[](std::string_view field) const {
        const Value* value = find(field);
        if (!value) fail("no \"" + std::string(field) + "\"");
        return {*value, std::string(field), this};
    }
    Node operator[](size_t index) const {
        const ValueList* list = value_.list();
        if (!list || index >= list->items.size()) fail("too short");
        return {list->items[index], std::to_string(index), this};
    }

    double number() const {
        // Infinity and NaN are refused here, because they would spread through the matrices to
        // whole figures.
        if (!value_.isNumber() || !std::isfinite(value_.toNumber())) fail("not a number");
        return value_.toNumber();
    }
    // Only a field that is absent gets the usual value. One that is there but isn't a number is an
    // error.
    double number(std::string_view field, double usual) const {
        return has(field) ? (*this)[field].number() : usual;
    }
    const std::string& text() const {
        if (!value_.isText()) fail("not a text");
        return value_.text();
    }
    bool isNull() const { return value_.isNull(); }
    bool flag(std::string_view field) const {
        const Value* value = find(field);
        return value && value->toBool();
    }

    /// Calls `each` with every element of a list, or every field of a record.
    template <class F>
    void forEach(F&& each) const {
        // Elements of a list are named by their index, fields of a record by their key. That name
        // ends up in the path, and skins, attachments and animations take theirs from it.
        if (const ValueList* list = value_.list()) {
            for (size_t i = 0; i < list->items.size(); ++i) {
                each(Node(list->items[i], std::to_string(i), this));
            }
        } else if (const ValueRecord* record = value_.record()) {
            for (const auto& [name, value] : record->fields()) each(Node(value, name, this));
        } else {
            fail("neither a list nor a record");
        }
    }
    template <class F>
    void forEach(std::string_view field, F&& each) const {
        if (has(field)) (*this)[field].forEach(std::forward<F>(each));
    }
    std::vector<double> numbers() const {
        std::vector<double> result;
        forEach([&](const Node& each) { result.push_back(each.number()); });
        return result;
    }

private:
    const Value* find(std::string_view field) const {
        const ValueRecord* record = value_.record();
        if (!record) fail("not a record");
        return record->find(field);
    }
    // Joined from the outermost node inwards. An unknown parent of the third bone in "hero" is
    // reported as: hero, bones, 2, parent: there is no bone "arm".
    std::string path() const { return parent_ ? parent_->path() + ", " + name_ : name_; }

    const Value& value_;
    std::string name_;
    const Node* parent_;
};

Value parseSkeleton(std::string_view json, const std::string& source) {
    try {
        return parseJson(json);
    } catch (const DataError& error) {
        // There is no Node yet that could add the path, so the source is put in front here.
        throw DataError(source + ": " + error.message());
    }
}

// Starts and ends without speed: 0 and 1 stay as they are, 0.5 gives 0.5, and 0.25 gives about
// 0.156.
double smooth(double t) {
    return t * t * (3 - 2 * t);
}
// A share of 0 holds the value of a key until the next key's time, when that one takes over at
// once.
double step(double) {
    return 0;
}

constexpr std::pair<std::string_view, double (*)(double)> EASES[] = {
    {"inOut", smooth},
    {"linear", easing::linear},
    {"step", step},
    {"in", easing::easeIn},
    {"out", easing::easeOut},
    {"back", easing::easeOutBack},
    {"bounce", easing::easeOutBounce},
};

double radians(double degrees) {
    return degrees * std::numbers::pi / 180;
}

// Fields left out give a pose that changes nothing: no move, no turn, and a scale of 1. Angles are
// written in degrees and kept in radians.
SkeletonData::Pose poseOf(const Node& node) {
    return {{node.number("x", 0), node.number("y", 0)},
            radians(node.number("turn", 0)),
            {node.number("scaleX", 1), node.number("scaleY", 1)}};
}

}  // namespace

// Fills a SkeletonData from its file, within the constructor of that data. It holds both the data
// and the atlas by reference, so it must not outlive that call.
class SkeletonReader {
public:
    SkeletonReader(SkeletonData& data, const Ref<TextureAtlas>& atlas)
        : data_(data), atlas_(atlas) {}

    // The order matters. Slots name bones, and skins name slots and give each slot its list of
    // attachment names. Only then can the slots be read a second time, for the attachment they
    // show at first, and animations need all of it. A file must have "bones"; the other parts may
    // be absent.
    void read(const Node& file) {
        file["bones"].forEach([&](const Node& each) { readBone(each); });
        file.forEach("slots", [&](const Node& each) { readSlot(each); });
        file.forEach("skins", [&](const Node& each) { readSkin(each); });
        for (SkeletonData::Skin& each : data_.skins_) fitSkin(each);
        file.forEach("slots", [&](const Node& each) { readShownAttachment(each); });
        file.forEach("animations", [&](const Node& each) { readAnimation(each); });
    }

private:
    using Attachment = SkeletonData::Attachment;

    int bone(const Node& name) const {
        const int found = data_.boneNamed(name.text());
        if (found < 0) name.fail("there is no bone \"" + name.text() + "\"");
        return found;
    }
    // The name comes apart from the node, as it may be the node's key, as in skins, or its text,
    // as in orders. The node serves for the path of the error.
    int slot(const Node& at, const std::string& name) const {
        const int found = data_.slotNamed(name);
        if (found < 0) at.fail("there is no slot \"" + name + "\"");
        return found;
    }
    /// The number of an attachment by its name; null is none.
    int attachment(const Node& name, const SkeletonData::Slot& slot) const {
        // Null hides the slot: -1 is the number for which Skeleton::find returns nothing.
        if (name.isNull()) return -1;
        const auto found = std::ranges::find(slot.attachments, name.text());
        if (found == slot.attachments.end()) {
            name.fail("slot \"" + slot.name + "\" has no attachment \"" + name.text() + "\"");
        }
        return static_cast<int>(found - slot.attachments.begin());
    }
    static SkeletonData::Colour colour(const Node& text) {
        const std::string& digits = text.text();
        // Checked before the conversion, since std::stoi would also take signs and spaces, and
        // throws errors of its own that have no path.
        if (digits.size() != 8 ||
            digits.find_first_not_of("0123456789abcdefABCDEF") != digits.npos) {
            text.fail("a colour is written RRGGBBAA");
        }
        SkeletonData::Colour result;
        // Two digits for each part, divided by 255: "FF800080" gives 1, about 0.502, 0 and about
        // 0.502.
        for (size_t i = 0; i < 4; ++i)
            result[i] = std::stoi(digits.substr(i * 2, 2), nullptr, 16) / 255.0;
        return result;
    }

    void readBone(const Node& node) {
        SkeletonData::Bone read;
        read.name = node["name"].text();
        if (data_.boneNamed(read.name) >= 0) node.fail("a second bone \"" + read.name + "\"");
        // The parent must come earlier in the file. This rules out circles, and a bone that is its
        // own parent, because the bone being read isn't in the list yet.
        if (node.has("parent")) read.parent = bone(node["parent"]);
        read.rest = poseOf(node);
        Matrix place = read.rest.matrix();
        // Where the bone rests in the space of the whole skeleton: at (10, 0) under a parent
        // resting at (100, 50), both without turn or scale, it is at (110, 50).
        if (read.parent >= 0) place = place.then(rest_[static_cast<size_t>(read.parent)]);
        // Grows in step with `bones_`, so that one number fits both lists.
        rest_.push_back(place);
        data_.bones_.push_back(std::move(read));
    }

    void readSlot(const Node& node) {
        SkeletonData::Slot read;
        read.name = node["name"].text();
        if (data_.slotNamed(read.name) >= 0) node.fail("a second slot \"" + read.name + "\"");
        read.bone = bone(node["bone"]);
        if (node.has("colour")) read.colour = colour(node["colour"]);
        read.additive = node.flag("additive");
        data_.slots_.push_back(std::move(read));
    }

    void readShownAttachment(const Node& node) {
        SkeletonData::Slot& slot =
            data_.slots_[static_cast<size_t>(data_.slotNamed(node["name"].text()))];
        // The search above can't fail, as the first pass over the same slots has added every name.
        // A slot without this field keeps its default.
        if (node.has("attachment")) slot.attachment = attachment(node["attachment"], slot);
    }

    void readSkin(const Node& node) {
        SkeletonData::Skin skin{node.name(), {}};
        skin.attachments.resize(data_.slots_.size());
        node.forEach([&](const Node& ofSlot) {
            const auto number = static_cast<size_t>(slot(ofSlot, ofSlot.name()));
            // These names are shared by all skins, so an attachment has the same number in each of
            // them. That is why a figure can change its skin while its slots go on with the
            // numbers they have.
            std::vector<std::string>& names = data_.slots_[number].attachments;
            ofSlot.forEach([&](const Node& each) {
                const auto found = std::ranges::find(names, each.name());
                const auto place = static_cast<size_t>(found - names.begin());
                if (found == names.end()) names.push_back(each.name());
                auto& own = skin.attachments[number];
                // Leaves null where this skin lacks something. If an earlier skin brought "open"
                // and "fist" and this one has just "fist", its list becomes null and "fist".
                if (own.size() <= place) own.resize(place + 1);
                own[place] = std::make_unique<const Attachment>(readAttachment(each));
            });
        });
        data_.skins_.push_back(std::move(skin));
    }
    /// Later skins may have brought more attachments.
    void fitSkin(SkeletonData::Skin& skin) const {
        for (size_t i = 0; i < data_.slots_.size(); ++i) {
            // Fills the ends of shorter lists with null, so that every number of an attachment can
            // be looked up in every skin.
            skin.attachments[i].resize(data_.slots_[i].attachments.size());
        }
    }

    Attachment readAttachment(const Node& node) {
        const std::string& name = node["region"].text();
        Ref<Texture> region = atlas_->texture(name);
        const bool packed = region != nullptr;
        if (!packed) region = Texture::missing(name);
        Attachment read;
        // Pieces of one atlas share its picture, so that a figure is drawn in few calls.
        read.texture = packed ? atlas_->picture() : region;
        if (node.has("points")) {
            readMesh(node, read);
        } else {
            readRegion(node, *region, read);
        }
        if (packed) {
            for (Point& each : read.texturePlaces) {
                // Until here the places are fractions of the region, but the attachment now draws
                // from the whole picture. They are first scaled to the region's size (0.5 in a
                // region 80 wide is 40), then taken to where the region lies in the picture.
                each = region->toPicture().apply(
                    {each.x * region->width(), each.y * region->height()});
            }
        }
        return read;
    }

    static void readRegion(const Node& node, const Texture& region, Attachment& read) {
        const Matrix place = poseOf(node).matrix();
        // Only the rectangle with content is drawn, but it is placed around the middle of the full
        // region. In a region 100 wide with content from 10 to 90, the corners are at -40 and 40,
        // and the texture places at 0.1 and 0.9.
        const Rectangle& content = region.content();
        for (const Point corner :
             {Point{content.x, content.y}, Point{content.right(), content.y},
              Point{content.x, content.bottom()}, Point{content.right(), content.bottom()}}) {
            read.points.push_back(
                place.apply({corner.x - region.width() / 2, corner.y - region.height() / 2}));
            read.texturePlaces.push_back({corner.x / region.width(), corner.y / region.height()});
        }
        // The corners come as top left, top right, bottom left and bottom right; the two triangles
        // share the edge between 1 and 2.
        read.triangles = {0, 1, 2, 2, 1, 3};
    }

    // Reads free points with their triangles. Without "weights" the points are in the space of the
    // slot's bone, with them in the space of the skeleton at rest.
    void readMesh(const Node& node, Attachment& read) const {
        node["points"].forEach([&](const Node& each) {
            const std::vector<double> numbers = each.numbers();
            if (numbers.size() != 4) each.fail("a point has x, y, u and v");
            read.points.push_back({numbers[0], numbers[1]});
            read.texturePlaces.push_back({numbers[2], numbers[3]});
        });
        // The indices of triangles have 16 bits, and render() puts no more than this many points
        // into a single call.
        if (read.points.size() > 0xFFFF) node["points"].fail("too many");
        node["triangles"].forEach([&](const Node& each) {
            const double number = each.number();
            // Tested as a double, before the cast: a number that doesn't fit would make the cast
            // undefined.
            if (number < 0 || number >= static_cast<double>(read.points.size()))
                each.fail("there is no such point");
            read.triangles.push_back(static_cast<uint16_t>(number));
        });
        if (read.triangles.size() % 3 != 0) node["triangles"].fail("a triangle has three points");
        if (!node.has("weights")) return;
        node["weights"].forEach([&](const Node& each) {
            // The lists follow the order of the points, so the number of lists read so far is the
            // index of the next point. One list too many would read past the end.
            if (read.shares.size() == read.points.size()) each.fail("there is no such point");
            // Must be fetched before emplace_back below, which raises the count.
            const Point& rest = read.points[read.shares.size()];
            std::vector<Attachment::Share>& shares = read.shares.emplace_back();
            each.forEach([&](const Node& pair) {
                // Each pair is the name of a bone and its share. The point is stored as that bone
                // sees it at rest: (110, 50) becomes (10, 0) for a bone resting at (100, 50)
                // without turn or scale. In the rest pose the bones thus bring it back to where it
                // was, if its shares add up to 1; they are taken as written.
                const int follows = bone(pair[0]);
                shares.push_back({follows, pair[1].number(),
                                  rest_[static_cast<size_t>(follows)].inverted().apply(rest)});
            });
        });
        // pointOf looks up a list for every point once there are any.
        if (read.shares.size() != read.points.size()) node["weights"].fail("each point has a list");
    }

    void readAnimation(const Node& node) {
        SkeletonData::Animation read;
        read.name = node.name();
        // A duration left out is 0, which makes the animation a single pose.
        read.duration = node.number("duration", 0);
        if (read.duration < 0) node.fail("it ends before it begins");
        node.forEach("bones", [&](const Node& each) {
            const int target = data_.boneNamed(each.name());
            if (target < 0) each.fail("there is no such bone");
            readTrack(each, "move", Track::Move, target, read);
            readTrack(each, "turn", Track::Turn, target, read);
            readTrack(each, "scale", Track::Scale, target, read);
        });
        node.forEach("slots", [&](const Node& each) {
            const int target = slot(each, each.name());
            readTrack(each, "colour", Track::Colour, target, read);
            each.forEach("attachment", [&](const Node& key) {
                // The name may be null, and the slot then shows nothing from that time on.
                read.attachments.push_back(
                    {key["time"].number(), target,
                     attachment(key["name"], data_.slots_[static_cast<size_t>(target)])});
            });
        });
        node.forEach("order", [&](const Node& each) {
            SkeletonData::OrderKey& key =
                read.orders.emplace_back(each["time"].number(), std::vector<int>());
            each["slots"].forEach(
                [&](const Node& name) { key.slots.push_back(slot(name, name.text())); });
            // Every number comes from an existing slot, so the right count without doubles means
            // that none is missing. Of three slots, 2, 0, 1 passes, and 2, 0, 0 fails.
            std::vector<int> sorted = key.slots;
            std::ranges::sort(sorted);
            if (sorted.size() != data_.slots_.size() ||
                std::ranges::adjacent_find(sorted) != sorted.end()) {
                each.fail("an order names every slot once");
            }
        });
        node.forEach("events", [&](const Node& each) {
            read.events.push_back({each["time"].number(), each["name"].text()});
        });
        // Keys were gathered slot by slot, but pose() stops at the first one that is later than
        // now. Unsorted times of 0, 1 and 0.5 would hide the last one at 0.6. The sort is stable,
        // so among keys of the same time the later one in the file still wins.
        std::ranges::stable_sort(read.attachments, {}, &SkeletonData::AttachmentKey::time);
        std::ranges::stable_sort(read.orders, {}, &SkeletonData::OrderKey::time);
        std::ranges::stable_sort(read.events, {}, &SkeletonData::Event::time);
        data_.animations_.push_back(std::move(read));
    }

    using Track = SkeletonData::Track;

    static void readTrack(const Node& node, std::string_view field, Track::Kind kind, int target,
                          SkeletonData::Animation& animation) {
        if (!node.has(field)) return;
        Track track{kind, target, {}};
        node[field].forEach([&](const Node& each) {
            const double time = each["time"].number();
            // Equal times are allowed and make the value jump. Going back is refused, because
            // valueAt searches the keys by halves and needs them in order.
            if (!track.keys.empty() && time < track.keys.back().time)
                each.fail("keys go forward in time");
            track.keys.push_back({time, readValue(each, kind), readEase(each)});
        });
        // valueAt reads a first key without asking, so a track without keys must not get into the
        // animation.
        if (!track.keys.empty()) animation.tracks.push_back(std::move(track));
    }

    // Moves, turns and scales are changes to the rest pose, so a field left out changes nothing: 0
    // for the first two, 1 for a scale. Parts of the array that a kind doesn't use are 0. A colour
    // has no such default and must be there.
    static std::array<double, 4> readValue(const Node& key, Track::Kind kind) {
        switch (kind) {
            case Track::Move:
                return {key.number("x", 0), key.number("y", 0)};
            case Track::Turn:
                return {radians(key.number("angle", 0))};
            case Track::Scale:
                return {key.number("x", 1), key.number("y", 1)};
            default:
                return colour(key["colour"]);
        }
    }

    // The ease of a key shapes the way from it to the next one, so that of the last key has no
    // effect.
    static double (*readEase(const Node& key))(double) {
        if (!key.has("ease")) return smooth;
        const std::string& name = key["ease"].text();
        const auto found =
            std::ranges::find(EASES, name, &std::pair<std::string_view, double (*)(double)>::first);
        if (found == std::end(EASES)) key.fail("there is no ease \"" + name + "\"");
        return found->second;
    }

    SkeletonData& data_;
    const Ref<TextureAtlas>& atlas_;
    std::vector<Matrix> rest_;  // from each bone to the skeleton
};

SkeletonData::SkeletonData(std::string_view json, const Ref<TextureAtlas>& atlas,
                           const std::string& source)
    : name_(source) {
    // The nodes refer to this value, so it has to live until the reader is done. If reading
    // throws, the constructor fails and nobody gets a half-read skeleton.
    const Value file = parseSkeleton(json, source);
    SkeletonReader(*this, atlas).read(Node(file, source));
}

// Builds by hand what the reader would make, and keeps its rules: one list of attachments for each
// slot, with one entry for each name. There are no animations, so a play() on such a figure
// reports that as missing too.
Ref<SkeletonData> SkeletonData::missing(const std::string& name) {
    MissingContent::report("skeleton", name);
    // A red square.
    const auto data = make<SkeletonData>(name);
    constexpr double HALF = 50;
    // Gets no texture; the red comes from the colour of the slot. The square is 100 wide, with its
    // middle on the root bone.
    Attachment square;
    square.points = {{-HALF, -HALF}, {HALF, -HALF}, {-HALF, HALF}, {HALF, HALF}};
    square.texturePlaces.resize(4);
    square.triangles = {0, 1, 2, 2, 1, 3};
    data->bones_.emplace_back().name = "root";
    data->slots_.push_back({"square", 0, {"square"}, 0, {1, 0, 0, 1}, false});
    // Must have this name, as Skeleton asks for it when it is made and would otherwise show
    // nothing.
    data->skins_.push_back({"default", {}});
    data->skins_[0].attachments.resize(1);
    data->skins_[0].attachments[0].push_back(std::make_unique<const Attachment>(std::move(square)));
    return data;
}

// Scales first, then turns, then moves. With a scale of (2, 1), a turn of 90 degrees and a place
// of (10, 0), the point (1, 0) goes to (2, 0), then (0, 2), then (10, 2). Bones without a turn
// skip the sine and cosine.
Matrix SkeletonData::Pose::matrix() const {
    const double cos = turn == 0 ? 1 : std::cos(turn);
    const double sin = turn == 0 ? 0 : std::sin(turn);
    return {cos * scale.x, sin * scale.x, -sin * scale.y, cos * scale.y, place.x, place.y};
}

// Gives -1 for an unknown name. While the file is read it knows just the bones so far, which
// readBone relies on to find doubles and late parents.
int SkeletonData::boneNamed(std::string_view name) const {
    return indexOf(bones_, name);
}

int SkeletonData::slotNamed(std::string_view name) const {
    return indexOf(slots_, name);
}

// Null when there is no such skin. The pointer leads into the list, so it holds as long as the
// data lives and the list doesn't grow; figures keep it.
const SkeletonData::Skin* SkeletonData::skinNamed(std::string_view name) const {
    const int found = indexOf(skins_, name);
    return found < 0 ? nullptr : &skins_[static_cast<size_t>(found)];
}

const SkeletonData::Animation* SkeletonData::animationNamed(std::string_view name) const {
    const int found = indexOf(animations_, name);
    return found < 0 ? nullptr : &animations_[static_cast<size_t>(found)];
}
