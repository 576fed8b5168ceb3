using System.Globalization;
using Client;

namespace PowerUpSlotSystem;

/// <summary>Lays a pad on every place where the map grows gifts, numbered as the room numbers them.</summary>
public sealed class BasePowerUpSpawner_MP : Component
{
    [Field] Template mPlace = null!;

    protected override void OnFirstFrame()
    {
        if (Node.GetAbove<MapView>() is not { Layout: { } layout }) return;
        for (int i = 0; i < layout.Powerups.Length; i++)
        {
            var place = mPlace.Make(Node);
            place.Position = layout.Powerups[i].At;
            place.GetBelow<BasePickablePowerUp_MP>()!.InitBasePowerUp((i + 1).ToString(CultureInfo.InvariantCulture));
        }
    }
}
