#pragma once

class btCollisionDispatcher;

// Shapes count as touching if the gap between them is at most this wide, in units. Without this tolerance, bodies at
// rest in a pile would keep touching and separating.
inline constexpr float touchingGap = 0.02f;

// Replaces Bullet's collision algorithms for spheres with one that calculates the single contact point directly and
// keeps it between steps. Bullet's own algorithms discard the contact impulses between spheres in every step (no warm
// starting), which makes piles spongy. They are also slow when a sphere is deep inside a trigger.
void useSphereContacts(btCollisionDispatcher& dispatcher);
