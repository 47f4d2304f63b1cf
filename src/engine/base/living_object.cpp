#include "engine/base/living_object.h"

#include "engine/base/error.h"
#include "engine/base/task.h"

// Returns the generation numbers of all slots (see Life). Slot 0 is reserved, and its generation is always 0.
// Life::always() stores generation 0, so it never ends. A default Life stores 1, which never matches, so it counts as
// ended. This table and freeSlots are never freed, because objects may still end while the program exits.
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

void throwEmptyReference(const char* type) { throw Error(format("an empty reference to a {} was used", type)); }

LivingObject::~LivingObject() {
    LivingObject::end();
    _life.free();
}

void LivingObject::end() {
    _life.end();
    while (_tasks) _tasks->cancel();
}
