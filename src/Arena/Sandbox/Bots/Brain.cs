using System.Numerics;
using Engine;

namespace Arena;

/// <summary>What a bot of the sandbox knows: his tree reads it.</summary>
public class Brain : Component
{
    const float kLookAround = 0.2f, kForgets = 6;

    static readonly Collider[] sFound = new Collider[48];
    static readonly Layers sWalls = Layers.Of("World");

    Character? mMe;
    double mNextLook;

    public string TeamId { get; set; } = "";
    /// <summary>Name of the patrol route of the map.</summary>
    public string Route { get; set; } = "";
    /// <summary>How far he notices others.</summary>
    public float Radius { get; set; } = 12;
    public Layers Targets { get; set; } = Layers.Of("Player", "Enemies");

    /// <summary>Whom he fights; he remembers him for a while after he lost sight of him.</summary>
    public Character? Enemy { get; private set; }
    public bool SeesEnemy { get; private set; }
    public Vector2 EnemyPlace { get; private set; }
    public double EnemySeen { get; private set; }
    public Character? Me => mMe ??= Node.GetAbove<Character>();

    public void Reset()
    {
        (Enemy, SeesEnemy, mNextLook) = (null, false, 0);
    }

    /// <summary>Somebody hurt him: that one is more interesting than the nearest.</summary>
    public void Notice(Character attacker)
    {
        if (attacker == Me || !attacker.IsAlive() || SeesEnemy) return;
        Enemy = attacker;
        (EnemyPlace, EnemySeen) = (attacker.Node.WorldPosition, Clock.Now);
    }

    protected override void OnFrame()
    {
        if (Me is null || Clock.Now < mNextLook) return;
        mNextLook = Clock.Now + kLookAround;
        LookAround();
    }

    void LookAround()
    {
        var feet = Me!.Node.WorldPosition;
        Character? best = null;
        var bestWorth = float.MaxValue;
        foreach (var found in Physics.Find(feet, Radius, sFound, Targets))
        {
            var who = found.Node.GetAbove<Character>();
            if (who is null || who == Me || who == best || !IsFair(who)) continue;
            var way = who.Node.WorldPosition - feet;
            if (way != Vector2.Zero && Physics.Ray(feet, way, sWalls) is not null) continue;
            // rather the near one, the weak one, and the one he fights already
            var worth = way.Length() + 4 * Strength(who) - (who == Enemy ? 3 : 0);
            if (worth < bestWorth) (best, bestWorth) = (who, worth);
        }
        SeesEnemy = best is not null;
        if (best is not null)
        {
            Enemy = best;
            (EnemyPlace, EnemySeen) = (best.Node.WorldPosition, Clock.Now);
        }
        else if (!Enemy.IsAlive() || !IsFair(Enemy) || Clock.Now - EnemySeen > kForgets)
        {
            Enemy = null;
        }
    }

    bool IsFair(Character who) =>
        who.Condition is CharacterCondition.Normal or CharacterCondition.Down
        && who.Node.GetBelow<Health>() is { Current: > 0 }
        && (TeamId == "" || who.Node.GetBelow<Brain>(inactive: true)?.TeamId != TeamId);

    static float Strength(Character who) => who.Node.GetBelow<Health>() is { Maximum: > 0 } health ? (float)health.Current / health.Maximum : 1;
}
