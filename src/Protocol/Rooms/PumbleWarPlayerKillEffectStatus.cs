namespace Protocol.Rooms;

/// <summary>What was special about a kill, seen from one of the two.</summary>
public enum PumbleWarPlayerKillEffectStatus
{
    NONE = 0,
    DOMINATIONKILL = 1,
    DOMINATIONBY = 2,
    REVENGEKILL = 3,
    REVENGEBY = 4,
    NORMALKILL = 5,
    STORMKILL = 7,
}
