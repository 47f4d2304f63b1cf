#pragma once

class SceneObject;

// Gold that the player owns already, but that the currency bar does not show until it was presented. When this object
// is destroyed, the bar shows at once what is still held back.
class UndisplayedGold {
public:
    UndisplayedGold() = default;
    UndisplayedGold(const UndisplayedGold&) = delete;
    ~UndisplayedGold() { Release(); }

    void Add(double amount);
    double Amount() const { return _amount; }
    void FlyFrom(const SceneObject& element);  // lets all of the gold fly to the bar
    void Release();

private:
    double _amount = 0;
};
