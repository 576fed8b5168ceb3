namespace SR_MiniTasks.WagerGuess;

/// <summary>One of the two players.</summary>
public sealed class WGPlayer : Component
{
    [Field] public Player Player;

    public List<WGMarble> myMarbles { get; } = [];
    public int MarbleCount => myMarbles.Count;
    public PlayerState myState { get; private set; }
    public bool HasGuessed { get; set; }

    public void Initialize(PlayerState state)
    {
        myState = state;
        HasGuessed = false;
    }

    /// <summary>Sets whether the player has guessed. A new bet resets it.</summary>
    public void SetMyState(PlayerState state) => HasGuessed = state == PlayerState.eGuessing || (state != PlayerState.eWaging && HasGuessed);
}
