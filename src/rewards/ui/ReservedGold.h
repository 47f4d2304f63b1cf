#pragma once

class SceneObject;

// Gold that the player has already, and that the bar does not show until it was presented. What is still held back when
// this value ends appears there without a flight.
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
