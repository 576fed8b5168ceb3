namespace Client;

/// <summary>Applies the skin to a play button, depending on its state.</summary>
public sealed class PlayButtonSkinner : ButtonSkinner
{
    protected override ButtonData?[] LooksIn(UIData skin) =>
        [skin.PrimaryPlayButton, skin.SecondaryPlayButton, skin.ClickedPlayButton, skin.DisabledPlayButton];
}
