/*
 * Connects Dear ImGui with the engine's input and drawing. The first frame creates a context and
 * the letter texture; each frame then feeds input, builds the content and lets ImGui compute its
 * draw lists, which Draw later turns into meshes. ImGui measures down from the top left while the
 * engine's y axis points up, so positions are flipped on the way in and out. ImGui has one current
 * context at a time, so each view selects its own before it works.
 */
#include "game/debug/console/ImGuiView.h"

#include "engine/graphics/Texture.h"
#include "engine/input/Clipboard.h"
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/text/FontFiles.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ReturnKey.h"
#include "engine/view/Screen.h"

#include <algorithm>
#include <cstring>
#include <imgui/imgui.h>

namespace rvx {

using namespace engine;

namespace {

/// ImGui needs small numbers for keys: their indexes in this list.
constexpr std::pair<ImGuiKey, int> Keys[] = {
    {ImGuiKey_Tab, Key::Tab},
    {ImGuiKey_LeftArrow, Key::Left},
    {ImGuiKey_RightArrow, Key::Right},
    {ImGuiKey_UpArrow, Key::Up},
    {ImGuiKey_DownArrow, Key::Down},
    {ImGuiKey_Home, Key::Home},
    {ImGuiKey_End, Key::End},
    {ImGuiKey_Delete, Key::Delete},
    {ImGuiKey_Backspace, Key::Backspace},
    {ImGuiKey_Enter, Key::Return},
    {ImGuiKey_Escape, Key::Escape},
    {ImGuiKey_A, 'a'},
    {ImGuiKey_C, 'c'},
    {ImGuiKey_V, 'v'},
    {ImGuiKey_X, 'x'},
    {ImGuiKey_Y, 'y'},
    {ImGuiKey_Z, 'z'},
};

void UseClipboard(ImGuiIO& io)
{
    io.GetClipboardTextFn = [](void*) {
        // ImGui gets a bare pointer and reads it after the function has returned, so the text must
        // outlive the call.
        static std::string text;
        text = Clipboard::Text();
        return text.c_str();
    };
    io.SetClipboardTextFn = [](void*, const char* text) { Clipboard::SetText(text); };
}

/// Converts a picture whose first row is at the top. In a Bitmap, it is at the bottom.
Bitmap Flipped(const unsigned char* pixels, int width, int height)
{
    Bitmap picture(width, height);
    // With a height of 4, row 0 goes to row 3. A pixel takes 4 bytes.
    for (int y = 0; y < height; ++y)
        std::memcpy(&picture.At(0, height - 1 - y), pixels + size_t(y) * width * 4, size_t(width) * 4);
    return picture;
}

MeshVertex Converted(const ImDrawVert& vertex, Vec2 topLeft)
{
    const ImVec4 color = ImGui::ColorConvertU32ToFloat4(vertex.col);
    // With the top left at y = 1000, a vertex at 30 lands at 970. The texture was flipped when it
    // was made, so its v coordinate is reversed too.
    return {{topLeft.x + vertex.pos.x, topLeft.y - vertex.pos.y},
            {vertex.uv.x, 1 - vertex.uv.y},
            {color.x, color.y, color.z, color.w}};
}

} // namespace

void ImGuiView::Begin()
{
    context = ImGui::CreateContext();
    ImGui::SetCurrentContext(context);
    ImGuiIO& io = ImGui::GetIO();
    // Without a file name, ImGui neither loads nor saves window settings.
    io.IniFilename = nullptr;
    // Tells ImGui at which index of KeysDown to look for a key. FeedInput fills that array by the
    // same indexes.
    for (int i = 0; i < int(std::size(Keys)); ++i)
        io.KeyMap[Keys[i].first] = i;
    UseClipboard(io);
    ChooseFont();
}

void ImGuiView::ChooseFont()
{
    ImGuiIO& io = ImGui::GetIO();
    // A 32nd of the shorter side, but at least 14: 1080 pixels give 33.75, rounded to 34, while
    // 320 pixels would give 10 and so get 14.
    letterSize = std::round(std::max(14.0f, std::min(Screen::Size().x, Screen::Size().y) / 32));
    // ImGui keeps only a pointer to the ranges until the texture is built, so this list must live
    // until GetTexDataAsRGBA32 below.
    ImVector<ImWchar> letterRanges;
    ImFontGlyphRangesBuilder ranges;
    ranges.AddRanges(io.Fonts->GetGlyphRangesVietnamese());
    ranges.AddRanges(io.Fonts->GetGlyphRangesCyrillic());
    ranges.BuildRanges(&letterRanges);
    if (!io.Fonts->AddFontFromFileTTF(FontFiles::Manrope().c_str(), letterSize, nullptr, letterRanges.Data))
        io.Fonts->AddFontDefault();
    // Multiplies the current sizes, so it may run only once per context. Letters of 14 pixels
    // leave them unchanged.
    ImGui::GetStyle().ScaleAllSizes(letterSize / 14);

    unsigned char* pixels = nullptr;
    int width = 0, height = 0;
    io.Fonts->GetTexDataAsRGBA32(&pixels, &width, &height);
    letters = MakeSprite(std::make_shared<Texture>(Flipped(pixels, width, height), "ImGui"));
}

void ImGuiView::OnFrame()
{
    if (!context)
        Begin();
    ImGui::SetCurrentContext(context);
    FeedInput();
    ImGui::NewFrame();
    Build();
    ImGui::Render();
}

void ImGuiView::FeedInput()
{
    Input& input = Input::Get();
    ImGuiIO& io = ImGui::GetIO();
    const Rect place = GetTransform().LocalRect();
    const Vec2 topLeft = Canvas::ScreenPoint(GetObject(), {place.x, place.Top()});
    const Vec2 size = place.Size();
    io.DisplaySize = {size.x, size.y};
    // Unscaled, so the view doesn't depend on the speed of game time. ImGui requires a step
    // greater than 0, hence the minimum.
    io.DeltaTime = std::max(Time::UnscaledDelta(), 0.0001f);

    // The mouse position alone only hovers; a press needs a touch. In the frame where a touch
    // ends, its position still counts, so ImGui sees the release at the right place.
    Vec2 pointer = Screen::FromWindow(input.MousePosition());
    bool isDown = false;
    if (!input.Touches().empty()) {
        const Touch& touch = input.Touches().front();
        pointer = touch.position;
        isDown = touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled;
    }
    io.MousePos = {pointer.x - topLeft.x, topLeft.y - pointer.y};
    io.MouseDown[0] = isDown;
    io.MouseWheel = input.WheelSteps();

    io.KeyCtrl = input.IsHeld(Key::LeftControl) || input.IsHeld(Key::RightControl);
    // WentDown also catches a key that was pressed and released within one frame.
    for (size_t i = 0; i < std::size(Keys); ++i)
        io.KeysDown[i] = input.IsHeld(Keys[i].second) || input.WentDown(Keys[i].second);
    io.AddInputCharactersUTF8(input.Typed().c_str());
    // The exchange stores the new state and returns the old one, so typing is started or stopped
    // only when the state changes. ImGui set its wish during the previous frame.
    if (io.WantTextInput != std::exchange(isTyping, io.WantTextInput))
        isTyping ? input.StartTyping({0, 0, size.x, size.y}) : input.StopTyping();
    ReturnKey::isTypedElsewhere = isTyping;
}

/// Keeps typed letters from pressing lanes. A play sets `keyFingers` again in each frame.
void ImGuiView::OnLateFrame()
{
    if (isTyping)
        Input::Get().keyFingers.clear();
}

void ImGuiView::OnDisabled()
{
    // A disabled view gets no more frames to notice that typing has ended, so it is ended here.
    if (std::exchange(isTyping, false))
        Input::Get().StopTyping();
    ReturnKey::isTypedElsewhere = false;
}

void ImGuiView::OnDestroyed()
{
    // Clearing the pointer matters: OnFrame and Draw use it to tell whether there is a context.
    if (context)
        ImGui::DestroyContext(std::exchange(context, nullptr));
}

void ImGuiView::Draw(Painter& painter)
{
    if (!context)
        return;
    ImGui::SetCurrentContext(context);
    // Null until a first Render has completed.
    const ImDrawData* data = ImGui::GetDrawData();
    if (!data)
        return;
    const Rect place = GetTransform().LocalRect();
    const Vec2 topLeft = Canvas::ScreenPoint(GetObject(), {place.x, place.Top()});
    std::vector<MeshVertex> vertices;
    for (int i = 0; i < data->CmdListsCount; ++i) {
        const ImDrawList& drawn = *data->CmdLists[i];
        vertices.clear();
        for (const ImDrawVert& vertex : drawn.VtxBuffer)
            vertices.push_back(Converted(vertex, topLeft));
        for (const ImDrawCmd& part : drawn.CmdBuffer) {
            const ImVec4& clip = part.ClipRect;
            // ImGui gives left, top, right and bottom; Rect takes left, bottom, width and height.
            // With the top left at (0, 1000), the clip 10, 20, 110, 70 becomes 10, 930, 100, 50.
            const Rect shown{topLeft.x + clip.x, topLeft.y - clip.w, clip.z - clip.x, clip.w - clip.y};
            DrawStyle style = painter.style;
            style.clip = &shown;
            // The indexes of a part count from its own VtxOffset, so it gets the vertices from
            // there on. The vertices are converted once per list and shared by its parts.
            painter.list.AddMesh(style, letters.get(), {}, std::span(vertices).subspan(part.VtxOffset),
                                 {drawn.IdxBuffer.Data + part.IdxOffset, part.ElemCount});
        }
    }
}

} // namespace rvx
