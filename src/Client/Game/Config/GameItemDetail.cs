namespace Client;

/// <summary>Name, icon and other details of an item.</summary>
public sealed record GameItemDetail(string Id, string Name, string Desc, string Type,
    string Icon = "", string AddressableKey = "", string Rarity = "") : IGameItemDetail
{
    public string ItemName => Name == "" ? Desc : Name;
}
