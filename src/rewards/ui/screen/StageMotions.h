#pragma once
#include "engine/animation/tween.h"
#include "engine/scene/scene.h"

class CanvasGroup;

// A part of the reward screen that fades in and out. A new fade replaces the current one.
class FadingGroup : public Component {
public:
    Motion FadeTo(float alpha, const Timing& timing = {0.2});
    void SetAlpha(float alpha);

private:
    CanvasGroup& Group() const;
    Motion _fade;
};

// A container on the reward screen that slides in from the right and out to the left.
class SlideParent : public Component {
public:
    void SlideIn();
    void SlideBack();  // slides in from the current position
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
