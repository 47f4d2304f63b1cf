#pragma once
#include <memory>

#include "engine/canvas/graphic.h"
#include "engine/draw/image_fill.h"
#include "engine/draw/texture.h"

struct Sprite;

// Shows a sprite in its own proportions, as large as the element has room for. A sprite fills the whole element instead
// if its corners keep their size (see sprites/slices.json), or if the image has "stretches". Without a sprite, the
// element is filled with the colour.
//
// "goesOn" is for an image in the middle of the screen: mirrored copies of it follow on both sides, up to the edges of
// a wide window. If there is a sprite NAME_beside, the copies show that one. With "covers", a sprite keeps at least its
// own height, and reaches out above and below a lower element.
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

// Shows the pixels of a texture or a sprite, or only a part of them. Where the part reaches beyond the edges of a
// sprite, the sprite repeats. The caller of `setTexture` must keep the texture for as long as it is shown.
class RawImage : public Graphic {
public:
    void setTexture(const Texture* texture);
    const std::string& sprite() const { return _sprite; }
    void setSprite(std::string_view name);
    const Rect& part() const { return _part; }  // in UV coordinates, from (0, 0) lower left to (1, 1)
    void setPart(const Rect& part);

protected:
    void paint(Painter& painter) override;
    // Its texture may be large, so it is made only when the element itself lies in the window.
    Reach reach() const override { return Reach::Within; }

    std::string _sprite;

private:
    void load();
    bool repeats() const;

    const Texture* _texture = nullptr;
    Texture _own;  // the texture that is made from the sprite
    bool _ownRepeats = false, _isShrunk = false;
    Rect _part{0, 0, 1, 1};
};

// A picture behind a whole screen, as high as its element and in its own proportions. Copies of it follow on both
// sides, up to the edges of any window. The picture is large, so `prefetch` should be called some frames before it is
// shown.
class Panorama : public Graphic {
public:
    const std::string& sprite() const { return _sprite; }
    void setSprite(std::string_view name);
    void prefetch();  // begins to load the picture, without holding up a frame

protected:
    void paint(Painter& painter) override;
    Reach reach() const override { return Reach::Within; }

    std::string _sprite;

private:
    class Scene;
    std::shared_ptr<Scene> _scene;
};
