#pragma once
#include "level/derizurodorus/DerizurodoruObstacleFactory.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/derizurodorus/DerizurodoruTriggerListener.h"

// The service is created last, so that saved blossoms are shown before it can spawn a new one.
inline void InstallDerizurodorus(Scope& scope) {
    scope.eager<DerizurodoruObstacleFactory>();
    scope.eager<DerizurodoruTriggerListener>();
    scope.eager<DerizurodoruService>();
}
