using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Runs to a place nearby that the enemy can't see, and rests there.</summary>
public sealed class TakeCover : BotTask
{
    const int kTries = 28;
    const float kSearchInterval = 0.8f, kReachedDistance = 0.4f, kMinDistance = 1.5f;

    // A place closer than kNearEnemy to the enemy counts as if the way there were longer by kDetourNearEnemy. Both are in world units.
    const float kNearEnemy = 3, kDetourNearEnemy = 6;

    Vector2? mCover;
    double mNextLook;
    /// <summary>End of the rest; null until the bot has reached its cover.</summary>
    double? mRestsUntil;

    /// <summary>Average seconds for which the bot rests.</summary>
    public float Rests { get; set; } = 2;
    /// <summary>Greatest distance of the cover.</summary>
    public float Reach { get; set; } = 10;

    public override void OnStart()
    {
        mCover = null;
        mNextLook = 0;
        mRestsUntil = null;
    }

    public override TreeStatus OnUpdate()
    {
        if (Map is not { } map || Brain.Enemy is null) return TreeStatus.Failure;
        var needsCover = mCover is not { } hidden || map.Obstacles.CanSee(hidden, Brain.EnemyPlace);
        if (needsCover && Clock.Now >= mNextLook)
        {
            mNextLook = Clock.Now + kSearchInterval;
            mCover = Find();
            mRestsUntil = null;
        }
        if (mCover is not { } place) return TreeStatus.Failure;
        if (Vector2.Distance(Place, place) > kReachedDistance)
        {
            GoTo(place);
            return TreeStatus.Running;
        }
        Step(Vector2.Zero);
        mRestsUntil ??= Clock.Now + RandomBetween(0.7f, 1.3f) * Rests;
        return Clock.Now < mRestsUntil ? TreeStatus.Running : TreeStatus.Success;
    }

    Vector2? Find()
    {
        var map = Map!;
        Vector2? best = null;
        var leastEffort = float.MaxValue;
        var away = Place - Brain.EnemyPlace;
        away = away == Vector2.Zero ? Vector2.UnitX : Vector2.Normalize(away);
        for (int i = 0; i < kTries; i++)
        {
            var (sin, cos) = MathF.SinCos(RandomBetween(0, MathF.Tau));
            var way = new Vector2(cos, sin) * RandomBetween(kMinDistance, Reach);
            var place = Place + way;
            if (!map.Obstacles.IsFree(place) || map.Obstacles.CanSee(place, Brain.EnemyPlace)) continue;
            // Prefers places that are near to the bot and away from the enemy.
            var effort = way.Length() - Vector2.Dot(way, away) * 0.5f;
            if (Vector2.Distance(place, Brain.EnemyPlace) < kNearEnemy) effort += kDetourNearEnemy;
            if (effort < leastEffort)
            {
                best = place;
                leastEffort = effort;
            }
        }
        if (best is not { } found) return null;
        bool isReachable = map.Walk.Nearest(found, within: 1, reachableFrom: Place) is not null;
        return isReachable ? found : null;
    }
}
