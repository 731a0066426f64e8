/*
 * Hands its radius to the Text on its own node when enabled, and sets that back to 0 when
 * disabled.
 */
#include "engine/text/FontCurve.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"
#include "engine/text/Text.h"

void FontCurve::OnEnable()
{
    if (Text* text = GetNode().Get<Text>())
        text->SetBendRadius(radius);
}

void FontCurve::OnDisable()
{
    if (Text* text = GetNode().Get<Text>())
        text->SetBendRadius(0);
}

void FontCurve::Describe(Fields& field)
{
    field("radius", radius);
}
