#pragma once
#include <memory>

#include "engine/canvas/graphic.h"
#include "engine/draw/image_fill.h"
#include "engine/draw/texture.h"

struct Sprite;

// Shows a sprite as large as its element has room for. Only those with corners that keep their size
// (sprites/slices.json) are stretched, and others that are told to. Without a sprite it is an area of its colour.
// One in the middle that "goesOn" does so beyond both sides, mirrored, up to the edges of a wide window; if there is a
// sprite NAME_beside, with that one. One that "covers" its element never becomes lower than it is, and reaches out
// above and below instead.
class Image : public Graphic {
public:
    const std::string& sprite() const { return _sprite; }
    void setSprite(std::string_view name);  // by its address
    const std::string& overrideSprite() const { return _overrideSprite; }
    void setOverrideSprite(std::string_view name);  // shown instead, until it is empty again

    float amount() const { return _amount; }
    void setAmount(float amount);  // how much of it is shown, from 0 to 1, in the way of its fill

protected:
    void Awake() override;
    void paint(Painter& painter) override;
    bool isPlain() const override { return !_shown; }

    std::string _sprite, _overrideSprite;
    ImageFill _fill = ImageFill::Whole;
    float _amount = 1;
    bool _stretches = false, _covers = false, _goesOn = false;

private:
    void find();
    const Sprite *_shown = nullptr, *_beside = nullptr;  // the second one in the copies beyond both sides
};

// Shows pixels as they are: those of a texture or a sprite, whose part may reach beyond its edges and then repeats it.
// The owner of a texture keeps it at least as long as this shows it.
class RawImage : public Graphic {
public:
    void setTexture(const Texture* texture);
    const std::string& sprite() const { return _sprite; }
    void setSprite(std::string_view name);
    const Rect& part() const { return _part; }  // in shares, from (0, 0) lower left to (1, 1)
    void setPart(const Rect& part);

protected:
    void paint(Painter& painter) override;
    Reach reach() const override { return Reach::Within; }  // its texture may be large

    std::string _sprite;

private:
    void load();
    bool repeats() const;

    const Texture* _texture = nullptr;
    Texture _own;  // of the sprite
    bool _ownRepeats = false, _isShrunk = false;
    Rect _part{0, 0, 1, 1};
};

// A scene behind a whole screen: as high as its element, in its own proportions, and beginning again beyond both sides
// up to the edges of any window. Its picture is large, so that it is better made ready before somebody sees it.
class Panorama : public Graphic {
public:
    const std::string& sprite() const { return _sprite; }
    void setSprite(std::string_view name);
    void foresee();  // begins to make it ready, without holding up a frame

protected:
    void paint(Painter& painter) override;
    Reach reach() const override { return Reach::Within; }

    std::string _sprite;

private:
    class Scene;
    std::shared_ptr<Scene> _scene;
};
