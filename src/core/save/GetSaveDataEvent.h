#pragma once
#include "core/save/data/Record.h"
#include "core/util/FunctionRef.h"

// Gives services their sections of the save when a level or mini-game starts. Services store references to the sections
// they need, and modify them in place:
//     _workforceData = message.GetSaveData<WorkforceData>();
class GetSaveDataEvent {
public:
    using Find = FunctionRef<const void*(const char* type)>;  // returns a pointer to the section's Saved<T>
    explicit GetSaveDataEvent(Find find) : _find(find) {}

    template <class T>
    Saved<T> GetSaveData() const {
        return *static_cast<const Saved<T>*>(_find(typeName<T>()));
    }

private:
    Find _find;
};
