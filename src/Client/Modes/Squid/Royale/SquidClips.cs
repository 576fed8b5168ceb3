namespace Client;

/// <summary>What somebody in a round plays in each state, and what follows when that is over.</summary>
static class SquidClips
{
    static readonly Dictionary<PlayerState, (string Clip, bool Loop, PlayerState Then)> sClips = new()
    {
        [PlayerState.Death] = ("death", true, PlayerState.None),
        [PlayerState.GhostIdle] = ("float", true, PlayerState.None),
        [PlayerState.Spawn] = ("spwan_fx", false, PlayerState.Idle),
        [PlayerState.MazeWin] = ("cop_win", true, PlayerState.None),
        [PlayerState.mazeLose] = ("report", true, PlayerState.None),
        [PlayerState.Fall] = ("rope_fall", true, PlayerState.None),
        [PlayerState.Hold] = ("rope_hold", true, PlayerState.None),
        [PlayerState.Pull] = ("rope_pull", true, PlayerState.None),
        [PlayerState.Carve] = ("carve", true, PlayerState.None),
        [PlayerState.GbFall] = ("gb_jump_fall", false, PlayerState.None),
        [PlayerState.GbJump] = ("gb_jump", false, PlayerState.None),
        [PlayerState.MrIdleBlue] = ("marble_idle_blue", true, PlayerState.None),
        [PlayerState.MrIdleRed] = ("marble_idle_red", true, PlayerState.None),
        [PlayerState.MrThrowBlue] = ("marble_throw_blue", false, PlayerState.None),
        [PlayerState.MrThrowRed] = ("marble_throw_red", false, PlayerState.None),
        [PlayerState.MrOverlayBlue] = ("marble_ol_blue", false, PlayerState.None),
        [PlayerState.MrOverlayRed] = ("marble_ol_red", false, PlayerState.None),
        [PlayerState.MrLobbyIdle] = ("marble_play", false, PlayerState.Idle),
        [PlayerState.MrLobbyThrowBlue] = ("marble_play_blue", false, PlayerState.MrLobbyIdle),
        [PlayerState.MrLobbyThrowRed] = ("marble_play_red", false, PlayerState.MrLobbyIdle),
        [PlayerState.Shock] = ("shock", false, PlayerState.Idle),
    };

    /// <summary>What he does on his feet depends on the round; that is not told here.</summary>
    public static (string Clip, bool Loop, PlayerState Then) Of(PlayerState state) => sClips.GetValueOrDefault(state, ("", false, PlayerState.None));
}
