#pragma once
class MovableMarkerInstanceBase;
class Scope;

// The entrance of a worker or dare diri that was given while a popup still hid it. It may be gone by then: null.
void RevealMarker(MovableMarkerInstanceBase* marker, Scope& scope);
