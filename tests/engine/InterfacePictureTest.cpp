/*
 * Draws pieces of interface offscreen, saves them as PNG files in the build folder and checks
 * chosen pixels. Draw does the shared work: it wraps the given XML in a canvas, runs two frames,
 * reads the picture back and restarts the loop for the next test. Problems in the XML count as
 * test failures. Interface places may count from the top, but the pictures' rows count from the
 * bottom, so the tests convert between the two.
 */
#include <gtest/gtest.h>

#include "engine/app/Program.h"
#include "engine/app/Screen.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/SpriteLibrary.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneFile.h"
#include "engine/text/Format.h"
#include "engine/ui/Canvas.h"

namespace {
// Draws an interface as the game does and leaves the picture in the build folder to be looked at.
Picture Draw(const std::string& name, const std::string& xml) {
    RendererOptions options;
    options.display = Display::offscreen;
    Renderer renderer(options);
    // The size is set before anything is instantiated; the pixel positions in the tests rely on a
    // height of 720.
    Screen::SetSize(renderer.Size());
    SpriteLibrary::Shared().Load(BAKED_ASSETS "/sprites");
    // The canvas around the XML is added here, so a test passes just the objects inside it. The
    // name is also that of the PNG file and should differ between tests, or one picture overwrites
    // another.
    Instantiate(*Templates::Define("test/" + name,
                                   "<object name=\"Canvas\"><RectTransform/><Canvas/>"
                                   "<CanvasScaler/>" +
                                       xml + "</object>"));
    // Problems are collected while the objects are created. They fail the test but do not stop it,
    // so there is still a picture to look at.
    for (const std::string& problem : SceneFile::TakeProblems())
        ADD_FAILURE() << problem;
    // Letters and colours of the first frame are the last ones but for what glides in.
    for (int frame = 0; frame < 2; ++frame) {
        Loop::Run(0.02);
        Program::DrawFrame(renderer);
    }
    Picture picture = renderer.ReadPicture();
    // Saved before the caller checks anything, so the picture is there when a check fails.
    picture.SavePng(BUILD_DIR "/" + name + ".png");
    Loop::Restart();
    return picture;
}

// Counts the pixels whose red, green and blue each differ by less than 8 from the colour. Blended
// edges of letters mostly fall outside that, so thresholds should stay well below the area of a
// text. The right and upper ends of the area are not included.
int CountPixels(const Picture& picture, Rect area, uint32_t rgb) {
    int count = 0;
    for (int y = int(area.y); y < int(area.Max().y); ++y)
        for (int x = int(area.x); x < int(area.Max().x); ++x) {
            const uint8_t* pixel = picture.At(x, y);
            count += std::abs(pixel[0] - int(rgb >> 16)) < 8 &&
                     std::abs(pixel[1] - int(rgb >> 8 & 255)) < 8 &&
                     std::abs(pixel[2] - int(rgb & 255)) < 8;
        }
    return count;
}
}  // namespace

TEST(InterfacePicture, EightLanguagesInAllWeights) {
    const char* texts[] = {"이용약관에 동의합니다. 1,284", "Reward 1,284 Attack +25%",
                           "Phần thưởng đã được gửi tới",  "รับรางวัลที่กล่องจดหมายได้แล้ว",
                           "獎勵已發送至信箱，請查收。",   "¡Recompensa enviada, señor!",
                           "Prêmio à disposição. Não",     "報酬を送りました。カタカナ"};
    std::string xml =
        "<object name=\"Back\" place=\"stretch stretch 0 0 0 0\">"
        "<Image color=\"#2D3561\"/></object>";
    // One look per column: plain, with an outline, and larger with a wider outline in another
    // colour.
    const char* looks[] = {"size=\"20\"", "size=\"20\" outlineWidth=\"4\"",
                           "size=\"26\" outlineWidth=\"5\" color=\"#FFD979\""};
    int line = 0;
    // Eight texts in three weights make 24 lines of 29 pixels, 696 in all, which fits into 720
    // with the margin of 10.
    for (const char* text : texts)
        for (const char* weight : {"medium", "bold", "black"}) {
            for (int column = 0; column < 3; ++column)
                xml += Format(
                    "<object name=\"T{0}-{1}\" place=\"left top {2} {3} 600 29\"><Label "
                    "weight=\"{4}\" wrapping=\"false\" text=\"{5}\" {6}/></object>",
                    line, column, 10 + column * 420, 10 + line * 29, weight, text, looks[column]);
            ++line;
        }
    Picture picture = Draw("text-samples", xml);
    for (int i = 0; i < line; ++i) {
        float y = float(720 - 10 - (i + 1) * 29);
        // White letters are counted in the first column and the dark outline in the second, which
        // starts at 10 + 420 = 430. The column number three is there for the eye.
        EXPECT_GT(CountPixels(picture, {10, y, 400, 29}, 0xFFFFFF), 50) << "line " << i;
        EXPECT_GT(CountPixels(picture, {430, y, 400, 29}, 0x151933), 100) << "line " << i;
    }
}

