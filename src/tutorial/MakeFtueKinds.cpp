#include "tutorial/MakeFtueKinds.h"

#include "framework/TypeName.h"
#include "tutorial/Triggers.h"
#include "tutorial/steps/BoardSteps.h"
#include "tutorial/steps/Pauses.h"
#include "tutorial/steps/Showing.h"
#include "tutorial/steps/TapSteps.h"

#include <concepts>
#include <fmt/format.h>

namespace {
class PlainKindOfTrigger final : public IFtueTrigger {
public:
    explicit PlainKindOfTrigger(PlainTrigger condition)
        : holds(condition)
    {
    }
    bool Validate() const override { return holds(); }

private:
    PlainTrigger holds;
};

// Does something and goes on at once.
class ImmediateStep final : public IFtueBehaviour {
public:
    explicit ImmediateStep(std::function<void()> what)
        : run(std::move(what))
    {
    }
    void Execute(Action goOn) override
    {
        run();
        goOn();
    }

private:
    std::function<void()> run;
};

template <class Base, class Kind> std::unique_ptr<Base> Make(const Json& element)
{
    auto made = element.get<Kind>();
    if constexpr (std::derived_from<Kind, Base>)
        return std::make_unique<Kind>(std::move(made));
    else
        return std::make_unique<ImmediateStep>([made = std::move(made)] { made.Run(); });
}

// The one of these kinds that has the name, or null.
template <class Base, class... Kinds>
std::unique_ptr<Base> MakeOneOf(const std::string& kind, const Json& element)
{
    std::unique_ptr<Base> made;
    ((kind == TypeName<Kinds>() && (made = Make<Base, Kinds>(element))) || ...);
    return made;
}

template <class Base> std::unique_ptr<Base> OrFail(std::unique_ptr<Base> made, const std::string& kind)
{
    if (!made)
        throw std::runtime_error("there is no " + kind);
    return made;
}
}

std::unique_ptr<IFtueTrigger> MakeFtueTrigger(const Json& element)
{
    const std::string kind = element.at("kind");
    if (const PlainTrigger plain = FindPlainTrigger(kind))
        return std::make_unique<PlainKindOfTrigger>(plain);
    return OrFail(MakeOneOf<IFtueTrigger, UITrigger, ItemUnlockTrigger, EnterRoomTrigger,
                      UnlockFurnitureTrigger, UnlockFurnitureTriggerAB, GameChapterTrigger>(kind, element),
        kind);
}

std::unique_ptr<IFtueBehaviour> MakeFtueBehaviour(const Json& element)
{
    const std::string kind = element.at("kind");
    if (kind == "FTUESeparator")
        return nullptr;
    if (const PlainStep plain = FindPlainStep(kind))
        return std::make_unique<ImmediateStep>(plain);
    return OrFail(
        MakeOneOf<IFtueBehaviour, DelayFrame, WaitIfGlobalFlowRunning, WaitForWindows, ShowDialog, UpdateMask,
            ShowMask, UpdateMaskFurniture, ShowMaskForTaskItem, ShowDragFinger, ShowClickFinger,
            ShowClickFingerFurniture, ShowFtueDialog, ShowFtueDialogAB, PopTutorial, WaitingClick,
            WaitingClickTask, WaitingClickFurniture, StopTaskLoopAgile, WaitingMerge, WaitingDoubleClickItem,
            WaitingSelectMergeItem, WaittingGenerate, DragItemToBag, WaitingSelectBagGrid>(kind, element),
        kind);
}
