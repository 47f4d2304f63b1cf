#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "localisation/LocManager.h"
#include "presentation/haptics/HapticsService.h"
#include "ui/panels/UIPanel.h"

namespace {
// Lets the player choose a language. Each button shows its language's own name, such as "Deutsch".
class LanguageSelectPopup : public UIPanel_Popup {
public:
    void UI_SelectLanguage(LocLanguages language);

protected:
    void OnInit() override;

    Ref<SceneObject> _languageBtnsParent;  // contains a button for each language, in the order of LocLanguages

private:
    void ToggleButtons();
    std::vector<Button*> _languageButtons;
};
}  // namespace

CONTENT(LanguageSelectPopup, BASE(UIPanel_Popup), _languageBtnsParent, ACTION(UI_SelectLanguage))

void LanguageSelectPopup::OnInit() {
    _languageButtons = _languageBtnsParent->allBelow<Button>();
    for (size_t i = 0; i < _languageButtons.size(); ++i) {
        const std::string name = LocManager::GetTextViaLocHashID(LocID("Language_Name"), LocLanguages(i));
        _languageButtons[i]->object().getBelow<Label>()->setText(name);
    }
    ToggleButtons();
}

void LanguageSelectPopup::UI_SelectLanguage(LocLanguages language) {
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    LocManager::SetLanguage(language);
    ToggleButtons();
}

// Enables all buttons except the current language's.
void LanguageSelectPopup::ToggleButtons() {
    for (size_t i = 0; i < _languageButtons.size(); ++i)
        _languageButtons[i]->setInteractable(LocLanguages(i) != LocManager::CurrentLanguage());
}
