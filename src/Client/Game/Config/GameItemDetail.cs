namespace Client;

/// <summary>How something that can be owned is called and looks.</summary>
public sealed record GameItemDetail(string Id, string Name, string Desc, string Type,
    string Icon = "", string AddressableKey = "", string Rarity = "") : IGameItemDetail
{
    public string ItemName => Name == "" ? Desc : Name;
}
