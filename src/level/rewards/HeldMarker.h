#pragma once
class MovableMarkerInstanceBase;
class Scope;

// Reveals a worker that was granted with `holdReward`, and plays its spawn effects. A dare diri (bomb) is never hidden,
// so only its effects are played. Does nothing if `marker` is null.
void RevealMarker(MovableMarkerInstanceBase* marker, Scope& scope);
