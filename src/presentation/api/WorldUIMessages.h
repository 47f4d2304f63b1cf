#pragma once

// Sets the furthest row in which floating views are visible. Sent when the fog moves or lifts, for example.
struct UpdateWorldUIVisuabilityEvent {
    float AllowedViewZPos = 0;  // the furthest visible row
    bool ForceShow = false;     // whether all rows are visible
};
