/*
 * Wires application and window signals to a stage and a renderer. A tick advances the stage and at
 * most requests a draw; the picture is made later, when the application signals drawing. Input
 * goes straight to the stage, while the stage's cursor and focus signals travel back to the
 * window. The constructor leaves stage and renderer null, so init must run before the stage, a
 * screenshot or the draw calls are asked for.
 */
#include "platform/display/display.h"

#include "platform/display/renderer.h"
#include "platform/system/application.h"
#include "platform/system/window.h"

Display::Display(Ref<Application> application, Ref<Window> window)
    : application_(std::move(application)), window_(std::move(window)) {}

Display::~Display() = default;

void Display::init() {
    renderer_ = std::make_unique<Renderer>();
    stage_ = make<Stage>(window_->width(), window_->height());

    application_->ticked.add(this, [this](double seconds) {
        stage_->advanceTime(seconds);
        if (stage_->requiresRedraw()) application_->requestDraw();
    });
    application_->drawing.add(this, [this] {
        // Also when nothing has changed: the window may have lost its picture.
        stage_->setRequiresRedraw();
        renderer_->draw(*stage_, window_->width(), window_->height());
    });
    // A renderer's resources belong to its context, so a new one takes over, and a draw is
    // requested without waiting for the stage to change.
    window_->contextLost.add(this, [this] {
        renderer_ = std::make_unique<Renderer>();
        application_->requestDraw();
    });
    window_->resized.add(this,
                         [this] { stage_->setStageSize(window_->width(), window_->height()); });

    application_->touched.add(this, [this](const TouchInput& input) { touch(input); });
    application_->wheelTurned.add(this, [this](const WheelInput& input) {
        stage_->wheelTurned({input.x, input.y}, {input.right, input.up});
    });
    application_->keyPressed.add(this, [this](KeyInput& input) { stage_->keyPressed(input); });
    application_->textEntered.add(this,
                                  [this](const TextInput& input) { stage_->textEntered(input); });
    stage_->cursorChanged.add(
        this, [this] { window_->setHandCursor(stage_->cursor() == Stage::Cursor::Hand); });
    stage_->focusChanged.add(this, [this] {
        const DisplayObject* focus = stage_->focus();
        if (!focus) {
            window_->stopTextInput();
            return;
        }
        // Measured in the stage's space, whose units are pixels here, so the rectangle goes to the
        // window unconverted.
        const Rectangle place = focus->bounds(stage_.get());
        window_->startTextInput(place.x, place.y, place.width, place.height);
    });
}

void Display::onDestroy() {
    // The stage is null when init has not run.
    if (stage_) stage_->destroy();
    renderer_.reset();
}

// Hovering passes no id, as no touch is down then, and a cancelled touch passes no place.
void Display::touch(const TouchInput& input) {
    const Point place{input.x, input.y};
    switch (input.phase) {
        case TouchInput::Phase::Hover:
            stage_->mouseHovers(place);
            break;
        case TouchInput::Phase::Began:
            stage_->touchBegan(input.id, place);
            break;
        case TouchInput::Phase::Moved:
            stage_->touchMoved(input.id, place);
            break;
        case TouchInput::Phase::Ended:
            stage_->touchEnded(input.id, place);
            break;
        case TouchInput::Phase::Cancelled:
            stage_->touchCancelled(input.id);
            break;
    }
}

// The figures live in the renderer, so they start afresh with the one made after a lost context.
int Display::drawCalls() const {
    return renderer_->figures().drawCalls;
}

Picture Display::screenshot() {
    return renderer_->capture(*stage_, window_->width(), window_->height());
}
