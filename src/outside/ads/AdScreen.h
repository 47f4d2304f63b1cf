#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/scene/prefab.h"
#include "outside/ads/MockAd.h"

class CanvasGroup;
class Image;
class Label;

// A mock full-screen ad that plays a video, with a countdown ring and a close button. Captures all touches and the back
// key. Closes automatically shortly after the countdown.
class AdScreen : public TimedMockAd {
public:
    void Play(int number);  // plays video `number`, wrapping around after the last one
    void UI_Close() { CloseAd(); }
    Event<> OnWatched, OnClicked;

protected:
    void Awake() override;
    void Update() override;
    void OnTimerElapsed() override;
    void UI_Click() { OnClicked(); }

    std::vector<std::string> _films;  // the prefab addresses of the videos
    Ref<SceneObject> _stage, _done;
    Ref<Image> _ring;
    Ref<Label> _seconds;
    Ref<CanvasGroup> _group;
    float _lingerSeconds = 0.3f, _fadeSeconds = 0.15f;

private:
    Task<> Leave();

    Inject<Scope> _scope;
    int _shownSeconds = 0;
};
