#include <algorithm>
#include <utility>

#include "account/api/AccountMessages.h"
#include "account/api/AccountPanelIds.h"
#include "core/text/DurationText.h"
#include "core/text/NumberText.h"
#include "core/time/ITimeService.h"
#include "engine/base/scope.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/panels/OpenedBy.h"
#include "ui/popups/PopupWithQuitButton.h"
#include "ui/widgets/buttons/ButtonColor.h"

namespace {
// Shows one of the two saved games: its quarry, its gems, and when it was last played.
class SaveCard : public Component {
public:
    void Show(const SavedGameSummary& game, bool isFurther) {
        _facts->setActive(game.Quarry > 0);
        SetButtonColor(*_choose, isFurther ? ButtonColor::Green : ButtonColor::Blue);
        if (game.Quarry == 0) return;
        const double secondsAgo = (_timeService->Now() - game.LastPlayed).TotalSeconds();
        _quarry->Set({LocID("HUD_Quarry_utnrtyt"), {format("{}", game.Quarry)}});
        _gems->setText(ToAbbreviatedString(game.Gems));
        _lastPlayed->Set({LocID("Conflict_LastPlayed"), {CountdownText(std::max(secondsAgo, 60.0))}});
    }

protected:
    Ref<SceneObject> _facts;
    Ref<UILocLabelTextMesh> _quarry, _lastPlayed;
    Ref<Label> _gems;
    Ref<Button> _choose;

private:
    Inject<ITimeService> _timeService;
};

// Lets the player choose between the local save and the cloud save, and asks for confirmation.
class AccountLinkingConflictPopup : public PopupWithQuitButton {
public:
    void OnShowPopup(const UIAccountAlreadyHasLinkEvent& choices) {
        _choices = choices;
        const bool isCloudFurther = choices.Cloud.IsFurtherThan(choices.Local);
        _local->Show(choices.Local, !isCloudFurther);
        _cloud->Show(choices.Cloud, isCloudFurther);
        UI_Leave();
        ShowPopup();
    }
    void SelectLocalSave() {
        Ask(LocID("Conflict_LocalTitle_vnrx0ka"), LocID("Conflict_LocalBody_asdvrdu"), _choices.OnLocalSaveSelected);
    }
    void SelectCloudSave() {
        Ask(LocID("Conflict_CloudTitle_suykrke"), LocID("Conflict_CloudBody_ounleyi"), _choices.OnCloudSaveSelected);
    }
    void UI_Leave() override {  // closes only the confirmation dialog
        _onConfirm = {};
        _confirmationPopup->setActive(false);
    }
    void OnConfirmClicked() {
        std::exchange(_onConfirm, {})();
        UI_ClosePopup_Cancel();
    }

protected:
    Ref<SaveCard> _local, _cloud;
    Ref<SceneObject> _confirmationPopup;
    Ref<UILocLabelTextMesh> confirmationTitleTxt, confirmationTxt;

private:
    void Ask(LocID title, LocID text, const Callback<>& onConfirm) {
        _confirmationPopup->setActive(true);
        confirmationTitleTxt->Set(title);
        confirmationTxt->Set(text);
        _onConfirm = onConfirm;
    }

    UIAccountAlreadyHasLinkEvent _choices;
    Callback<> _onConfirm;
};
}  // namespace

CONTENT(SaveCard, _facts, _quarry, _lastPlayed, _gems, _choose)
CONTENT(AccountLinkingConflictPopup, BASE(PopupWithQuitButton), _local, _cloud, _confirmationPopup,
        confirmationTitleTxt, confirmationTxt, ACTION(SelectLocalSave), ACTION(SelectCloudSave),
        ACTION(OnConfirmClicked))
OPENED_BY(AccountLinkingConflictPopup, POPUP_ACCOUNTLINKING_CONFLICT, UIAccountAlreadyHasLinkEvent)
