#pragma once
class MovableMarkerInstanceBase;
class Scope;

// Shows the entrance of a worker or dare diri that was given while a popup still hid it. `marker` is null if it is gone
// by now.
void RevealMarker(MovableMarkerInstanceBase* marker, Scope& scope);
