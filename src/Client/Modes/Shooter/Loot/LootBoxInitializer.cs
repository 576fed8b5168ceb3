using System.Globalization;

namespace Client;

/// <summary>Puts the boxes of the map where the room expects them.</summary>
public sealed class LootBoxInitializer : Component
{
    [Field] Template mBox = null!;

    protected override void OnFirstFrame()
    {
        if (Node.GetAbove<MapView>() is not { Layout: { } layout }) return;
        for (int i = 0; i < layout.Lootboxes.Length; i++)
        {
            var box = mBox.Make(Node).Get<LootBoxZone>()!;
            box.Node.Position = layout.Lootboxes[i].At;
            box.Initialise((i + 1).ToString(CultureInfo.InvariantCulture), (LootBoxTier)layout.Lootboxes[i].Tier);
        }
    }
}
