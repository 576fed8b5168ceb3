namespace Client;

/// <summary>Dresses a play button by its state.</summary>
public sealed class PlayButtonSkinner : ButtonSkinner
{
    protected override ButtonData?[] LooksIn(UIData skin) =>
        [skin.PrimaryPlayButton, skin.SecondaryPlayButton, skin.ClickedPlayButton, skin.DisabledPlayButton];
}
