namespace SR_MiniTasks.WagerGuess;

/// <summary>One of the two players of the marble game, with their marbles.</summary>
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

    /// <summary>Updates <see cref="HasGuessed"/> when the player guesses or bets. <see cref="myState"/> stays as it is.</summary>
    public void SetMyState(PlayerState state)
    {
        if (state == PlayerState.eGuessing) HasGuessed = true;
        else if (state == PlayerState.eWaging) HasGuessed = false;
    }
}
