#pragma once
#include <string>

#include "engine/base/task.h"

class IPlayerDataService;
struct AccountData;

// Something that the game's operators have sent to the player, such as a gift. It must reach the save exactly once,
// even if the program is killed halfway. So the backend keeps the delivery until it is in the save, and the save keeps
// the delivery's hash until the backend has erased it.
class PlayerDelivery : public LivingObject {
public:
    PlayerDelivery(const char* key, std::string AccountData::* note) : _key(key), _note(note) {}
    ~PlayerDelivery() override { end(); }

    const std::string& Read();  // returns the delivery's JSON text from the login data, or an empty string
    // Call this after the save has been chosen. Returns false if this save has already received the delivery, which is
    // then erased from the backend.
    bool OfferTo(IPlayerDataService& playerData);
    // Call this after the delivery has been added to the save. Writes the save, then erases the delivery from the
    // backend.
    void NoteReceived();

private:
    std::string Downloaded() const;  // the delivery's text from the most recent login, or an empty string
    std::string& Note() const;
    Task<> EraseOnceSaved();

    const char* _key;
    std::string AccountData::* _note;
    std::string _text;
    IPlayerDataService* _playerData = nullptr;
};
