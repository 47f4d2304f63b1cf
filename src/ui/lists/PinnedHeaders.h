#pragma once
#include "ui/widgets/HeaderGroup.h"

class ScrollView;

// Keeps the header of the section that is being read at the top of the ScrollView beside it, until the next one pushes
// it out. Each header (InfoGroup) is a child of the window, so that it lies above the content, in which an empty child
// (ParentGroup) keeps its place. A header is seen while that place is switched on.
class PinnedHeaders : public Component {
public:
    void SetHeaders();  // gives them the looks of the campaign that is being played
    void UI_UpdateHeaders();

protected:
    void Awake() override;
    void LateUpdate() override { UI_UpdateHeaders(); }

    std::vector<HeaderGroup> allHeaders;  // from the top down
    float gap = 12;                       // between one that pushes and one that is pushed

private:
    Ref<ScrollView> _scrollView;
};
