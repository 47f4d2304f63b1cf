#include "engine/base/living_object.h"

#include "engine/base/error.h"
#include "engine/base/task.h"

// Returns the generations of all slots (see Life). Slot 0 belongs to no object, and its generation stays 0. So
// Life::always(), with generation 0, always goes on, and an empty Life, with generation 1, never does. This list and
// freeSlots are never freed, as objects may still end while the program ends.
static std::vector<uint32_t>& table() {
    static auto& table = *new std::vector<uint32_t>(1024, 1);
    return table;
}
static std::vector<uint32_t>& freeSlots = *new std::vector<uint32_t>;
uint32_t* Life::generations = [] {
    table()[0] = 0;
    return table().data();
}();

Life Life::begin() {
    static uint32_t unused = 1;
    uint32_t slot;
    if (freeSlots.empty()) {
        slot = unused++;
        if (slot == table().size()) {
            table().resize(slot * 2, 1);
            generations = table().data();
        }
    } else {
        slot = freeSlots.back();
        freeSlots.pop_back();
    }
    return {slot, ++generations[slot]};
}

void Life::end() { generations[slot] |= 1; }

void Life::free() { freeSlots.push_back(slot); }

void throwEmptyReference(const char* type) { throw Error(format("a reference to a {} that has ended was used", type)); }

LivingObject::~LivingObject() {
    LivingObject::end();
    _life.free();
}

void LivingObject::end() {
    _life.end();
    while (_tasks) _tasks->cancel();
}
