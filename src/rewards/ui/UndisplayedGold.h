#pragma once

class SceneObject;

// Gold that the player already owns, but that the currency bar does not show yet. When this object is destroyed, the
// bar adds any remaining gold immediately.
class UndisplayedGold {
public:
    UndisplayedGold() = default;
    UndisplayedGold(const UndisplayedGold&) = delete;
    ~UndisplayedGold() { Release(); }

    void Add(double amount);
    double Amount() const { return _amount; }
    void FlyFrom(const SceneObject& element);  // all the gold flies from the element to the bar
    void Release();

private:
    double _amount = 0;
};
