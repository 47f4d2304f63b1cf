#pragma once
#include "core/application/IApplicationService.h"
#include "engine/base/living.h"

class ApplicationService : public Living, public IApplicationService {
public:
    ApplicationService();

    // OnApplicationPaused passes this value on as `blocked`.
    static inline PerGame<bool> BlockApplicationChanges = true;
};
