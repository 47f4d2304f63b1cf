#pragma once
#include <string>

// The campaign that is being played: the main one, or that of an event. A campaign that was entered becomes active with
// the next level. Until then the old level stays in its own campaign, which gets its last payments.
class ActiveCampaign {
public:
    ActiveCampaign();
    const std::string& Id() const { return _id; }  // "Default", or that of the event
    bool IsEvent() const;

    void Enter(std::string id) { _nextId = std::move(id); }
    const std::string& NextId() const { return _nextId; }  // the campaign of the next level
    void BeginLevel() { _id = _nextId; }                   // not called for mini-games: they belong to the level before

private:
    std::string _id, _nextId;
};
