#pragma once
#include "core/save/GetSaveDataEvent.h"
#include "core/save/data/TutorialSaveData.h"
#include "engine/base/game.h"
#include "engine/base/living.h"
#include "tutorial/api/IFTUEService.h"

// Leads the player through the beginning. It has no sections yet.
class FTUEService : public Living, public IFTUEService {
public:
    FTUEService() {
        on([this](const GetSaveDataEvent& sections) { _ftueSaveData = sections.GetSaveData<FTUESaveDataStruct>(); });
    }
    static inline PerGame<bool> FTUEEnabled = true;
    static bool FTUEActive() { return false; }
    static void CancelFTUE(bool /*markAsComplete*/, bool /*forceClearActiveFTUE*/) {}

    bool HasCompletedFTUE(FTUESectionId id) const override {
        return _ftueSaveData && _ftueSaveData->HasCompletedFTUE(id);
    }
    std::optional<FTUESectionId> ActiveFTUE() const override { return {}; }

private:
    Saved<FTUESaveDataStruct> _ftueSaveData;
};
