#include "home/room/BuildEffectMaker.h"

#include "engine/scene/Fields.h"

void BuildEffectMaker::PlayEffect(Node*) const { }

void BuildEffectMaker::Describe(Fields& field)
{
    field("effectList", effectList);
}
