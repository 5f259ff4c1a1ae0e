/*
 * Turns an SVG drawing into a skeleton of bones, slots, cut-out pictures and animation channels,
 * writes it as JSON and draws single moments of it with cairo. Builder first walks the drawing for
 * bones, slots and parts, then lays grids over parts that bend, and reads the animations last,
 * because both later steps look up names that may stand anywhere in the drawing. JSON and poses
 * are then made from the Skeleton alone. It holds places in scaled drawing coordinates, which
 * become relative to a bone just when they are written or drawn. A parent stands before its
 * children in the list of bones, and pose relies on that.
 */
#include "skeleton.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <nlohmann/json.hpp>
#include <numbers>
#include <optional>
#include <sstream>
#include <stdexcept>
#include <string_view>

namespace art {
namespace {

using Json = nlohmann::ordered_json;

// Three decimals keep the JSON short: 12.34567 becomes 12.346.
double round(double value) {
    return std::round(value * 1000) / 1000;
}

// Raw format adds no indentation, so equal nodes give equal text. drawOnce uses it both as its key
// and as the drawing to render.
std::string textOf(const pugi::xml_node& node) {
    std::ostringstream out;
    node.print(out, "", pugi::format_raw);
    return out.str();
}

/// How a channel's keys are written in a drawing: the numbers after the time and their usual value.
struct ChannelForm {
    // Numbers go to x, then y; with 0 a name is read instead, as for "show".
    int numbers;
    double usual;
};

// The channels a key may have. The names are literals, so the views in this map stay valid.
const std::map<std::string_view, ChannelForm> kForms{
    {"move", {2, 0}}, {"turn", {1, 0}}, {"scale", {2, 1}}, {"fade", {1, 1}}, {"show", {0, 0}}};

/// "0 1 1, .4 1.1 .9 back" as keys.
Channel readKeys(const std::string& text, const std::string& kind) {
    // A channel that is not in the table ends here with an exception from at.
    const auto form = kForms.at(kind);
    Channel channel;
    std::istringstream keys(text);
    for (std::string one; std::getline(keys, one, ',');) {
        // For "scale", ".4 1.1 .9 back" gives time 0.4, x 1.1, y 0.9 and ease "back".
        std::istringstream words(one);
        Key key;
        words >> key.time;
        if (form.numbers > 0) words >> key.x;
        if (form.numbers > 1) words >> key.y;
        if (form.numbers == 0) words >> key.name;
        // The check comes before the ease is read, because the ease may be left out and its failed
        // read must not count as an error.
        if (!words) throw std::runtime_error("wrong keys for " + kind + ": " + text);
        words >> key.ease;
        channel.push_back(key);
    }
    return channel;
}

/// What can be seen of a part, and where that lies in the drawing.
struct Cut {
    Surface picture;
    Box place;
};

/// Skeletons of one figure have most of their parts in common.
const Cut& drawOnce(pugi::xml_node svg, const std::string& name) {
    // The key is the whole SVG text, so equal shapes are rendered once, under the name that came
    // first. Entries of a map stay where they are when others are added, so the returned
    // references last. Nothing locks the map: one thread at a time may draw.
    static std::map<std::string, Cut> drawn;
    const auto [found, isNew] = drawn.try_emplace(textOf(svg));
    if (isNew) {
        // The part is rendered on the full canvas and cropped afterwards, which is how its place
        // in the drawing becomes known.
        const auto figure = render(found->first, name);
        const auto seen = visiblePart(figure);
        found->second = {crop(figure, seen), seen};
    }
    return found->second;
}

// Reads one drawing and serves for a single build, which moves the skeleton out.
class Builder {
public:
    explicit Builder(const Picture& drawing) {
        if (!document_.load_string(drawing.svg.c_str())) {
            throw std::runtime_error("broken drawing " + drawing.name);
        }
        root_ = document_.document_element();
        skeleton_.name = drawing.name;
        // pose draws on a square of this size, so the longer side has to fit.
        skeleton_.size =
            std::max(root_.attribute("width").as_int(), root_.attribute("height").as_int());
        std::istringstream box(root_.attribute("viewBox").value());
        double width = 0;
        box >> skeleton_.left >> skeleton_.top >> width;
        // A width of 200 with a viewBox 100 wide gives a scale of 2. Without a viewBox the scale
        // stays 1 and the drawing begins at 0, 0.
        if (width > 0) scale_ = root_.attribute("width").as_double() / width;
        skeleton_.left *= scale_;
        skeleton_.top *= scale_;
        // Bone 0 has no parent and takes whatever stands outside the drawn bones.
        skeleton_.bones.push_back({"root", -1, 0, 0});
    }

