#pragma once
#include <vector>

#include "engine/base/living_object.h"

// Notes the messages of one kind.
template <class Message>
struct Heard : LivingObject {
    Heard() {
        on([this](const Message& message) { all.push_back(message); });
    }
    ~Heard() override { end(); }
    std::vector<Message> all;
};
