#include "common_ui/ImageLocalization.h"

#include "engine/scene/Fields.h"

void ImageLocalization::OnCreate() { }
void ImageLocalization::OnDestroy() { }

void ImageLocalization::Describe(Fields& field)
{
    field("key", key);
}
