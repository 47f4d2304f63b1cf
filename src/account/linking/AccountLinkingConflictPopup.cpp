#include <utility>

#include "account/api/AccountMessages.h"
#include "account/api/AccountPanelIds.h"
#include "engine/scene/template.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/panels/OpenedBy.h"
#include "ui/popups/QuittingPopup.h"

namespace {
// Lets the player choose between the game on this device and the one in the games account, and asks once more.
class AccountLinkingConflictPopup : public QuittingPopup {
public:
    void OnShowPopup(const UIAccountAlreadyHasLinkEvent& choices) {
        _choices = choices;
        UI_ChooseAgain();
        ShowPopup();
    }
    void SelectLocalSave() {
        Ask(LocID("Conflict_LocalTitle_vnrx0ka"), LocID("Conflict_LocalBody_asdvrdu"), _choices.OnLocalSaveSelected);
    }
    void SelectCloudSave() {
        Ask(LocID("Conflict_CloudTitle_suykrke"), LocID("Conflict_CloudBody_ounleyi"), _choices.OnCloudSaveSelected);
    }
    void UI_ChooseAgain() {
        _onConfirm = {};
        _confirmationPopup->setActive(false);
    }
    void OnConfirmClicked() {
        std::exchange(_onConfirm, {})();
        UI_ClosePopup_Cancel();
    }

protected:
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

CONTENT(AccountLinkingConflictPopup, BASE(QuittingPopup), _confirmationPopup, confirmationTitleTxt, confirmationTxt,
        ACTION(SelectLocalSave), ACTION(SelectCloudSave), ACTION(UI_ChooseAgain), ACTION(OnConfirmClicked))
OPENED_BY(AccountLinkingConflictPopup, POPUP_ACCOUNTLINKING_CONFLICT, UIAccountAlreadyHasLinkEvent)
