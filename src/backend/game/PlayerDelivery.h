#pragma once
#include <string>

#include "engine/base/task.h"

class IPlayerDataService;
struct AccountData;

// Something that the operators have left among the player's data, and that is to reach the save exactly once, wherever
// the program may end. It stays on the backend until the save has it, and the save has a note of it until it is erased
// there.
class PlayerDelivery : public Living {
public:
    PlayerDelivery(const char* key, std::string AccountData::* note) : _key(key), _note(note) {}
    ~PlayerDelivery() override { end(); }

    const std::string& Read();  // its JSON text, as the login brought it; empty for none
    // The save has been chosen. False when that has had it before; it is erased then.
    bool OfferTo(IPlayerDataService& playerData);
    void NoteReceived();  // what it brought is in the save's tree now: a forced save follows, then the erasing

private:
    std::string& Note() const;
    Task<> EraseOnceSaved();

    const char* _key;
    std::string AccountData::* _note;
    std::string _text;
    IPlayerDataService* _playerData = nullptr;
};
