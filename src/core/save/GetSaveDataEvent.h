#pragma once
#include "core/save/data/Record.h"

// Hands out the sections of the save when a level or mini-game begins. Services keep the ones they work with and
// change them in place:
//     _workforceData = message.GetSaveData<WorkforceData>();
class GetSaveDataEvent {
public:
    template <class T>
    Saved<T> GetSaveData() const {
        return find(typeName<T>()).template as<T>();
    }
    template <class T>
    void AddSaveData(const Saved<T>& record) {  // one of each type
        add(typeName<T>(), record);
    }
    int Count() const { return int(_saveDatas.size()); }

private:
    struct Entry {
        const char* type;
        Saved<void> record;
    };
    void add(const char* type, Saved<void> record);
    const Saved<void>& find(const char* type) const;

    std::vector<Entry> _saveDatas;
};
