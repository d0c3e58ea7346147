/// Loads scenes by name: the files in content/scenes.
///
///     auto load = LoadSceneAsync("Play", false);   // the current scene continues
///     ...
///     load->allowActivation = true;                // switches at the end of the frame in which everything is loaded
#pragma once

#include "engine/object/Routine.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Preload;
class SceneBuild;

class SceneLoad : public Operation {
public:
    SceneLoad(std::string name, bool allowActivation);
    ~SceneLoad();

    const std::string name;
    bool allowActivation;

    /// Returns true if the scene is active or the load was cancelled.
    bool IsDone() const override { return stage >= Stage::Active; }
    /// Returns true if another scene was requested meanwhile, or if there is no such scene.
    bool IsCancelled() const { return stage == Stage::Cancelled; }
    float Progress() const; ///< 0 to 1; 1 if only the switch is left

private:
    friend std::shared_ptr<SceneLoad> LoadSceneAsync(std::string_view, bool);
    friend void LoadScene(std::string_view);
    enum class Stage : uint8_t { Reading, Building, Ready, Switching, Active, Cancelled };

    static void AdvancePending();
    static void Discard();
    void Advance();
    void Switch();

    Stage stage = Stage::Reading;
    std::shared_ptr<Preload> files;
    std::unique_ptr<SceneBuild> build;
};

/// Switches to another scene at the end of the frame; the calling code continues. The name of the active scene reloads
/// it. If several scenes are requested, only the newest one counts; an older request that is still pending is
/// cancelled.
void LoadScene(std::string_view name);
std::shared_ptr<SceneLoad> LoadSceneAsync(std::string_view name, bool allowActivation = true);
bool SceneExists(std::string_view name);

/// Registers a function that runs once, before the first scene and before the services are created. Services are the
/// children of the template "Services", which are kept when the scene changes. May be called before main:
/// `static const bool registered = BeforeFirstScene(Bootstrap);`
bool BeforeFirstScene(std::function<void()> run);

} // namespace engine
