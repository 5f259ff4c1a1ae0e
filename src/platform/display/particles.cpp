/*
 * Simulates and draws a cloud of small textured quads. The settings are parsed from the attributes
 * of an XML element, and an absent attribute keeps its default. Each call of advanceTime moves the
 * living particles, drops the expired ones and then adds those that the rate has made due. Drawing
 * changes no particle: opacity and size follow from its age as a share of its life. Nothing is
 * born before start() is called.
 */
#include "platform/display/particles.h"

#include <charconv>
#include <cmath>
#include <numbers>

#include "platform/core/encoding/xml.h"
#include "platform/core/error.h"
#include "platform/core/random.h"
#include "platform/display/painter.h"

namespace {

constexpr double degree = std::numbers::pi / 180;

// Equal ends give exactly that value, and `from` may be the larger end.
double pick(const ParticleSystem::Range& range) {
    return range.from + (range.to - range.from) * Random::shared().next();
}

/// The numbers of an attribute; none when it isn't there.
std::vector<double> numbers(const XmlElement& element, std::string_view name, size_t least,
                            size_t most, const std::string& source) {
    const std::string* text = element.attribute(name);
    if (!text) return {};
    std::vector<double> found;
    const char* at = text->data();
    const char* end = at + text->size();
    while (at < end) {
        // Only spaces separate numbers; a comma or a tab stops the reading and ends in the error
        // below.
        if (*at == ' ') {
            ++at;
            continue;
        }
        double number = 0;
        const auto read = std::from_chars(at, end, number);
        // from_chars also accepts "inf" and "nan", so finiteness is checked apart. Breaking off
        // leaves `at` before `end`, which the check after the loop takes for bad text.
        if (read.ec != std::errc() || !std::isfinite(number)) break;
        found.push_back(number);
        at = read.ptr;
    }
    if (at < end || found.size() < least || found.size() > most) {
        throw DataError(source + ": particles can't have the " + std::string(name) + " \"" + *text +
                        "\"");
    }
    return found;
}

}  // namespace

ParticleSystem::Emitter ParticleSystem::Emitter::read(const XmlElement& description,
                                                      const std::string& source) {
    if (description.name != "Particles") throw DataError(source + ": not an emitter of particles");
    Emitter made;
    const auto number = [&](std::string_view name, double& value) {
        const auto read = numbers(description, name, 1, 1, source);
        if (!read.empty()) value = read[0];
    };
    const auto range = [&](std::string_view name, Range& value) {
        const auto read = numbers(description, name, 1, 2, source);
        // A single number serves as both ends: "2" gives 2 to 2, "1 3" gives 1 to 3.
        if (!read.empty()) value = {read.front(), read.back()};
    };
    const auto pair = [&](std::string_view name, double& x, double& y) {
        const auto read = numbers(description, name, 2, 2, source);
        if (!read.empty()) x = read[0], y = read[1];
    };
    // Clamped while still a double, because converting one that doesn't fit an int is undefined.
    // "250.7" becomes 250.
    double most = made.most;
    number("rate", made.rate);
    number("most", most);
    made.most = static_cast<int>(std::clamp(most, 0.0, 10'000.0));
    range("life", made.life);
    pair("area", made.width, made.height);
    range("direction", made.direction);
    range("speed", made.speed);
    pair("pull", made.pull.x, made.pull.y);
    range("angle", made.angle);
    range("turn", made.turn);
    range("size", made.size);
    range("endSize", made.endSize);
    const auto opacity = numbers(description, "opacity", 1, 100, source);
    if (!opacity.empty()) made.opacity = opacity;
    if (const std::string* colour = description.attribute("colour")) {
        const char* end = colour->data() + colour->size();
        // Hexadecimal digits without a prefix: "FF8000" is read, "#FF8000" is an error.
        if (std::from_chars(colour->data(), end, made.colour, 16).ptr != end) {
            throw DataError(source + ": particles can't have the colour \"" + *colour + "\"");
        }
    }
    const std::string* additive = description.attribute("additive");
    made.additive = additive && *additive == "true";
    return made;
}

ParticleSystem::ParticleSystem(Emitter emitter, Ref<Texture> texture)
    : emitter_(std::move(emitter)), texture_(std::move(texture)) {
    if (emitter_.additive) setBlendMode(BlendMode::Additive);
    setTouchable(false);
}

void ParticleSystem::clear() {
    particles_.clear();
    due_ = 0;
    setRequiresRedraw();
}

// Direction and speed become a vector: 90 degrees at speed 100 is about (0, 100). The area is
// centred on the emitter's place, so a width of 40 means offsets from -20 to 20. `endSize` is a
// factor on the size picked at birth: 2 with 0.5 ends at 1.
ParticleSystem::Particle ParticleSystem::born() const {
    const double direction = pick(emitter_.direction) * degree;
    const double speed = pick(emitter_.speed);
    const double size = pick(emitter_.size);
    return {{place_.x + pick({-emitter_.width / 2, emitter_.width / 2}),
             place_.y + pick({-emitter_.height / 2, emitter_.height / 2})},
            {speed * std::cos(direction), speed * std::sin(direction)},
            0,
            pick(emitter_.life),
            pick(emitter_.angle) * degree,
            pick(emitter_.turn) * degree,
            size,
            size * pick(emitter_.endSize)};
}

void ParticleSystem::advanceTime(double seconds) {
    for (Particle& each : particles_) {
        each.age += seconds;
        // The pull changes the speed first, and the new speed then moves the particle, so the path
        // depends slightly on the length of the steps.
        each.speed = each.speed + emitter_.pull * seconds;
        each.place = each.place + each.speed * seconds;
        each.angle += each.turn * seconds;
    }
    // Expired particles go before new ones come, so that their places count as free under `most`.
    std::erase_if(particles_, [](const Particle& each) { return each.age >= each.life; });
    // Fractions carry over: rate 10 over 0.25 seconds makes 2.5 due, so two are born and 0.5
    // waits. Stopping forfeits the rest.
    due_ = emitting_ ? due_ + emitter_.rate * seconds : 0;
    for (; due_ >= 1 && numParticles() < emitter_.most; --due_) particles_.push_back(born());
    // While `most` holds births back, the debt would grow without end and come out as a burst once
    // there is room.
    due_ = std::min(due_, 1.0);
    setRequiresRedraw();
}

void ParticleSystem::render(Painter& painter) {
    if (!texture_) return;
    // Centred on the origin, so that turning and scaling happen about the middle.
    const Rectangle place{-texture_->width() / 2, -texture_->height() / 2, texture_->width(),
                          texture_->height()};
    const std::vector<double>& opacity = emitter_.opacity;
    for (const Particle& each : particles_) {
        const double age = each.age / each.life;
        // The opacities are spread evenly over the life. With 0, 1, 0 at age 0.75 the step is 1.5,
        // halfway from the second value to the third, so alpha is 0.5. With a single value the
        // index stays 0.
        const double step = age * static_cast<double>(opacity.size() - 1);
        const size_t key = static_cast<size_t>(step);
        const double next = opacity[std::min(key + 1, opacity.size() - 1)];
        const double alpha = opacity[key] + (next - opacity[key]) * (step - std::floor(step));
        const double size = each.size + (each.endSize - each.size) * age;
        const double cos = std::cos(each.angle) * size, sin = std::sin(each.angle) * size;
        painter.drawAt({cos, sin, -sin, cos, each.place.x, each.place.y}, alpha,
                       [&] { painter.picture(texture_.get(), place, emitter_.colour); });
    }
}
