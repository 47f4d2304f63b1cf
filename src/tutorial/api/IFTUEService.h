#pragma once
#include <optional>

#include "core/types/TutorialTypes.h"

// Reports the player's tutorial progress in the current campaign. Levels and mini-games provide this service.
class IFTUEService {
public:
    virtual bool HasCompletedFTUE(FTUESectionId section) const = 0;  // false until the save is loaded
    virtual bool HasBegunTheGame() const = 0;                        // whether the first lesson is done or not needed
    virtual std::optional<FTUESectionId> ActiveFTUE() const = 0;     // the running section, if any

protected:
    ~IFTUEService() = default;
};
