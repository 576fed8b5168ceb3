namespace Client;

/// <summary>How the calls of a classic match are written in their file.</summary>
public static class QuickChatInGameItemJSONFields
{
    public const string RootKey = "QuickChatInGame", JSONFileName = "jsons/" + RootKey;
    public const string Id = "id", Name = "nm", SortId = "sort", Description = "ds", Color = "clr", IsVisible = "isv";
}
