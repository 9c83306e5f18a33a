/*
 * Tests drawing from the sums to the pixels. The first tests need no renderer: they check camera
 * and heading arithmetic, materials, and recipe texts written to a temporary file and read back.
 * One test draws with Display::none, where calls are counted but no picture comes out. The
 * DrawnPixels tests share one offscreen renderer of 100 by 60 pixels: they draw a list or a view
 * and read single pixels, often red from the left half of a two-pixel texture. Where OpenGL ES 3
 * is missing, these tests are skipped.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/figure/FigureLibrary.h"
#include "engine/figure/RecipeLine.h"
#include "engine/gfx/EffectRecipe.h"
#include "engine/gfx/Place.h"
#include "engine/gfx/Renderer.h"

using testing::HasSubstr;

namespace {

RendererOptions Options(Display display, int width, int height) {
    RendererOptions options;
    options.display = display;
    options.width = width;
    options.height = height;
    options.shaders = PROJECT_DIR "/assets/shaders";
    return options;
}

// The stream closes at the end of its statement, so the reader finds the whole text. A second call
// with the same name overwrites the first file, so a recipe is read before the next is written.
std::string WriteRecipe(const std::string& name, const std::string& text) {
    std::string path = testing::TempDir() + "/" + name;
    std::ofstream(path) << text;
    return path;
}

std::string FaultOf(const std::function<void()>& read) {
    try {
        read();
    } catch (const RecipeError& error) {
        return error.what();
    }
    return "no fault";
}

std::array<int, 3> PixelAt(const Picture& picture, int x, int y) {
    const uint8_t* pixel = picture.At(x, y);
    return {pixel[0], pixel[1], pixel[2]};
}

}  // namespace

TEST(WorldCamera, ScreenAndGroundAreEachOthersReverse) {
    WorldCamera camera = WorldCamera::Over({3, 0, -1});
    Vec2 screen{1280, 720};
    EXPECT_LT(Distance(camera.ToScreen({3, 0, -1}, screen), {640, 360}), .01f);
    // The way back works for places on the ground, with y 0, since a point on the screen says
    // nothing about height.
    for (Vec3 place : {Vec3{0, 0, 0}, {12, 0, 7}, {-20, 0, -9}})
        EXPECT_LT(Distance(camera.ToGround(camera.ToScreen(place, screen), screen), place), .001f);
    // Farther away is higher up, and a unit across is thirty pixels.
    EXPECT_GT(camera.ToScreen({3, 0, -5}, screen).y, 360);
    EXPECT_NEAR(camera.ToScreen({4, 0, -1}, screen).x, 670, .01f);
}

// A figure going sideways is turned no farther than 52 degrees, while one going straight away
// stays at 180. Headings wrap round: 270 is -90 and gives -52, 450 is 90 and gives 52.
TEST(StandingFigure, NobodyTurnsTheFaceAway) {
    for (auto [heading, shown] : std::initializer_list<std::pair<float, float>>{
             {0, 0}, {90, 52}, {-90, -52}, {180, 180}, {270, -52}, {450, 52}})
        EXPECT_NEAR(ShownHeading(heading), shown, .01f) << heading;
}

TEST(StandingFigure, AHeroNeverShowsItsBackNorChangesSidesInDoubt) {
    float shown = 0;
    for (auto [heading, side] : std::initializer_list<std::pair<float, float>>{
             {20, 1}, {100, 1}, {180, 1}, {-170, 1}, {-120, -1}, {-179, -1}, {175, -1}, {60, 1}}) {
        // The last result goes in again, as the side depends on it. From the positive side, 180
        // and -170 are too near straight away to change it; -120 is clear enough, and then -179
        // and 175 stay negative until 60.
        shown = HeadingWithFace(heading, shown);
        EXPECT_GT(shown * side, 0) << heading;
        EXPECT_LE(std::abs(shown), 75) << heading;
    }
}

TEST(Material, KnowsThePropertiesOfItsShaderAndKeepsCopiesApart) {
    Material plain("UI/Default"), effects("UI/Effect", "Icon");
    EXPECT_FALSE(plain.HasProperty("_GrayAmount"));
    EXPECT_TRUE(effects.HasProperty("_GrayAmount"));
    EXPECT_FALSE(effects.HasProperty("_ShineLocation"));
    EXPECT_TRUE(Material("UI/Shine").HasProperty("_ShineLocation"));

    effects.SetFloat("_GrayAmount", .5f);
    effects.EnableKeyword("_ALPHABLEND_ON");
    // The clone must own its values and keywords: changes to it leave effects at .5 with the
    // keyword on.
    auto copy = effects.Clone();
    copy->SetFloat("_GrayAmount", 1);
    copy->DisableKeyword("_ALPHABLEND_ON");
    EXPECT_EQ(copy->name, "Icon(Clone)");
    EXPECT_EQ(effects.GetFloat("_GrayAmount"), .5f);
    EXPECT_TRUE(effects.IsKeywordEnabled("_ALPHABLEND_ON"));
    EXPECT_EQ(effects.GetColor("_FlashColor"), (Color{0, 0, 0, 0}));
    EXPECT_EQ(effects.GetFloat("_AlphaAmount"), 1);
}

TEST(FigureInstance, ItsRenderersOwnValuesGoBeforeTheMaterials) {
    Material material("Unit");
    material.SetFloat("_GrayAmount", .3f);
    PropertyBlock own;
    own.SetFloat("_FlashAmount", .7f);
    FigureInstance instance;
    // Each value is set in one of the two, so both have to be read; alpha is in neither and comes
    // out as 1.
    instance.Apply(material, own);
    EXPECT_EQ(instance.grayAmount, .3f);
    EXPECT_EQ(instance.flashAmount, .7f);
    EXPECT_EQ(instance.alpha, 1);
}

TEST(Recipes, FaultsNameFileAndLine) {
    for (auto [text, fault] : std::initializer_list<std::pair<const char*, const char*>>{
             {"setting a\nsun ffffff", "a.txt:2: missing strength"},
             {"setting a\n\nfill green", "a.txt:3: 'green' is no colour"},
             {"put oak 1 2 1 0 sideways", "a.txt:1: 'sideways' is not understood"},
             {"mud 3", "a.txt:1: 'mud' is not understood"}})
        EXPECT_THAT(FaultOf([&] { ReadSetting(WriteRecipe("a.txt", text)); }), HasSubstr(fault));
    for (auto [text, fault] : std::initializer_list<std::pair<const char*, const char*>>{
             {"effect b\nblob 3", "b.txt:2: no shape is called 'blob'"},
             {"dot 3  size big", "b.txt:1: number expected, not 'big'"},
             {"dot 3  colour ffffff>12", "b.txt:1: 'ffffff>12' is no colour"},
             {"dot 3  life 0", "b.txt:1: a burst needs"}})
        EXPECT_THAT(FaultOf([&] { EffectRecipe::Read(WriteRecipe("b.txt", text)); }),
                    HasSubstr(fault));
}

TEST(Recipes, EveryPlaceAndEffectOfTheGameCanBeRead) {
    EffectLibrary effects(PROJECT_DIR "/assets/effects");
    for (const std::string& name : effects.Names())
        EXPECT_EQ(
            FaultOf([&] { EffectRecipe::Read(PROJECT_DIR "/assets/effects/" + name + ".txt"); }),
            "no fault");
    FigureLibrary figures(PROJECT_DIR "/assets/figures", BAKED_ASSETS "/figures");
    std::vector<std::string> props = figures.Names("props");
    for (const auto& file : std::filesystem::directory_iterator(PROJECT_DIR "/assets/settings")) {
        if (file.path().extension() != ".txt")
            continue;
        Setting setting;
        EXPECT_EQ(FaultOf([&] { setting = ReadSetting(file.path().string()); }), "no fault");
        for (const PlacedProp& prop : setting.props)
            EXPECT_THAT(props, testing::Contains("props/" + prop.name)) << setting.name;
    }
}

TEST(Effect, ShowsNothingBeforeAndAfterItsTimeButLastingOnesGoOn) {
    // It begins at .2 and lives .5, so it is over at .7, which Seconds returns; hold keeps the
    // four dots of the other one even at 100.
    EffectRecipe burst =
        EffectRecipe::Read(WriteRecipe("burst.txt", "dot 4  size 1  life .5  at .2"));
    EffectRecipe lasting =
        EffectRecipe::Read(WriteRecipe("lasting.txt", "dot 4  size 1  life .5  hold"));
    auto sprites = [](const EffectRecipe& effect, float time) {
        EffectBatch batch;
        effect.Show(batch, {{}, 0, time});
        return batch.Vertices().size() / 6;
    };
    EXPECT_EQ(sprites(burst, .1f), 0);
    EXPECT_GT(sprites(burst, .45f), 0);
    EXPECT_EQ(sprites(burst, .71f + .25f), 0);
    EXPECT_EQ(sprites(lasting, 100), 4);
    EXPECT_FLOAT_EQ(burst.Seconds(), .7f);
}

TEST(Effect, FlippedItIsItsMirrorImage) {
    for (std::string kind : {"", "flat", "upright"}) {
        EffectRecipe slash = EffectRecipe::Read(
            WriteRecipe("slash.txt", "slash 1  size 2  turn 30  life 1 " + kind));
        EffectBatch plain, flipped;
        slash.Show(plain, {.position = {}, .time = .5f});
        // The same vertex of both batches is compared, so flipping has to negate x and leave y, z
        // and the order of the corners alone.
        slash.Show(flipped, {.position = {}, .time = .5f, .flipX = true});
        ASSERT_EQ(flipped.Vertices().size(), 6u);
        for (size_t i = 0; i < 6; ++i)
            for (int axis = 0; axis < 3; ++axis)
                EXPECT_NEAR(flipped.Vertices()[i].position[axis],
                            plain.Vertices()[i].position[axis] * (axis == 0 ? -1 : 1), 1e-5)
                    << kind;
    }
}

TEST(Renderer, WithoutPicturesEverythingIsCalledAndCounted) {
    Renderer renderer(Options(Display::none, 640, 360));
    EXPECT_EQ(renderer.Size(), (Vec2{640, 360}));
    FigureLibrary figures(PROJECT_DIR "/assets/figures", BAKED_ASSETS "/figures");
    WorldView view;
    view.place = Place::Load(PROJECT_DIR "/assets/settings", "", "village", figures);
    for (int i = 0; i < 3; i++)
        view.figures.emplace_back().figure = &figures.Get("monsters/goblin");
    UiDrawList list;
    list.Begin(Texture::Create(8, 8, TextureFormat::color));
    list.Quad({0, 0, 10, 10}, {0, 0, 1, 1}, {});

    renderer.BeginFrame();
    renderer.Draw(view);
    renderer.Draw(list);
    renderer.KeepPicture();
    renderer.DrawKeptPicture();
    renderer.EndFrame();
    EXPECT_EQ(renderer.Counts().figures, 3);
    EXPECT_GT(renderer.Counts().drawCalls, 4);
    // There is no picture to read back, but the counts above are kept all the same.
    EXPECT_TRUE(renderer.ReadPicture().Empty());
    renderer.SetResolution(320, 180);
    EXPECT_EQ(renderer.Width(), 320);
}

// One context for all tests that look at pixels.
class DrawnPixels : public testing::Test {
protected:
    static void SetUpTestSuite() {
        renderer = new Renderer(Options(Display::offscreen, 100, 60));
        if (renderer->GetDisplay() == Display::none)
            GTEST_SKIP() << "no OpenGL ES 3 here";
        // Left pixel red, right pixel blue. Without smoothing the two do not mix, so u from 0 to
        // .5 is pure red.
        Picture halves(2, 1);
        halves.pixels = {255, 0, 0, 255, 0, 0, 255, 255};
        red = Texture::FromImage(halves, {.smooth = false});
    }
    static void TearDownTestSuite() {
        // The texture goes before the renderer, in whose context it was made.
        red = nullptr;
        delete renderer;
        renderer = nullptr;
    }

    // Nothing here empties the list, so a test calls list.Clear() before a picture that must not
    // hold the earlier one.
    Picture Drawn() {
        renderer->BeginFrame();
        renderer->Draw(list);
        renderer->EndFrame();
        return renderer->ReadPicture();
    }
    // The red half of the texture over the whole screen.
    void FillRed(const std::shared_ptr<Material>& material = nullptr, ByteColor color = {}) {
        list.Begin(red, material);
        list.Quad({0, 0, 100, 60}, {0, 0, .5f, 1}, color);
    }

    static inline Renderer* renderer = nullptr;
    static inline std::shared_ptr<Texture> red;
    // Not static: each test gets a fixture object of its own and so starts with a new list.
    UiDrawList list;
};
using Rgb = std::array<int, 3>;

TEST_F(DrawnPixels, ClipsAndMasksCutWhatLiesOutside) {
    // Rectangles are x, y, width, height. The first spans x 10 to 60 and y 10 to 50, the second x
    // 40 to 100 and y 0 to 60, so pixels with x 40 to 59 and y 10 to 49 are left. The checks below
    // look on both sides of these edges.
    list.PushClip({10, 10, 50, 40});
    list.PushClip({40, 0, 60, 60});  // what both allow
    FillRed();
    list.PopClip();
    list.PopClip();
    Picture cut = Drawn();
    EXPECT_EQ(PixelAt(cut, 39, 30), (Rgb{0, 0, 0}));
    EXPECT_EQ(PixelAt(cut, 40, 30), (Rgb{255, 0, 0}));
    EXPECT_EQ(PixelAt(cut, 59, 49), (Rgb{255, 0, 0}));
    EXPECT_EQ(PixelAt(cut, 60, 30), (Rgb{0, 0, 0}));
    EXPECT_EQ(PixelAt(cut, 50, 9), (Rgb{0, 0, 0}));

    // Two holes in one dark layer: a round one and a rectangle.
    list.Clear();
    // A radius of 10 makes the 20 by 20 square a circle around (20, 30). The pixel (11, 21) is 9
    // off both ways, about 12.7 away, so it lies outside the hole and stays red.
    UiMask round{{10, 20, 20, 20}, 10}, square{{60, 20, 20, 20}};
    round.inverse = square.inverse = true;
    list.PushMask(round);
    list.PushMask(square);
    FillRed();
    Picture holes = Drawn();
    EXPECT_EQ(PixelAt(holes, 20, 30), (Rgb{0, 0, 0}));
    EXPECT_EQ(PixelAt(holes, 11, 21), (Rgb{255, 0, 0})) << "the corner of a circle";
    EXPECT_EQ(PixelAt(holes, 61, 21), (Rgb{0, 0, 0})) << "the corner of a rectangle";
    EXPECT_EQ(PixelAt(holes, 45, 30), (Rgb{255, 0, 0}));
}

TEST_F(DrawnPixels, MaterialsTintAddFlashAndGrey) {
    auto effect = std::make_shared<Material>("UI/Effect");
    auto add = std::make_shared<Material>("UI/ColorAdd");
    FillRed(nullptr, Color{.5f, 1, 1, 1});
    EXPECT_EQ(PixelAt(Drawn(), 50, 30), (Rgb{128, 0, 0}));

    list.Clear();
    // UI/ColorAdd adds the colour instead of multiplying by it, so red with blue gives 255, 0, 255
    // below.
    FillRed(add, Color{0, 0, 0, 1});
    EXPECT_EQ(PixelAt(Drawn(), 50, 30), (Rgb{255, 0, 0})) << "black adds nothing";
    list.Clear();
    FillRed(add, Color{0, 0, 1, 1});
    EXPECT_EQ(PixelAt(Drawn(), 50, 30), (Rgb{255, 0, 255}));

    list.Clear();
    effect->SetFloat("_GrayAmount", 1);
    FillRed(effect);
    Rgb gray = PixelAt(Drawn(), 50, 30);
    EXPECT_EQ(gray[0], gray[1]);
    EXPECT_EQ(gray[0], gray[2]);

    list.Clear();
    effect->SetFloat("_GrayAmount", 0);
    effect->SetFloat("_FlashAmount", 1);
    effect->SetColor("_FlashColor", {0, 1, 0, 1});
    FillRed(effect);
    EXPECT_EQ(PixelAt(Drawn(), 50, 30), (Rgb{0, 255, 0}));
}

// Item cells add their colour, and shine while their reward can be claimed.
TEST_F(DrawnPixels, AShineCrossesTintedAndAddedPicturesAlike) {
    // White multiplied and black added both leave the red as it is, so the two shaders must look
    // the same beside the shine.
    for (auto [shader, color] : {std::pair("UI/Shine", Color()), {"UI/ColorAdd", {0, 0, 0, 1}}}) {
        auto material = std::make_shared<Material>(shader);
        material->SetColor("_ShineColor", Color());
        for (auto [name, value] : {std::pair("_MaxXUV", .5f),
                                   {"_MaxYUV", 1},
                                   {"_ShineLocation", .5f},
                                   {"_ShineWidth", .3f},
                                   {"_ShineGlow", 2}})
            material->SetFloat(name, value);
        list.Clear();
        FillRed(material, color);
        Picture drawn = Drawn();
        // Red has no green in it, so green at the middle comes from the shine alone; x 5 is far
        // outside its width.
        EXPECT_GT(PixelAt(drawn, 50, 30)[1], 100) << shader;
        EXPECT_EQ(PixelAt(drawn, 5, 30), (Rgb{255, 0, 0})) << shader;
    }
}

TEST_F(DrawnPixels, GraphicsKeepTheirOrderHoweverTheyAreDrawnTogether) {
    auto other = Texture::FromImage([] {
        Picture blue(1, 1);
        blue.pixels = {0, 0, 255, 255};
        return blue;
    }());
    // Ten rows of a red board with a blue sign on it: two draws, not twenty.
    for (int row = 0; row < 10; row++) {
        list.Begin(red);
        list.Quad({0, float(row) * 6, 100, 6}, {0, 0, .5f, 1}, {});
        list.Begin(other);
        list.Quad({10, float(row) * 6 + 2, 20, 3}, {0, 0, 1, 1}, {});
    }
    Picture rows = Drawn();
    // Row 5 has its board at y 30 to 36 and its sign at y 32 to 35, x 10 to 30.
    EXPECT_EQ(PixelAt(rows, 20, 33), (Rgb{0, 0, 255}));
    EXPECT_EQ(PixelAt(rows, 50, 33), (Rgb{255, 0, 0}));
    EXPECT_LE(renderer->Counts().drawCalls, 4);

    // A red cover over everything stays on top.
    FillRed();
    // The cover uses the same texture as the boards but must not join their draw, which would put
    // it under the signs.
    EXPECT_EQ(PixelAt(Drawn(), 20, 33), (Rgb{255, 0, 0}));
}

TEST_F(DrawnPixels, AWorldInATextureLeavesItsBackgroundClear) {
    FigureLibrary figures(PROJECT_DIR "/assets/figures", BAKED_ASSETS "/figures");
    auto texture = RenderTexture::Create(64, 64);
    WorldView view;
    view.camera = WorldCamera::Over({0, 1, 0}, 10, 2);
    view.figures.emplace_back().figure = &figures.Get("heroes/archer");
    renderer->Draw(view, texture.get());
    Picture seen = texture->Read();
    EXPECT_EQ(seen.At(1, 1)[3], 0);
    EXPECT_EQ(seen.At(32, 32)[3], 255);
    // The renderer outlives this test but the local library does not, so it must drop what it
    // keeps for that figure's pointer.
    renderer->Forget(view.figures[0].figure);
}

TEST_F(DrawnPixels, WavesLeavesAndMotesGoOnWhereTheTimeBeginsAnew) {
    FigureLibrary figures(PROJECT_DIR "/assets/figures", BAKED_ASSETS "/figures");
    auto texture = RenderTexture::Create(240, 160);
    WorldView view;
    view.place =
        Place::Load(PROJECT_DIR "/assets/settings", BAKED_ASSETS "/settings", "docks", figures);
    view.light = view.place->Light();
    view.camera = WorldCamera::Over({0, 0, -8}, 35, 8);
    // The picture in first lives in the lambda between calls. The first call finds it empty,
    // compares nothing, keeps its own picture and returns 0; later calls count the bytes that
    // differ from it by more than 8.
    auto differing = [&, first = Picture()](double time) mutable {
        view.NextFrame();
        view.time = float(time);
        renderer->Draw(view, texture.get());
        Picture now = texture->Read();
        int count = 0;
        for (size_t i = 0; i < first.pixels.size(); i++)
            count += std::abs(now.pixels[i] - first.pixels[i]) > 8;
        if (first.Empty())
            first = now;
        return count;
    };
    differing(0);
    EXPECT_LT(differing(WorldView::timeRound), 20);
    // Without this check a picture that stands still would pass the one before.
    EXPECT_GT(differing(3), 200) << "nothing moves at all";
}

TEST_F(DrawnPixels, EffectsBurstOverTheInterface) {
    EffectBatch batch;
    batch.Face(WorldCamera::Over({0, 0, 0}));
    batch.Sprite({0, 0, 0}, 1, 1, 0, {EffectShape::solid, {0, 1, 0}, 1, 0});
    FillRed();
    // One unit becomes 20 pixels around (50, 30), 10 each way, so y 41 is just outside.
    batch.AddTo(list, Affine::From({50, 30, 0}, {}, {20, 20, 1}));
    Picture seen = Drawn();
    EXPECT_EQ(PixelAt(seen, 50, 30), (Rgb{0, 255, 0}));
    EXPECT_EQ(PixelAt(seen, 50, 41), (Rgb{255, 0, 0}));
}

TEST_F(DrawnPixels, PicturesOfTheWorldGoOverItsFigures) {
    WorldView view;
    view.backdropMiddle = view.backdropEdge = {0, 0, 0, 1};
    view.overlay.Begin(red);
    view.overlay.Quad({20, 20, 10, 10}, {.5f, 0, .5f, 1}, {});
    renderer->BeginFrame();
    renderer->Draw(view);
    renderer->EndFrame();
    Picture seen = renderer->ReadPicture();
    EXPECT_EQ(PixelAt(seen, 25, 25), (Rgb{0, 0, 255}));
    EXPECT_EQ(PixelAt(seen, 35, 25), (Rgb{0, 0, 0}));
}

TEST_F(DrawnPixels, AKeptPictureComesBack) {
    FillRed();
    Drawn();
    renderer->KeepPicture();
    list.Clear();
    // An empty picture comes in between, so the red at the end cannot be left over from the first
    // drawing.
    Drawn();
    renderer->BeginFrame();
    renderer->DrawKeptPicture();
    renderer->EndFrame();
    EXPECT_EQ(PixelAt(renderer->ReadPicture(), 50, 30), (Rgb{255, 0, 0}));
}
