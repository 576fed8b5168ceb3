/*
 * Names the difficulty levels, and the settings that `AiConfigMapper` turns into tree variable
 * names.
 */
namespace Client;

public static class AiEnums
{
    public enum Difficulty { Easy, Medium, Hard }

    public enum Config
    {
        FireRateMin, FireRateMax, ShootStartRadius, AllyCheckRadius, ShootStartProbability,
        HealthCheckForGrassHeal, HealthCheckForPowerUpUsage, AimAccuracyAngle,
    }
}
