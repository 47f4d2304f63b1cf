#pragma once
#include <string>

// The campaign that is being played: the main one, or that of an event. A campaign that was entered becomes active when
// the next level begins. Until then, what the old level earns still goes to the old campaign.
class ActiveCampaign {
public:
    ActiveCampaign();
    const std::string& Id() const { return _id; }  // "Default", or the event's id
    bool IsEvent() const;

    void SetNextId(std::string id) { _nextId = std::move(id); }
    const std::string& NextId() const { return _nextId; }  // the campaign of the next level
    void ActivateNext() { _id = _nextId; }                 // not called for mini-games, which keep the campaign

private:
    std::string _id, _nextId;
};
