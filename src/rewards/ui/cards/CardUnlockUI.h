#pragma once
#include "engine/animation/motions.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class ActiveCampaign;
class CardInstance;
class CardUI;
class UILocLabelTextMesh;

// Breaks the locks of cards that have become available, one for each tap (widget rewards/CardUnlock). The reward screen
// switches it on and runs it.
class CardUnlockUI : public Component {
public:
    Task<> StartSequence(std::vector<Ref<CardInstance>> unlockedCards, int townLevel);
    void OnTap();
    Callback<> OnFinished;

protected:
    Ref<UILocLabelTextMesh> townText;
    Ref<SceneObject> townGroup;
    Ref<CardUI> cardUI;
    Punch unlockAnim{.by = {1, 1, 1}, .seconds = 0.2, .vibrato = 10};

private:
    Task<> RevealUnlockedCard(Ref<CardInstance> card);

    Inject<ActiveCampaign> _activeCampaign;
    Motion _punch;
    bool _wasTapped = false;
};
