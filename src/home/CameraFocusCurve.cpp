#include "home/CameraFocusCurve.h"

#include "engine/scene/Fields.h"

void CameraFocusCurve::Describe(Fields& field)
{
    field("focusDuration", focusDuration);
    field("focusCurve", focusCurve);
    field("backDuration", backDuration);
    field("backCurve", backCurve);
}
