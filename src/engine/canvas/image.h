#pragma once
#include <memory>

#include "engine/canvas/graphic.h"
#include "engine/draw/image_fill.h"
#include "engine/draw/texture.h"

struct Sprite;

// Shows a sprite, scaled to fit the element with its aspect ratio kept. Nine-sliced sprites (see sprites/slices.json)
// and images with "stretches" fill the whole element. Without a sprite, the element is filled with the colour.
//
// "goesOn" is for an image in the middle of the screen: mirrored copies continue it on both sides, up to the edges of a
// wide window. If there is a sprite NAME_beside, the copies show that one. With "covers", the image is at least as high
// as the sprite itself, and may overflow the element at the top and bottom.
class Image : public Graphic {
public:
    const std::string& sprite() const { return _sprite; }
    void setSprite(std::string_view name);  // `name` is the sprite's address
    const std::string& overrideSprite() const { return _overrideSprite; }
    void setOverrideSprite(std::string_view name);  // shown instead of `sprite`, until it is set to empty

    float amount() const { return _amount; }
    void setAmount(float amount);  // how much of the sprite is shown, from 0 to 1; see ImageFill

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
    const Sprite *_shown = nullptr, *_beside = nullptr;  // the copies on both sides show `_beside`
};

// Shows a texture or a sprite, or a part of it. If the part extends beyond the edges of a sprite, the sprite repeats.
// The caller of `setTexture` must keep the texture alive while it is shown.
class RawImage : public Graphic {
public:
    void setTexture(const Texture* texture);
    const std::string& sprite() const { return _sprite; }
    void setSprite(std::string_view name);
    const Rect& part() const { return _part; }  // in UV coordinates; (0, 0) is the lower left corner
    void setPart(const Rect& part);

protected:
    void paint(Painter& painter) override;
    // The texture may be large, so it is created only when the element itself is in the window.
    Reach reach() const override { return Reach::Within; }

    std::string _sprite;

private:
    void load();
    bool repeats() const;

    const Texture* _texture = nullptr;
    Texture _own;  // the texture created from the sprite
    bool _ownRepeats = false, _isShrunk = false;
    Rect _part{0, 0, 1, 1};
};

// A full-screen background image, as high as its element and with its aspect ratio kept. Copies on both sides extend it
// to the edges of any window. The image is large, so call `prefetch` some frames before it is shown.
class Panorama : public Graphic {
public:
    const std::string& sprite() const { return _sprite; }
    void setSprite(std::string_view name);
    void prefetch();  // starts to load the image in the background

protected:
    void paint(Painter& painter) override;
    Reach reach() const override { return Reach::Within; }

    std::string _sprite;

private:
    class Scene;
    std::shared_ptr<Scene> _scene;
};
