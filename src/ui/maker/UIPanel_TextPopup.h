#pragma once
#include "ui/panels/UIPanel.h"

class UILocLabelTextMesh;

// A popup whose title and text each request may bring. Without them it says what its template does.
class UIPanel_TextPopup : public UIPanel_Popup {
protected:
    void Awake() override;
    void ApplyPopupSettings(const PopupSettings& request) override;

    Ref<UILocLabelTextMesh> _popupTitle, _popupBodyText;

private:
    void Apply(const Ref<UILocLabelTextMesh>& label, const std::optional<LocStruct>& text, LocID usual);
    LocID _defaultPopupTitleLocId, _defaultPopupBodyTextLocId;
};
