using System.Numerics;
using Engine;

namespace Arena;

/// <summary>What a bot in the sandbox knows about its enemies. The tasks of its behaviour tree read this.</summary>
public class Brain : Component
{
    const float kLookInterval = 0.2f, kMemoryTime = 6;

    /// <summary>Distance by which full health makes a character a worse target, and distance by which being the current enemy makes it a better one.</summary>
    const float kFullHealthPenalty = 4, kCurrentEnemyBonus = 3;

    static readonly Collider[] sFound = new Collider[48];
    static readonly Layers sWalls = Layers.Of("World");

    Character? mMe;
    double mNextLook;

    public string TeamId { get; set; } = "";
    /// <summary>Name of the map's patrol routes that the bot takes.</summary>
    public string Route { get; set; } = "";
    /// <summary>Distance up to which the bot notices other characters.</summary>
    public float Radius { get; set; } = 12;
    public Layers Targets { get; set; } = Layers.Of("Player", "Enemies");

    /// <summary>The character that the bot fights. The bot remembers it for some time after losing sight of it.</summary>
    public Character? Enemy { get; private set; }
    public bool SeesEnemy { get; private set; }
    /// <summary>Place of the enemy when the bot last saw it or was hurt by it.</summary>
    public Vector2 EnemyPlace { get; private set; }
    public double EnemyNoticedAt { get; private set; }
    public Character? Me => mMe ??= Node.GetAbove<Character>();

    public void Reset()
    {
        Enemy = null;
        SeesEnemy = false;
        mNextLook = 0;
    }

    /// <summary>Called when a character has hurt the bot. The bot then fights that character, unless it already sees an enemy.</summary>
    public void Notice(Character attacker)
    {
        if (attacker == Me || !attacker.IsAlive() || SeesEnemy) return;
        Enemy = attacker;
        EnemyPlace = attacker.Node.WorldPosition;
        EnemyNoticedAt = Clock.Now;
    }

    protected override void OnFrame()
    {
        if (Me is null || Clock.Now < mNextLook) return;
        mNextLook = Clock.Now + kLookInterval;
        LookAround();
    }

    void LookAround()
    {
        var seen = FindBestOpponent();
        SeesEnemy = seen is not null;
        if (seen is not null)
        {
            Enemy = seen;
            EnemyPlace = seen.Node.WorldPosition;
            EnemyNoticedAt = Clock.Now;
            return;
        }
        bool remembersEnemy = Enemy.IsAlive() && IsOpponent(Enemy) && Clock.Now - EnemyNoticedAt <= kMemoryTime;
        if (!remembersEnemy) Enemy = null;
    }

    /// <summary>Returns the opponent in sight that is easiest to fight: near and weak, and rather the current enemy than another.</summary>
    Character? FindBestOpponent()
    {
        var feet = Me!.Node.WorldPosition;
        Character? best = null;
        var leastEffort = float.MaxValue;
        foreach (var found in Physics.Find(feet, Radius, sFound, Targets))
        {
            var who = found.Node.GetAbove<Character>();
            if (who is null || who == Me || who == best || !IsOpponent(who)) continue;
            var way = who.Node.WorldPosition - feet;
            if (way != Vector2.Zero && Physics.Ray(feet, way, sWalls) is not null) continue;
            var effort = way.Length() + kFullHealthPenalty * HealthShare(who);
            if (who == Enemy) effort -= kCurrentEnemyBonus;
            if (effort < leastEffort)
            {
                best = who;
                leastEffort = effort;
            }
        }
        return best;
    }

    bool IsOpponent(Character who)
    {
        if (who.Condition is not (CharacterCondition.Normal or CharacterCondition.Down)) return false;
        if (who.Node.GetBelow<Health>() is not { Current: > 0 }) return false;
        // The bots of the sandbox have no team, so they fight everybody. A bot with a team would fight everybody outside it.
        return TeamId == "" || who.Node.GetBelow<Brain>(includeInactive: true)?.TeamId != TeamId;
    }

    static float HealthShare(Character who) => who.Node.GetBelow<Health>() is { Maximum: > 0 } health ? (float)health.Current / health.Maximum : 1;
}
