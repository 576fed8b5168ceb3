using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Walks along a random patrol route of the map. If interrupted, continues on the same route later.</summary>
public sealed class Patrol : BotTask
{
    /// <summary>Distance at which the bot has reached a point of the route, in world units.</summary>
    const float kArrivalDistance = 1;

    Vector2[] mRoute = [];
    int mNext;

    public override void OnStart()
    {
        if (Map is not { } map) return;
        if (mNext >= mRoute.Length)
        {
            // If the map lacks the bot's group of routes, the first group is used.
            if (!map.Paths.TryGetValue(Brain.Route, out var routes)) routes = map.Paths.Values.FirstOrDefault() ?? [];
            mRoute = routes.Length > 0 ? routes[App.Random.Next(routes.Length)] : [];
            mNext = 0;
        }
        mNext = NearestPointFrom(mNext);
    }

    /// <summary>Index of the route's point that is nearest to the bot, among those from <paramref name="first"/> on.</summary>
    int NearestPointFrom(int first)
    {
        int nearest = first;
        var leastDistance = float.MaxValue;
        for (int i = first; i < mRoute.Length; i++)
        {
            var distance = Vector2.Distance(Place, mRoute[i]);
            if (distance >= leastDistance) continue;
            leastDistance = distance;
            nearest = i;
        }
        return nearest;
    }

    public override TreeStatus OnUpdate()
    {
        if (mNext >= mRoute.Length) return TreeStatus.Failure;
        if (Vector2.Distance(Place, mRoute[mNext]) < kArrivalDistance) mNext++;
        if (mNext >= mRoute.Length) return TreeStatus.Success;
        GoTo(mRoute[mNext]);
        return TreeStatus.Running;
    }
}
