#pragma once
#include <vector>

#include "presentation/effects/animators/AnimatorEventReceiver.h"

class DynamicMonoManager;

// Returns the receiver of the model's animation signals. If the model has none, this returns null, and logs an error in
// the name of `who`.
AnimatorEventReceiver* FindSignalReceiver(DynamicMonoManager& visual, std::string_view who);

// Listens to the signals of a model's animation clips.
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
