/*
 * Asks the listeners before quitting; any of them may set the shared flag.
 */
#include "platform/system/quit_question.h"

LoopSignal<bool&>& quitAsked() {
    static LoopSignal<bool&> signal;
    return signal;
}

void askToQuit(Application& application) {
    bool prevented = false;
    quitAsked().dispatch(prevented);
    if (!prevented) application.quit();
}
