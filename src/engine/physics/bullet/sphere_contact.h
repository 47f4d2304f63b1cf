#pragma once

class btCollisionDispatcher;

// Shapes that are so near count as touching, or a resting heap would touch and part in every step.
inline constexpr float touchingGap = 0.02f;

// Finds the one point where a sphere touches another shape by formula, and keeps it from step to step. Bullet's own
// ways forget the forces between spheres, which makes heaps spongy, and search long where a sphere is deep in a
// trigger.
void useSphereContacts(btCollisionDispatcher& dispatcher);
