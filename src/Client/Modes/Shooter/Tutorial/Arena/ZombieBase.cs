namespace Quorrels.ZombieMode;

/// <summary>A toy as a formation sees it.</summary>
public abstract class ZombieBase : Component
{
    public abstract float GetRadius();

    /// <summary>It goes there in place of straight for the hero.</summary>
    public abstract void SetTargetDestination(Vector2 destination);

    /// <summary>The formation lets it go its own way.</summary>
    public abstract void OnTaskEnd();
}
