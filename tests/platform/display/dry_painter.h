/*
 * Overrides the drawing and masking calls of Painter with empty bodies, so that render code can
 * run without anything being drawn. It keeps no record, so a test has to observe effects
 * elsewhere.
 */
#pragma once

#include "platform/display/painter.h"

/// Goes through all that would be drawn, and draws nothing.
class DryPainter final : public Painter {
public:
    void picture(const Texture*, const Rectangle&, uint32_t, const Rectangle&) override {}
    void mesh(const Texture*, std::span<const Vertex>, std::span<const uint16_t>, uint32_t,
              double) override {}
    void letters(GpuTexture&, double, std::span<const Letter>, const Ink&) override {}
    void pushMask(DisplayObject&, const Matrix&) override {}
    void popMask() override {}
    void pushPixelMask(DisplayObject&, const Matrix&) override {}
    void popPixelMask() override {}
};
