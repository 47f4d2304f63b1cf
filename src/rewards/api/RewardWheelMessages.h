#pragma once

struct RewardWheelStartedEvent {};
struct WheelTickEvent {};
struct RewardWheelEndedEvent {};  // also when it is closed while it turns
