/*
 * Switches objects on and off when told to, by activation, at random or after a click.
 * OneTimeClick alone keeps its state in the stored settings; the others act only on the objects of
 * the running scene.
 */
#include "game/ui/enable/ObjectDisplayController.h"

#include "engine/base/Random.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "engine/object/Routine.h"

namespace rvx {

using namespace engine;

DESCRIBE(ObjectDisplayController)
{
    FIELDS(listObjectsEnable, listObjectsDisable)
    CALLABLE(Show, Hide)
}
DESCRIBE(RandomEnable)
{
    FIELDS(objects, timeDelays)
    CALLABLE(RandomEnableObject, RandomEnableObjectDelay)
}
DESCRIBE(OneTimeClick)
{
    FIELDS(key)
    CALLABLE(Click, ResetClick)
}
DESCRIBE(HideOnDisable) {}

void ObjectDisplayController::Apply(bool isShown)
{
    for (const Ref<Object>& object : listObjectsEnable)
        if (object)
            object->SetActive(isShown);
    for (const Ref<Object>& object : listObjectsDisable)
        if (object)
            object->SetActive(!isShown);
}

void RandomEnable::RandomEnableObject()
{
    const int chosen = SharedRandom().Int(0, int(objects.size()));
    for (int i = 0; i < int(objects.size()); ++i)
        objects[size_t(i)]->SetActive(i == chosen);
}

static Routine ShowAfter(Ref<Object> object, float seconds)
{
    co_await Seconds(seconds);
    object->SetActive(true);
}

// The chosen object isn't touched until its delay ends. Delays belong to objects by index: with
// three objects and the delays 1 and 2, the third one gets 0.
void RandomEnable::RandomEnableObjectDelay()
{
    const size_t chosen = size_t(SharedRandom().Int(0, int(objects.size())));
    for (size_t i = 0; i < objects.size(); ++i)
        if (i != chosen)
            objects[i]->SetActive(false);
        else
            Start(this, ShowAfter(objects[i], i < timeDelays.size() ? timeDelays[i] : 0));
}

// A missing setting reads as 1 and shows the object; Click stores 0, which hides it from then on.
// Objects that have no key but the same name share one setting.
void OneTimeClick::OnStarted()
{
    if (key.empty())
        key = Name();
    GetObject().SetActive(StoredSettings().GetInt(key, 1) > 0);
}

void OneTimeClick::Click()
{
    StoredSettings().SetInt(key, 0);
    GetObject().SetActive(false);
}

void OneTimeClick::ResetClick() { StoredSettings().Erase(key); }

} // namespace rvx
