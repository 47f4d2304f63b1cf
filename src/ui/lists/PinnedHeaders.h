#pragma once
#include "ui/widgets/HeaderGroup.h"

class ScrollView;

// Sticky section headers for the ScrollView on the same object: the current section's header stays at the top until the
// next header pushes it out.
//
// Each header (InfoGroup) is a child of the viewport, so that it is drawn over the content. An empty placeholder in the
// content (ParentGroup) reserves its position. The header is visible while the placeholder is active.
class PinnedHeaders : public Component {
public:
    void SetHeaders();  // applies the current campaign's style to the headers
    void UI_UpdateHeaders();

protected:
    void Awake() override;
    void LateUpdate() override { UI_UpdateHeaders(); }

    std::vector<HeaderGroup> allHeaders;  // from top to bottom
    float gap = 12;                       // distance between a header and the header that it pushes out

private:
    Ref<ScrollView> _scrollView;
};
