#pragma once
#include "engine/scene/scene.h"

class FlyOutController;
class Image;
class Label;

// Shows how much elixir, or how many cards, a mini-game has brought so far. It counts up as the icons arrive.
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
