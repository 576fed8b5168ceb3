using Engine;

namespace Client.Tests;

public sealed class ContentTests
{
    [Fact]
    public void Every_screen_cell_object_and_scene_is_in_order()
    {
        using var game = new TestGame();
        Assert.Empty(ContentCheck.Run());
    }
}
