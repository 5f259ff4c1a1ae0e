/*
 * Connects the stage's signals for arriving and leaving objects to the mediator map, which the
 * listeners hold by reference.
 */
#include "platform/display/mediate_stage.h"

#include "platform/core/context.h"
#include "platform/display/stage.h"

void mediateStage(Stage& stage, MediatorMap& mediators) {
    stage.objectAdded.add(&mediators,
                          [&mediators](DisplayObject& view) { mediators.mediate(view); });
    stage.objectRemoved.add(&mediators,
                            [&mediators](DisplayObject& view) { mediators.unmediate(view); });
}
