#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/scene/prefab.h"
#include "outside/ads/MockAd.h"

class CanvasGroup;
class Image;
class Label;

// An advertisement that fills the window with a film. A ring counts down, and a button closes the film. The screen
// takes all touches and the back key, and closes by itself a moment after the countdown.
class AdScreen : public TimedMockAd {
public:
    void Play(int number);  // starts the film with this number; the films take turns
    void UI_Close() { CloseAd(); }
    Event<> OnWatched, OnClicked;

protected:
    void Awake() override;
    void Update() override;
    void OnTimerElapsed() override;
    void UI_Click() { OnClicked(); }

    std::vector<std::string> _films;  // the addresses of the films' prefabs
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
