/// Base class of the managers that let triggers check in each frame whether they should fire. Triggers add themselves
/// when they become active and remove themselves when they become inactive.
#pragma once

#include "engine/object/Component.h"

#include <algorithm>
#include <vector>

namespace rvx {

template<class T> class BaseObjectUpdateManager : public engine::Component {
public:
    virtual void AddObject(engine::Ref<T> object)
    {
        if (std::find(objects.begin(), objects.end(), object) == objects.end())
            objects.push_back(object);
    }
    virtual void RemoveObject(engine::Ref<T> object)
    {
        auto found = std::find(objects.begin(), objects.end(), object);
        if (found == objects.end())
            return;
        if (visiting)
            found->Reset(); // removed after the loop, so that the others keep their positions
        else
            objects.erase(found);
    }

    void OnFrame() override = 0;

protected:
    /// Visits all objects in the order in which they were added. Objects may be added or removed meanwhile. New objects
    /// aren't visited before the next call.
    template<class F> void ForEachObject(F visit)
    {
        struct Visit {
            BaseObjectUpdateManager& manager;
            Visit(BaseObjectUpdateManager& manager) : manager(manager) { ++manager.visiting; }
            ~Visit()
            {
                if (--manager.visiting == 0)
                    std::erase_if(manager.objects, [](const engine::Ref<T>& object) { return !object; });
            }
        } visitOfAll(*this);
        for (size_t i = 0, count = objects.size(); i < count; ++i)
            if (engine::Ref<T> object = objects[i])
                visit(*object);
    }

    /// The number of calls of ForEachObject that are running. Each inner one was started by an object that the outer
    /// one visited.
    int Depth() const { return visiting; }

    std::vector<engine::Ref<T>> objects;

private:
    int visiting = 0;
};

} // namespace rvx
