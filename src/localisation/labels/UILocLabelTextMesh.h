#pragma once
#include "engine/scene/scene.h"
#include "localisation/LocStruct.h"
#include "localisation/labels/AutoScrollSettings.h"

class Label;
class TextScroller;

// A text that may be too long for its label, and how to show it in two steps.
struct CulledTextResolutionChart {
    std::string FullTextToBeDisplayed, TextThatWasDisplayed;
    std::string SuggestedTextToDisplayThisRound, SuggestedTextToDisplayNextRound;
};

// Chooses the text of the Label on the same object. That is a text in the player's language, or one that needs no
// translation. At first, it is the text for the label's own key. Texts may have effect tags; see TextMeshEffect.
class UILocLabelTextMesh : public Component {
public:
    void Set(LocStruct request);
    // Sets the parts that take the place of [0], [1] and so on in the present text.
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
