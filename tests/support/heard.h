#pragma once
#include <vector>

#include "engine/base/living_object.h"

// Records the messages of one type.
template <class Message>
struct Heard : LivingObject {
    Heard() {
        on([this](const Message& message) { all.push_back(message); });
    }
    ~Heard() override { end(); }
    std::vector<Message> all;
};
