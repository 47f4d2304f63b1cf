#include "engine/base/log.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/panels/UIPanel.h"

namespace {
// A popup whose title and body text can be set by each request. By default, it shows the texts of its prefab.
class UIPanel_TextPopup : public UIPanel_Popup {
protected:
    void Awake() override;
    void ApplyPopupSettings(const PopupSettings& request) override;

    Ref<UILocLabelTextMesh> _popupTitle, _popupBodyText;

private:
    void Apply(const Ref<UILocLabelTextMesh>& label, const std::optional<LocStruct>& text, LocID usual);
    LocID _defaultPopupTitleLocId, _defaultPopupBodyTextLocId;
};
}  // namespace

CONTENT(UIPanel_TextPopup, BASE(UIPanel_Popup), "popupTitle", _popupTitle, "popupBodyText", _popupBodyText)

// Stores the localisation keys that the labels have in the prefab, because the labels lose them in their own Awake.
void UIPanel_TextPopup::Awake() {
    if (_popupTitle) _defaultPopupTitleLocId = LocID(_popupTitle->TextMesh().key());
    if (_popupBodyText) _defaultPopupBodyTextLocId = LocID(_popupBodyText->TextMesh().key());
}

void UIPanel_TextPopup::ApplyPopupSettings(const PopupSettings& request) {
    Apply(_popupTitle, request.TitleLocData, _defaultPopupTitleLocId);
    Apply(_popupBodyText, request.BodyTextLocData, _defaultPopupBodyTextLocId);
}

void UIPanel_TextPopup::Apply(const Ref<UILocLabelTextMesh>& label, const std::optional<LocStruct>& text, LocID usual) {
    if (label) return label->Set(text.value_or(usual));
    if (text) logError("[{}] has no label for a text that it is to show", PanelId().ToString());
}
