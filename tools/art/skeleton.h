#pragma once

#include <map>
#include <string>
#include <vector>

#include "drawing.h"
#include "surface.h"

namespace art {

/// A value at a time. What x, y and name mean depends on the channel that the key stands in.
struct Key {
    double time = 0;
    double x = 0, y = 0;
    std::string name;
    std::string ease;
};

using Channel = std::vector<Key>;

/// A figure of parts on bones with its motions, as a drawing tells it and docs/formats.md stores
/// it.
struct Skeleton {
    struct Bone {
        std::string name;
        int parent = -1;
        double x = 0, y = 0;  ///< its joint in the drawing
    };

    struct Point {
        double x, y, u, v;
        std::vector<std::pair<int, double>> weights;  ///< bone and share
    };

    struct Part {
        std::string name, skin;
        Surface picture;            ///< what can be seen of it
        double x = 0, y = 0;        ///< its middle in the drawing
        std::vector<Point> points;  ///< empty unless the part bends
        std::vector<int> triangles;
    };

    struct Slot {
        std::string name;
        int bone = 0;
        std::string shown;
        bool additive = false;
        double alpha = 1;
        std::vector<Part> parts;
    };

    struct Animation {
        std::string name;
        double duration = 0;
        /// Channels by the name of their bone or slot, then by what they change.
        std::map<std::string, std::map<std::string, Channel>> channels;
        std::vector<std::pair<double, std::vector<std::string>>> orders;
        std::vector<Key> events;
    };

    std::string name;
    int size = 0;              ///< of the drawing, at its longer side
    double left = 0, top = 0;  ///< where the drawing begins
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Animation> animations;
};

/// Cuts a drawing into its parts and reads its motions; art/README.md tells how they are written.
Skeleton readSkeleton(const Picture& drawing);

/// What a part's picture is called in the atlas.
std::string regionName(const Skeleton& skeleton, const Skeleton::Slot& slot,
                       const Skeleton::Part& part);

/// The skeleton as the game reads it.
std::string toJson(const Skeleton& skeleton);

/// One moment of an animation, to judge it by eye.
Surface pose(const Skeleton& skeleton, const Skeleton::Animation& animation, double time);

}  // namespace art
