#pragma once
#include "engine/base/log.h"
#include "ui/panels/UIPanel.h"

// A mistake in one screen, or in who hears of it, must not leave it half open, nor hold up those that wait for it.
template <class Step>
void Attempt(const UIPanel& panel, Step step) {
    try {
        step();
    } catch (const std::exception& error) {
        logException(error, panel.PanelId().ToString());
    }
}