TEST(InterfacePicture, ThePopupOfTheTerms) {
    std::string rows;
    const char* texts[] = {
        "이용약관에 동의합니다. (필수)", "개인정보 처리방침에 동의합니다. (필수)",
        "광고성 푸시 알림 수신에 동의합니다. (선택)", "야간 푸시 알림 수신에 동의합니다. (선택)"};
    // Rows are 56 high and begin 70 apart, which leaves gaps of 14. The first two are ticked and
    // get a button, and the last is faded.
    for (int i = 0; i < 4; ++i) {
        std::string top = std::to_string(46 + i * 70);
        rows += Format(
            "<object name=\"Row{0}\" place=\"stretch top 24 {1} 24 56\"><Image sprite=\"card\"/>"
            "<CanvasGroup alpha=\"{2}\"/>"
            "<object name=\"Check\" place=\"left center 12 0 42 42\"><Image sprite=\"check_box\"/>"
            "<Toggle isOn=\"{3}\"/></object>"
            "<object name=\"Text\" place=\"left center 68 0 440 30\">"
            "<Label color=\"#FFF6E6\" text=\"{4}\"/></object></object>",
            i, 46 + i * 70, i == 3 ? .45f : 1.f, i < 2 ? "true" : "false", texts[i]);
        if (i < 2)
            rows += Format(
                "<object name=\"Show{0}\" place=\"right top 34 {1} 80 46\">"
                "<Image sprite=\"key_small_slate\"/><Button/>"
                "<object name=\"Label\" place=\"stretch stretch 0 0 0 6\"><Label text=\"보기\" "
                "align=\"center\" color=\"#FFF6E6\" weight=\"black\"/></object></object>",
                i, 51 + i * 70);
    }
    Picture picture =
        Draw("popup",
             R"(<object name="Room" place="stretch stretch 0 0 0 0"><Image sprite="room"/></object>
           <object name="Board" place="center center 0 87 620 430"><Image sprite="board"/>)" +
                 rows +
                 R"(<object name="Tag" place="left top 26 -22 170 52"><Image sprite="paper_tag"/>
                  <object name="Hole" place="left center 10 0 20 20"><Image sprite="paper_hole"/></object>
                  <object name="Title" place="left center 36 0 120 40"><Label text="이용약관"
                          size="28" weight="black" color="#3D2B3F"/></object></object>
               <object name="Ok" place="center bottom 0 20 260 76"><Image sprite="key_amber"/><Button/>
                  <object name="Label" place="stretch stretch 0 0 0 7"><Label text="확인" size="26"
                          weight="black" color="#552604" align="center"/></object></object>
             </object>)");
}

TEST(InterfacePicture, MasksCutTheirOwnPictureAndFadesEndWithoutASeam) {
    // These objects are placed from the left and bottom, so their numbers are pixel positions in
    // the picture as they stand.
    Picture picture = Draw("edges", R"(
        <object name="Back" place="stretch stretch 0 0 0 0"><Image color="#000000"/></object>
        <object name="Round" place="left bottom 100 100 100 100"><Image color="#FFFFFF"/><Mask radius="50"/></object>
        <object name="Solid" place="left bottom 300 100 100 400"><Image color="#FFFFFF"/></object>
        <object name="Fade" place="left bottom 400 100 400 400"><Image sprite="fade_head" type="simple"/></object>)");
    // The mask is a circle of radius 50 around (150, 150). This pixel is about 65 away from there,
    // so the black behind must show.
    EXPECT_EQ(picture.At(104, 104)[0], 0) << "the corner of a round picture";
    EXPECT_EQ(picture.At(150, 150)[0], 255);
    // The white bar ends at 400, where the fade begins. The pixels on both sides have to be nearly
    // white, or a seam would be seen.
    for (int x = 398; x < 404; ++x)
        EXPECT_GT(picture.At(x, 300)[0], 240) << "where the colour begins to fade, at " << x;
    // The fade reaches from 100 to 500, so these rows lie just inside its lower and upper edge.
    for (int y : {101, 498})
        EXPECT_GT(picture.At(410, y)[0], 230) << "along the fade's edge, at " << y;
}
