// Serves the game's art as PNG, such as /art/covers/storm-kite.png. Pictures that only this server shows are in
// tests/server/art.
#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "tests/server/TestServer.h"

#include <cmath>
#include <httplib.h>
#include <librsvg/rsvg.h>

namespace test {

namespace {

// Draws the game's SVG files as PNG at the moment they are asked for. AnswerPicture takes the name
// from the route's pattern, looks for an SVG of that name in two folders and gives its text to
// ToPng, where librsvg draws it on a cairo surface. Nothing is cached, so a changed SVG shows at
// the next request.
template<class T, auto Release> using Held = std::unique_ptr<T, decltype([](T* object) { Release(object); })>;

std::string ToPng(const std::string& svg)
{
    Held<RsvgHandle, g_object_unref> picture(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), nullptr));
    gboolean hasWidth, hasHeight, hasBox;
    RsvgLength width, height;
    RsvgRectangle box;
    rsvg_handle_get_intrinsic_dimensions(picture.get(), &hasWidth, &width, &hasHeight, &height, &hasBox, &box);
    const RsvgRectangle area{0, 0, box.width, box.height};
    // A surface has whole pixels: a box of 100.5 by 40 gives 101 by 40, as rounding down would cut
    // off the edge.
    Held<cairo_surface_t, cairo_surface_destroy> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(std::ceil(box.width)), int(std::ceil(box.height))));
    Held<cairo_t, cairo_destroy> context(cairo_create(surface.get()));
    rsvg_handle_render_document(picture.get(), context.get(), &area, nullptr);
    std::string png;
    // cairo hands over the PNG in pieces. It takes a plain C function, so the lambda can't capture
    // `png` and gets it through `out`.
    auto append = [](void* out, const unsigned char* bytes, unsigned count) {
        static_cast<std::string*>(out)->append(reinterpret_cast<const char*>(bytes), count);
        return CAIRO_STATUS_SUCCESS;
    };
    cairo_surface_write_to_png_stream(surface.get(), append, &png);
    return png;
}

void AnswerPicture(TestServer&, const httplib::Request& asked, httplib::Response& answer)
{
    // The server's own folder comes first, so its picture wins over one of the same name in the
    // game's content.
    for (const char* folder : {"/tests/server/art/", "/content/art/"})
        if (auto svg = engine::ReadTextFile(engine::SourceFolder() + folder + asked.matches[1].str() + ".svg"))
            return answer.set_content(ToPng(*svg), "image/png");
    answer.status = 404;
}

const bool added = TestServer::Add({{"GET", "/art/([a-z0-9/-]+)\\.png", AnswerPicture}});

} // namespace

} // namespace test
