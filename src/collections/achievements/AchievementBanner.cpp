#include "collections/achievements/AchievementBanner.h"

#include "engine/animation/motions.h"
#include "engine/canvas/image.h"
#include "engine/canvas/rectangle.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/audio/OneShotSoundPlayer.h"
#include "ui/NewsScheduler.h"

CONTENT(AchievementBanner, _plate, _medal, _icon, _title, _description, _hiddenY, _shownY, _in, _out, _shownSeconds,
        _chime)

void AchievementBanner::Show(News news) {
    _waiting.push_back(std::move(news));
    if (_waiting.size() == 1) Announce();
}

void AchievementBanner::Announce() {
    _newsScheduler->Bring("Achievement", callback([this](Task<>& showing) { showing = ShowNext(); }));
}

Task<> AchievementBanner::ShowNext() {
    _plate->setActive(true);
    _title->Set(_waiting.front().Title);
    _description->Set(_waiting.front().Description);
    _icon->setSprite(_waiting.front().Icon);
    OneShotSoundPlayer{object()}.Play(_chime);
    co_await endOf(Slide(_in, _hiddenY, _shownY));
    punchScale(*this, *_medal, {.by = {0.18f, 0.18f, 0}}).inRealTime();
    co_await realSeconds(_shownSeconds);
    co_await endOf(Slide(_out, _shownY, _hiddenY));
    _plate->setActive(false);
    _waiting.pop_front();
    if (!_waiting.empty()) Announce();
}

Motion AchievementBanner::Slide(const Timing& timing, float from, float to) {
    const auto place = [this](float y) { _plate->rectangle()->setAnchoredPosition({0, y}); };
    place(from);
    return tween(*this, timing, from, to, place).inRealTime();
}
