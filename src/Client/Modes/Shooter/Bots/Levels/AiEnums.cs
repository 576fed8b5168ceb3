namespace Client;

/// <summary>The words in which bots are tuned by hand.</summary>
public static class AiEnums
{
    public enum Difficulty { Easy, Medium, Hard }

    public enum Config
    {
        FireRateMin, FireRateMax, ShootStartRadius, AllyCheckRadius, ShootStartProbability,
        HealthCheckForGrassHeal, HealthCheckForPowerUpUsage, AimAccuracyAngle,
    }
}
