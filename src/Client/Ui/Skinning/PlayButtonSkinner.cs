namespace Client;

/// <summary>Dresses a play button by its state.</summary>
public sealed class PlayButtonSkinner : ButtonSkinner
{
    protected override string Kind => "PlayButton";
}
