/*
 * Checks how a rendering surface orders queued geometry and how a rendering window shows up on the
 * surface that owns it. The fixture builds unit squares told apart by their left edge, draws the
 * root and reads back the left edges of the recorded quads, so one list of floats shows both what
 * was drawn and in which order. The window tests use the same readback while the window changes
 * effect and owner.
 */
#include "GUI/include/RenderingSurface.h"

#include "GUI/include/GeometryBuffer.h"
#include "tests/GUI/UserInterface.h"

namespace GUI {
namespace {

class RenderingSurfaceTest : public UserInterface {
protected:
    GeometryBuffer& square(float x) {
        GeometryBuffer& buffer = renderer.createGeometryBuffer();
        // Six vertices form two triangles that share the diagonal from (0,0) to (1,1); square(2)
        // thus spans 2 to 3 and reads back as 2.
        for (const auto& [dx, dy] : {std::pair(0, 0), {0, 1}, {1, 1}, {1, 1}, {1, 0}, {0, 0}})
            buffer.appendVertex({x + dx, float(dy), 0, 255, 255, 255, 255, 0, 0});
        return buffer;
    }
    std::vector<float> drawn() {
        renderer.beginRendering();
        root.draw();
        std::vector<float> lefts;
        for (const auto& quad : renderer.getQuads()) lefts.push_back(quad.area.d_left);
        return lefts;
    }

    RenderingRoot& root = renderer.getDefaultRenderingRoot();
};

TEST_F(RenderingSurfaceTest, DrawsQueueByQueueInTheOrderOfQueueing) {
    GeometryBuffer &one = square(1), &two = square(2), &three = square(3);
    // Queue 7 is filled first but expected last, so the order of queues, not of the calls, decides
    // between queues.
    root.addGeometryBuffer(RenderQueueID(7), three);
    root.addGeometryBuffer(BaseQueue, one);
    root.addGeometryBuffer(BaseQueue, two);
    root.addGeometryBuffer(BaseQueue, one);
    log.listen(
        root, "root",
        {RenderingSurface::EventRenderStarted, RenderingSurface::EventRenderEnded,
         RenderingSurface::EventRenderQueueStarted, RenderingSurface::EventRenderQueueEnded});
    EXPECT_EQ(drawn(), (std::vector<float>{1, 2, 1, 3}));
    // Four buffers give only two started/ended pairs, one for each queue in use.
    EXPECT_EQ(log.take(),
              "root:SurfaceRenderStarted root:RenderQueueStarted root:RenderQueueEnded "
              "root:RenderQueueStarted root:RenderQueueEnded root:SurfaceRenderEnded");
    // The buffer was queued twice and only its first entry goes: 1, 2, 1 becomes 2, 1.
    root.removeGeometryBuffer(BaseQueue, one);
    EXPECT_EQ(drawn(), (std::vector<float>{2, 1, 3}));
    root.clearGeometry(BaseQueue);
    EXPECT_EQ(drawn(), std::vector<float>{3});
}

// An effect that either keeps the window's default quad or leaves it out.
struct Effect : RenderEffect {
    explicit Effect(bool withQuad) : keepsQuad(withQuad) {}
    int getPassCount() const override { return 1; }
    void performPreRenderFunctions(int) override {}
    void performPostRenderFunctions() override {}
    bool realiseGeometry(RenderingWindow&, GeometryBuffer&) override { return keepsQuad; }
    bool update(float, RenderingWindow&) override { return false; }

    bool keepsQuad;
};

TEST_F(RenderingSurfaceTest, ARenderingWindowIsOneQuadOnItsOwnerUnlessItsEffectSaysNo) {
    RenderingWindow& window = root.createRenderingWindow(*renderer.createTextureTarget());
    window.setSize({50, 20});
    window.setPosition({5, 0});
    window.draw();
    EXPECT_EQ(drawn(), std::vector<float>{5});
    EXPECT_EQ(renderer.getQuads()[0].texels, Rect(0, 0, 1, 1));

    window.setRenderEffect(new Effect(false));
    window.update(0.1f);
    window.realiseGeometry();
    EXPECT_EQ(drawn(), std::vector<float>{});

    // When a rendering window gets another owner, it is removed from the former owner's queue.
    RenderingWindow& other = root.createRenderingWindow(*renderer.createTextureTarget());
    // The root still owns the window, so this call must leave it alive; the next line uses it.
    other.destroyRenderingWindow(window);
    other.transferRenderingWindow(window);
    EXPECT_EQ(&window.getOwner(), &other);
    other.draw();
    EXPECT_FALSE(other.isInvalidated());
    root.transferRenderingWindow(window);
    EXPECT_TRUE(other.isInvalidated()) << "its texture still shows the window";
    root.destroyRenderingWindow(other);
    window.setRenderEffect(nullptr);
    window.setSize({50, 20});
    // Even after repeated draws, destroying the window must leave no quad of it on the root.
    for (int i = 0; i < 2; ++i) window.draw();
    root.destroyRenderingWindow(window);
    EXPECT_EQ(drawn(), std::vector<float>{});
}

}  // namespace
}  // namespace GUI
