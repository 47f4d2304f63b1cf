#include "account/PageSettings.h"
#include "account/api/AccountPanelIds.h"
#include "account/survey/AppReviewService.h"
#include "core/application/InjectFromLevel.h"
#include "core/util/OpenURL.h"
#include "core/util/SavePreferences.h"
#include "engine/canvas/button.h"
#include "engine/scene/prefab.h"
#include "engine/storage/preferences.h"
#include "presentation/audio/OneShotSoundPlayer.h"
#include "presentation/haptics/HapticsService.h"
#include "ui/panels/UIPanel.h"
#include "ui/panels/UIPanelService.h"

namespace {
// Asks the player for a rating of one to five stars. A high rating opens the store page, a low one the feedback popup.
class RateUsPopup : public UIPanel_Popup {
public:
    void UI_StarPressed(int starRating) {
        _submitButton->setInteractable(true);
        _starsSelected = starRating;
        _lighting = LightStars();
    }
    void UI_RateUs();

protected:
    void OnSeen() override {
        if (_reviews) _reviews->NoteAsked();
    }
    void OnShowCalled() override {
        _submitButton->setInteractable(false);
        _starsSelected = 0;
        _lighting = LightStars();
    }

    int _nativeReviewThreshold = 4;
    float _starSelectionInterval = 0.1f;
    Ref<Button> _submitButton;
    std::vector<Ref<SceneObject>> _starObjects;  // the lit image of each star
    std::vector<SoundId> _starNotes;

private:
    Task<> LightStars();

    int _starsSelected = 0;
    Task<> _lighting;

    Asset<PageSettings> _pages{PageSettings::Address};
    InjectFromLevel<AppReviewService> _reviews;
    Inject<Preferences> _preferences;
};

// Turns off the stars above the rating immediately, then lights the others in order, with short delays.
Task<> RateUsPopup::LightStars() {
    for (size_t i = _starsSelected; i < _starObjects.size(); ++i) _starObjects[i]->setActive(false);
    for (int i = 0; i < _starsSelected; ++i) {
        if (_starObjects.at(i)->active()) continue;
        _starObjects[i]->setActive(true);
        OneShotSoundPlayer{object()}.Play(_starNotes.at(i));
        if (i > 0) co_await seconds(_starSelectionInterval);
    }
}

void RateUsPopup::UI_RateUs() {
    if (_starsSelected >= _nativeReviewThreshold) {
        _preferences->setInt(AppReviewService::ReviewedKey, 1);
        SavePreferences(*_preferences);  // the player may not come back from the store
        OpenURL(_pages->Store);
    } else {
        PanelService().Show(TollmarkPanelIds::POPUP_RATE_US_Feedback);
        HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    }
    UI_ClosePopup_Confirm();
}

class RateUsFeedbackPopup : public UIPanel_Popup {};
}  // namespace

CONTENT(RateUsPopup, BASE(UIPanel_Popup), _nativeReviewThreshold, _starSelectionInterval, _submitButton, _starObjects,
        _starNotes, ACTION(UI_StarPressed), ACTION(UI_RateUs))
CONTENT(RateUsFeedbackPopup, BASE(UIPanel_Popup))
