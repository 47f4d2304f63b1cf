#pragma once
#include "engine/base/living.h"

// Knows whether something went wrong since the game began.
class ErrorLogger : public Living {
public:
    ErrorLogger();
    ~ErrorLogger() override;
    bool HasErrorLogs() const;
};
