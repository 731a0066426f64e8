/*
 * Writes the stored colour to the listed pictures at every late update, whether or not it has
 * changed.
 */
#include "ui/RawImageColor.h"

#include "engine/scene/Fields.h"
#include "engine/widgets/Graphic.h"

void RawImageColor::OnLateUpdate()
{
    for (Image* image : images)
        image->SetColor(color);
}

void RawImageColor::Describe(Fields& field)
{
    field("images", images);
    field("color", color);
}
