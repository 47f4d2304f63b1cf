#pragma once
#include "engine/scene/scene.h"

// On an element of the interface: a finger on it does not touch the world behind.
class UIInputBlocker : public Component {};
