#pragma once

#include "cloud/social/SocialLoginAdapter.h"

class GoogleLoginAdapter final : public SocialLoginAdapter {
public:
    GoogleLoginAdapter();

private:
    void Report(Outcome outcome) const override;
};
