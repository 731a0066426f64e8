#pragma once

#include "framework/SingleInstance.h"

// The mail box.
class MailManager : public SingleInstance<MailManager> {
public:
    MailManager()
        : SingleInstance(KeepFirst {})
    {
    }

    static bool IsOpenAble() { return false; }
    int GetNoReadCount() const { return 0; }
};
