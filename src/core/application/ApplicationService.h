#pragma once
#include "core/application/IApplicationService.h"
#include "engine/base/living_object.h"

class ApplicationService : public LivingObject, public IApplicationService {
public:
    ApplicationService();

    // Passed to OnApplicationPaused as `blocked`.
    static inline PerGame<bool> BlockApplicationChanges = true;
};
