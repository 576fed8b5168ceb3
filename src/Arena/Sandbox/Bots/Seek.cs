using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Has heard somebody and goes to look: to where one of the others is now.</summary>
public sealed class Seek : BotTask
{
    Vector2 mPlace;

    public override void OnStart()
    {
        mPlace = Place;
        var others = 0;
        foreach (var who in Cast.Characters)
            if (who != Me && who.Condition == CharacterCondition.Normal && App.Random.Next(++others) == 0) mPlace = who.Node.WorldPosition;
    }

    public override TreeStatus OnUpdate()
    {
        if (Vector2.Distance(Place, mPlace) < 3) return TreeStatus.Success;
        GoTo(mPlace);
        return TreeStatus.Running;
    }
}
