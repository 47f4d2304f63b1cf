#pragma once

// Counts the flags in the levels of the current event.
class ILTEFlagTotals {
public:
    virtual int GetTotalFlagInLevel() const = 0;
    virtual int GetTotalFlagsInPreviousLevels() const = 0;

protected:
    ~ILTEFlagTotals() = default;
};
