/*
 * Names the protocol's player states for use in rounds; each member takes its number from
 * PlayerState, so casting between the two keeps the value.
 */
using Protocol.Rooms;

namespace Server.Rooms.Squid;

/// <summary>Animations of a figure in a round.</summary>
public enum Pose
{
    Stands = (int)PlayerState.Idle,
    Walks = (int)PlayerState.Walk,
    Floats = (int)PlayerState.GhostIdle,
    Cheers = (int)PlayerState.MazeWin,
    Carves = (int)PlayerState.Carve,
    Falls = (int)PlayerState.GbFall,
    Jumps = (int)PlayerState.GbJump,
    Shocked = (int)PlayerState.Shock,
}
