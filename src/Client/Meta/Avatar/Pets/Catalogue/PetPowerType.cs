namespace Client;

/// <summary>What a pet makes better, and how long it lasts.</summary>
public enum PetPowerType
{
    PumbleVision,
    DevilVision,
    PumbleSpeed,
    DevilSpeed,
    PumbleSpeedTime,
    PumbleSpeedCoolDownTime,
    DevilSpeedTime,
    DevilSpeedCoolDownTime,
    Shield,
    DevilKill,
    ShieldCoolDown,
    DevilKillCoolDown,
    AutoTaskCount,
    AutoTaskTime,
}