    Skeleton build() {
        // The order matters: bend looks up bones by name and may need one that is drawn after the
        // part, and the animations are checked against the finished bones and slots.
        children(root_, 0);
        for (const auto& [slot, part, node] : bent_) bend(slot, part, node);
        readAnimations(root_);
        // A member is not moved on return by itself, hence the explicit move.
        return std::move(skeleton_);
    }

private:
    // A part is remembered by its indices, since a pointer to it would break when the vectors
    // grow.
    struct Bent {
        std::size_t slot, part;
        pugi::xml_node node;
    };

    // Walks down the drawing with the index of the bone that things hang on. A "g" is looked
    // through and keeps that bone; other elements, animations among them, are passed over.
    void children(const pugi::xml_node& node, int bone) {
        for (const auto& child : node.children()) {
            const std::string_view kind = child.name();
            if (kind == "bone") {
                // The place is scaled but not added to the parent's, as joints are given in
                // coordinates of the whole drawing. The bone is stored before its children are
                // read, so its index is already valid for them.
                skeleton_.bones.push_back({child.attribute("name").value(), bone,
                                           scale_ * child.attribute("x").as_double(),
                                           scale_ * child.attribute("y").as_double()});
                children(child, static_cast<int>(skeleton_.bones.size()) - 1);
            } else if (kind == "slot" || kind == "part") {
                addSlot(child, bone);
            } else if (kind == "g") {
                children(child, bone);
            }
        }
    }

    // A part that stands alone becomes a slot of the same name that shows it. In a real slot
    // "show" names the part to be seen first; without it none is chosen.
    void addSlot(const pugi::xml_node& node, int bone) {
        const bool single = std::string_view(node.name()) == "part";
        Skeleton::Slot slot{node.attribute("name").value(), bone, {}, false, 1, {}};
        slot.additive = node.attribute("additive").as_bool();
        slot.alpha = node.attribute("alpha").as_double(1);
        slot.shown = single ? slot.name : node.attribute("show").value();
        // The slot has to be in the list before its parts are read, because addPart appends to the
        // last slot.
        skeleton_.slots.push_back(slot);
        if (single) {
            addPart(node);
        } else {
            for (const auto& part : node.children("part")) addPart(part);
        }
    }

    // Builds an SVG of its own for the part, with the attributes of the root, so that it is
    // rendered at the same size and place as in the whole drawing. The children are copied, not
    // the attributes of the part itself.
    void addPart(const pugi::xml_node& node) {
        pugi::xml_document picture;
        auto svg = picture.append_child("svg");
        for (const auto& attribute : root_.attributes()) svg.append_copy(attribute);
        // The shapes may refer to gradients and the like in here.
        svg.append_copy(root_.child("defs"));
        for (const auto& child : node.children()) svg.append_copy(child);
        Skeleton::Part part;
        part.name = node.attribute("name").value();
        part.skin = node.attribute("skin").as_string("default");
        const std::string title = skeleton_.name + " " + part.name;
        const auto& [seen, place] = drawOnce(svg, title);
        part.picture = seen;
        // The middle of the cut in drawing coordinates: with left at -100, a cut that begins at 30
        // and is 50 wide has its middle at -100 + 30 + 25 = -45.
        part.x = skeleton_.left + place.x + place.width / 2.0;
        part.y = skeleton_.top + place.y + place.height / 2.0;
        auto& parts = skeleton_.slots.back().parts;
        parts.push_back(part);
        if (node.attribute("bend")) {
            // The grid has to wait until all bones are known.
            bent_.push_back({skeleton_.slots.size() - 1, parts.size() - 1, node});
        }
    }

