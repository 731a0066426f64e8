#include "engine/core/Log.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "ui/Agile.h"
#include "ui/UIAgileObject.h"

#include <stdexcept>
#include <utility>

UIAgileObject& UIAgileObject::OpenStartTrigger()
{
    if (!startTriggers)
        startTriggers = std::make_shared<TriggerLists>();
    openTriggers = &startTriggers->emplace_back();
    return *this;
}

UIAgileObject& UIAgileObject::OpenEndTrigger()
{
    if (!endTriggers)
        endTriggers = std::make_shared<TriggerLists>();
    openTriggers = &endTriggers->emplace_back();
    return *this;
}

UIAgileObject& UIAgileObject::SetTrigger(std::string_view agileName, Node* target, bool isMain)
{
    return SetTrigger({ std::string(agileName), target, isMain });
}

UIAgileObject& UIAgileObject::SetTrigger(TriggerItem item)
{
    if (!openTriggers)
        throw std::logic_error("调用SetTrigger前,必须调用OpenStartTrigger() 或者 OpenEndTrigger()");
    openTriggers->push_back(std::move(item));
    return *this;
}

// The next list plays. Those after it wait for this object's next start or end, or for that of a main target.
void UIAgileObject::FireNext(std::shared_ptr<TriggerLists> UIAgileObject::*lists)
{
    const std::shared_ptr<TriggerLists> queue = this->*lists;
    if (!queue || queue->empty())
        return;
    const std::vector<TriggerItem> items = std::move(queue->front());
    queue->pop_front();
    for (const TriggerItem& item : items) {
        UIAgileObject* target = PrepareTarget(item.TriggerTarget, item.Agile);
        if (!target)
            continue;
        if (item.IsMain && !queue->empty())
            target->*lists = queue;
        target->EnableRepeat().Play(item.Agile);
    }
}

void UIAgileObject::FireAll(
    const std::vector<std::string>& objects, const std::vector<std::string>& agiles, int count)
{
    for (std::size_t i = 0; i < static_cast<std::size_t>(count) && i < objects.size() && i < agiles.size();
         ++i) {
        Node* node = Scene::Find(objects[i]);
        if (!node)
            Log::ErrorOnce(fmt::format("{} could no found trigger object:{}", step->name, objects[i]));
        else if (UIAgileObject* target = PrepareTarget(node, agiles[i]))
            target->EnableRepeat().Play(agiles[i]);
    }
}

// Null when the object is not to be seen.
UIAgileObject* UIAgileObject::PrepareTarget(Node* target, std::string_view agileName)
{
    if (!target || !target->IsActiveInHierarchy())
        return nullptr;
    auto* object = target->GetOrAdd<UIAgileObject>();
    object->ResetOriginal()
        .OnTriggerComplete(now.onTriggerComplete)
        .OnAllComplete([tell = now.onTriggerComplete, name = std::string(agileName)] { tell(name); });
    return object;
}
