#include "shell/LarkmoorLoader.h"

#include "framework/MessageCenter.h"
#include "shell/LarkmooreApp.h"
#include "shell/MessageName.h"

std::unique_ptr<App> LarkmoorLoader::CreateApp()
{
    return std::make_unique<LarkmooreApp>();
}

void LarkmoorLoader::OnApplicationFocus(bool hasFocus)
{
    MessageCenter::SendMessage(hasFocus ? MessageName::ON_GAME_RESUME : MessageName::ON_GAME_PAUSE);
}
