#pragma once
#include <string>

// The campaign being played: the main campaign, or an event's. After the player switches, the new campaign only becomes
// active when the next level starts. Until then, what the current level earns still goes to its own campaign.
class ActiveCampaign {
public:
    ActiveCampaign();
    const std::string& Id() const { return _id; }  // "Default", or the event's id
    bool IsEvent() const;

    void SetNextId(std::string id) { _nextId = std::move(id); }
    const std::string& NextId() const { return _nextId; }  // the campaign of the next level
    void ActivateNext() { _id = _nextId; }  // not called for mini-games, which stay in the current campaign

private:
    std::string _id, _nextId;
};
