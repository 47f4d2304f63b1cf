#pragma once

struct UITreatBoxOpenedEvent {};
struct UITreatBoxAppliedEvent {};
