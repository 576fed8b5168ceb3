namespace Rules;

/// <summary>Walking speed in units per second, and the factors for ghosts and hunters.</summary>
public sealed record WalkRules(float Speed, float Ghost = 1, float Hunter = 1)
{
    public float SpeedFactor(bool isGhost, bool isHunter)
    {
        if (isGhost) return Ghost;
        return isHunter ? Hunter : 1;
    }
}
