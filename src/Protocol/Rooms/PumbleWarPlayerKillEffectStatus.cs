namespace Protocol.Rooms;

/// <summary>What was special about a kill, as shown to the attacker or to the victim.</summary>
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
