#include "platform/display/particles.h"

#include <gtest/gtest.h>

#include "platform/core/encoding/xml.h"
#include "platform/display/drawing.h"

namespace {

Ref<ParticleSystem> particles(const std::string& attributes) {
    const auto emitter = XmlElement::parse("<Particles " + attributes + "/>");
    return make<ParticleSystem>(
        ParticleSystem::Emitter::read(*emitter, "dust.xml"),
        Texture::fromPicture(paint(10, 10, [](int, int) { return 0xFFFFFFFF; })));
}

void pass(ParticleSystem& system, double seconds) {
    for (int i = 0; i < seconds * 64; ++i) system.advanceTime(1.0 / 64);
}

TEST(Particles, AreBornAtTheirRateAndLiveOnWhenItStops) {
    const auto dust = particles("rate='8' life='2' most='12'");
    dust->start();
    pass(*dust, 1);
    EXPECT_EQ(dust->numParticles(), 8);
    pass(*dust, 1);
    EXPECT_EQ(dust->numParticles(), 12);
    dust->stop();
    pass(*dust, 1);
    EXPECT_EQ(dust->numParticles(), 4);
    pass(*dust, 1);
    EXPECT_EQ(dust->numParticles(), 0);
}

TEST(Particles, FlyWhereTheirEmitterSendsThem) {
    const auto dust =
        particles("rate='64' most='1' life='5' direction='90' speed='40' colour='FF0000'");
    dust->setEmitterPlace(50, 10);
    dust->start();
    pass(*dust, 1);
    const auto stage = make<Stage>(100, 100);
    stage->addChild(dust);
    EXPECT_EQ(colourAt(draw(*stage), 50, 50), 0xFF0000u);
}

TEST(Particles, RefuseWhatIsNoEmitter) {
    for (const char* wrong : {"rate='many'", "life='1 2 3'", "pull='1'", "colour='red'"}) {
        EXPECT_THROW(particles(wrong), DataError) << wrong;
    }
}

}  // namespace
