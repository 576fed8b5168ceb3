using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Runs to where a random character is now, as if the bot had heard it.</summary>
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
