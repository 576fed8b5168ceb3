namespace Client;

/// <summary>A place in a match of marbles: who plays there, and whether he throws now.</summary>
public sealed class MarblePlayer : Component
{
    [Field] public MarblePlayerController PlayerController = null!;

    public bool isMyTurn { get; set; }
}
