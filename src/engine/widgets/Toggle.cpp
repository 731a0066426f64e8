#include "engine/widgets/Toggle.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"

void Toggle::SetOn(bool on)
{
    if (isOn == on)
        return;
    SetOnQuietly(on);
    valueChanged(on);
}

void Toggle::SetOnQuietly(bool on)
{
    isOn = on;
    if (mark)
        mark->SetActive(on);
}

void Toggle::OnPointerClick(const PointerEvent&)
{
    SetOn(!isOn);
}
void Toggle::OnEnable()
{
    SetOnQuietly(isOn);
}

void Toggle::Describe(Fields& field)
{
    field("isOn", isOn);
    field("mark", mark);
}
