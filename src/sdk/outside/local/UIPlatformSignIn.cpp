#include "sdk/outside/local/UIPlatformSignIn.h"

#include "ui/UIWindowManager.h"

void UIPlatformSignIn::OnCreate()
{
    for (const std::string name : { "Anna", "Ben", "Mika", "Late", "Never", "Fail", "Cancel" })
        AddClickEvent(name, [this, name] {
            UIWindowManager::Instance()->Hide(this);
            onAnswer(name);
        });
}
