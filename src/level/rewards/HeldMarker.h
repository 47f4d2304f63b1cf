#pragma once
class MovableMarkerInstanceBase;
class Scope;

// Shows the entrance of a worker or dare diri that was given while a popup still hid it. Does nothing if `marker` is
// null, as when the worker or dare diri is gone by now.
void RevealMarker(MovableMarkerInstanceBase* marker, Scope& scope);
