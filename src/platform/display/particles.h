#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/display/clock.h"
#include "platform/display/display_object.h"
#include "platform/display/texture.h"

class XmlElement;

/// Many small pictures that are born, drift and fade, without end: leaves in the air, glowing dust.
/// They move while the system is on a clock.
class ParticleSystem final : public DisplayObject, public IAnimatable {
public:
    /// A value that differs from particle to particle.
    struct Range {
        double from = 0;
        double to = 0;
    };
    /// How the particles come and go. docs/formats.md tells more.
    struct Emitter {
        double rate = 10;
        int most = 200;
        Range life{1, 1};
        double width = 0, height = 0;
        Range direction{0, 360};
        Range speed;
        Point pull;
        Range angle;
        Range turn;
        Range size{1, 1};
        Range endSize{1, 1};
        std::vector<double> opacity{1};
        uint32_t colour = 0xFFFFFF;
        bool additive = false;

        /// Errors name `source`.
        static Emitter read(const XmlElement& description, const std::string& source);
    };

    ParticleSystem(Emitter emitter, Ref<Texture> texture);

    /// Where particles are born, in the own space.
    void setEmitterPlace(double x, double y) { place_ = {x, y}; }
    void start() { emitting_ = true; }
    /// No further particles are born; those that are there live on.
    void stop() { emitting_ = false; }
    void clear();
    int numParticles() const { return static_cast<int>(particles_.size()); }

    void advanceTime(double seconds) override;
    /// Particles take no room and no touches.
    Rectangle ownBounds() const override { return {}; }
    void render(Painter& painter) override;

private:
    struct Particle {
        Point place;
        Point speed;
        double age;
        double life;
        double angle;
        double turn;
        double size;
        double endSize;
    };

    Particle born() const;

    Emitter emitter_;
    Ref<Texture> texture_;
    Point place_;
    std::vector<Particle> particles_;
    double due_ = 0;  // how many particles should have been born by now, and haven't
    bool emitting_ = false;
};
