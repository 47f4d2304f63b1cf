#include "core/save/GetSaveDataEvent.h"

#include "engine/base/error.h"

void GetSaveDataEvent::add(const char* type, Saved<void> record) {
    for (const Entry& entry : _saveDatas) {
        if (entry.type == type) throw Error("{} is handed out twice", type);
    }
    _saveDatas.push_back({type, std::move(record)});
}

const Saved<void>& GetSaveDataEvent::find(const char* type) const {
    for (const Entry& entry : _saveDatas) {
        if (entry.type == type) return entry.record;
    }
    throw Error("{} is no section that PlayerDataService::LoadLevelData hands out", type);
}
