namespace Client;

/// <summary>The strengths, durations and cooldowns of the powers of pets.</summary>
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
