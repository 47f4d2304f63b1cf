#pragma once
#include "core/application/IApplicationService.h"
#include "engine/base/living_object.h"

class ApplicationService : public LivingObject, public IApplicationService {
public:
    ApplicationService();

    // While this is true, OnApplicationPaused is called with `blocked` true.
    static inline PerGame<bool> BlockApplicationChanges = true;
};
