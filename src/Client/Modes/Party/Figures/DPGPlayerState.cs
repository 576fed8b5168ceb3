namespace Client;

/// <summary>What a figure in Pool Party is doing. The number is sent with its position, so that all clients show the same animation.</summary>
public enum DPGPlayerState
{
    None, Idle, Walk, Run, Death = 6, GhostIdle, Spawn, mazeLose = 23,
    DevilPlayGroundShockFloor = 42, DevilPlayGroundAfterShockIn, DevilPlayGroundShockVictory = 45,
    GoForGoldIdleState = 51, GoForGoldThinkState, GoForGoldReadyState, GoForGoldJumpState, GoForGoldCrashJumpState,
    GoForGoldCrashState, GoForGoldSulkState, GoForGoldVictoryState,
    PassTheBombNormalIdleState = 61, PassTheBombClamBombReceiveState, PassTheBombClamBombHoldState, PassTheBombClamBombPassState, PassTheBombHotBombHoldState,
    PassTheBombHotterBombReceiveState, PassTheBombHotterBombHoldState, PassTheBombHotterBombPassState, PassTheBombExplodingtate,
    GoForGoldJumpStartState, GoForGoldJumpEndState, GoForGoldCrashEndState, PassTheBombExplodingAliveState, PassTheBombExplosiveState,
}
