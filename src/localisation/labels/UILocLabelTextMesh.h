#pragma once
#include "engine/scene/scene.h"
#include "localisation/LocStruct.h"
#include "localisation/labels/AutoScrollSettings.h"

class Label;
class TextScroller;

// A text that may be too long for its label, split into the part to show now and the part to show next.
struct CulledTextResolutionChart {
    std::string FullTextToBeDisplayed, TextThatWasDisplayed;
    std::string SuggestedTextToDisplayThisRound, SuggestedTextToDisplayNextRound;
};

// Sets the text of the Label on the same object: either a localised text, which follows the language, or a literal.
// Initially, this is the text of the label's own key. Texts can contain effect tags; see TextMeshEffect.
class UILocLabelTextMesh : public Component {
public:
    void Set(LocStruct request);
    // Sets the values of the placeholders ([0], [1] and so on) in the current text.
    void SetSubstituteStrings(std::vector<LocSubstring> substrings);
    void SetTextDirectly(std::string_view text);

    Label& TextMesh();
    CulledTextResolutionChart GetCulledTextResolutionChart();

protected:
    void Awake() override;
    void OnEnable() override { UpdateScrolling(); }

    std::vector<AutoScrollSettings> _autoScrollSettings;

private:
    void Refresh();
    void LetGo();
    void Show(std::string_view text);
    bool IsTooLong();
    void UpdateScrolling();

    Ref<Label> _textMesh;
    Ref<TextScroller> _scroller;
    LocStruct _request;
    bool _isUsingLocString = false, _isShowing = false;
};