    /// Lays a grid over a part that bends; each point follows the near bones more than the far
    /// ones.
    void bend(std::size_t slot, std::size_t index, const pugi::xml_node& node) {
        auto& part = skeleton_.slots[slot].parts[index];
        std::vector<int> bones;
        std::istringstream names(node.attribute("bend").value());
        // An unknown bone ends the reading with an exception.
        for (std::string name; names >> name;) bones.push_back(boneNamed(name));
        // The usual 3 by 3 cells give 16 points and 18 triangles. Both counts must be at least 1,
        // since u and v are divided by them.
        const int columns = node.attribute("columns").as_int(3);
        const int rows = node.attribute("rows").as_int(3);
        for (int row = 0; row <= rows; ++row) {
            for (int column = 0; column <= columns; ++column) {
                Skeleton::Point point{0, 0, double(column) / columns, double(row) / rows, {}};
                // u and v run from 0 to 1 across the picture, so 0 lies half a width left of its
                // middle and 1 half a width right.
                point.x = part.x + (point.u - 0.5) * part.picture.width();
                point.y = part.y + (point.v - 0.5) * part.picture.height();
                double sum = 0;
                for (const int bone : bones) {
                    const auto& joint = skeleton_.bones[static_cast<std::size_t>(bone)];
                    // Nearness falls with the cube of the distance, and the added 1 avoids a
                    // division by zero at the joint itself. Distances of 9 and 19 give 1/1000 and
                    // 1/8000, which become shares of 8/9 and 1/9.
                    const double near =
                        1 / std::pow(1 + std::hypot(joint.x - point.x, joint.y - point.y), 3);
                    point.weights.emplace_back(bone, near);
                    sum += near;
                }
                // Shares must add up to 1, or the point would drift towards the origin or away
                // from it.
                for (auto& weight : point.weights) weight.second /= sum;
                part.points.push_back(point);
                // Points on the right and bottom edge begin no cell.
                if (row == rows || column == columns) continue;
                // Points are numbered row by row. With 3 columns, row 1 and column 2 give corner 6
                // and below 10, so the cell is split into 6, 7, 10 and 10, 7, 11.
                const int corner = row * (columns + 1) + column;
                const int below = corner + columns + 1;
                for (const int i : {corner, corner + 1, below, below, corner + 1, below + 1}) {
                    part.triangles.push_back(i);
                }
            }
        }
    }

    // The first bone of that name counts; "root" can be named as well.
    int boneNamed(const std::string& name) const {
        const auto found = std::find_if(skeleton_.bones.begin(), skeleton_.bones.end(),
                                        [&](const auto& bone) { return bone.name == name; });
        if (found == skeleton_.bones.end()) throw std::runtime_error("no bone " + name);
        return static_cast<int>(found - skeleton_.bones.begin());
    }

    // Bones and slots share one space of names here, as a key's "of" may mean either.
    bool known(const std::string& name) const {
        const auto fits = [&](const auto& thing) { return thing.name == name; };
        return std::any_of(skeleton_.bones.begin(), skeleton_.bones.end(), fits) ||
               std::any_of(skeleton_.slots.begin(), skeleton_.slots.end(), fits);
    }

    // Looks into groups but not into bones or slots, so animations must not stand inside those.
    void readAnimations(const pugi::xml_node& in) {
        for (const auto& child : in.children()) {
            if (std::string_view(child.name()) == "animation") readAnimation(child);
            if (std::string_view(child.name()) == "g") readAnimations(child);
        }
    }

    void readAnimation(const pugi::xml_node& node) {
        Skeleton::Animation animation;
        animation.name = node.attribute("name").value();
        animation.duration = node.attribute("time").as_double();
        readKeysOf(node, animation);
        skeleton_.animations.push_back(std::move(animation));
    }

