#pragma once
#include <memory>
#include <vector>

#include "core/save/GetSaveDataEvent.h"
#include "engine/base/error.h"
#include "engine/base/message.h"

// Publishes a GetSaveDataEvent with a few records, as if they were sections of a whole save.
class HandedSections {
public:
    template <class T>
    HandedSections& add(const Saved<T>& record) {
        _sections.push_back({typeName<T>(), std::make_shared<Saved<T>>(record)});
        return *this;
    }
    void handOut() const {
        publish(GetSaveDataEvent([this](const char* type) -> const void* {
            for (const Section& section : _sections) {
                if (section.type == type) return section.field.get();
            }
            throw Error("{} is not among the sections of this test", type);
        }));
    }

private:
    struct Section {
        const char* type;
        std::shared_ptr<const void> field;
    };
    std::vector<Section> _sections;
};
