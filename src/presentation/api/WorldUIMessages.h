#pragma once

// Sent when the fog has moved or has gone, and when the camera begins its way down to a new level.
struct UpdateWorldUIVisuabilityEvent {
    float AllowedViewZPos = 0;  // the furthest row that can be seen
    bool ForceShow = false;     // all rows can be seen
};
