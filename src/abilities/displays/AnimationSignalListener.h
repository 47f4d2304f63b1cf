#pragma once
#include <vector>

#include "presentation/effects/animators/AnimatorEventReceiver.h"

class DynamicMonoManager;

// Returns the component that receives the model's animation events. If there is none, logs an error and returns null.
// `who` is the caller's name for the log.
AnimatorEventReceiver* FindSignalReceiver(DynamicMonoManager& visual, std::string_view who);

// Listens for the animation events (signals) of a model.
//
//     AnimationSignalListener signals(*receiver);
//     signals.On(_settings.ResolveResultsSignal, [&] { result->Resolve(); });
//     co_await until([&] { return signals.Heard(_settings.SequenceCompleteSignal); });
class AnimationSignalListener : public LivingObject {
public:
    explicit AnimationSignalListener(AnimatorEventReceiver& receiver) {
        on(receiver.OnEventPlayed, [this](const AnimationEventID& signal) { _heard.push_back(signal.GetHashName()); });
        _receiver = &receiver;
    }
    ~AnimationSignalListener() override { end(); }

    template <class F>
    void On(const Asset<AnimationEventID>& signal, F action) {
        const AnimationEventID* wanted = signal.get();
        on(_receiver->OnEventPlayed, [wanted, action](const AnimationEventID& heard) {
            if (wanted && heard.GetHashName() == wanted->GetHashName()) action();
        });
    }
    bool Heard(const Asset<AnimationEventID>& signal) const {
        for (const int name : _heard) {
            if (signal && name == signal->GetHashName()) return true;
        }
        return false;
    }
    void ReportIfMissed(const Asset<AnimationEventID>& signal, std::string_view role, std::string_view who) const;

private:
    Ref<AnimatorEventReceiver> _receiver;
    std::vector<int> _heard;
};
