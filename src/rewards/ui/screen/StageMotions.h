#pragma once
#include "engine/animation/tween.h"
#include "engine/scene/scene.h"

class CanvasGroup;

// A part of the reward screen that fades in and out. A new fade takes over from the one that runs.
class FadingGroup : public Component {
public:
    Motion FadeTo(float alpha, const Timing& timing = {0.2});
    void SetAlpha(float alpha);

private:
    CanvasGroup& Group() const;
    Motion _fade;
};

// A stage of the reward screen: it comes from the right, leaves to the left, and is switched off while it is away.
class SlideParent : public Component {
public:
    void SlideIn();
    void SlideBack();  // slides the stage to its place from where it is now
    void SlideOut(bool switchesOff = true);
    void Hide();

protected:
    float _distance = 1500;
    Timing _timing{0.2};

private:
    float WayOut() const;
    Motion& SlideTo(float x);
    void SetX(float x);
    Motion _slide;
};
