/*
 * Checks how singletons come into being, which instance wins and what survives a scene change.
 * NewestSingleton hands over to an instance added later, while OldestSingleton keeps the first and
 * removes later components. If none is registered, Instance looks in the scene before it creates
 * one. Instances can outlive a scene, so the fixture destroys them after each test.
 */
#include "game/core/Singleton.h"

#include "tests/engine/scene/Parts.h"

using namespace engine;
using namespace test;
using namespace rvx;

namespace test {

class Service : public NewestSingleton<Service> {
public:
    void Describe(Describer&);
    // Counts the calls of OnSingletonCreated: 1 if Instance made the object, 0 if the component
    // was found in the scene.
    int loaded = 0;

protected:
    void OnSingletonCreated() override { loaded++; }
};
DESCRIBE(Service) {}

class OldestService : public OldestSingleton<OldestService> {
public:
    void Describe(Describer&);
};
DESCRIBE(OldestService) {}

// Takes the list by value, so destroying the objects can't change what the loop runs over.
static void DestroyAllOf(auto found)
{
    for (auto& component : found)
        DestroyNow(&component->GetObject());
}

class Singletons : public WorldTest {
protected:
    // Runs before the base class is taken down, while the world can still destroy objects. Without
    // it the next test would start with an instance from this one.
    ~Singletons()
    {
        DestroyAllOf(FindAll<Service>());
        DestroyAllOf(FindAll<OldestService>());
    }
    static void SwitchScene()
    {
        World::Get().SwitchScene("Next", [] {});
        Frames();
    }

    LogLines log;
};

TEST_F(Singletons, TheFirstUseCreatesAnInstanceThatSurvivesSceneChanges)
{
    Service& service = Service::Instance();
    EXPECT_EQ(service.Name(), "(singleton) Service");
    EXPECT_EQ(log.Take(), "[Singleton] An instance of Service is needed in the scene, so '(singleton) Service' was "
                          "created with KeepAcrossScenes.\n");
    SwitchScene();
    // The same address and a count of 1 show that the instance was kept and not created a second
    // time.
    EXPECT_EQ(&Service::Instance(), &service);
    EXPECT_EQ(service.loaded, 1);
    EXPECT_EQ(log.Take(), "");

    // Destroy works only at the end of the frame. The old instance still takes up its memory, so a
    // new one can't have the same address by chance.
    Ref<Service> old(&service);
    Destroy(&service.GetObject());
    EXPECT_NE(&Service::Instance(), &*old)
        << "a destroyed instance must not be returned, not even before the frame ends";
}

TEST_F(Singletons, AnInstanceInTheSceneIsUsedAndKept)
{
    Ref<Object> object = CreateObject("toasts");
    object->SetActive(false);
    object->Add<Service>();
    object->SetActive(true);
    // The newer service replaces the registered one and is gone again.
    DestroyNow(&CreateObject("newer")->Add<Service>()->GetObject());
    EXPECT_EQ(&Service::Instance().GetObject(), &*object);
    // An instance that was found and not created gets no call of OnSingletonCreated.
    EXPECT_EQ(Service::Instance().loaded, 0);
    EXPECT_EQ(log.Take(), "[Singleton] Using instance already created: toasts\n");
    SwitchScene();
    EXPECT_TRUE(object);
}

TEST_F(Singletons, OfSeveralInTheSceneTheFirstIsUsedAndNoneIsKept)
{
    Ref<Object> first = CreateObject("first"), second = CreateObject("second");
    first->Add<Service>();
    second->Add<Service>();
    // Adding and removing a third service leaves none registered, which forces the search through
    // the scene.
    DestroyNow(&CreateObject("newest")->Add<Service>()->GetObject());
    EXPECT_EQ(&Service::Instance().GetObject(), &*first);
    EXPECT_TRUE(log.Take().starts_with("[Singleton] Something went really wrong  - there should never be"));
    SwitchScene();
    // With a single instance the search makes it last across scenes; with several, even the one in
    // use goes with the scene.
    EXPECT_FALSE(first || second);
}

TEST_F(Singletons, ANewerInstanceReplacesOnlyANewestSingleton)
{
    Service& early = Service::Instance();
    Ref<Service> late = CreateObject("late")->Add<Service>();
    EXPECT_EQ(&Service::Instance(), &*late);
    // Being replaced doesn't destroy the earlier service. It only stops being the one that
    // Instance returns.
    EXPECT_TRUE(early.IsAlive());

    OldestService& only = OldestService::Instance();
    EXPECT_EQ(only.Name(), "OldestService");
    Ref<Object> other = CreateObject("other");
    other->Add<OldestService>();
    // The surplus component is gone after a frame, but the object that carried it stays.
    Frames();
    EXPECT_TRUE(other);
    EXPECT_FALSE(other->Get<OldestService>());
    SwitchScene();
    EXPECT_EQ(&OldestService::Instance(), &only);
    EXPECT_EQ(FindAll<OldestService>().size(), 1u);
}

} // namespace test
