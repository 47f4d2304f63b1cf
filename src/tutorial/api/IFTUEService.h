#pragma once
#include <optional>

#include "core/types/TutorialTypes.h"

// Tells how far the tutorial is in the campaign that is being played. Levels and mini-games have this service.
class IFTUEService {
public:
    virtual bool HasCompletedFTUE(FTUESectionId section) const = 0;  // false until this service has got the save
    virtual bool HasBegunTheGame() const = 0;                        // whether the first lesson is over or not needed
    virtual std::optional<FTUESectionId> ActiveFTUE() const = 0;     // the section that runs

protected:
    ~IFTUEService() = default;
};
