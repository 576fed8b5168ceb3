namespace Rules;

/// <summary>How fast people walk: speed of the living, and how much faster ghosts and hunters are.</summary>
public sealed record WalkRules(float Speed, float Ghost = 1, float Hunter = 1)
{
    public float Haste(bool isGhost, bool isHunter) => isGhost ? Ghost : isHunter ? Hunter : 1;
}
