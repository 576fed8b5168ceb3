using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Walks one of the map's routes, and another one after it.</summary>
public sealed class Patrol : BotTask
{
    Vector2[] mRoute = [];
    int mAt;

    public override void OnStart()
    {
        if (Map is not { } map) return;
        if (mAt >= mRoute.Length)
        {
            var routes = map.Paths.TryGetValue(Brain.Route, out var named) ? named : map.Paths.Values.FirstOrDefault() ?? [];
            mRoute = routes.Length > 0 ? routes[App.Random.Next(routes.Length)] : [];
            mAt = 0;
        }
        // from where he is, not from its beginning
        var nearest = float.MaxValue;
        for (int i = mAt; i < mRoute.Length; i++)
            if (Vector2.Distance(Place, mRoute[i]) is var distance && distance < nearest) (nearest, mAt) = (distance, i);
    }

    public override TreeStatus OnUpdate()
    {
        if (mAt >= mRoute.Length) return TreeStatus.Failure;
        if (Vector2.Distance(Place, mRoute[mAt]) < 1 && ++mAt >= mRoute.Length) return TreeStatus.Success;
        GoTo(mRoute[mAt]);
        return TreeStatus.Running;
    }
}
