#pragma once

#include "event_boards/TimeMergeLogic.h"
#include "event_boards/TimeMergeSettingData.h"
#include "ui/StateUI.h"
#include "ui/UIPopUp.h"

// A window of the timed game, which runs while it is shown.
template <class Base> class TimeMergeWindow : public Base {
protected:
    static TimeMergeLogic& Game() { return *TimeMergeLogic::Instance(); }
    static const TimeMergeSettingData& Settings() { return *TimeMergeSettingData::Instance; }
    // Some parts are the challenge's, others the usual game's.
    void ShowMode(std::string_view usual, std::string_view challenge) const
    {
        this->template Find<Node>(usual)->SetActive(!Game().challengeMode);
        this->template Find<Node>(challenge)->SetActive(Game().challengeMode);
    }
};
