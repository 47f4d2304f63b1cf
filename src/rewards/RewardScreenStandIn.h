#pragma once
#include "engine/base/task.h"
#include "rewards/api/RewardScreenMessages.h"

// There is no reward screen yet. Whoever waits for it goes on in the next frame.
class RewardScreenStandIn : public Living {
public:
    RewardScreenStandIn() {
        on([this](const UIShowMultiRewardPopupEvent& request) { run(Finish(request.OnFinished)); });
    }

private:
    Task<> Finish(Callback<> onFinished) {
        co_await nextFrame();
        onFinished();
        publish(OnMultiRewardPopupClosedEvent());
    }
};