    // Groups inside an animation just sort its keys and add nothing to them.
    void readKeysOf(const pugi::xml_node& node, Skeleton::Animation& animation) const {
        for (const auto& child : node.children()) {
            const std::string_view kind = child.name();
            if (kind == "g") {
                readKeysOf(child, animation);
            } else if (kind == "event") {
                // An event uses just the time and name of its Key.
                animation.events.push_back({child.attribute("time").as_double(), 0, 0,
                                            child.attribute("name").value(), ""});
            } else if (kind == "order") {
                // The list is a complete order of drawing from this time on. Its names are not
                // checked here; pose skips those it can't find.
                std::istringstream names(child.attribute("slots").value());
                std::vector<std::string> slots;
                for (std::string name; names >> name;) slots.push_back(name);
                animation.orders.emplace_back(child.attribute("time").as_double(), slots);
            } else if (kind == "key") {
                const std::string of = child.attribute("of").value();
                // A mistyped name stops the reading instead of leaving a motion without effect.
                if (!known(of)) {
                    throw std::runtime_error(skeleton_.name + ", " + animation.name +
                                             ": no bone or slot " + of);
                }
                // Each attribute other than "of" is a channel, so one element can hold both the
                // turn and the move of a bone.
                for (const auto& attribute : child.attributes()) {
                    const std::string channel = attribute.name();
                    if (channel == "of") continue;
                    Channel& keys = animation.channels[of][channel];
                    // A later element for the same bone and channel replaces the earlier keys;
                    // they are not joined.
                    keys = readKeys(attribute.value(), channel);
                    // Moves are distances in the drawing and grow with it; angles, factors and
                    // opacities do not.
                    if (channel != "move") continue;
                    for (Key& key : keys) {
                        key.x *= scale_;
                        key.y *= scale_;
                    }
                }
            }
        }
    }

