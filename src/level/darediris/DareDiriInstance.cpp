#include "level/darediris/DareDiriInstance.h"

#include "level/api/DareDiriMessages.h"
#include "level/darediris/DareDiriModel.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/darediris/GlobalDareDiriSettings.h"

DareDiriInstance::DareDiriInstance(const Saved<DareDiriData>& stateData, DareDiriModel* model,
                                   DareDirisFactory& factory)
    : MovableMarkerInstanceBase(model), _stateData(stateData), _factory(factory) {
    if (!model) return;
    model->OnPickedUp = callback(&DareDiriInstance::OnPickedUp);
    model->OnPutDown = callback(&DareDiriInstance::OnPutDown);
}

DareDiriModel* DareDiriInstance::BombModel() const { return static_cast<DareDiriModel*>(Model()); }

float DareDiriInstance::LerpSpeed() const { return _factory.Settings().LerpAnimationDuration; }

double DareDiriInstance::ExplosiveDamage() const { return _factory.GetExplosiveDamageAtLevel(LevelIndex()); }

void DareDiriInstance::IncrementLevel() {
    ++_stateData->LevelIndex;
    RefreshLevel(true);
}

void DareDiriInstance::RefreshLevel(bool levelUp) {
    if (Model()) BombModel()->RefreshLevel(levelUp);
}

void DareDiriInstance::SetMergeHovering(bool hovering) {
    if (Model()) BombModel()->ShowMergePartnerAbove(hovering);
}

Task<> DareDiriInstance::RunExplosionAnim() {
    if (Model()) co_await BombModel()->RunExplosionAnim();
}

Task<> DareDiriInstance::RunAfterExplosionAnim() {
    if (Model()) co_await BombModel()->RunAfterExplosionAnim();
}

void DareDiriInstance::OnPickedUp() {
    BlockInput();
    publish(DareDiriPickedUpByPlayerEvent{Id()});
}

void DareDiriInstance::OnPutDown(MovableMarkerInstanceBase* partner) {
    if (partner) publish(MergeDareDirisAnalyticEvent{this, static_cast<DareDiriInstance*>(partner)});
    publish(DareDiriReleasedFromPlayerTouchEvent{Id(), partner != nullptr});
    UnBlockInput();
}

GridVector DareDiriInstance::AskWhereToLand(GridVector cell) {
    publish(DareDiriMovementPreprocessorEvent{Id(), cell, callback([&cell](GridVector better) { cell = better; })});
    return cell;
}

void DareDiriInstance::Land(Vec3 finger, GridVector cell, MovableMarkerInstanceBase* partner) {
    SetModelPosition(cell);
    publish(DareDiriMovedFromUserInputEvent{Id(), finger, ToGridVector(finger), cell, false,
                                            static_cast<DareDiriInstance*>(partner)});
}
