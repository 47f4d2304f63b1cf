#pragma once
#include "core/save/data/Record.h"
#include "core/util/FunctionRef.h"

// Hands out the sections of the save when a level or mini-game begins. Services keep the ones they work with and
// change them in place:
//     _workforceData = message.GetSaveData<WorkforceData>();
class GetSaveDataEvent {
public:
    using Find = FunctionRef<const void*(const char* type)>;  // returns the Saved<T> of a section
    explicit GetSaveDataEvent(Find find) : _find(find) {}

    template <class T>
    Saved<T> GetSaveData() const {
        return *static_cast<const Saved<T>*>(_find(typeName<T>()));
    }

private:
    Find _find;
};
