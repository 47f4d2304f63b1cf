#pragma once
#include "core/application/IApplicationService.h"
#include "engine/base/living.h"

class ApplicationService : public Living, public IApplicationService {
public:
    ApplicationService();

    static inline PerGame<bool> BlockApplicationChanges = true;  // until the first level has begun
};
