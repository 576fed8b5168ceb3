/*
 * Answers, for the state of a figure, which clip to play, whether it repeats and which state comes
 * next. Of reads this from one fixed table, built once from the private names. The public names
 * are for standing, walking and running; they have no rows in the table, so callers have to pick
 * among them by themselves.
 */
namespace Client;

/// <summary>The animations for the states of a figure in the rounds and on the island.</summary>
static class SquidClips
{
    // The clip squid_walk is the run, and squid_walk1 the walk.
    public const string IdleAnimKey = "squid_idle", WalkAnimKey = "squid_walk1", RunAnimKey = "squid_walk", GbIdleAnimKey = "gb_jump_idle",
        TWIdleAnimKey = "rope_idle", SILIdleAnimKey = "idle", SILWalkAnimKey = "walk", SILRunAnimKey = "run",
        SILEliminatedIdleAnimKey = "captured_idle", SILEliminatedWalkAnimKey = "captured_walk";
    /// <summary>
    /// These values select clips by their exact spelling, so tidying one, such as spwan_fx, would
    /// request a different clip.
    /// </summary>
    const string DeathAnimKey = "death", GhostIdleAnimKey = "float", SpawnKey = "spwan_fx", WinAnimKey = "cop_win", MRLoseAnimKey = "report",
        SILShockAnimKey = "shock", CarveAnimKey = "carve";
    /// <summary>
    /// In the table the rope clips repeat for as long as the state lasts, while the two gb clips
    /// play once and name no next state.
    /// </summary>
    const string TWFallAnimKey = "rope_fall", TWHoldAnimKey = "rope_hold", TWPullAnimKey = "rope_pull", GbFallAnimKey = "gb_jump_fall",
        GbJumpAnimKey = "gb_jump";
    /// <summary>
    /// Where a marble clip exists in blue and red, the colour is part of the state itself, so
    /// another colour would need its own states and rows.
    /// </summary>
    const string MarbleIdleBlueAnimKey = "marble_idle_blue", MarbleIdleRedAnimKey = "marble_idle_red", MarbleThrowBlueAnimKey = "marble_throw_blue",
        MarbleThrowRedAnimKey = "marble_throw_red", MarbleDeathOverlayBlueAnimKey = "marble_ol_blue", MarbleDeathOverlayRedAnimKey = "marble_ol_red",
        MarbleLobbyIdleAnimKey = "marble_play", MarbleLobbyThrowBlueAnimKey = "marble_play_blue", MarbleLobbyThrowRedAnimKey = "marble_play_red";

    /// <summary>
    /// A row that loops has None as its next state, since a looping clip has no end to move on
    /// from. Rows that play once can form a chain: MrLobbyThrowBlue plays marble_play_blue and
    /// leads to MrLobbyIdle, which plays marble_play and leads to Idle. Idle has no row, so the
    /// chain ends there.
    /// </summary>
    static readonly Dictionary<PlayerState, (string Clip, bool Loop, PlayerState Then)> sClips = new()
    {
        [PlayerState.Death] = (DeathAnimKey, true, PlayerState.None),
        [PlayerState.GhostIdle] = (GhostIdleAnimKey, true, PlayerState.None),
        [PlayerState.Spawn] = (SpawnKey, false, PlayerState.Idle),
        [PlayerState.MazeWin] = (WinAnimKey, true, PlayerState.None),
        [PlayerState.mazeLose] = (MRLoseAnimKey, true, PlayerState.None),
        [PlayerState.Fall] = (TWFallAnimKey, true, PlayerState.None),
        [PlayerState.Hold] = (TWHoldAnimKey, true, PlayerState.None),
        [PlayerState.Pull] = (TWPullAnimKey, true, PlayerState.None),
        [PlayerState.Carve] = (CarveAnimKey, true, PlayerState.None),
        [PlayerState.GbFall] = (GbFallAnimKey, false, PlayerState.None),
        [PlayerState.GbJump] = (GbJumpAnimKey, false, PlayerState.None),
        [PlayerState.MrIdleBlue] = (MarbleIdleBlueAnimKey, true, PlayerState.None),
        [PlayerState.MrIdleRed] = (MarbleIdleRedAnimKey, true, PlayerState.None),
        [PlayerState.MrThrowBlue] = (MarbleThrowBlueAnimKey, false, PlayerState.None),
        [PlayerState.MrThrowRed] = (MarbleThrowRedAnimKey, false, PlayerState.None),
        [PlayerState.MrOverlayBlue] = (MarbleDeathOverlayBlueAnimKey, false, PlayerState.None),
        [PlayerState.MrOverlayRed] = (MarbleDeathOverlayRedAnimKey, false, PlayerState.None),
        [PlayerState.MrLobbyIdle] = (MarbleLobbyIdleAnimKey, false, PlayerState.Idle),
        [PlayerState.MrLobbyThrowBlue] = (MarbleLobbyThrowBlueAnimKey, false, PlayerState.MrLobbyIdle),
        [PlayerState.MrLobbyThrowRed] = (MarbleLobbyThrowRedAnimKey, false, PlayerState.MrLobbyIdle),
        [PlayerState.Shock] = (SILShockAnimKey, false, PlayerState.Idle),
    };

    /// <summary>
    /// The clip of a state, whether it loops, and the state that follows, if any. Not for standing, walking and running, whose clips depend on the round.
    /// </summary>
    public static (string Clip, bool Loop, PlayerState Then) Of(PlayerState state) => sClips.GetValueOrDefault(state, ("", false, PlayerState.None));
}
