namespace Protocol.Rooms;

/// <summary>Animation of a figure. Its number is sent in messages, so new ones must be added at the end.</summary>
public enum PlayerState
{
    None, Idle, Walk, Run, VentIn, VentOut, Death, GhostIdle, Spawn, FreezStart, FreezLoop, FreezEnd, Freez2Start, Freez2Loop, Freez2End,
    Release, Capture, HideIn, HideOut, HiddingFail, Search, SearchFail, MazeWin, mazeLose, MazeIn,
    Fall, Hold, Pull, Carve, GbFall, GbJump, MrIdleBlue, MrIdleRed, MrThrowBlue, MrThrowRed, MrOverlayBlue, MrOverlayRed,
    MrLobbyIdle, MrLobbyThrowBlue, MrLobbyThrowRed, Shock,
    DevilPlayGroundShockFloor = 42, DevilPlayGroundAfterShockIn, DevilPlayGroundShockVictory = 45,
}
