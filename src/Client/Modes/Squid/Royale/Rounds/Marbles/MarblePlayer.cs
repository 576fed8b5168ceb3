namespace Client;

/// <summary>One of the two places in a marbles match: its figure, and whether it is their turn.</summary>
public sealed class MarblePlayer : Component
{
    [Field] public MarblePlayerController PlayerController = null!;

    public bool isMyTurn { get; set; }
}
