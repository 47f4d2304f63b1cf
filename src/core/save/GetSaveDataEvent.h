#pragma once
#include <vector>

#include "engine/ref.h"

template <class T>
class Saved;

// Hands out the sections of the save when a level or mini-game begins. Services keep the ones they work with and
// change them in place:
//     _workforceData = message.GetSaveData<WorkforceData>();
class GetSaveDataEvent {
public:
    template <class T>
    const Saved<T>& GetSaveData() const {
        return *static_cast<const Saved<T>*>(find(typeName<T>()));
    }
    // Each type once. The record has to stay where it is until the message has been delivered.
    template <class T>
    void AddSaveData(const Saved<T>& record) {
        add(typeName<T>(), &record);
    }
    int Count() const { return int(_saveDatas.size()); }

private:
    struct Entry {
        const char* type;
        const void* record;
    };
    void add(const char* type, const void* record);
    const void* find(const char* type) const;

    std::vector<Entry> _saveDatas;
};
