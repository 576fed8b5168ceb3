namespace Client;

/// <summary>A wind-up toy in the arena where players try out heroes. The player gets points for knocking it out.</summary>
public sealed class TryHeroZombiesScript : Component
{
    public int iCurrHealth { get; set; } = 1200;
    public int iMaxHealth { get; set; } = 1200;
    public Toy Toy => Node.Get<Toy>()!;

    public void SpawnZombie(bool isStatic)
    {
        Node.Active = true;
        Node.Position = Vector2.Zero;
        Toy.Health.Initial = iCurrHealth;
        Toy.Health.Maximum = iMaxHealth;
        Toy.Appear();
        Toy.SetStopped(isStatic);
    }

    public void Death() => PWTutorialGameManager.Instance?.UpdateMyScore();

    public void UpdateBarColor()
    {
        if (PWTutorialGameManager.Instance is { } arena) Toy.Health.Bar?.Color = arena.HealthBarSkin.EnemyColor;
    }
}
