namespace Client;

/// <summary>What a character does, as rooms tell it.</summary>
public enum PlayerState
{
    None, Idle, Walk, Run, VentIn, VentOut, Death, GhostIdle, Spawn, FreezStart, FreezLoop, FreezEnd, Freez2Start, Freez2Loop, Freez2End,
    Release, Capture, HideIn, HideOut, HiddingFail, Search, SearchFail, MazeWin, mazeLose, MazeIn,
    Fall, Hold, Pull, Carve, GbFall, GbJump, MrIdleBlue, MrIdleRed, MrThrowBlue, MrThrowRed, MrOverlayBlue, MrOverlayRed,
    MrLobbyIdle, MrLobbyThrowBlue, MrLobbyThrowRed, Shock,
    DevilPlayGroundShockFloor = 42, DevilPlayGroundAfterShockIn, DevilPlayGroundShockVictory = 45,
}
