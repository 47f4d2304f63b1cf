#pragma once
#include <deque>

#include "engine/animation/tween.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "engine/sound/id.h"
#include "localisation/LocStruct.h"

class Image;
class NewsScheduler;
class UILocLabelTextMesh;

// A banner that slides in from the top for each unlocked achievement, one at a time, when the player is free. It
// ignores touches.
class AchievementBanner : public Component {
public:
    struct News {
        LocID Title;
        LocStruct Description;
        std::string Icon;
    };
    void Show(News news);

protected:
    Ref<SceneObject> _plate, _medal;
    Ref<Image> _icon;
    Ref<UILocLabelTextMesh> _title, _description;
    float _hiddenY = 0, _shownY = 0;
    Timing _in, _out;
    double _shownSeconds = 3;
    SoundId _chime;

private:
    void Announce();
    Task<> ShowNext();
    Motion Slide(const Timing& timing, float from, float to);

    Inject<NewsScheduler> _newsScheduler;
    std::deque<News> _waiting;
};
