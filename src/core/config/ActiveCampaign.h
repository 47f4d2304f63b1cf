#pragma once
#include <string>

// The campaign that is being played: the main one, or that of an event. Whoever enters another one is in it from the
// next level on. Until then the old level keeps its own, so that its last payments go home.
class ActiveCampaign {
public:
    ActiveCampaign();
    const std::string& Id() const { return _id; }  // "Default", or that of the event
    bool IsEvent() const;

    void Enter(std::string id) { _nextId = std::move(id); }
    const std::string& NextId() const { return _nextId; }  // for what is seen on the way
    void BeginLevel() { _id = _nextId; }                   // a mini-game belongs to the level before it

private:
    std::string _id, _nextId;
};
