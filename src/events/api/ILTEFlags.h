#pragma once

// How many flags the levels of the event that is being played hold.
class ILTEFlags {
public:
    virtual int GetTotalFlagInLevel() const = 0;
    virtual int GetTotalFlagsInPreviousLevels() const = 0;

protected:
    ~ILTEFlags() = default;
};
