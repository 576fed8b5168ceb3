/*
 * Checks that applying a text skin leaves unset properties alone, and that the game's own skin can
 * be read.
 */
using Engine;

namespace Client.Tests;

public sealed class SkinTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void A_UI_skin_changes_only_the_properties_that_it_sets()
    {
        var label = new Node("Words").Add<Label>();
        label.Bold = true;
        var red = new Color(1, 0, 0);
        UISkinner.SetTextData(label, new TextData { color = red });
        Assert.Equal((red, true), (label.Color, label.Bold));
        // A font style replaces bold and italic together, so Italic clears Bold, while the unset
        // colour stays red.
        UISkinner.SetTextData(label, new TextData { fontStyle = FontStyle.Italic });
        Assert.Equal((red, false, true), (label.Color, label.Bold, label.Italic));
    }

    /// <summary>
    /// A missing part of the skin yields null through the ?. chain and fails the comparison instead
    /// of throwing.
    /// </summary>
    [Fact]
    public void The_skin_of_the_game_can_be_read() =>
        Assert.Equal("play", QZ.UI.SkinManager.SkinData?.PrimaryPlayButton?.buttonForegroundImg?.style);
}
