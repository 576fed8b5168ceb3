namespace Client;

/// <summary>One of the two players in a duel of marbles: the figure, and whether it is their turn.</summary>
public sealed class MarblePlayer : Component
{
    [Field] public MarblePlayerController PlayerController = null!;

    public bool isMyTurn { get; set; }
}
