#pragma once
#include <string>

#include "engine/base/task.h"

class IPlayerDataService;
struct AccountData;

// Something that the operators have left for the player on the backend, such as a gift. It must reach the save exactly
// once, even if the program ends in the middle. So the backend keeps it until the save has it, and the save keeps a
// note of it until the backend has erased it.
class PlayerDelivery : public LivingObject {
public:
    PlayerDelivery(const char* key, std::string AccountData::* note) : _key(key), _note(note) {}
    ~PlayerDelivery() override { end(); }

    const std::string& Read();  // returns the delivery's JSON text as the login brought it; empty for none
    // Call this when the save has been chosen. Returns false when this save has had the delivery before; the backend's
    // copy is then erased.
    bool OfferTo(IPlayerDataService& playerData);
    // Call this when the save has the delivery. The save is then written, and after that the backend's copy is erased.
    void NoteReceived();

private:
    std::string Downloaded() const;  // the delivery's text as the last login brought it; empty for none
    std::string& Note() const;
    Task<> EraseOnceSaved();

    const char* _key;
    std::string AccountData::* _note;
    std::string _text;
    IPlayerDataService* _playerData = nullptr;
};
