using System.Globalization;

namespace PowerUpSlotSystem;

/// <summary>Creates the loot boxes of the map, and numbers them like the room does.</summary>
public sealed class LootBoxInitializer : Component
{
    [Field] Template mBox = null!;

    protected override void OnFirstFrame()
    {
        var places = Node.GetAbove<MapView>()?.Layout?.Lootboxes ?? [];
        foreach (var (index, place) in places.Index())
        {
            var box = mBox.Make(Node).Get<LootBoxZone>()!;
            box.Node.Position = place.At;
            box.lootBoxType = (LootBoxZone.LootBoxTier)place.Tier;
            // The room counts the boxes from 1.
            int number = index + 1;
            box.Initialise(number.ToString(CultureInfo.InvariantCulture));
        }
    }
}