    // Owns the nodes that root_ and bent_ refer to, so it has to live as long as they are used.
    pugi::xml_document document_;
    pugi::xml_node root_;
    /// How much larger it is than its drawing.
    double scale_ = 1;
    Skeleton skeleton_;
    std::vector<Bent> bent_;
};

// White with the opacity in its last two digits: 0.5 becomes 128 and so "FFFFFF80". Alpha is
// expected between 0 and 1, which fits two digits.
std::string colourWithAlpha(double alpha) {
    // Eight digits and the closing zero.
    char colour[9];
    std::snprintf(colour, sizeof colour, "FFFFFF%02X", static_cast<int>(std::lround(alpha * 255)));
    return colour;
}

// Keys keep their order; the channel decides which fields of a key are written and under what
// names.
Json writeChannel(const std::string& kind, const Channel& channel) {
    auto keys = Json::array();
    for (const auto& key : channel) {
        Json json{{"time", round(key.time)}};
        if (kind == "move" || kind == "scale") {
            json["x"] = round(key.x);
            json["y"] = round(key.y);
        } else if (kind == "turn") {
            json["angle"] = round(key.x);
        } else if (kind == "fade") {
            json["colour"] = colourWithAlpha(key.x);
        } else {
            // A "-" hides the slot, which the JSON tells with null.
            json["name"] = key.name == "-" ? Json(nullptr) : Json(key.name);
        }
        if (!key.ease.empty()) json["ease"] = key.ease;
        keys.push_back(std::move(json));
    }
    return keys;
}

// A stiff part is written by its middle relative to its bone. One that bends keeps drawing
// coordinates and names its bones in the weights instead.
Json writePart(const Skeleton& skeleton, const Skeleton::Slot& slot, const Skeleton::Part& part) {
    Json json{{"region", regionName(skeleton, slot, part)}};
    const auto& bone = skeleton.bones[static_cast<std::size_t>(slot.bone)];
    if (part.points.empty()) {
        json["x"] = round(part.x - bone.x);
        json["y"] = round(part.y - bone.y);
        return json;
    }
    for (const auto& point : part.points) {
        json["points"].push_back({round(point.x), round(point.y), round(point.u), round(point.v)});
        auto weights = Json::array();
        for (const auto& [index, share] : point.weights) {
            weights.push_back({skeleton.bones[static_cast<std::size_t>(index)].name, round(share)});
        }
        // Points and weights run in parallel: entry 5 of one belongs to entry 5 of the other.
        json["weights"].push_back(weights);
    }
    json["triangles"] = part.triangles;
    return json;
}

// Maps the share of time between two keys to the share of the way. Half way through, "in" gives
// 0.125, "out" 0.875 and "back" about 1.09, since it overshoots before it settles at 1.
double eased(const std::string& ease, double t) {
    if (ease == "linear") return t;
    // The earlier value holds until the next key takes over.
    if (ease == "step") return 0;
    if (ease == "in") return t * t * t;
    if (ease == "out") return 1 - std::pow(1 - t, 3);
    if (ease == "back") return 1 + 2.70158 * std::pow(t - 1, 3) + 1.70158 * std::pow(t - 1, 2);
    // No ease, or an unknown one, starts and ends softly: 0.25 becomes about 0.16.
    return t * t * (3 - 2 * t);
}

// Needs at least one key, in order of time. Before the first key and after the last one their
// values hold. Between keys of 10 at 0 s and 20 at 1 s, a linear ease gives 12.5 at 0.25 s.
Key valueAt(const Channel& channel, double time) {
    // At exactly its own time a key already counts. The next one is therefore later than the one
    // before it, and the division below can't be by zero.
    const auto next = std::find_if(channel.begin(), channel.end(),
                                   [&](const Key& key) { return key.time > time; });
    if (next == channel.begin()) return channel.front();
    const auto& from = *(next - 1);
    if (next == channel.end()) return from;
    const double t = eased(from.ease, (time - from.time) / (next->time - from.time));
    // Names can't be blended, so the earlier one stays until the next key.
    return {time, from.x + (next->x - from.x) * t, from.y + (next->y - from.y) * t, from.name, ""};
}

/// The part of a picture that a triangle covers, moved to where its corners are now.
void drawTriangle(cairo_t* pen, const Skeleton::Part& part, const int* corners,
                  const std::vector<std::pair<double, double>>& places) {
    const auto at = [&](int i) { return places[static_cast<std::size_t>(corners[i])]; };
    // Corners in pixels of the picture, while at gives them on the surface.
    const auto source = [&](int i) {
        const auto& point = part.points[static_cast<std::size_t>(corners[i])];
        return std::pair(point.u * part.picture.width(), point.v * part.picture.height());
    };
    const auto [u0, v0] = source(0);
    const auto [u1, v1] = source(1);
    const auto [u2, v2] = source(2);
    // Twice the signed area of the triangle in the picture; it must not be zero, as the matrix is
    // divided by it.
    const double area = (u1 - u0) * (v2 - v0) - (u2 - u0) * (v1 - v0);
    const auto [x0, y0] = at(0);
    const auto [x1, y1] = at(1);
    const auto [x2, y2] = at(2);
    cairo_matrix_t matrix;
    // Solves for the matrix that takes the three source corners to their places. Corners (0,0),
    // (10,0), (0,10) that go to (5,5), (25,5), (5,15) give xx 2, yy 1, no shear and a shift of 5,
    // 5.
    matrix.xx = ((x1 - x0) * (v2 - v0) - (x2 - x0) * (v1 - v0)) / area;
    matrix.xy = ((x2 - x0) * (u1 - u0) - (x1 - x0) * (u2 - u0)) / area;
    matrix.yx = ((y1 - y0) * (v2 - v0) - (y2 - y0) * (v1 - v0)) / area;
    matrix.yy = ((y2 - y0) * (u1 - u0) - (y1 - y0) * (u2 - u0)) / area;
    matrix.x0 = x0 - matrix.xx * u0 - matrix.xy * v0;
    matrix.y0 = y0 - matrix.yx * u0 - matrix.yy * v0;
    // Clip and matrix must not reach the next triangle.
    cairo_save(pen);
    cairo_move_to(pen, x0, y0);
    cairo_line_to(pen, x1, y1);
    cairo_line_to(pen, x2, y2);
    // The clip is set before the transform because the places are in surface coordinates, whereas
    // the picture is painted in its own.
    cairo_clip(pen);
    cairo_transform(pen, &matrix);
    cairo_set_source_surface(pen, part.picture.cairo(), 0, 0);
    cairo_paint(pen);
    cairo_restore(pen);
}

}  // namespace

Skeleton readSkeleton(const Picture& drawing) {
    return Builder(drawing).build();
}

// Gives "fox/head.smile", or "fox/head.smile.red" for a skin "red", so pictures of different skins
// stay apart.
std::string regionName(const Skeleton& skeleton, const Skeleton::Slot& slot,
                       const Skeleton::Part& part) {
    const auto name = skeleton.name + "/" + slot.name + "." + part.name;
    return part.skin == "default" ? name : name + "." + part.skin;
}

std::string toJson(const Skeleton& skeleton) {
    Json json;
    for (const auto& bone : skeleton.bones) {
        Json one{{"name", bone.name}};
        // The root is written without parent or place. Others get the distance to their parent:
        // joints at 30 and 50 give 20.
        if (bone.parent >= 0) {
            const auto& parent = skeleton.bones[static_cast<std::size_t>(bone.parent)];
            one["parent"] = parent.name;
            one["x"] = round(bone.x - parent.x);
            one["y"] = round(bone.y - parent.y);
        }
        json["bones"].push_back(std::move(one));
    }
    // Set up front so that both are in the JSON even for a skeleton without slots.
    json["slots"] = Json::array();
    json["skins"]["default"] = Json::object();
    for (const auto& slot : skeleton.slots) {
        Json one{{"name", slot.name}};
        one["bone"] = skeleton.bones[static_cast<std::size_t>(slot.bone)].name;
        // What equals the usual value is left out.
        if (!slot.shown.empty()) one["attachment"] = slot.shown;
        if (slot.alpha != 1) one["colour"] = colourWithAlpha(slot.alpha);
        if (slot.additive) one["additive"] = true;
        json["slots"].push_back(std::move(one));
        for (const auto& part : slot.parts) {
            // Sorted by skin, slot and part; a part that repeats all three names replaces the
            // earlier one.
            json["skins"][part.skin][slot.name][part.name] = writePart(skeleton, slot, part);
        }
    }
    for (const auto& animation : skeleton.animations) {
        // The reference stays good because no other animation is added until the next turn of the
        // loop.
        auto& one = json["animations"][animation.name];
        one["duration"] = round(animation.duration);
        for (const auto& [of, channels] : animation.channels) {
            for (const auto& [kind, channel] : channels) {
                // Colour and attachment belong to slots; move, turn and scale go to bones under
                // their own names.
                if (kind == "fade") {
                    one["slots"][of]["colour"] = writeChannel(kind, channel);
                } else if (kind == "show") {
                    one["slots"][of]["attachment"] = writeChannel(kind, channel);
                } else {
                    one["bones"][of][kind] = writeChannel(kind, channel);
                }
            }
        }
        for (const auto& [time, slots] : animation.orders) {
            one["order"].push_back({{"time", round(time)}, {"slots", slots}});
        }
        for (const auto& event : animation.events) {
            one["events"].push_back({{"time", round(event.time)}, {"name", event.name}});
        }
    }
    return json.dump(1);
}

Surface pose(const Skeleton& skeleton, const Skeleton::Animation& animation, double time) {
    const int size = skeleton.size;
    Surface surface(size, size);
    const Pen pen(surface);
    // Empty when nothing moves this channel, so that the caller can fall back to the resting
    // value.
    const auto value = [&](const std::string& of, const std::string& kind) -> std::optional<Key> {
        const auto channels = animation.channels.find(of);
        if (channels == animation.channels.end()) return {};
        const auto channel = channels->second.find(kind);
        if (channel == channels->second.end()) return {};
        return valueAt(channel->second, time);
    };
    // One per bone, at the same index. The parent's matrix is already there when a child needs it.
    std::vector<cairo_matrix_t> matrices;
    for (const auto& bone : skeleton.bones) {
        cairo_matrix_t matrix;
        // Brings the drawing's left and top corner to 0, 0 of the surface; children inherit this
        // through their parent.
        cairo_matrix_init_translate(&matrix, -skeleton.left, -skeleton.top);
        double x = bone.x, y = bone.y;
        if (bone.parent >= 0) {
            const auto parent = static_cast<std::size_t>(bone.parent);
            matrix = matrices[parent];
            x -= skeleton.bones[parent].x;
            y -= skeleton.bones[parent].y;
        }
        const auto move = value(bone.name, "move").value_or(Key{});
        // Cairo applies the last call first, so things are scaled and turned about the joint
        // before they are moved.
        cairo_matrix_translate(&matrix, x + move.x, y + move.y);
        cairo_matrix_rotate(&matrix,
                            value(bone.name, "turn").value_or(Key{}).x * std::numbers::pi / 180);
        const auto scale = value(bone.name, "scale").value_or(Key{0, 1, 1, "", ""});
        // A factor of 0 would give a matrix that can't be inverted, which puts the pen into an
        // error state.
        const auto notZero = [](double factor) { return std::abs(factor) < 1e-3 ? 1e-3 : factor; };
        cairo_matrix_scale(&matrix, notZero(scale.x), notZero(scale.y));
        matrices.push_back(matrix);
    }
    std::vector<std::string> order;
    for (const auto& slot : skeleton.slots) order.push_back(slot.name);
    for (const auto& [from, slots] : animation.orders) {
        // The last order whose time has come wins as a whole, so orders have to stand by time.
        // Slots it does not name are not drawn.
        if (from <= time) order = slots;
    }
    for (const auto& name : order) {
        const auto slot = std::find_if(skeleton.slots.begin(), skeleton.slots.end(),
                                       [&](const auto& one) { return one.name == name; });
        if (slot == skeleton.slots.end()) continue;
        const auto shown = value(name, "show").value_or(Key{0, 0, 0, slot->shown, ""}).name;
        // A fade takes the place of the slot's own alpha and is not multiplied with it.
        const double alpha = value(name, "fade").value_or(Key{0, slot->alpha, 0, "", ""}).x;
        for (const auto& part : slot->parts) {
            if (part.name != shown || part.skin != "default") continue;
            const auto& bone = skeleton.bones[static_cast<std::size_t>(slot->bone)];
            // The ease "back" can carry a fade beyond 1 or below 0.
            const double opacity = std::clamp(alpha, 0.0, 1.0);
            cairo_set_operator(pen, slot->additive ? CAIRO_OPERATOR_ADD : CAIRO_OPERATOR_OVER);
            if (part.points.empty()) {
                cairo_set_matrix(pen, &matrices[static_cast<std::size_t>(slot->bone)]);
                // The picture is placed by its upper left corner, relative to the joint, as the
                // matrix has its origin there.
                cairo_set_source_surface(pen, part.picture.cairo(),
                                         part.x - bone.x - part.picture.width() / 2.0,
                                         part.y - bone.y - part.picture.height() / 2.0);
                cairo_paint_with_alpha(pen, opacity);
                // The next part may bend, and its triangles are given in surface coordinates.
                cairo_identity_matrix(pen);
                continue;
            }
            std::vector<std::pair<double, double>> places;
            for (const auto& point : part.points) {
                // Each bone carries the point along as if it were stiffly fixed to it, and the
                // results are blended: 100 with share 0.75 and 120 with share 0.25 give 105.
                double x = 0, y = 0;
                for (const auto& [index, share] : point.weights) {
                    const auto joint = static_cast<std::size_t>(index);
                    double px = point.x - skeleton.bones[joint].x;
                    double py = point.y - skeleton.bones[joint].y;
                    cairo_matrix_transform_point(&matrices[joint], &px, &py);
                    x += px * share;
                    y += py * share;
                }
                places.emplace_back(x, y);
            }
            // The triangles are put together at full strength and faded as one picture; faded
            // singly, they would show where they overlap.
            cairo_push_group(pen);
            for (std::size_t i = 0; i < part.triangles.size(); i += 3) {
                drawTriangle(pen, part, &part.triangles[i], places);
            }
            cairo_pop_group_to_source(pen);
            cairo_paint_with_alpha(pen, opacity);
        }
    }
    return surface;
}

}  // namespace art
