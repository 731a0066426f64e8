#include "engine/text/FontCurve.h"

#include "engine/scene/Fields.h"

void FontCurve::Describe(Fields& field)
{
    field("radius", radius);
}
