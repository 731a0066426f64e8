#pragma once

#include "cloud/social/SocialLoginAdapter.h"

// Facebook, for players who have signed in with it in the past.
class FBLoginAdapter final : public SocialLoginAdapter {
public:
    FBLoginAdapter();
    void CancelAuthorize() override;

private:
    void Report(Outcome outcome) const override;
};
