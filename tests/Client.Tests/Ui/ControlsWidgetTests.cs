using System.Numerics;
using Engine;
using Tarsel;

namespace Client.Tests;

public sealed class ControlsWidgetTests : IDisposable
{
    readonly TestGame mGame = new();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void The_match_shows_a_control_where_the_editor_left_it()
    {
        var edited = Make("test_control", new(30, 40));
        edited.Node.Rect!.Position = new(300, 200);
        // This saves the position, too.
        edited.OnScalingWidget(1.3f);

        var shown = Make("test_control", new(30, 40));
        Assert.Equal((new Vector2(300, 200), 1.3f), (shown.Node.Rect!.Position, shown.Node.Scale.X));

        edited.Reset();
        shown.Init();
        Assert.Equal((new Vector2(30, 40), 1f), (shown.Node.Rect.Position, shown.Node.Scale.X));
    }

    [Theory]
    [InlineData("""{"Id":"x","Position":{"x":5,"y":6},"Scale":0}""", 5, 6)]
    [InlineData("""{"Position":{"x":"far","y":6},"Scale":null}""", 0, 6)]
    [InlineData("not a place", 30, 40)]
    public void A_control_with_damaged_saved_data_is_still_shown(string saved, float x, float y)
    {
        LocalStorage.Instance.SetString("test_control", saved);
        var shown = Make("test_control", new(30, 40));
        Assert.Equal((new Vector2(x, y), 1f), (shown.Node.Rect!.Position, shown.Node.Scale.X));
    }

    static ControlsWidget Make(string id, Vector2 place)
    {
        // Any template of the interface would do.
        var node = Content.Get<Template>("CodeBlock")!.Make();
        // The control reads its default and its saved placement when it becomes active, so it needs its position and its id before.
        node.Active = false;
        node.Rect!.Position = place;
        node.Add<ControlsWidget>().Id = id;
        node.Active = true;
        App.Advance(0.02f);
        return node.Get<ControlsWidget>()!;
    }
}
