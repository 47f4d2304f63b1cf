#pragma once
#include "engine/scene/scene.h"

class FlyOutController;
class Image;
class Label;

// Counts the elixir or the cards that the player has won in a mini-game, as the flying icons arrive.
class MiniGamePrizeCounter : public Component {
public:
    const std::string& Sprite() const;
    void SetSprite(const std::string& sprite);
    void Reset();
    void Collect(int amount, Vec2 screenPosition, FlyOutController& flyOuts);

protected:
    Ref<Image> _icon;
    Ref<Label> _text;

private:
    void Add(int amount);
    int _amount = 0;
};
