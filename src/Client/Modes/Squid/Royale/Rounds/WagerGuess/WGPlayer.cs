namespace SR_MiniTasks.WagerGuess;

/// <summary>One of the two.</summary>
public sealed class WGPlayer : Component
{
    [Field] public Player Player;

    public List<WGMarble> myMarbles { get; } = [];
    public int MarbleCount => myMarbles.Count;
    public PlayerState myState { get; private set; }
    public bool HasGuessed { get; set; }

    public void Initialize(PlayerState state) => (myState, HasGuessed) = (state, false);

    /// <summary>A new bet forgets the last guess.</summary>
    public void SetMyState(PlayerState state) => HasGuessed = state == PlayerState.eGuessing || (state != PlayerState.eWaging && HasGuessed);
}
