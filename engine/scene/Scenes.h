/// Scenes by name: the files in content/scenes.
///
///     auto load = LoadSceneAsync("Play", false);   // the present scene goes on
///     ...
///     load->allowActivation = true;                // the switch comes at the end of the frame in which all is there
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

    /// The scene is active, or never will be.
    bool IsDone() const override { return stage >= Stage::Active; }
    /// Another load was asked for meanwhile, or there is no such scene.
    bool IsCancelled() const { return stage == Stage::Cancelled; }
    float Progress() const; ///< 0 to 1; 1 when only the switch is missing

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

/// Takes effect at the end of the frame: the calling code runs on. The active scene's own name loads it afresh.
/// Of several requests only the newest counts; an older one that is still pending is cancelled.
void LoadScene(std::string_view name);
std::shared_ptr<SceneLoad> LoadSceneAsync(std::string_view name, bool allowActivation = true);
bool SceneExists(std::string_view name);

/// Runs once, before the first scene and before the services: the children of the template "Services", which are kept
/// across all scenes. May stand before main: `static const bool registered = BeforeFirstScene(Bootstrap);`
bool BeforeFirstScene(std::function<void()> run);

} // namespace engine
