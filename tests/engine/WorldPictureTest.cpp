/*
 * Draws small scenes offscreen through Program::DrawFrame and compares single pixels, or the time
 * handed to a Drawable, with what is expected. The fixture restarts the loop, fits the Screen to
 * the renderer and sets up a camera over a green background; tests then add sprites or figures and
 * change them between looks. Green therefore means that nothing covers a pixel.
 */
#include <gtest/gtest.h>

#include "engine/app/Program.h"
#include "engine/app/Screen.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/WorldView.h"
#include "engine/loop/Loop.h"
#include "engine/world/Camera.h"
#include "engine/world/FigureRenderer.h"
#include "engine/world/SpriteRenderer.h"

namespace {
// 100 x 100 pixels that show 4 x 4 units around the origin.
class WorldPicture : public testing::Test {
protected:
    WorldPicture() {
        Loop::Restart();
        Screen::SetSize(renderer.Size());
        camera = &Add<Camera>({0, 0, 10});
        // This is half the height of the view: 4 units over 100 pixels make 25 pixels a unit.
        camera->orthographicSize = 2;
        camera->backgroundColor = {0, 1, 0, 1};
    }
    ~WorldPicture() override {
        Loop::Restart();
        // The size is shared state, so it is put back for whatever runs next.
        Screen::SetSize({1280, 720});
    }

    template <class T>
    static T& Add(Vec3 place) {
        SceneObject& object = SceneObject::Create("thing");
        object.SetPosition(place);
        return object.AddComponent<T>();
    }
    // Two units wide and high: red on the left, blue on the right.
    static SpriteRenderer& AddFlag(Vec3 place) {
        Picture picture(2, 2);
        // Column i % 2 also picks the channel: 0 (red) on the left, 2 (blue) on the right. Channel
        // 3 makes the pixel opaque.
        for (int i = 0; i < 4; i++)
            picture.At(i % 2, i / 2)[i % 2 * 2] = picture.At(i % 2, i / 2)[3] = 255;
        auto& sprite = Add<SpriteRenderer>(place);
        sprite.texture = Texture::FromImage(picture, {.smooth = false});
        sprite.pixelsPerUnit = 1;
        return sprite;
    }
    // Draws a new frame on each call, so a change made just before shows up. The result is packed
    // as 0xRRGGBB, without alpha.
    uint32_t Seen(int x, int y) {
        Program::DrawFrame(renderer);
        Picture picture = renderer.ReadPicture();
        const uint8_t* pixel = picture.At(x, y);
        return uint32_t(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
    }

    static constexpr uint32_t red = 0xFF0000, green = 0x00FF00, blue = 0x0000FF;
    // Built before the constructor's body runs, which already asks for its size.
    Renderer renderer{{.display = Display::offscreen, .width = 100, .height = 100, .shaders = {}}};
    Camera* camera;
};

class TimeKeeper : public Drawable {
    COMPONENT(TimeKeeper, Drawable)
    void Draw(WorldView& view, const Camera&) override { seen = view.time; }
    float seen = 0;
};
REGISTER_COMPONENT(TimeKeeper)
}  // namespace

TEST_F(WorldPicture, TheWindBlowsEvenlyAfterHours) {
    auto& keeper = Add<TimeKeeper>({});
    // 200 seconds at factor 100 bring the game clock to about 20000.
    Clock::SetFactor("test", 100);
    Loop::Run(200);
    Clock::SetFactor("test", 1);
    EXPECT_GT(Clock::GameTime(), 19000);
    Program::DrawFrame(renderer);
    for (int i = 0; i < 20; i++) {
        float before = keeper.seen;
        Loop::Frame();
        Program::DrawFrame(renderer);
        // A float near 20000 moves in steps of about 0.002, ten times this tolerance, so the raw
        // game time would fail here.
        EXPECT_NEAR(keeper.seen - before, 0.02, 2e-4);
    }
}

TEST_F(WorldPicture, ASpriteIsMirroredShiftedAndFlashes) {
    SpriteRenderer& flag = AddFlag({});
    // Pixel 30 lies at about x = -0.78, in the red half that spans -1 to 0; pixel 20 lies at
    // -1.18, outside the flag.
    EXPECT_EQ(Seen(30, 50), red);
    EXPECT_EQ(Seen(20, 50), green);
    flag.flipX = true;
    EXPECT_EQ(Seen(30, 50), blue);
    // Half a texture is one of its two columns, which swaps the colours back.
    flag.OwnMaterial().SetVector("_MainTex_Offset", {.5f, 0, 0, 0});
    EXPECT_EQ(Seen(30, 50), red);
    flag.block.SetColor("_FlashColor", {1, 1, 1, 1});
    flag.block.SetFloat("_FlashAmount", 1);
    EXPECT_EQ(Seen(30, 50), 0xFFFFFFu);
}

TEST_F(WorldPicture, SpritesHideEachOtherAndFiguresHideThem) {
    AddFlag({0, 0, -3});
    SpriteRenderer& far = AddFlag({-1, 0, -4});
    // Pixel 45 is at about x = -0.18: the left half of the near flag, but the right half of the
    // far one, which spans -2 to 0. The colour thus tells which flag is in front.
    EXPECT_EQ(Seen(45, 50), red);
    far.sortingOrder = 1;
    EXPECT_EQ(Seen(45, 50), blue);
    Add<FigureRenderer>({0, -1, 0}).SetFigure("heroes/archer");
    EXPECT_NE(Seen(45, 50), blue);
}

TEST_F(WorldPicture, ACameraKeepsToItsViewport) {
    AddFlag({});
    camera->viewport = {.5f, 0, .5f, .5f};
    // The viewport covers pixels 50 to 100 across, and x = -0.5 is 1.5 of 4 units in, so the pixel
    // is near 50 + 18.75 = 68.
    Vec2 pixel = camera->WorldToScreen({-.5f, 0, 0});
    EXPECT_EQ(Seen(int(pixel.x), int(pixel.y)), red);
    EXPECT_EQ(Seen(55, 5), green);
    EXPECT_NE(Seen(45, 5), green);
    EXPECT_NE(Seen(55, 55), green);
}
