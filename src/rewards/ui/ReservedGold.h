#pragma once

class SceneObject;

// Gold that the player has already, but that the bar does not show until it was presented. If some is still held back
// when this value ends, the bar shows it at once, without a flight.
class ReservedGold {
public:
    ReservedGold() = default;
    ReservedGold(const ReservedGold&) = delete;
    ~ReservedGold() { Release(); }

    void Add(double amount);
    double Amount() const { return _amount; }
    void FlyFrom(const SceneObject& element);  // all of it, to the bar
    void Release();

private:
    double _amount = 0;
};
