#pragma once
#include "ui/panels/UIPanel.h"

class Button;
enum class LocLanguages;

// Lets the player choose a language. Each has a button with its own name for itself.
class LanguageSelectPopup : public UIPanel_Popup {
public:
    void UI_SelectLanguage(LocLanguages language);

protected:
    void OnInit() override;

    Ref<SceneObject> _languageBtnsParent;  // has a button for each, in their order

private:
    void ToggleButtons();
    std::vector<Button*> _languageButtons;
};
