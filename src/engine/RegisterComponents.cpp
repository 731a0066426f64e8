/*
 * Fills the table of component types, pairing each engine class with the text name that templates
 * know it by. The Engine constructor calls this before it opens folders, sound or window, so the
 * types are known by the time a game builds its first scene on that engine. Nothing here creates a
 * component.
 */
#include "engine/RegisterComponents.h"

#include "engine/animation/Clip.h"
#include "engine/animation/Particles.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RenderTex.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "engine/text/FontCurve.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Dropdown.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/ImageForCollider.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LoopList.h"
#include "engine/widgets/PageView.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Scrollbar.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/UIButtonTool.h"

// One line for each type, ordered by folder.
void RegisterEngineComponents()
{
    // The name is plain text, not derived from the class. Renaming a C++ type therefore leaves
    // templates alone as long as the string stays, while changing the string changes what
    // templates have to say. A new engine component that templates should name needs its own line
    // here, and its header above.
    ComponentTypes::Register<ClipPlayer>("ClipPlayer");
    ComponentTypes::Register<ParticleSystem>("ParticleSystem");
    ComponentTypes::Register<Trail>("Trail");
    ComponentTypes::Register<AlphaGroup>("AlphaGroup");
    ComponentTypes::Register<Camera>("Camera");
    ComponentTypes::Register<RenderTex>("RenderTex");
    ComponentTypes::Register<SortingGroup>("SortingGroup");
    ComponentTypes::Register<SpriteRenderer>("SpriteRenderer");
    ComponentTypes::Register<FontCurve>("FontCurve");
    ComponentTypes::Register<Text>("Text");
    ComponentTypes::Register<Button>("Button");
    ComponentTypes::Register<Dropdown>("Dropdown");
    ComponentTypes::Register<FitContent>("FitContent");
    ComponentTypes::Register<Image>("Image");
    ComponentTypes::Register<ImageForCollider>("ImageForCollider");
    ComponentTypes::Register<InputField>("InputField");
    ComponentTypes::Register<LayoutElement>("LayoutElement");
    ComponentTypes::Register<LayoutGroup>("LayoutGroup");
    ComponentTypes::Register<LoopList>("LoopList");
    ComponentTypes::Register<Mask>("Mask");
    ComponentTypes::Register<PageView>("PageView");
    ComponentTypes::Register<ScrollView>("ScrollView");
    ComponentTypes::Register<Scrollbar>("Scrollbar");
    ComponentTypes::Register<Toggle>("Toggle");
    ComponentTypes::Register<UIButtonTool>("UIButtonTool");
    ComponentTypes::Register<UIRoot>("UIRoot");
}
