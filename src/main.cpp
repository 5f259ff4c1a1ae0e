#include "platform/display/display.h"
#include "platform/system/application.h"
#include "platform/system/window.h"

int main() {
    const auto application = make<Application>();
    const auto window = make<Window>("Pomki", 1280, 960);
    const auto display = make<Display>(application, window);
    const int exitCode = application->run(*window);
    display->destroy();
    window->destroy();
    return exitCode;
}
