using System.Globalization;

namespace PowerUpSlotSystem;

/// <summary>Creates the loot boxes of the map, and numbers them like the room does.</summary>
public sealed class LootBoxInitializer : Component
{
    [Field] Template mBox = null!;

    protected override void OnFirstFrame()
    {
        foreach (var place in Node.GetAbove<MapView>()?.Layout?.Lootboxes ?? [])
        {
            var box = mBox.Make(Node).Get<LootBoxZone>()!;
            box.Node.Position = place.At;
            box.lootBoxType = (LootBoxZone.LootBoxTier)place.Tier;
        }
        int number = 0;
        foreach (var child in Node.Children)
        {
            if (child.Get<LootBoxZone>() is not { } zone) continue;
            number++;
            zone.Initialise(number.ToString(CultureInfo.InvariantCulture));
        }
    }
}
