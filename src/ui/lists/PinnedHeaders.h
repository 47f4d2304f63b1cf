#pragma once
#include "ui/widgets/HeaderGroup.h"

class ScrollView;

// Pins headers to the top of the ScrollView beside it: the header of the section that is being read stays in sight
// until the next header pushes it out. Each header (InfoGroup) is a child of the window, so that it lies above the
// content. An empty child of the content (ParentGroup) keeps the header's place, and the header is seen while that
// child is switched on.
class PinnedHeaders : public Component {
public:
    void SetHeaders();  // gives the headers the looks of the campaign that is being played
    void UI_UpdateHeaders();

protected:
    void Awake() override;
    void LateUpdate() override { UI_UpdateHeaders(); }

    std::vector<HeaderGroup> allHeaders;  // from the top down
    float gap = 12;                       // the distance between a header and the header that it pushes out

private:
    Ref<ScrollView> _scrollView;
};
