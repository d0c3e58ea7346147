/*
 * Builds a full-screen notice in code. SetData puts a canvas on its own object, then a black cover
 * that is also the button, then a text inside the cover. Each call adds new parts and removes
 * none, so one call per object is enough. GetRequest is independent of this and only passes its
 * arguments to the service.
 */
#include "game/menus/notices/FrcUpdt.h"

#include "engine/app/Analytics.h"
#include "engine/base/Log.h"
#include "engine/input/Links.h"
#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"
#include "engine/object/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/core/language/TextTranslator.h"

namespace rvx {

using namespace engine;

DESCRIBE(FrcUpdt) { RUNTIME(isOverlayShown) }

static Ref<Object> AddElement(Ref<Object> parent, const char* name, Vec2 size)
{
    const Ref<Object> element = CreateObject(name, parent);
    element->transform.MakeRect();
    element->transform.SetSize(size);
    return element;
}

void FrcUpdt::SetData(const BannerData& banner)
{
    LogInfo("Force update {}", ToJson(banner));
    const Ref<Canvas> canvas = GetObject().Add<Canvas>();
    // Puts the cover in front of canvases with a lower order.
    canvas->sortingOrder = 100;
    GetObject().Add<CanvasScaler>()->referenceResolution = {800, 600}; // makes the cover larger than any screen

    const Ref<Object> cover = AddElement(&GetObject(), "Cover", {2000, 2000});
    cover->Add<Image>()->SetColor({0, 0, 0, 1});
    // The handler keeps its own copy of the banner, because the click comes after SetData has
    // returned, when the reference may no longer be valid.
    cover->Add<Button>()->click.Add(this, [banner] {
        OpenLink(banner.url);
        Analytics::Design("BannerAds:Click-" + banner.adsId);
    });
    const Ref<Label> text = AddElement(cover, "Text", {500, 100})->Add<Label>();
    text->bestFit = true;
    text->SetText(Translated("Please download new version!!!"));
    isOverlayShown = true;
}

void FrcUpdt::GetRequest(std::string json, std::function<void(std::string)> success, std::function<void()> fail,
                         std::string backupObject)
{
    Start(this, service.Ask(std::move(json), std::move(success), std::move(fail), std::move(backupObject)));
}

} // namespace rvx
