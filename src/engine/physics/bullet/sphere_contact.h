#pragma once

class btCollisionDispatcher;

// Shapes with at most this gap between them, in units, count as touching. Without this gap, the bodies of a resting
// heap would touch and part in every step.
inline constexpr float touchingGap = 0.02f;

// Makes Bullet use a formula to find the one point where a sphere touches another shape, and keep this point from step
// to step. Bullet's own ways forget the forces between spheres, which makes heaps spongy, and search long where a
// sphere is deep in a trigger.
void useSphereContacts(btCollisionDispatcher& dispatcher);
