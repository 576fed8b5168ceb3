namespace Server.Rooms.Squid;

/// <summary>What a figure does, as programs number it.</summary>
public enum Pose
{
    Stands = 1,
    Walks = 2,
    Floats = 7,
    Cheers = 22,
    Carves = 28,
    Falls = 29,
    Jumps = 30,
    Shocked = 40,
}
