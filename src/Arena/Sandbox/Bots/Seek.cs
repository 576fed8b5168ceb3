using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Picks a random character and runs to its place, as if the bot had heard it there.</summary>
public sealed class Seek : BotTask
{
    /// <summary>Distance at which the bot has arrived, in world units.</summary>
    const float kArrivalDistance = 3;

    Vector2 mTarget;

    public override void OnStart()
    {
        // Without others, the bot stays where it is.
        mTarget = Place;
        var others = 0;
        foreach (var who in Cast.Characters)
        {
            if (who == Me || who.Condition != CharacterCondition.Normal) continue;
            others++;
            // The second character replaces the first with a chance of 1 in 2, the third with 1 in 3, and so on. So all are equally likely.
            if (App.Random.Next(others) == 0) mTarget = who.Node.WorldPosition;
        }
    }

    public override TreeStatus OnUpdate()
    {
        if (Vector2.Distance(Place, mTarget) < kArrivalDistance) return TreeStatus.Success;
        GoTo(mTarget);
        return TreeStatus.Running;
    }
}
