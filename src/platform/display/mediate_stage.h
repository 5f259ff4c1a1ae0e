#pragma once

class MediatorMap;
class Stage;

/// From now on, every object that reaches the stage gets its mediators, and loses them when it
/// leaves.
void mediateStage(Stage& stage, MediatorMap& mediators);
