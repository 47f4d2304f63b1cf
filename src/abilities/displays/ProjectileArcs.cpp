#include "abilities/displays/ProjectileArcs.h"

#include <algorithm>

std::vector<ProjectileArc> FanOutArcs(Vec3 source, const std::vector<Vec3>& targets, Vec2 bendRange) {
    std::vector<ProjectileArc> arcs;
    for (auto target = targets.begin(); target != targets.end(); ++target) {
        const auto count = std::ranges::count(targets, *target), index = std::count(targets.begin(), target, *target);
        const float share = count == 1 ? 0.5f : float(index) / float(count - 1);
        const Vec3 line = *target - source;
        Vec3 up{0, 1, 0};
        if (line != Vec3())
            up = Quat::around(normalized(line), lerp(bendRange.x, bendRange.y, share)) * (Quat::lookAt(line) * up);
        arcs.push_back({source, *target, up});
    }
    return arcs;
}
