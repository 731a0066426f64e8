#include "common_ui/notices/UIPreGameTips.h"

#include "engine/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "framework/AppExtensions.h"
#include "framework/GameBundleManager.h"
#include "framework/LocalizationManager.h"

UIPreGameTips& UIPreGameTips::Instance()
{
    if (!instance)
        instance.reset(new UIPreGameTips);
    return *instance;
}

void UIPreGameTips::Unload()
{
    instance = nullptr;
}

void UIPreGameTips::TellOfDamage()
{
    Instance()
        .SetTitle({})
        .SetTips(LocalizationManager::GetLocalizationStr("UIPreGameTips_Damage"))
        .SetCenterButton(Application::Quit)
        .Show();
}

UIPreGameTips::UIPreGameTips()
    : transform(GameBundleManager::GetPrefab("UIPreGameTips")->Instantiate(Scene::Find("PopUp")))
{
    transform->SetActive(false);
    BindFace(*transform);
    for (Choice* choice : Choices())
        choice->button->Get<Button>()->clicked.Add([this, choice] {
            const Action chosen = Take(*choice);
            Hide();
            chosen();
        });
}

UIPreGameTips::~UIPreGameTips()
{
    if (transform)
        transform->Destroy();
}

UIPreGameTips& UIPreGameTips::SetLeftButton(Action onClick, std::string_view text)
{
    return MessageFace::SetLeftButton(
        std::move(onClick), AppExtensions::IsNullOrWhiteSpace(text) ? std::string_view() : text);
}

void UIPreGameTips::Show()
{
    transform->SetAsLastSibling();
    transform->SetActive(true);
}

void UIPreGameTips::Hide()
{
    transform->SetActive(false);
}
