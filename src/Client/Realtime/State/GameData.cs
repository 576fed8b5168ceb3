using Protocol.Rooms;

namespace Client;

/// <summary>Data of the current room, with the profile, items and statistics of the signed-in player.</summary>
public sealed class GameData : Protocol.Rooms.GameData
{
    readonly PlayerOwned<Profile> mProfile = new(() => new());
    readonly PlayerOwned<List<string>> mOwnedItems = new(() => []);
    readonly PlayerOwned<ProfileStats> mStats = new();

    public override Profile MyProfile { get => mProfile.Value; set => mProfile.Value = value; }
    public override List<string> MyOwnedItems { get => mOwnedItems.Value; set => mOwnedItems.Value = value; }
    public ProfileStats ProfileStats { get => mStats.Value; set => mStats.Value = value; }
}
