#pragma once
#include <optional>

#include "core/types/TutorialTypes.h"

// How far the tutorial is in the campaign that is being played. Levels and mini-games have one.
class IFTUEService {
public:
    virtual bool HasCompletedFTUE(FTUESectionId section) const = 0;  // false until the save is handed out
    virtual bool HasBegunTheGame() const = 0;                        // the first lesson is over, or nobody is taught
    virtual std::optional<FTUESectionId> ActiveFTUE() const = 0;     // the section that runs

protected:
    ~IFTUEService() = default;
};
