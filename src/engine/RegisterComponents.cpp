#include "engine/RegisterComponents.h"

#include "engine/animation/Clip.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Graphic.h"

// One line for each type, ordered by folder.
void RegisterEngineComponents()
{
    ComponentTypes::Register<ClipPlayer>("ClipPlayer");
    ComponentTypes::Register<AlphaGroup>("AlphaGroup");
    ComponentTypes::Register<Camera>("Camera");
    ComponentTypes::Register<SortingGroup>("SortingGroup");
    ComponentTypes::Register<SpriteRenderer>("SpriteRenderer");
    ComponentTypes::Register<Image>("Image");
    ComponentTypes::Register<Mask>("Mask");
}
