namespace Client;

/// <summary>Keys of the JSON file with the phrases for shooter matches.</summary>
public static class QuickChatInGameItemJSONFields
{
    public const string RootKey = "QuickChatInGame", JSONFileName = "jsons/" + RootKey;
    public const string Id = "id", Name = "nm", SortId = "sort", Description = "ds", Color = "clr", IsVisible = "isv";
}
