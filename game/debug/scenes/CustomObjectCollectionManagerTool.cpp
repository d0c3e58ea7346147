/*
 * Turns the objects of a collection into PNG files by showing a copy of each on the screen and
 * cutting out the pixels around it. MakeListHealthBarAvatar prepares the folders and starts a
 * chain of routines: MakeListAvatar walks the collection, MakeAvatars loads an entry, MakeAvatar
 * sets up the copy and Capture writes the picture. Each routine awaits the next, so the copies
 * appear one after another in the same place. Failed folders and files are logged, and the run
 * continues.
 */
#include "game/debug/scenes/CustomObjectCollectionManagerTool.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/view/Display.h"
#include "game/core/CommonUtils.h"
#include "game/play/hud/HealthBar.h"
#include "game/ui/animation/ShowAnimation.h"

namespace rvx {

using namespace engine;

DESCRIBE(CustomObjectCollectionManagerTool)
{
    FIELDS(listHealthBars, hudContainer)
    CALLABLE(MakeListHealthBarAvatar)
}

static const std::string ResourceFolder = "Assets/Resources/";

void CustomObjectCollectionManagerTool::CreateResourceFolders(const std::string& name)
{
    // `part` brings its own slash, which gives "Assets/Resources/healthbars/items", for example. A
    // failure does not stop the remaining folders.
    for (const char* part : {"/items", "/prefabs", "/avatars"})
        if (const Outcome made = CreateFolder(ResourceFolder + name + part); !made)
            LogError("{}", made.Message());
}

void CustomObjectCollectionManagerTool::MakeListHealthBarAvatar()
{
    CreateResourceFolders("healthbars");
    // The path ends with a slash because MakeAvatar appends the id and ".png" directly.
    Start(this, MakeListAvatar(listHealthBars, ResourceFolder + "healthbars/avatars/"));
}

// The path is taken by value, as in the routines below: a routine outlives the expression that
// started it, so a reference to a temporary string would dangle.
Routine CustomObjectCollectionManagerTool::MakeListAvatar(CollectionRef collection, std::string subFolder)
{
    // Shows `hudContainer` again when the routine ends, even if it is stopped.
    const std::shared_ptr<void> showHud(nullptr, [hud = hudContainer](void*) {
        // A shared_ptr calls its deleter even for a null pointer, so this runs when the routine's
        // frame is destroyed. The lambda holds its own copy of the reference.
        if (hud)
            hud->SetActive(true);
    });
    if (hudContainer)
        hudContainer->SetActive(false);
    co_await Seconds(0.5f);
    // A missing collection counts as empty: the HUD is hidden for half a second and nothing is
    // pictured.
    const size_t count = collection ? collection->Count() : 0;
    for (size_t i = 0; i < count; ++i)
        if (collection->Item(i))
            co_await MakeAvatars(collection->Item(i), subFolder);
}

Routine CustomObjectCollectionManagerTool::MakeAvatars(AssetRef<CustomObjectResource> resource, std::string subFolder)
{
    LogInfo("Start make avatar for object :: {}", resource->Id());
    Routine load = resource->LoadRoutine(this);
    // Stepped by hand instead of awaited, so that each yielded item can be examined. Loading
    // pauses while a picture is taken, because the next Step comes after MakeAvatar has ended.
    while (load.Step()) {
        const Item step = load.Current();
        const LoadedAssetResult* result = step.As<LoadedAssetResult>();
        // A loaded object is pictured. A result without a value or a load marker waits one frame,
        // and other items are passed on to whatever runs this routine.
        if (result && result->Value)
            co_await MakeAvatar(result->Value, resource->Id(), subFolder);
        else if (result || step.As<LoadYieldMarker>())
            co_await NextFrame();
        else
            co_yield step;
    }
}

Routine CustomObjectCollectionManagerTool::MakeAvatar(ObjectRef loaded, std::string id, std::string subFolder)
{
    const ObjectRef copy = Instantiate(loaded, &GetObject());
    CommonUtils::RemoveComponent<ShowAnimation>(copy);
    copy->transform.SetLocalScale({1, 1, 1});
    // Puts the copy exactly on this component's object, whose place Capture uses as the middle of
    // the picture.
    copy->transform.SetLocalPosition({});
    copy->SetActive(true);
    if (Ref<HealthBar> bar = copy->Get<HealthBar>())
        bar->Init();
    if (const ObjectRef shade = copy->Find("Shade"))
        shade->SetActive(false); // only needed in front of a stage
    co_await Seconds(0.5f);
    co_await Capture(copy, subFolder + id + ".png", 900, 340);
    co_await Seconds(1);
    LogInfo("Make avatar for {} COMPLETED!", id);
    // The copy must stay until Capture has read the screen, and must be gone before the next one
    // appears in the same place.
    DestroyNow(copy);
    co_await Seconds(0.5f);
}

/// Returns the part of the screen that begins at `left` and `bottom`. Pixels outside the screen stay empty.
static Bitmap CutOut(const Bitmap& screen, int left, int bottom, int width, int height)
{
    Bitmap picture(width, height);
    // The bounds skip rows outside the screen. With `bottom` at -20, rows 0 to 19 stay empty and
    // row 20 takes screen row 0. With `bottom` at 900 on a screen 1080 high, copying stops after
    // 180 rows.
    for (int y = std::max(0, -bottom); y < std::min(height, screen.Height() - bottom); ++y)
        for (int x = std::max(0, -left); x < std::min(width, screen.Width() - left); ++x)
            picture.At(x, y) = screen.At(left + x, bottom + y);
    return picture;
}

Routine CustomObjectCollectionManagerTool::Capture(ObjectRef object, std::string savePath, int width, int height)
{
    // Whole halves keep the object centred, so an odd size loses one pixel: 901 becomes 900. For
    // 900 by 340 around (960, 540), the cut begins at (510, 370).
    const int halfWidth = width / 2, halfHeight = height / 2;
    const Vec3 middle = object->transform.Position();
    // Waits until the frame is finished, so that the screen holds the copy when it is read.
    co_await EndOfFrame();
    Display* display = Display::Current();
    if (!display) {
        LogError("Nothing is drawn, so there is no picture {}", savePath);
        co_return;
    }
    if (!display->draws) // drive scripts only draw the frames that they need
        display->DrawFrame();
    const Bitmap picture = CutOut(display->ReadScreen(), int(middle.x) - halfWidth, int(middle.y) - halfHeight,
                                  2 * halfWidth, 2 * halfHeight);
    if (const Outcome written = picture.WritePng(savePath); !written)
        LogError("{}", written.Message());
}

} // namespace rvx
